#pragma once
#include <deque>
#include <optional>
#include <string>

#include "battle/battle_manager.h"
#include "battle/battle_scene.h"
#include "battle/show/battle_objects.h"
#include "battle/units/battle_unit_runtime.h"
#include "battle/units/character_base.h"
#include "characters/people.h"
#include "engine/core/clock.h"
#include "engine/core/random.h"
#include "engine/core/scene.h"
#include "skills/skills_scene.h"

// A fighter without a body, for rules that need none. Keep its template.
inline BattleUnitPtr PlainUnit(const CharacterStatTemplateSO& who, BattleSide side, Vec2Int cell = {},
                               bool isSummon = false) {
  return BattleUnitRuntime::Create(CharacterRuntime::Create(&who), side, cell, nullptr, isSummon);
}

// Only the battle's part of the scene. Each arena resets the clock.
//
//   Arena arena;
//   arena.Start({arena.Hero("A")}, {arena.Hero("B")});
//   EXPECT_EQ(arena.RunToTheEnd(), BattleOutcome::PlayerWin);
struct Arena {
  explicit Arena(uint64_t seed = 1) {
    Random::Seed(seed);
    battle.settings = {};  // the content's may be tuned
    BuildSkillServices(scene.Root());
    BuildBattleScene(scene.Root().AddChild("BattleRoot"), battle);
  }

  // 100 health, 10 attack, a strike a second; `change` edits the template.
  template <class Change>
  CharacterPtr Hero(const std::string& id, Change change) {
    CharacterStatTemplateSO& person = people.emplace_back(PlainPerson(id));
    change(person);
    return CharacterRuntime::Create(&person);
  }
  CharacterPtr Hero(const std::string& id) {
    return Hero(id, [](CharacterStatTemplateSO&) {});
  }

  bool Start(const CharacterList& players, const CharacterList& enemies,
             const BattleDebug::CellList& playerCells = {}, const BattleDebug::CellList& enemyCells = {}) {
    outcome.reset();
    return battle.StartDebugBattle(players, enemies, playerCells, enemyCells);
  }
  // A character with a body on the field that takes no part in the battle.
  BattleUnitPtr Stand(const CharacterPtr& character, BattleSide side = BattleSide::Player,
                      Vec2Int cell = {}) {
    const auto build = side == BattleSide::Player ? BuildPlayerCharacter : BuildEnemyCharacter;
    auto& body = build(scene.Root()).Get<CharacterBase>();
    body.BindRuntime(character);
    battle.grid.PlaceCharacterAtGrid(body, cell);
    return bystanders.emplace_back(BattleUnitRuntime::Create(character, side, cell, &body));
  }
  // Nothing when it is still running after so many seconds, or ended without an outcome.
  std::optional<BattleOutcome> RunToTheEnd(float mostRealSeconds = 100) {
    const double end = Clock::RealNow() + mostRealSeconds;
    while (battle.IsBattleRunning() && Clock::RealNow() < end) scene.Step();
    return outcome;
  }
  const BattleUnitPtr& Unit(BattleSide side, size_t index = 0) const {
    return battle.units.Of(side).at(index);
  }

  std::deque<CharacterStatTemplateSO> people;  // outlive the characters made from them
  BattleUnitList bystanders;
  struct NewTime {
    NewTime() { Clock::Reset(); }
    ~NewTime() { Clock::Reset(); }
  } time;
  Scene scene;
  BattleManager& battle = BuildBattleManager(scene.Root().AddChild("Managers"));
  std::optional<BattleOutcome> outcome;
  Subscription ended = battle.OnBattleEnded.Subscribe([this](BattleOutcome with) { outcome = with; });
};
