/*
 * Holds all texts in memory, in one map of tables that Load fills and Find and Get search. Load
 * empties the map first, so earlier texts are gone even if the new files fail. The map has no
 * lock, so lookups must not run during a Load.
 */
#include "engine/data/strings.h"

#include <fmt/format.h>

#include <map>
#include <nlohmann/json.hpp>

#include "engine/core/text.h"
#include "engine/data/files.h"
#include "engine/data/json_reader.h"

namespace Strings {
namespace {

using Table = std::map<std::string, std::string, std::less<>>;
std::map<std::string, Table, std::less<>> tables;

}  // namespace

// Returns a copy, which stays valid after the next Load.
std::optional<std::string> Find(std::string_view table, std::string_view key) {
  auto texts = tables.find(table);
  if (texts == tables.end()) return {};
  auto text = texts->second.find(key);
  if (text == texts->second.end()) return {};
  return text->second;
}

std::string Get(std::string_view table, std::string_view key, std::string_view fallback) {
  return Find(table, key).value_or(std::string(fallback));
}

std::vector<std::string> Load(const std::string& folder) {
  tables.clear();
  std::vector<std::string> errors;
  for (const std::string& file : Files::Below(folder, errors)) {
    if (!file.ends_with(".json")) continue;
    auto complain = [&](const std::string& complaint) { errors.push_back(file + ": " + complaint); };
    std::string content, failure;
    if (!Files::Read(folder + "/" + file, content, failure)) {
      complain(failure);
      continue;
    }
    // The name is the path without its last five characters, ".json": "ui/Items.json" fills
    // "ui/Items".
    Table& table = tables[file.substr(0, file.size() - 5)];
    // A doubled key is reported, yet its last text is still loaded.
    auto json = JsonReader::Parse(content, failure, [&](const std::vector<std::string>& path) {
      complain(fmt::format("\"{}\" stands there twice", Join(path, ".")));
    });
    if (!json || !json->is_object()) {
      complain(json ? "a table looks like {\"key\": \"text\", …}" : failure);
      // The table itself stays, empty, so lookups in it use their fallback.
      table.clear();
      continue;
    }
    for (const auto& [key, text] : json->items()) {
      if (text.is_string()) {
        table[key] = text.get<std::string>();
      } else {
        complain(fmt::format("{}: text expected, not {}", key, text.type_name()));
        table.erase(key);
      }
    }
  }
  return errors;
}

}  // namespace Strings
