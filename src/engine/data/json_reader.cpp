/*
 * Parses JSON text into a tree and then fills C++ fields from it as a record visits them. A stack
 * of levels holds the path from the root to the current value: entering a field or item pushes a
 * level, leaving pops it, and the Value overloads read what lies on top. Levels point into the
 * tree, so it must outlive the reader unchanged. Complaints go to the subclass with the place
 * spelled from the stack, and reading then goes on with the next field.
 */
#include "engine/data/json_reader.h"

#include <fmt/format.h>

#include <cmath>
#include <nlohmann/json.hpp>
#include <unordered_set>
#include <utility>

namespace {
// Deeper than any real record, yet far from overflowing the stack.
constexpr size_t MaxDepth = 100;

// The ordered JSON type keeps a record's fields as a vector of pairs, so a key can be addressed by
// its index. Throws when `record` isn't a record, so callers check that first.
std::span<const JsonReader::Json::object_t::value_type> Fields(const JsonReader::Json& record) {
  const auto& fields = record.get_ref<const JsonReader::Json::object_t&>();
  return {fields.data(), fields.size()};
}

// Asked before parsing, because the parser copies nested values recursively. The parser's own callback could
// count too, but makes it search a list again after each record in it.
bool IsNestedTooDeeply(std::string_view text) {
  size_t depth = 0;
  bool inString = false;
  // The scan stops once depth reaches 101, so a huge nested text costs no more than its beginning.
  for (size_t at = 0; at < text.size() && depth <= MaxDepth; ++at) {
    const char c = text[at];
    // Brackets within strings don't count. There a backslash skips the character after it, so an
    // escaped quote doesn't end the string.
    if (c == '"')
      inString = !inString;
    else if (inString)
      at += c == '\\';
    else if (c == '[' || c == '{')
      ++depth;
    else if ((c == ']' || c == '}') && depth > 0)
      --depth;
  }
  return depth > MaxDepth;
}
}  // namespace

// The parser reports damaged text by throwing; that is caught here, and the caller gets an empty
// result and a message instead.
std::optional<JsonReader::Json> JsonReader::Parse(std::string_view text, std::string& failure,
                                                  const OnDoubledKey& onDoubledKey) {
  if (IsNestedTooDeeply(text)) {
    failure = "nested too deeply";
    return {};
  }
  try {
    if (!onDoubledKey) return Json::parse(text);
    // Both lists grow and shrink with the open records, while lists in the text add nothing. In
    // {"a": {"b": 1, "b": 2}} the path is "a", "" when the inner record opens and "a", "b" at its
    // keys; the second "b" is already in the set and gets reported.
    std::vector<std::string> path;                      // the last key of each open record
    std::vector<std::unordered_set<std::string>> keys;  // of each open record
    return Json::parse(text, [&](int, Json::parse_event_t event, const Json& json) {
      if (event == Json::parse_event_t::object_start) {
        path.emplace_back();
        keys.emplace_back();
      } else if (event == Json::parse_event_t::object_end) {
        path.pop_back();
        keys.pop_back();
      } else if (event == Json::parse_event_t::key) {
        path.back() = json.get_ref<const std::string&>();
        if (!keys.back().insert(path.back()).second) onDoubledKey(path);
      }
      // False would drop the value from the tree.
      return true;
    });
  } catch (const Json::exception& error) {
    failure = error.what();
    if (size_t code = failure.find("] "); code != std::string::npos) failure.erase(0, code + 2);
    // The parser's "last read" excerpt can be as long as the file.
    failure.erase(std::min(failure.find("; last read"), failure.size()));
    if (failure.size() > 200) failure.resize(200);
    return {};
  }
}

// The root counts as a record already begun: `visited` is sized here, so its fields can be entered
// without BeginRecord. Its empty name adds nothing to Place.
JsonReader::JsonReader(const Json& root) {
  levels_.push_back({&root, ""});
  levels_.back().visited.resize(root.size());
}

// For the levels "", "party", item 2 and "weapon" the text grows from "" to "party", "party[2]"
// and "party[2].weapon". A null name marks a list item.
std::string JsonReader::Place() const {
  std::string place;
  for (const Level& level : levels_) {
    if (!level.field)
      place += fmt::format("[{}]", level.index);
    else if (*level.field)
      place += (place.empty() ? "" : ".") + std::string(level.field);
  }
  return place;
}

void JsonReader::Expected(const std::string& what) {
  Complain(Place(), fmt::format("{} expected, not {}", what, Here().type_name()));
}

// On false no level was pushed, so the caller must not leave what it failed to enter.
bool JsonReader::Enter(Level level) {
  if (levels_.size() >= MaxDepth) {
    Complain(Place(), "nested too deeply");
    return false;
  }
  levels_.push_back(std::move(level));
  return true;
}

// The search starts behind the key found last and wraps around, so keys in declaration order are
// found at the first try. An absent key returns false without a complaint. In an empty record the
// loop doesn't run, which also avoids the modulo by zero.
bool JsonReader::EnterField(const char* name) {
  Level& level = levels_.back();
  auto fields = Fields(*level.json);
  for (size_t tried = 0; tried < fields.size(); ++tried) {
    size_t i = (level.next + tried) % fields.size();
    if (fields[i].first != name) continue;
    level.next = i + 1;
    level.visited[i] = true;
    // Enter may move the levels in memory, so `level` must not be used after this call.
    return Enter({&fields[i].second, name});
  }
  return false;
}

// Null counts as absent and is skipped silently; other wrong types are complained about.
bool JsonReader::BeginRecord() {
  if (Here().is_null()) return false;
  if (!Here().is_object()) {
    Expected("a record");
    return false;
  }
  levels_.back().visited.assign(Here().size(), false);
  return true;
}

// Reports the keys that no EnterField has found since BeginRecord cleared the marks.
void JsonReader::EndRecord() {
  const Level& level = levels_.back();
  auto fields = Fields(*level.json);
  for (size_t i = 0; i < fields.size(); ++i)
    if (!level.visited[i]) OnUnknownField(fields[i].first);
}

// The length comes from the JSON, not from the caller. An empty list gives 0, while -1 means that
// there is no list to read.
int JsonReader::BeginList(int) {
  if (Here().is_array()) return int(Here().size());
  if (!Here().is_null()) Expected("a list");
  return -1;
}

// `index` must be below the length from BeginList; it isn't checked here.
bool JsonReader::EnterItem(int index) {
  return Enter({&Here().get_ref<const Json::array_t&>()[size_t(index)], nullptr, index});
}

void JsonReader::Value(bool& value) {
  if (Here().is_boolean())
    value = Here().get<bool>();
  else
    Expected("true or false");
}

// Accepts whole numbers in any notation, so 3.0 and 1e3 pass and 2.5 doesn't. A refused number
// leaves `value` alone.
template <class T>
void JsonReader::WholeNumber(T& value) {
  const Json& json = Here();
  auto take = [&](auto number) {
    if (!std::in_range<T>(number)) return Complain(Place(), "number out of range");
    value = T(number);
  };
  // Asked first, because is_number_integer is also true for unsigned numbers, and
  // 18446744073709551615 would then be read as -1.
  if (json.is_number_unsigned()) return take(json.get<uint64_t>());
  if (json.is_number_integer()) return take(json.get<int64_t>());
  if (!json.is_number()) return Expected("a whole number");
  double number = json.get<double>();
  if (number != std::trunc(number)) return Complain(Place(), "a whole number expected");
  // Converting a double of 2^63 or more to int64_t is undefined, so it is refused before the cast.
  if (std::abs(number) >= 0x1p63) return Complain(Place(), "number out of range");
  take(int64_t(number));
}
void JsonReader::Value(int32_t& value) { WholeNumber(value); }
void JsonReader::Value(int64_t& value) { WholeNumber(value); }

void JsonReader::Value(double& value) {
  if (Here().is_number())
    value = Here().get<double>();
  else
    Expected("a number");
}

void JsonReader::Value(float& value) {
  // Starting from the old value means that a wrong type, which the double overload complains
  // about, writes the same value back. 1e39 turns infinite as a float and is refused below.
  double number = value;
  Value(number);
  if (std::isfinite(float(number)))
    value = float(number);
  else
    Complain(Place(), "number out of range");
}

void JsonReader::Value(std::string& value) {
  if (Here().is_string())
    value = Here().get_ref<const std::string&>();
  else if (!Here().is_null())
    Expected("text");
}

// In a record, missing parts keep their values; a list must have exactly as many items as there
// are parts.
template <class T>
void JsonReader::Parts(std::initializer_list<Part<T>> parts) {
  if (!Here().is_array()) {
    if (!BeginRecord()) return;
    for (const Part<T>& part : parts) (*this)(part.name, part.value);
    return EndRecord();
  }
  if (Here().size() != parts.size())
    return Complain(Place(), fmt::format("{} numbers expected", parts.size()));
  int index = 0;
  for (const Part<T>& part : parts) {
    if (!EnterItem(index++)) return;
    Value(part.value);
    LeaveItem();
  }
}
void JsonReader::Value(Vec2& value) { Parts<float>({{"x", value.x}, {"y", value.y}}); }
void JsonReader::Value(Vec2Int& value) { Parts<int>({{"x", value.x}, {"y", value.y}}); }

// A list needs all four parts, so [1, 0, 0] is refused, while {"r": 1} changes red alone.
void JsonReader::Value(Color& value) {
  if (!Here().is_string())
    return Parts<float>({{"r", value.r}, {"g", value.g}, {"b", value.b}, {"a", value.a}});
  if (auto color = Color::Parse(Here().get_ref<const std::string&>()))
    value = *color;
  else
    Complain(Place(), "a colour is written #RRGGBB or #RRGGBBAA");
}

// Reads into a new list and replaces `keys` only if shape and order are right. Times may repeat
// but not fall: 0, 0.5, 0.5 passes, 0, 0.5, 0.4 fails.
template <class Key, class ReadKey>
bool JsonReader::Keys(std::vector<Key>& keys, const ReadKey& read) {
  int length = BeginList(0);
  if (length < 0) return false;
  std::vector<Key> fresh(static_cast<size_t>(length));
  const char* complaint = nullptr;
  for (int i = 0; i < length && !complaint; ++i) {
    if (!EnterItem(i)) return false;
    Key& key = fresh[size_t(i)];
    if (!Here().is_array() || !read(key, int(Here().size())))
      complaint = "a key is a list that begins with its time";
    else if (i > 0 && key.time < fresh[size_t(i) - 1].time)
      complaint = "keys must be in the order of time";
    // Before LeaveItem, so that the place still names the key's index.
    if (complaint) Complain(Place(), complaint);
    LeaveItem();
  }
  if (complaint) return false;
  keys = std::move(fresh);
  return true;
}

void JsonReader::Value(Gradient& value) {
  Keys(value.keys, [this](Gradient::Key& key, int length) {
    if (length != 2) return false;
    auto item = [this](int index, auto& part) {
      if (!EnterItem(index)) return;
      Value(part);
      LeaveItem();
    };
    item(0, key.time);
    item(1, key.color);
    return true;
  });
}

void JsonReader::Value(Curve& value) {
  std::vector<char> straight;
  bool read = Keys(value.keys, [&](Curve::Key& key, int length) {
    straight.push_back(length == 2);
    if (length == 2)
      Parts<float>({{"", key.time}, {"", key.value}});
    else if (length == 4)
      Parts<float>({{"", key.time}, {"", key.value}, {"", key.inTangent}, {"", key.outTangent}});
    else
      return false;
    return true;
  });
  // A key without tangents is joined to its neighbours by straight lines.
  for (size_t i = 1; read && i < straight.size(); ++i) {
    // From [0, 0] to [2, 1] the slope is 0.5. Two keys at the same time get 0 instead of a
    // division by zero, and keys written with four numbers keep their own tangents.
    Curve::Key &a = value.keys[i - 1], &b = value.keys[i];
    float slope = b.time > a.time ? (b.value - a.value) / (b.time - a.time) : 0;
    if (straight[i - 1]) a.outTangent = slope;
    if (straight[i]) b.inTangent = slope;
  }
}

void JsonReader::Value(Picture& value) {
  // Read into a copy, so that a missing file leaves the field as it was. The path has no
  // extension: "ui/button" is looked up as "ui/button.svg".
  Picture read = value;
  Value(read.path);
  if (read && !FileExists("pictures", read.path + ".svg"))
    Complain(Place(), fmt::format("there is no picture \"{}\"", read.path));
  else
    value = read;
}

void JsonReader::Value(Sound& value) {
  Sound read = value;
  Value(read.path);
  if (read && !FileExists("sounds", read.path + ".ogg"))
    Complain(Place(), fmt::format("there is no sound \"{}\"", read.path));
  else
    value = read;
}

// Takes a name, compared exactly, or a number, which isn't compared with `names`.
void JsonReader::EnumValue(int& value, std::span<const EnumName> names) {
  if (!Here().is_string()) return WholeNumber(value);
  const auto& text = Here().get_ref<const std::string&>();
  for (const EnumName& entry : names) {
    if (text != entry.name) continue;
    value = entry.value;
    return;
  }
  std::string known;
  for (const EnumName& entry : names) known += (known.empty() ? "" : ", ") + std::string(entry.name);
  Complain(Place(), fmt::format("\"{}\" is none of {}", text, known));
}

// Null and "" both reach Refer as an empty name.
void JsonReader::Value(const Reference& reference) {
  if (Here().is_null())
    Refer(reference, "");
  else if (Here().is_string())
    Refer(reference, Here().get_ref<const std::string&>());
  else
    Expected("a name");
}
