/*
 * Turns a save's JSON into an encrypted envelope with an integrity code, and back. Encrypt fills
 * in the other fields before it computes the HMAC over them. TryDecrypt computes that HMAC again
 * and decrypts only on a match; failures thrown on the way end up in its error text.
 */
#include "persistence/save/save_crypto.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/core/text.h"
#include "engine/data/crypto.h"

namespace SaveCryptoHelper {
namespace {

// The pointer to member selects the secret. SHA-256 turns a phrase of any length into the 32 bytes
// that AES-256 needs.
std::string DeriveKey(std::string SaveSettingsSO::*secret) {
  const auto* settings = Definitions::Find<SaveSettingsSO>("SaveSettings");
  if (!settings || IsBlank(settings->*secret))
    throw std::runtime_error("this build has no pass phrases for saves.");
  return Crypto::Sha256(settings->*secret);
}

std::string Decrypted(const SaveEnvelopeData& envelope) {
  const auto cipher = Crypto::FromBase64(envelope.cipherTextBase64);
  const auto iv = Crypto::FromBase64(envelope.ivBase64);
  if (!cipher || !iv) throw std::runtime_error("text that isn't Base64.");
  auto plain = Crypto::DecryptAes256Cbc(DeriveKey(&SaveSettingsSO::encryptionSecret), *iv, *cipher);
  if (!plain) throw std::runtime_error("the cipher text is damaged.");
  return *plain;
}

}  // namespace

SaveEnvelopeData Encrypt(std::string plainJson, std::string_view accountBindingHash) {
  // 16 bytes is the AES block size. A new IV for each save makes equal JSON encrypt differently.
  const std::string iv = Crypto::RandomBytes(16);
  const std::string cipher =
      Crypto::EncryptAes256Cbc(DeriveKey(&SaveSettingsSO::encryptionSecret), iv, std::move(plainJson));
  SaveEnvelopeData envelope{.accountBindingHash = std::string(accountBindingHash),
                            .ivBase64 = Crypto::ToBase64(iv),
                            .cipherTextBase64 = Crypto::ToBase64(cipher)};
  envelope.hmacBase64 = ComputeHmacBase64(envelope);
  return envelope;
}

bool TryDecrypt(const SaveEnvelopeData& envelope, std::string& plainJson, std::string& error) {
  // Both outputs are cleared first because the result is read from `error` being empty.
  plainJson.clear();
  error.clear();
  try {
    if (Crypto::FixedTimeEquals(ComputeHmacBase64(envelope), envelope.hmacBase64))
      plainJson = Decrypted(envelope);
    else
      error = "Save integrity check failed.";
  } catch (const std::exception& failure) {
    error = fmt::format("Save decrypt failed: {}", failure.what());
  }
  return error.empty();
}

std::string ComputeHmacBase64(const SaveEnvelopeData& envelope) {
  const auto [head, cipherText] = BuildIntegrityPayload(envelope);
  return Crypto::ToBase64(Crypto::HmacSha256(DeriveKey(&SaveSettingsSO::hmacSecret), head, cipherText));
}

std::pair<std::string, std::string_view> BuildIntegrityPayload(const SaveEnvelopeData& envelope) {
  // The second piece is a view into `envelope`, which must outlive it. Changing this layout would
  // invalidate the codes of existing saves.
  return {fmt::format("{}\n{}\n{}\n", envelope.version, envelope.accountBindingHash, envelope.ivBase64),
          envelope.cipherTextBase64};
}

}  // namespace SaveCryptoHelper
