/*
 * Turns records into JSON text and back, with the same visit function for both directions. The
 * writer appends straight to one string and needs just a depth and a flag to place commas and line
 * breaks. The reader leaves the walk through the tree to JsonReader and decides what a complaint
 * and a reference mean for a record. A complaint doesn't stop the visit; it makes the whole read
 * fail at the end, with the first message.
 */
#include "engine/data/records.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <concepts>
#include <cstdlib>
#include <nlohmann/json.hpp>
#include <utility>

#include "engine/data/definitions.h"
#include "engine/data/json_reader.h"

namespace Records {
namespace {

using Json = nlohmann::ordered_json;

// Streams text without building a JSON tree: saves hold tens of thousands of values.
class Writer final : public FieldVisitor {
 public:
  // Opens the outermost record, which Finish closes, so the visit adds just the fields.
  explicit Writer(bool indented) : indented_(indented) { Open('{'); }
  // Moves the text out, so it can be called only once.
  std::string Finish() {
    Close('}');
    return std::move(text_);
  }

 private:
  bool EnterField(const char* name) override {
    Next();
    text_ += '"';
    text_ += name;
    text_ += indented_ ? "\": " : "\":";
    return true;
  }
  void LeaveField() override {}
  bool BeginRecord() override {
    Open('{');
    return true;
  }
  void EndRecord() override { Close('}'); }
  bool Reads() const override { return false; }
  int BeginList(int length) override {
    Open('[');
    return length;
  }
  bool EnterItem(int) override {
    Next();
    return true;
  }
  void LeaveItem() override {}
  void EndList() override { Close(']'); }

  void Value(bool& value) override { text_ += value ? "true" : "false"; }
  void Value(int32_t& value) override { Integer(value); }
  void Value(int64_t& value) override { Integer(value); }
  void Value(float& value) override { Number(value); }
  void Value(double& value) override { Number(value); }
  void Value(std::string& value) override { Text(value); }
  void Value(Color& value) override { Numbers("rgba", {value.r, value.g, value.b, value.a}); }
  void Value(Vec2& value) override { Numbers("xy", {value.x, value.y}); }
  void Value(Vec2Int& value) override { Append("{{\"x\":{},\"y\":{}}}", value.x, value.y); }
  void Value(Gradient& value) override {
    Open('[');
    for (auto& key : value.keys) {
      Next();
      text_ += '[';
      Number(key.time);
      text_ += ',';
      Value(key.color);
      text_ += ']';
    }
    Close(']');
  }
  // Tangents are written for each key, so one that was read from two numbers comes back with four.
  void Value(Curve& value) override {
    Open('[');
    for (const auto& key : value.keys) {
      Next();
      Numbers(nullptr, {key.time, key.value, key.inTangent, key.outTangent});
    }
    Close(']');
  }
  void Value(Picture& value) override { Text(value.path); }
  void Value(Sound& value) override { Text(value.path); }
  void EnumValue(int& value, std::span<const EnumName>) override { Integer(value); }
  void Value(const Reference& reference) override { Text(reference.current ? reference.current->name : ""); }

  // Brackets and separators.
  void Open(char bracket) {
    text_ += bracket;
    ++depth_;
    // One flag serves all depths: a new bracket has no element yet, so its first one gets no
    // comma.
    first_ = true;
  }
  void Close(char bracket) {
    --depth_;
    // Without elements the brackets stay together, as {} or [].
    if (!first_) BreakLine();
    text_ += bracket;
    // The closed list or record is itself an element of the one around it, so the next element
    // there needs a comma.
    first_ = false;
  }
  void Next() {
    if (!first_) text_ += ',';
    first_ = false;
    BreakLine();
  }
  void BreakLine() {
    if (indented_) text_.append(1, '\n').append(depth_ * 2, ' ');
  }

  template <class... Args>
  void Append(fmt::format_string<Args...> pattern, Args&&... args) {
    fmt::format_to(std::back_inserter(text_), pattern, std::forward<Args>(args)...);
  }
  void Integer(int64_t value) {
    const fmt::format_int digits(value);
    text_.append(digits.data(), digits.size());
  }
  // The shortest text that reads back equal.
  template <std::floating_point T>
  void Number(T value) {
    if (!std::isfinite(value)) value = 0;
    // Remembers where the number begins, to check it and, if need be, take it back.
    const size_t start = text_.size();
    Append("{}", value);
    // Readers parse through a double, and that double rounding changes a few floats.
    if (std::is_same_v<T, float> && T(std::strtod(text_.c_str() + start, nullptr)) != value) {
      text_.resize(start);
      // A double holds any float exactly, so these longer digits give the same float after the
      // reader's detour through a double. The call goes to the double version, which doesn't check
      // again.
      return Number(double(value));
    }
    // Keeps whole values recognisable as fractions' type: 5 becomes 5.0, while 1e+20 has a letter
    // and stays.
    if (text_.find_first_not_of("-0123456789", start) == std::string::npos) text_ += ".0";
  }
  // Each letter of `names` is the key of one value, so there must be as many letters as values:
  // "xy" with 1 and 2 gives {"x":1.0,"y":2.0}. Null gives a list. Neither form breaks lines, even
  // when indenting.
  void Numbers(const char* names, std::initializer_list<float> values) {
    text_ += names ? '{' : '[';
    bool first = true;
    for (float value : values) {
      if (!std::exchange(first, false)) text_ += ',';
      if (names) Append("\"{}\":", *names++);
      Number(value);
    }
    text_ += names ? '}' : ']';
  }
  void Text(const std::string& value) {
    // Bits without an early exit: the compiler checks many characters at once.
    uint8_t special = 0;
    for (const uint8_t c : value) special |= uint8_t((c < ' ') | (c >= 0x7f) | (c == '"') | (c == '\\'));
    // A save's cipher text would otherwise fill the buffer exactly, and be copied again for the next byte.
    if (constexpr size_t Spare = 1024; value.size() > Spare)
      text_.reserve(text_.size() + value.size() + Spare);
    // Plain ASCII is copied as it is. Other text goes through the library, which escapes it and
    // puts a replacement character for invalid UTF-8, where its default would throw.
    if (!special)
      text_.append(1, '"').append(value).append(1, '"');
    else
      text_ += Json(value).dump(-1, ' ', false, Json::error_handler_t::replace);
  }

  std::string text_;
  bool indented_, first_ = true;
  size_t depth_ = 0;
};

class Reader final : public JsonReader {
 public:
  // Keeps a reference to `failure`, which must outlive the reader.
  Reader(const Json& root, std::string& failure) : JsonReader(root), failure_(failure) {}
  bool Failed() const { return failed_; }

 private:
  void Complain(const std::string& place, const std::string& complaint) override {
    // Later complaints don't overwrite the first.
    if (!failed_) failure_ = place + ": " + complaint;
    failed_ = true;
  }
  // A reference to a removed definition becomes null instead of failing the whole save.
  void Refer(const Reference& reference, const std::string& name) override {
    // Several definitions may share a name; the first that fits the reference is taken. With none,
    // null is assigned.
    const Definition* found = nullptr;
    for (const Definition* definition : Definitions::Named(name))
      if (!found && reference.fits(*definition)) found = definition;
    reference.assign(reference.field, found);
  }

  std::string& failure_;
  bool failed_ = false;
};

}  // namespace

std::string Write(const std::function<void(FieldVisitor&)>& visit, bool indented) {
  Writer writer(indented);
  visit(writer);
  return writer.Finish();
}

// When this returns false, some fields may already have been filled; FromJson therefore visits a
// copy.
bool Read(std::string_view json, const std::function<void(FieldVisitor&)>& visit, std::string& failure) {
  auto root = JsonReader::Parse(json, failure);
  if (!root) return false;
  // Looking up fields in anything but a record would throw, so other roots are refused here.
  if (!root->is_object()) {
    failure = fmt::format("a record expected, not {}", root->type_name());
    return false;
  }
  Reader reader(*root, failure);
  visit(reader);
  return !reader.Failed();
}

}  // namespace Records
