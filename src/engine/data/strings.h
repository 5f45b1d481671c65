#pragma once
#include <optional>
#include <string>
#include <string_view>

// Texts by table and key ("Items", "MainUITable") from assets/strings/<table>.json.
namespace Strings {

std::optional<std::string> Find(std::string_view table, std::string_view key);
std::string Get(std::string_view table, std::string_view key, std::string_view fallback);
void Load(const std::string& folder);

}  // namespace Strings
