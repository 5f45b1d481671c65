/*
 * Keeps the current account and derives an identity string, its hash and a file name from a
 * provider and a user id. If either is blank the account is a guest, so a provider alone gets no
 * file of its own.
 */
#include "persistence/save/save_identity.h"

#include "engine/core/text.h"
#include "engine/data/crypto.h"

namespace SaveIdentityHelper {
namespace {
constexpr const char* GuestIdentity = "guest";
std::string currentProvider, currentUserId;
}  // namespace

void SetCurrentAccount(std::string_view provider, std::string_view userId) {
  currentProvider = Trim(provider);
  currentUserId = Trim(userId);
}
void ClearCurrentAccount() { SetCurrentAccount("", ""); }
const std::string& CurrentProvider() { return currentProvider; }
const std::string& CurrentUserId() { return currentUserId; }

bool IsGuestAccount(std::string_view provider, std::string_view userId) {
  return IsBlank(provider) || IsBlank(userId);
}

std::string GetIdentityString(std::string_view provider, std::string_view userId) {
  // Both parts are trimmed, so spaces around an id change neither the hash nor the file name.
  return IsGuestAccount(provider, userId) ? GuestIdentity : Trim(provider) + ":" + Trim(userId);
}

std::string GetAccountBindingHash(std::string_view provider, std::string_view userId) {
  return Crypto::ComputeSha256Hex(GetIdentityString(provider, userId));
}

std::string GetSaveFileName(std::string_view provider, std::string_view userId) {
  // The test comes first, so the guest's file has a fixed name without a hash.
  return IsGuestAccount(provider, userId) ? "save_guest.dat"
                                          : "save_" + GetAccountBindingHash(provider, userId) + ".dat";
}

}  // namespace SaveIdentityHelper
