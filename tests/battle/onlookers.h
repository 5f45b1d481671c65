#pragma once
#include "battle/arena.h"
#include "battle/units/character_base.h"

// A battle in which one hero and one enemy stand far apart and never move: all that happens is what a test
// does to them.
struct Onlookers : Arena {
  Onlookers() { Start({Hero("A", Root)}, {Hero("B", Root)}, {{0, 2}}, {{5, 2}}); }

  CharacterBase& Ours() const { return *Unit(BattleSide::Player)->body; }
  CharacterBase& Theirs() const { return *Unit(BattleSide::Enemy)->body; }
  template <class T>
  std::vector<T*> Seen() {
    return scene.FindAll<T>();
  }
  // Game seconds until it is so; -1 after three.
  template <class Condition>
  float SecondsUntil(Condition condition) {
    const double begin = Clock::Now();
    while (Clock::Now() < begin + 3) {
      if (condition()) return float(Clock::Now() - begin);
      scene.Step(0.01f);
    }
    return -1;
  }

 private:
  static void Root(CharacterStatTemplateSO& person) { person.baseMoveRange = 0; }
};
