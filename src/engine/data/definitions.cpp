/*
 * Turns a folder of JSON files into typed objects in one registry that the whole program shares.
 * Classes must be registered before Load, because an entry's class name selects the function that
 * makes its object. Loading runs in three passes: all files are read and their fields filled, then
 * references between definitions are resolved, then each new definition gets its OnLoaded call.
 * Problems are collected as text along the way, so one bad entry doesn't stop the others.
 */
#include "engine/data/definitions.h"

#include <fmt/format.h>

#include <nlohmann/json.hpp>
#include <typeinfo>
#include <unordered_map>
#include <unordered_set>

#include "engine/core/log.h"
#include "engine/core/text.h"
#include "engine/data/files.h"
#include "engine/data/json_reader.h"

namespace {

using Json = nlohmann::ordered_json;

// The transparent hash and comparison let Named look up a string_view without building a string.
template <class T>
using ByName = std::unordered_map<std::string, T, TextHash, std::equal_to<>>;

// `owned` holds the objects; `everything` and `byName` point to the same ones and must be emptied
// with it.
struct Library {
  ByName<std::function<std::unique_ptr<Definition>()>> classes;
  std::vector<std::unique_ptr<Definition>> owned;
  std::vector<const Definition*> everything;
  ByName<std::vector<const Definition*>> byName;
};
// Built on the first call, so registration works even while other globals are still being
// initialized.
Library& Registry() {
  static Library library;
  return library;
}

// Holds what a single Load needs between its passes and is gone afterwards; the definitions
// themselves go to the registry.
class Loader {
 public:
  std::vector<std::string> errors;

  void LoadFile(const std::string& folder, const std::string& file);
  void ResolveReferences();
  void Finish();

 private:
  class Reader;
  // The reference holds the raw address of a field, perhaps inside a vector's item. No such list
  // may be resized before ResolveReferences has run.
  struct Pending {
    FieldVisitor::Reference reference;
    std::string name, place;
  };
  struct Loaded {
    Definition* definition;
    std::string place;
  };

  void LoadEntry(const std::string& place, const std::string& name, const std::string& className,
                 const Json& entry);
  bool FileExists(const char* folder, const std::string& path);

  std::vector<Pending> pending_;
  std::vector<Loaded> loaded_;
  ByName<std::unordered_set<std::string>> assets_;  // by folder
};

class Loader::Reader final : public JsonReader {
 public:
  Reader(Loader& loader, const std::string& place, const Json& entry)
      : JsonReader(entry), loader_(loader), place_(place) {}

  void Fill(Definition& definition) {
    // LoadFile has already used the class to choose the type, so the field is entered and left
    // without reading a value.
    if (EnterField("class")) LeaveField();
    definition.VisitFields(*this);
    EndRecord();
  }

 private:
  // With the place "items.json: Sword", the field "range" gives "items.json: Sword.range"; an
  // empty field means the entry itself.
  std::string Full(const std::string& field) const { return field.empty() ? place_ : place_ + "." + field; }
  void Complain(const std::string& place, const std::string& complaint) override {
    loader_.errors.push_back(Full(place) + ": " + complaint);
  }
  void OnUnknownField(const std::string& name) override {
    Complain(Place(), fmt::format("there is no field \"{}\"", name));
  }
  // An empty name clears the field at once. Others wait, since their target may stand further down
  // or in a later file.
  void Refer(const Reference& reference, const std::string& name) override {
    if (name.empty())
      reference.assign(reference.field, nullptr);
    else
      loader_.pending_.push_back({reference, name, Full(Place())});
  }
  bool FileExists(const char* folder, const std::string& path) override {
    return loader_.FileExists(folder, path);
  }

  Loader& loader_;
  // Not a copy: the string must outlive the reader, as it does in LoadEntry.
  const std::string& place_;
};

// Replaces the entry's "like" by the fields that it lacks of the named, earlier entry.
bool Inherit(Json& entry, const Json& entries) {
  for (const auto& [name, model] : entries.items()) {
    // Stopping at the entry itself rules out later entries and cycles. Since LoadFile goes through
    // entries in the same order, an earlier model already contains what it inherited.
    if (&model == &entry) break;
    if (entry["like"] != name || !model.is_object()) continue;
    entry.erase("like");
    // emplace leaves fields that exist: {"like": "A", "range": 3} keeps its 3 whatever A says.
    // Values are taken whole, so nested records aren't merged.
    for (const auto& [field, value] : model.items()) entry.emplace(field, Json(value));
    return true;
  }
  return false;
}

void Loader::LoadFile(const std::string& folder, const std::string& file) {
  auto complain = [&](const std::string& complaint) { errors.push_back(file + ": " + complaint); };
  std::string text, failure;
  if (!Files::Read(folder + "/" + file, text, failure)) return complain(failure);
  auto root = JsonReader::Parse(text, failure, [&](const std::vector<std::string>& path) {
    // Added to the iterator as 0 or 1: the keys definitions, Mat_001, range are reported as
    // "Mat_001.range", while a doubled top-level key keeps its name.
    const bool below = path.size() > 1;  // "definitions", which other complaints don't name either
    complain(Join({path.begin() + below, path.end()}, ".") + ": stands there twice");
  });
  if (!root) return complain(failure);
  if (!root->is_object() || !root->contains("definitions") || !(*root)["definitions"].is_object())
    return complain("a file looks like {\"class\": \"…\", \"definitions\": {…}}");
  for (const auto& [key, value] : root->items())
    if (key != "class" && key != "definitions") complain(fmt::format("there is no field \"{}\"", key));

  // Without a usable common class this stays empty, and LoadEntry reports each entry that names
  // none itself.
  std::string common = root->value("class", Json()).is_string() ? (*root)["class"].get<std::string>() : "";
  for (auto& [name, entry] : (*root)["definitions"].items()) {
    std::string place = file + ": " + name;
    if (!entry.is_object()) {
      errors.push_back(place + ": a record expected, not " + entry.type_name());
      continue;
    }
    // Must come before the class is looked up, so that a class inherited from the model takes
    // precedence over the file's.
    if (entry.contains("like") && !Inherit(entry, (*root)["definitions"])) {
      errors.push_back(place + ": \"like\" must name an earlier definition of this file");
      continue;
    }
    auto own = entry.find("class");
    LoadEntry(place, name, own != entry.end() && own->is_string() ? own->get<std::string>() : common, entry);
  }
}

void Loader::LoadEntry(const std::string& place, const std::string& name, const std::string& className,
                       const Json& entry) {
  Library& library = Registry();
  auto made = library.classes.find(className);
  if (made == library.classes.end()) {
    errors.push_back(fmt::format("{}: there is no class \"{}\"", place, className));
    return;
  }
  std::unique_ptr<Definition> definition = made->second();
  Definition& fresh = *definition;
  auto& namesakes = library.byName[name];
  for (const Definition* other : namesakes) {
    // Compares exact types, so a base and a derived class may share a name. A reference to the
    // base then fits both and is reported as ambiguous.
    if (typeid(*other) != typeid(fresh)) continue;
    errors.push_back(fmt::format("{}: there is another {} of this name", place, className));
    return;
  }
  fresh.name = name;
  // Complaints about fields don't reject the entry. It is registered regardless, which lets
  // references to it resolve.
  Reader(*this, place, entry).Fill(fresh);
  namesakes.push_back(&fresh);
  library.everything.push_back(&fresh);
  // Moving the pointer leaves the object where it is, so the addresses stored before and after
  // stay valid.
  library.owned.push_back(std::move(definition));
  loaded_.push_back({&fresh, place});
}

bool Loader::FileExists(const char* folder, const std::string& path) {
  // The folder is listed on the first question about it; later ones in the same Load use the
  // stored set.
  auto [files, first] = assets_.try_emplace(folder);
  if (first) {
    std::vector<std::string> ignored;  // without the folder every file in it is reported
    for (std::string& file : Files::Below(Files::Asset(folder), ignored))
      files->second.insert(std::move(file));
  }
  return files->second.contains(path);
}

void Loader::ResolveReferences() {
  for (const Pending& wanted : pending_) {
    const Definition* found = nullptr;
    int fitting = 0;
    auto namesakes = Definitions::Named(wanted.name);
    for (const Definition* definition : namesakes) {
      if (!wanted.reference.fits(*definition)) continue;
      found = definition;
      ++fitting;
    }
    // Unless exactly one definition fits, the field is left as it was.
    if (fitting == 1) {
      wanted.reference.assign(wanted.reference.field, found);
      continue;
    }
    // No fit means either that the name is unknown or that its owners have other types;
    // `namesakes` tells these apart.
    const char* complaint = fitting > 1         ? "\"{}\" could be several definitions"
                            : namesakes.empty() ? "there is no definition \"{}\""
                                                : "\"{}\" is of another class";
    errors.push_back(wanted.place + ": " + fmt::format(fmt::runtime(complaint), wanted.name));
  }
}

// Runs in loading order, so a definition may see others whose OnLoaded is still to come.
void Loader::Finish() {
  for (const Loaded& loaded : loaded_)
    loaded.definition->OnLoaded(
        [&](const std::string& complaint) { errors.push_back(loaded.place + ": " + complaint); });
}

}  // namespace

std::vector<std::string> Definitions::Load(const std::string& folder) {
  Loader loader;
  // Below returns sorted paths, which makes the order of definitions and errors repeatable. A
  // second Load without Clear reports the entries it finds again as duplicates.
  for (const std::string& file : Files::Below(folder, loader.errors))
    if (file.ends_with(".json")) loader.LoadFile(folder, file);
  loader.ResolveReferences();
  loader.Finish();
  return std::move(loader.errors);
}

// Registered classes stay, so Load can follow without registering them again.
void Definitions::Clear() {
  Library& library = Registry();
  library.everything.clear();
  library.byName.clear();
  library.owned.clear();
}

// Registering a class again replaces its maker.
void Definitions::RegisterClass(const std::type_info& type,
                                std::function<std::unique_ptr<Definition>()> make) {
  Registry().classes.insert_or_assign(Log::NameOf(type), std::move(make));
}

// The span views the registry's own list: loading another definition of that name or calling Clear
// may invalidate it.
std::span<const Definition* const> Definitions::Named(std::string_view name) {
  auto found = Registry().byName.find(name);
  if (found == Registry().byName.end()) return {};
  return found->second;
}

std::span<const Definition* const> Definitions::Everything() { return Registry().everything; }
