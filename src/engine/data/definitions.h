#pragma once
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/data/fields.h"

// Read-only content that a designer writes: people, items, maps. One shared object each, compared by
// identity, alive for the whole run. Fields are named by FIELDS; a derived class uses FIELDS_AFTER(Base, …).
class Definition {
 public:
  virtual ~Definition() = default;
  std::string name;  // its key in the file; a fallback for blank ids

  virtual void VisitFields(FieldVisitor&) {}
  // Called once references are resolved: derive tables and report invalid values here.
  virtual void OnLoaded(const std::function<void(std::string complaint)>&) {}
};

// A file under assets/definitions holds the definitions of one kind:
//   {"class": "ItemData", "definitions": {"Mat_001": {"displayName": "…"}, …}}
// An entry may name a class of its own. Fields are written as
//   enum "Rare"   reference "Mat_001", none "" or null   Picture, Sound "ui/button" (the file must exist)
//   Vec2, Vec2Int [1, 2]   Color "#RRGGBB", "#RRGGBBAA"   Gradient [[0, "#FF0000"], [1, "#00FF00"]]
//   Curve [[0, 1], [1, 0]]: straight lines; or [time, value, tangent before, tangent after]
class Definitions {
 public:
  // Classes that files may name, under their C++ names; each folder lists its own in one table.
  template <class... T>
  static void Register() {
    (RegisterClass(typeid(T), []() -> std::unique_ptr<Definition> { return std::make_unique<T>(); }), ...);
  }

  // Loads every file below the folder, then resolves references. All errors at once, each with file,
  // definition and field. Fields that failed keep their defaults.
  static std::vector<std::string> Load(const std::string& folder);
  static void Clear();  // every pointer to a definition dangles afterwards; for tests

  // The definition of that name (case matters) and type, or null.
  template <class T>
  static const T* Find(std::string_view name) {
    for (const Definition* definition : Named(name))
      if (auto* found = dynamic_cast<const T*>(definition)) return found;
    return nullptr;
  }
  // In the order of their files and keys.
  template <class T>
  static std::vector<const T*> All() {
    std::vector<const T*> found;
    for (const Definition* definition : Everything())
      if (auto* match = dynamic_cast<const T*>(definition)) found.push_back(match);
    return found;
  }
  // All definitions of that name: different classes may share one.
  static std::span<const Definition* const> Named(std::string_view name);

 private:
  static void RegisterClass(const std::type_info& type, std::function<std::unique_ptr<Definition>()> make);
  static std::span<const Definition* const> Everything();
};
