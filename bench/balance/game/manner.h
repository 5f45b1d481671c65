#pragma once

// How a simulated player plays. Each player has a process of his own, and sets `current` in it.
struct Manner {
  const char* name = "careful";
  float leastOdds = 0.8f;   // to fight; nobody can tell an even fight from a slightly worse one
  float healsBelow = 0.8f;  // a hero's share of health; lower for an item that partly goes to waste
  float healsAtAnyWaste = 0.4f;
  float fleesBelow = 0.35f;  // the party's share of health, in a battle that looks lost
  float goesHomeBelow = 0.35f;
  bool wearsTheDearest = false;  // instead of what suits the hero

  static const Manner Careful, Careless;
  static const Manner* current;
};

inline constexpr Manner Manner::Careful;
inline constexpr Manner Manner::Careless{.name = "careless",
                                         .leastOdds = 0.6f,
                                         .healsBelow = 0.3f,
                                         .healsAtAnyWaste = 0.15f,
                                         .fleesBelow = 0.1f,
                                         .goesHomeBelow = 0.15f,
                                         .wearsTheDearest = true};
inline const Manner* Manner::current = &Careful;
