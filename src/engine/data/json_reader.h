#pragma once
#include <functional>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/fields.h"

// Fills fields from a JSON object. Subclasses for records and definitions decide how errors, references and
// unknown fields are handled. An unreadable field keeps its default.
class JsonReader : public FieldVisitor {
 public:
  using Json = nlohmann::ordered_json;

  // The failure names line and column. Of keys doubled in one record the last counts; `onDoubledKey` gets
  // each such key, after the keys that lead to its record.
  using OnDoubledKey = std::function<void(const std::vector<std::string>& path)>;
  static std::optional<Json> Parse(std::string_view text, std::string& failure,
                                   const OnDoubledKey& onDoubledKey = nullptr);

 protected:
  explicit JsonReader(const Json& root);

  // `place` is the field's path: "party[2].weapon".
  virtual void Complain(const std::string& place, const std::string& complaint) = 0;
  virtual void Refer(const Reference& reference, const std::string& name) = 0;  // empty: none
  virtual void OnUnknownField(const std::string&) {}
  virtual bool FileExists(const char* /*folder*/, const std::string& /*path*/) { return true; }
  std::string Place() const;

  bool EnterField(const char* name) override;
  void LeaveField() override { levels_.pop_back(); }
  bool BeginRecord() override;
  void EndRecord() override;
  bool Reads() const override { return true; }
  int BeginList(int length) override;
  bool EnterItem(int index) override;
  void LeaveItem() override { levels_.pop_back(); }
  void EndList() override {}

  void Value(bool& value) override;
  void Value(int32_t& value) override;
  void Value(int64_t& value) override;
  void Value(float& value) override;
  void Value(double& value) override;
  void Value(std::string& value) override;
  void Value(Color& value) override;
  void Value(Vec2& value) override;
  void Value(Vec2Int& value) override;
  void Value(Gradient& value) override;
  void Value(Curve& value) override;
  void Value(Picture& value) override;
  void Value(Sound& value) override;
  void EnumValue(int& value, std::span<const EnumName> names) override;
  void Value(const Reference& reference) override;

 private:
  // One step of the path from the root to the current value.
  struct Level {
    const Json* json;
    const char* field;  // null in a list
    int index = 0;
    size_t next = 0;            // keys mostly come in declaration order
    std::vector<char> visited;  // by key
  };
  template <class T>
  struct Part {
    const char* name;
    T& value;
  };

  const Json& Here() const { return *levels_.back().json; }
  void Expected(const std::string& what);
  bool Enter(Level level);
  template <class T>
  void WholeNumber(T& value);
  template <class T>
  void Parts(std::initializer_list<Part<T>> parts);  // {"x": 1, "y": 2} or [1, 2]
  template <class Key, class ReadKey>
  bool Keys(std::vector<Key>& keys, const ReadKey& read);  // [[time, …], …]

  std::vector<Level> levels_;
};
