#include "engine/data/records.h"

#include <fmt/format.h>

#include <cmath>
#include <cstdlib>
#include <nlohmann/json.hpp>

#include "engine/data/definitions.h"
#include "engine/data/json_reader.h"

namespace Records {
namespace {

using Json = nlohmann::ordered_json;

// The number whose shortest text is the float's own: 0.1, not 0.10000000149011612.
double Shortest(float value) {
  if (!std::isfinite(value)) return 0;
  double shortest = std::strtod(fmt::format("{}", value).c_str(), nullptr);
  return float(shortest) == value ? shortest : double(value);  // a few would be rounded twice and differ
}

class Writer final : public FieldVisitor {
 public:
  Json root = Json::object();

 private:
  bool EnterField(const char* name) override {
    path_.push_back(&(Here()[name]));
    return true;
  }
  void LeaveField() override { path_.pop_back(); }
  bool BeginRecord() override {
    Here() = Json::object();
    return true;
  }
  void EndRecord() override {}
  bool Reads() const override { return false; }
  int BeginList(int length) override {
    Here() = Json(size_t(length), nullptr);
    return length;
  }
  bool EnterItem(int index) override {
    path_.push_back(&Here()[size_t(index)]);
    return true;
  }
  void LeaveItem() override { path_.pop_back(); }
  void EndList() override {}

  void Value(bool& value) override { Here() = value; }
  void Value(int32_t& value) override { Here() = value; }
  void Value(int64_t& value) override { Here() = value; }
  void Value(float& value) override { Here() = Shortest(value); }
  void Value(double& value) override { Here() = std::isfinite(value) ? value : 0; }
  void Value(std::string& value) override { Here() = value; }
  void Value(Color& value) override { Here() = ToJson(value); }
  void Value(Vec2& value) override { Here() = {{"x", Shortest(value.x)}, {"y", Shortest(value.y)}}; }
  void Value(Vec2Int& value) override { Here() = {{"x", value.x}, {"y", value.y}}; }
  void Value(Gradient& value) override {
    Here() = Json::array();
    for (const auto& key : value.keys) Here().push_back(Json::array({Shortest(key.time), ToJson(key.color)}));
  }
  void Value(Curve& value) override {
    Here() = Json::array();
    for (const auto& key : value.keys)
      Here().push_back(Json::array(
          {Shortest(key.time), Shortest(key.value), Shortest(key.inTangent), Shortest(key.outTangent)}));
  }
  void Value(Picture& value) override { Here() = value.path; }
  void Value(Sound& value) override { Here() = value.path; }
  void EnumValue(int& value, std::span<const EnumName>) override { Here() = value; }
  void Value(const Reference& reference) override {
    Here() = reference.current ? reference.current->name : "";
  }

  static Json ToJson(const Color& color) {
    return {{"r", Shortest(color.r)},
            {"g", Shortest(color.g)},
            {"b", Shortest(color.b)},
            {"a", Shortest(color.a)}};
  }
  Json& Here() { return *path_.back(); }

  std::vector<Json*> path_{&root};
};

class Reader final : public JsonReader {
 public:
  Reader(const Json& root, std::string& failure) : JsonReader(root), failure_(failure) {}
  bool Failed() const { return failed_; }

 private:
  void Complain(const std::string& place, const std::string& complaint) override {
    if (!failed_) failure_ = place + ": " + complaint;
    failed_ = true;
  }
  // Content that left the game with an update must not cost the player a save.
  void Refer(const Reference& reference, const std::string& name) override {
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
  Writer writer;
  visit(writer);
  return writer.root.dump(indented ? 2 : -1, ' ', false, Json::error_handler_t::replace);
}

bool Read(std::string_view json, const std::function<void(FieldVisitor&)>& visit, std::string& failure) {
  auto root = JsonReader::Parse(json, failure);
  if (!root) return false;
  if (!root->is_object()) {
    failure = fmt::format("a record expected, not {}", root->type_name());
    return false;
  }
  Reader reader(*root, failure);
  visit(reader);
  return !reader.Failed();
}

bool MentionsKey(std::string_view json, std::string_view key) {
  return json.find(fmt::format("\"{}\"", key)) != std::string_view::npos;
}

}  // namespace Records
