#pragma once
#include <string>
#include <string_view>
#include <utility>

#include "engine/data/definitions.h"

// The pass phrases of this build's saves. Changing them makes all existing saves unreadable.
struct SaveSettingsSO : Definition {
  std::string encryptionSecret, hmacSecret;

  FIELDS(encryptionSecret, hmacSecret)
};

// A save file: the encrypted record and its integrity code.
struct SaveEnvelopeData {
  int version = 1;
  std::string accountBindingHash;
  std::string ivBase64;
  std::string cipherTextBase64;
  std::string hmacBase64;  // over all other fields

  FIELDS(version, accountBindingHash, ivBase64, cipherTextBase64, hmacBase64)
};

namespace SaveCryptoHelper {

// Throws when the build has no pass phrases.
SaveEnvelopeData Encrypt(std::string plainJson, std::string_view accountBindingHash);
// Verifies the integrity code before decoding anything.
bool TryDecrypt(const SaveEnvelopeData& envelope, std::string& plainJson, std::string& error);
std::string ComputeHmacBase64(const SaveEnvelopeData& envelope);
// What the HMAC covers, in two pieces: joining them would copy the large cipher text.
std::pair<std::string, std::string_view> BuildIntegrityPayload(const SaveEnvelopeData& envelope);

}  // namespace SaveCryptoHelper
