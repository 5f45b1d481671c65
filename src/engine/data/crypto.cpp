/*
 * Wraps OpenSSL's hashing, HMAC, AES-256-CBC, random bytes and Base64 behind functions that take
 * and return strings of raw bytes. Failures go two ways: what a broken library causes throws
 * through Require, while input that can't be decrypted or decoded gives an empty optional. Both
 * AES directions share one in-place routine, and the strict Base64 decoder relies on the encoder
 * to check its result. No state is kept between calls except the encoder's lookup table, built on
 * first use.
 */
#include "engine/data/crypto.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <array>
#include <cstring>
#include <memory>
#include <stdexcept>
#include <utility>

namespace Crypto {
namespace {

constexpr size_t KeyLength = 32, BlockLength = 16;

const unsigned char* In(std::string_view bytes) {
  return reinterpret_cast<const unsigned char*>(bytes.data());
}
unsigned char* Out(std::string& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }

// For failures that no input can cause: the library is broken or out of memory.
void Require(bool success, const char* what) {
  if (!success) throw std::runtime_error(std::string("cryptography failed: ") + what);
}

// In place: a save is large, and new memory takes longer than the encryption.
std::optional<std::string> Aes256Cbc(bool encrypt, std::string_view key, std::string_view iv,
                                     std::string data) {
  std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                          EVP_CIPHER_CTX_free);
  Require(context && EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, In(key), In(iv), encrypt),
          "AES");
  // Taken before the buffer grows: the extra block is room for padding and must not be fed in as
  // data.
  const int size = int(data.size());
  data.resize(data.size() + BlockLength);
  int length = 0, rest = 0;
  // Input and output are the same buffer, so both pointers must be fetched after the resize, which
  // may move it. When decrypting, failure means a length that isn't a multiple of 16, no data at
  // all, or bad padding.
  if (!EVP_CipherUpdate(context.get(), Out(data), &length, In(data), size) ||
      !EVP_CipherFinal_ex(context.get(), Out(data) + length, &rest))
    return {};
  // Encrypting 20 bytes: the update writes 16, the final call 16 more with the padding, and the 36
  // byte buffer shrinks to 32. A plain text of 16 bytes also becomes 32.
  data.resize(size_t(length + rest));
  return data;
}

}  // namespace

std::string Sha256(std::string_view data) {
  std::string digest(32, '\0');
  Require(EVP_Digest(data.data(), data.size(), Out(digest), nullptr, EVP_sha256(), nullptr), "SHA-256");
  return digest;
}
std::string ComputeSha256Hex(std::string_view data) { return ToHex(Sha256(data)); }

std::string HmacSha256(std::string_view key, std::string_view data, std::string_view rest) {
  std::string code(32, '\0');
  // Capacity on entry to the final call, length written afterwards.
  size_t length = code.size();
  std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> secret(
      EVP_PKEY_new_raw_private_key(EVP_PKEY_HMAC, nullptr, In(key), key.size()), EVP_PKEY_free);
  std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
  // The chain stops at the first failure, so a null secret or context isn't used. Two updates hash
  // one stream: "ab" and "c" give the code of "abc" without a joined copy.
  Require(secret && context &&
              EVP_DigestSignInit(context.get(), nullptr, EVP_sha256(), nullptr, secret.get()) &&
              EVP_DigestSignUpdate(context.get(), data.data(), data.size()) &&
              EVP_DigestSignUpdate(context.get(), rest.data(), rest.size()) &&
              EVP_DigestSignFinal(context.get(), Out(code), &length),
          "HMAC");
  return code;
}

std::string EncryptAes256Cbc(std::string_view key, std::string_view iv, std::string plain) {
  if (key.size() != KeyLength || iv.size() != BlockLength)
    throw std::invalid_argument("AES-256-CBC takes a key of 32 bytes and a vector of 16");
  auto cipher = Aes256Cbc(true, key, iv, std::move(plain));
  // Padding makes every length encryptable, so a missing result can't be the caller's fault.
  Require(cipher.has_value(), "AES");
  return std::move(*cipher);
}

// A result shows that length and padding fit, not that the key was the right one.
std::optional<std::string> DecryptAes256Cbc(std::string_view key, std::string_view iv,
                                            std::string_view cipher) {
  if (key.size() != KeyLength || iv.size() != BlockLength) return {};
  return Aes256Cbc(false, key, iv, std::string(cipher));
}

std::string RandomBytes(int count) {
  std::string bytes(size_t(count), '\0');
  Require(RAND_bytes(Out(bytes), count) == 1, "random bytes");
  return bytes;
}

std::string ToHex(std::string_view data) {
  std::string text;
  text.reserve(data.size() * 2);
  // The byte must be unsigned, or values from 128 up would give negative indexes. 0xAF becomes
  // "af".
  for (unsigned char byte : data) {
    text += "0123456789abcdef"[byte >> 4];
    text += "0123456789abcdef"[byte & 15];
  }
  return text;
}

std::string ToBase64(std::string_view data) {
  // Two characters for each 12 bits: three times as fast as OpenSSL's, which a save of 500 KB notices.
  static const auto Pairs = [] {
    constexpr std::string_view Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
    std::array<std::array<char, 2>, 4096> pairs;
    // For 77 the high six bits are 1 and the low six 13, which gives "BN".
    for (size_t bits = 0; bits < pairs.size(); ++bits) pairs[bits] = {Digits[bits >> 6], Digits[bits & 63]};
    return pairs;
  }();
  // Each started group of three bytes takes four characters: 5 bytes give (5 + 2) / 3 * 4 = 8.
  std::string text((data.size() + 2) / 3 * 4, '=');
  const unsigned char* in = In(data);
  char* out = text.data();
  size_t left = data.size();
  for (; left >= 3; left -= 3, in += 3, out += 4) {
    // "Man" is 0x4D616E: the upper half 0x4D6 gives "TW", the lower 0x16E gives "Fu".
    const uint32_t bits = uint32_t(in[0] << 16 | in[1] << 8 | in[2]);
    std::memcpy(out, &Pairs[bits >> 12], 2);
    std::memcpy(out + 2, &Pairs[bits & 4095], 2);
  }
  // Encodes the last one or two bytes with their "=". The zero that OpenSSL appends falls on the
  // string's own terminator.
  if (left > 0) EVP_EncodeBlock(reinterpret_cast<unsigned char*>(out), in, int(left));
  return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
  if (text.empty()) return "";
  if (text.size() % 4 != 0) return {};
  std::string data(text.size() / 4 * 3, '\0');
  // OpenSSL counts padding as zero bytes, so "TQ==" yields 3 bytes, of which the next line keeps
  // the "M".
  if (EVP_DecodeBlock(Out(data), In(text), int(text.size())) != int(data.size())) return {};
  data.resize(data.size() - (text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0));
  // OpenSSL tolerates surrounding white space and stray bits; accept only the canonical encoding.
  if (ToBase64(data) != text) return {};
  return data;
}

// Sizes are compared first because CRYPTO_memcmp reads the same count from both. Its time doesn't
// depend on where the contents differ.
bool FixedTimeEquals(std::string_view a, std::string_view b) {
  return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}

void WarmUp() {
  // A digest has the 32 bytes that EncryptAes256Cbc demands of a key.
  const std::string key = Sha256("");
  HmacSha256(key, EncryptAes256Cbc(key, RandomBytes(16), ""));
}

}  // namespace Crypto
