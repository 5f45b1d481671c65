#pragma once
#include <unordered_map>

#include "characters/character_runtime.h"

// State that a shared skill module or trait keeps for each character between casts. The key is the
// character's instance number, so a new character never inherits the entry of a freed one. Definitions are
// const, hence the const operations. The owner erases a character's entry when its battle session ends.
template <class T>
class PerCaster {
 public:
  // Adds a default entry when there is none. The reference stays valid until that entry is erased.
  T& Of(const CharacterRuntime& caster) const { return entries_[caster.InstanceNumber()]; }
  T* Find(const CharacterRuntime& caster) const {
    const auto found = entries_.find(caster.InstanceNumber());
    return found == entries_.end() ? nullptr : &found->second;
  }
  void Erase(const CharacterRuntime& caster) const { entries_.erase(caster.InstanceNumber()); }
  void Clear() const { entries_.clear(); }

 private:
  mutable std::unordered_map<int, T> entries_;
};
