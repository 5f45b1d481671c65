#pragma once
#include <string>
#include <string_view>

#include "engine/data/definitions.h"

// The pass phrases that seal this build's saves. Whoever changes them orphans every save there is.
struct SaveSettingsSO : Definition {
  std::string encryptionSecret, hmacSecret;

  FIELDS(encryptionSecret, hmacSecret)
};

// The whole content of a save file, around the encrypted record.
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
SaveEnvelopeData Encrypt(std::string_view plainJson, std::string_view accountBindingHash);
// Nothing is decoded before the integrity code has been found right.
bool TryDecrypt(const SaveEnvelopeData& envelope, std::string& plainJson, std::string& error);
std::string ComputeHmacBase64(const SaveEnvelopeData& envelope);
std::string BuildIntegrityPayload(const SaveEnvelopeData& envelope);

}  // namespace SaveCryptoHelper
