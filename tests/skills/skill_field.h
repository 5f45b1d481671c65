#pragma once
#include <gtest/gtest.h>

#include <deque>
#include <functional>
#include <vector>

#include "battle/arena.h"
#include "characters/abilities/skill_context.h"
#include "engine/core/log.h"
#include "skills/skill_targets.h"

// The definitions and records of a SkillField. A base class of its own, so that they outlive the battle.
struct SkillFieldRecords {
  struct CastRecorder : SkillModuleSO {
    SkillFieldRecords* records = nullptr;
    void OnWindup(SkillContext& context) const override { records->lastCast = context.shared_from_this(); }
  };
  struct ResultRecorder : CharacterTraitDefinitionSO {
    SkillFieldRecords* records = nullptr;
    void OnAfterPrimarySkillCast(CharacterRuntime&, SkillContext&,
                                 const DamageResult& result) const override {
      records->castResults.push_back(result);
    }
  };

  SkillDefinitionSO skill;  // the figures that Knows copies: 100 damage or healing, no wait, cost or cooldown
  std::deque<SkillDefinitionSO> skills;
  CastRecorder castRecorder;
  ResultRecorder resultRecorder;
  // Of fighters made with Knows: the latest cast, and what the after-cast hooks received for each cast.
  std::shared_ptr<SkillContext> lastCast;
  std::vector<DamageResult> castResults;
  Log::Capture log;
};

// A running battle in which units stand on any cell and act only when the test lets them. Fighters have 1000
// health, 10 attack, 10 intelligence and no resistance; they never dodge or strike critically. Declare
// modules, traits and styles before the field: they must outlive it.
//
//   SkillField field;
//   const CharacterPtr caster = field.Enemy({5, 2}, field.Knows({&module})), hero = field.Player({0, 2});
//   field.Begin();
//   field.Cast(caster);
//   EXPECT_EQ(field.Lost(hero), 100);
struct SkillField : SkillFieldRecords, Arena {
  using Change = std::function<void(CharacterStatTemplateSO&)>;
  struct Hit {
    CharacterPtr target;
    DamageInfo info;
    DamageResult result;
    double time = 0;
  };

  explicit SkillField(uint64_t seed = 1);
  ~SkillField();  // fails the test for logged errors

  // A copy of `skill` with these modules.
  Change Knows(std::vector<const SkillModuleSO*> modules,
               std::vector<const CharacterTraitDefinitionSO*> traits = {});
  static Change Has(std::vector<const CharacterTraitDefinitionSO*> traits);

  // Before Begin.
  CharacterPtr Player(Vec2Int cell, const Change& change = {}) {
    return Add(BattleSide::Player, cell, change);
  }
  CharacterPtr Enemy(Vec2Int cell, const Change& change = {}) { return Add(BattleSide::Enemy, cell, change); }
  CharacterPtr Add(BattleSide side, Vec2Int cell, const Change& change = {});
  CharacterPtr Add(BattleSide side, Vec2Int cell, const CharacterPtr& character);  // e.g. from the content
  void Begin();

  // Starts a real cast, without conditions or approach, and returns `lastCast`. Without a target, the one
  // that the unit would choose. The impact step has run on return unless the skill has a wind-up.
  std::shared_ptr<SkillContext> Cast(const CharacterPtr& caster, CharacterPtr target = nullptr);
  bool CanCast(const CharacterPtr& caster);  // by the modules' conditions
  void LetAct(const CharacterPtr& character) { UnitOf(character)->nextActionReadyTime = 0; }
  void Run(float seconds) { scene.Run(seconds); }

  void Move(const CharacterPtr& character, Vec2Int cell);
  static void SetHealth(const CharacterPtr& character, float ratio);
  static void Kill(const CharacterPtr& character);
  static float Lost(const CharacterPtr& character);  // missing health
  std::vector<Hit> HitsOn(const CharacterPtr& character) const;

  std::vector<Hit> hits;  // on the fighters that were added, in order

 private:
  struct Fighter {
    CharacterPtr character;
    BattleSide side;
    Vec2Int cell;
  };

  std::vector<Fighter> fighters_;
  std::vector<Subscription> listeners_;
};
