#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/core/color.h"
#include "engine/core/curve.h"
#include "engine/core/vec.h"

// One line names the fields of a record or a definition; reading, writing and defaults follow from it.
//
//   struct Wallet {
//     int64_t gold = 200;
//     std::vector<int> pages;
//     FIELDS(gold, pages)
//   };
//   struct Weapon : ItemData { float range = 1; FIELDS_AFTER(ItemData, range) };   // the base's come first
//
// Where two headers would need each other, forward-declare what a field points to, declare
// `void VisitFields(FieldVisitor& visit) override;` and write `{ VISIT_FIELDS(skill, range) }` in the .cpp.
//
// Fields may be: bool, int, int64_t, float, double, std::string, enums (with ENUM_NAMES where a file names
// their members), Vec2, Vec2Int, Color, Gradient, Curve, Picture, Sound, pointers to definitions, other
// records, and vectors of all of these.

class Definition;

// Paths under assets/pictures and assets/sounds, without extension. Empty means none.
struct Picture {
  std::string path;
  Picture() = default;
  Picture(const char* path) : path(path) {}
  Picture(std::string path) : path(std::move(path)) {}
  explicit operator bool() const { return !path.empty(); }
  bool operator==(const Picture&) const = default;
};
struct Sound {
  std::string path;
  Sound() = default;
  Sound(const char* path) : path(path) {}
  explicit operator bool() const { return !path.empty(); }
  bool operator==(const Sound&) const = default;
};

struct EnumName {
  const char* name;
  int value;
};

class FieldVisitor;
template <class T>
concept Record = requires(T& record, FieldVisitor& visit) {
  record.VisitFields(visit);
};

class FieldVisitor {
 public:
  virtual ~FieldVisitor() = default;

  template <class T>
  void operator()(const char* name, T& value) {
    if (!EnterField(name)) return;
    Visit(value);
    LeaveField();
  }

  // `fits` tells whether a definition has the wanted type; `assign` stores it.
  struct Reference {
    const Definition* current;
    bool (*fits)(const Definition&);
    void (*assign)(void* field, const Definition*);
    void* field;
  };

 protected:
  virtual bool EnterField(const char* name) = 0;
  virtual void LeaveField() = 0;
  virtual bool BeginRecord() = 0;
  virtual void EndRecord() = 0;
  virtual bool Reads() const = 0;
  // A reader returns the length in the file, a writer `length`. Negative leaves the list unchanged.
  virtual int BeginList(int length) = 0;
  virtual bool EnterItem(int index) = 0;
  virtual void LeaveItem() = 0;
  virtual void EndList() = 0;

  virtual void Value(bool& value) = 0;
  virtual void Value(int32_t& value) = 0;
  virtual void Value(int64_t& value) = 0;
  virtual void Value(float& value) = 0;
  virtual void Value(double& value) = 0;
  virtual void Value(std::string& value) = 0;
  virtual void Value(Color& value) = 0;
  virtual void Value(Vec2& value) = 0;
  virtual void Value(Vec2Int& value) = 0;
  virtual void Value(Gradient& value) = 0;
  virtual void Value(Curve& value) = 0;
  virtual void Value(Picture& value) = 0;
  virtual void Value(Sound& value) = 0;
  virtual void EnumValue(int& value, std::span<const EnumName> names) = 0;
  virtual void Value(const Reference& reference) = 0;

 private:
  template <class T>
  void Visit(std::vector<T>& list) {
    int length = BeginList(int(list.size()));
    if (length < 0) return;
    if (Reads()) list = std::vector<T>(size_t(length));  // no item inherits from the one it replaces
    for (int i = 0; i < length; ++i) {
      if (!EnterItem(i)) continue;
      if constexpr (std::is_same_v<T, bool>) {
        bool item = list[size_t(i)];
        Visit(item);
        list[size_t(i)] = item;
      } else {
        Visit(list[size_t(i)]);
      }
      LeaveItem();
    }
    EndList();
  }
  template <class T>
  void Visit(T& value) {
    if constexpr (std::is_enum_v<T>) {
      int number = int(value);
      if constexpr (requires { NamesOf(value); })
        EnumValue(number, NamesOf(value));
      else
        EnumValue(number, {});
      value = T(number);
    } else if constexpr (std::is_pointer_v<T>) {
      using Target = std::remove_cv_t<std::remove_pointer_t<T>>;
      Value(Reference{value, [](const Definition& d) { return dynamic_cast<const Target*>(&d) != nullptr; },
                      [](void* field, const Definition* d) {
                        *static_cast<const Target**>(field) = d ? dynamic_cast<const Target*>(d) : nullptr;
                      },
                      &value});
    } else if constexpr (Record<T>) {
      if (!BeginRecord()) return;
      value.VisitFields(*this);
      EndRecord();
    } else {
      Value(value);
    }
  }
};

// F(x) for each argument.
#define DUNREVEL_PARENS ()
#define DUNREVEL_EXPAND(...) \
  DUNREVEL_EXPAND3(DUNREVEL_EXPAND3(DUNREVEL_EXPAND3(DUNREVEL_EXPAND3(__VA_ARGS__))))
#define DUNREVEL_EXPAND3(...) \
  DUNREVEL_EXPAND2(DUNREVEL_EXPAND2(DUNREVEL_EXPAND2(DUNREVEL_EXPAND2(__VA_ARGS__))))
#define DUNREVEL_EXPAND2(...) \
  DUNREVEL_EXPAND1(DUNREVEL_EXPAND1(DUNREVEL_EXPAND1(DUNREVEL_EXPAND1(__VA_ARGS__))))
#define DUNREVEL_EXPAND1(...) __VA_ARGS__
#define DUNREVEL_EACH(F, ...) __VA_OPT__(DUNREVEL_EXPAND(DUNREVEL_STEP(F, __VA_ARGS__)))
#define DUNREVEL_STEP(F, first, ...) F(first) __VA_OPT__(DUNREVEL_AGAIN DUNREVEL_PARENS(F, __VA_ARGS__))
#define DUNREVEL_AGAIN() DUNREVEL_STEP

#define DUNREVEL_FIELD(field) visit(#field, field);
#define VISIT_FIELDS(...) DUNREVEL_EACH(DUNREVEL_FIELD, __VA_ARGS__)
#define FIELDS(...) DUNREVEL_VISIT_METHOD(VISIT_FIELDS(__VA_ARGS__))
#define FIELDS_AFTER(Base, ...) DUNREVEL_VISIT_METHOD(Base::VisitFields(visit); VISIT_FIELDS(__VA_ARGS__))

// VisitFields is virtual in definitions but not in records, so the macro can't say `override`.
// clang-format off
#ifdef __clang__
#define DUNREVEL_VISIT_METHOD(...)                                         \
  _Pragma("clang diagnostic push")                                         \
  _Pragma("clang diagnostic ignored \"-Winconsistent-missing-override\"")  \
  void VisitFields([[maybe_unused]] FieldVisitor& visit) { __VA_ARGS__ }   \
  _Pragma("clang diagnostic pop")
#else
#define DUNREVEL_VISIT_METHOD(...) void VisitFields([[maybe_unused]] FieldVisitor& visit) { __VA_ARGS__ }
#endif
// clang-format on

// ENUM_NAMES(Rarity, Common, Uncommon, Rare) beside the enum, in its namespace.
#define DUNREVEL_MEMBER(member) {#member, int(Enum::member)},
#define ENUM_NAMES(Type, ...)                                                          \
  inline std::span<const EnumName> NamesOf(Type) {                                     \
    using Enum = Type;                                                                 \
    static constexpr EnumName Names[] = {DUNREVEL_EACH(DUNREVEL_MEMBER, __VA_ARGS__)}; \
    return Names;                                                                      \
  }

// The member's name, or its number when it has none.
template <class T>
std::string NameOf(T value) {
  for (const EnumName& entry : NamesOf(value))
    if (entry.value == int(value)) return entry.name;
  return std::to_string(int(value));
}
