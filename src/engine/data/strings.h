#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Texts by table and key ("Items", "MainUITable") from assets/strings/<table>.json: {"key": "text", …}.
namespace Strings {

std::optional<std::string> Find(std::string_view table, std::string_view key);
std::string Get(std::string_view table, std::string_view key, std::string_view fallback);

// Replaces all tables with those in the folder. Returns the errors; valid entries are still loaded.
std::vector<std::string> Load(const std::string& folder);

}  // namespace Strings
