#pragma once
#include <string>
#include <string_view>

// Maps accounts to save files. An account without a channel or a user id is a guest; all guests share one
// file.
namespace SaveIdentityHelper {

void SetCurrentAccount(std::string_view provider, std::string_view userId);  // kept trimmed
void ClearCurrentAccount();                                                  // the guest
const std::string& CurrentProvider();
const std::string& CurrentUserId();

bool IsGuestAccount(std::string_view provider, std::string_view userId);
std::string GetIdentityString(std::string_view provider, std::string_view userId);  // case matters
// 64 hexadecimal digits that identify an account without revealing its id.
std::string GetAccountBindingHash(std::string_view provider, std::string_view userId);
std::string GetSaveFileName(std::string_view provider, std::string_view userId);

}  // namespace SaveIdentityHelper
