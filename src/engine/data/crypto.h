#pragma once
#include <optional>
#include <string>
#include <string_view>

// Thin wrappers around libcrypto. Byte buffers are strings.
namespace Crypto {

// The library's first calls take several milliseconds. This makes them at a moment of the caller's choice.
void WarmUp();

std::string Sha256(std::string_view data);            // 32 bytes
std::string ComputeSha256Hex(std::string_view data);  // 64 lowercase digits
std::string HmacSha256(std::string_view key, std::string_view data,
                       std::string_view rest = {});  // of both in a row
std::string EncryptAes256Cbc(std::string_view key, std::string_view iv, std::string plain);  // PKCS7
std::optional<std::string> DecryptAes256Cbc(std::string_view key, std::string_view iv,
                                            std::string_view cipher);
std::string RandomBytes(int count);
std::string ToHex(std::string_view data);
std::string ToBase64(std::string_view data);
std::optional<std::string> FromBase64(std::string_view text);  // strict
bool FixedTimeEquals(std::string_view a, std::string_view b);

}  // namespace Crypto
