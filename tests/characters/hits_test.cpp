/*
 * Follows complete hits through traits, damage sharing, vehicles and death. In the first test,
 * hooks and event handlers write to one global trace, and the finished text is compared with the
 * expected order, including hits that start inside other hits. The remaining tests use single
 * characters to check blocked skills and the way charms, reductions and weathering combine. Random
 * draws are scripted wherever a dodge or critical could change the outcome.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "characters/abilities/damage_sharing.h"
#include "characters/abilities/skill_context.h"
#include "characters/fighter.h"
#include "engine/core/random.h"
#include "support/content.h"

namespace {

// Shared by all hooks below, so it must be cleared before every hit.
std::string trace;
void Note(const std::string& what) { trace += (trace.empty() ? "" : ", ") + what; }

std::string Outcome(const DamageResult& result) {
  return fmt::format("{:.4g}{}{}{}", result.incomingDamage, result.isCritical ? " critical" : "",
                     result.isDodged ? " dodged" : "", result.targetDied ? " dead" : "");
}

// In the trace, "<" marks the damage before the hit is resolved and ">" the result in the hook
// afterwards. The event handler in the test adds "=" for the final notice.
struct Witness : CharacterTraitDefinitionSO {
  void OnBeforeTakeDamage(CharacterRuntime& unit, DamageInfo& info) const override {
    Note(fmt::format("{} < {}", unit.CharacterId(), info.baseDamage));
  }
  void OnAfterTakeDamage(CharacterRuntime& unit, const DamageInfo&,
                         const DamageResult& result) const override {
    Note(unit.CharacterId() + " > " + Outcome(result));
  }
};
// Reflects damage from inside the incoming hit.
struct Thorns : CharacterTraitDefinitionSO {
  void OnAfterTakeDamage(CharacterRuntime& unit, const DamageInfo& info, const DamageResult&) const override {
    // The flag ends the exchange: if both sides had thorns, each reflection would otherwise cause
    // another one.
    if (info.sourceRuntime && !info.isReflectedDamage)
      info.sourceRuntime->ReceiveDamage(
          {.baseDamage = 3, .isReflectedDamage = true, .sourceRuntime = unit.shared_from_this()});
  }
};
// Revives its carrier once, before the other traits' hooks run.
struct SecondWind : CharacterTraitDefinitionSO {
  // The low number puts this hook ahead of the witness, so the trace shows the revival before the
  // result.
  int AfterTakeDamagePriority() const override { return -100; }
  void OnAfterTakeDamage(CharacterRuntime& unit, const DamageInfo&,
                         const DamageResult& result) const override {
    // The state lasts for the whole battle, so the second deadly hit is final.
    if (!result.targetDied || unit.HasTimedState("used")) return;
    unit.AddTimedState("used", TimedState::WholeBattle);
    // This also removes the death from the result, since the witness afterwards notes "E001 >
    // 1200" without "dead".
    unit.RecoverFromSeriousInjury(10);
    Note(unit.CharacterId() + " gets up");
  }
};

struct Guardian : IDamageSharing {
  Guardian(CharacterPtr guardian, CharacterPtr ward) : guardian(guardian), ward(ward) { Provide(); }
  bool TryResolveDamageShare(CharacterRuntime& target, const DamageInfo&, CharacterPtr& unit,
                             float& ratio) override {
    unit = guardian;
    // Of 10 damage the guardian takes 4 and the ward keeps 6.
    ratio = 0.4f;
    return &target == ward.get();
  }
  // Leaves the share as it is, so the guardian feels the full 4.
  void ApplySharedDamageReduction(CharacterRuntime&, DamageInfo&) override {}
  CharacterPtr guardian, ward;
};

TEST(Hits, RunTheirStepsInOrder) {
  ASSERT_EQ(LoadContent(), std::vector<std::string>());
  const auto person = [](const char* id) -> const CharacterStatTemplateSO& {
    return *Definitions::Find<CharacterStatTemplateSO>(id);
  };
  const Witness witness;
  const Thorns thorns;
  const SecondWind secondWind;
  Fighter medic(person("P_001"), BattleSide::Player), sniper(person("P_003"), BattleSide::Player),
      guard(person("P_008"), BattleSide::Player), dog(person("E001"), BattleSide::Enemy),
      monkey(person("E003"), BattleSide::Enemy);
  // Holds the subscriptions for the whole test, so the handlers stay connected.
  std::vector<Subscription> events;
  for (Fighter* fighter : {&medic, &sniper, &guard, &dog, &monkey}) {
    fighter->model->RegisterTemporaryTraitDefinitions({&witness}, "test");
    fighter->model->BeginBattleSession();
    events.push_back(fighter->model->DamageResolved.Subscribe(
        [](CharacterRuntime& unit, const DamageInfo&, const DamageResult& result) {
          Note(unit.CharacterId() + " = " + Outcome(result));
        }));
  }
  sniper->RegisterTemporaryTraitDefinitions({&thorns}, "test");
  dog->RegisterTemporaryTraitDefinitions({&secondWind}, "test");
  // The vehicle gives the sniper a cataclysm that the others lack. It deals a fifth more to them
  // and takes a fifth less: 10 becomes 12 or 8.
  sniper->SetVehicle(Definitions::Find<VehicleDefinitionSO>("VH_001"), "radiation");
  const Guardian guardian(guard.model, medic.model);
  // Enough for the first share of 4, but not for the later one of 40.
  guard->Stats().currentHealth = 9;

  // The rows share the same fighters, so health, deaths and the used revival carry over and the
  // order must stay. In the first row 10 × 1.2 × 1.5 = 18. A dodged hit is not shared, and a
  // guardian's death does not change the ward's part: 100 still splits into 40 and 60.
  const struct {
    const char* what;
    Fighter &attacker, &target;
    float damage;
    std::vector<float> draws;  // dodge, critical
    const char* trace;
  } hits[] = {
      {"a cataclysm helps against those without, then the critical",
       sniper,
       dog,
       10,
       {1, 0},
       "E001 < 10, E001 > 18 critical, E001 = 18 critical"},
      {"and shields from them; thorns strike within the hit",
       dog,
       sniper,
       10,
       {1},
       "P_003 < 10, P_003 > 8, E001 < 3, E001 > 3, E001 = 3, P_003 = 8"},
      {"the guardian takes its share first",
       monkey,
       medic,
       10,
       {1},
       "P_001 < 10, P_008 < 4, P_008 > 4, P_008 = 4, P_001 > 6, P_001 = 6"},
      {"nothing to share", monkey, medic, 10, {0}, "P_001 < 10, P_001 > 10 dodged, P_001 = 10 dodged"},
      {"saved from death", sniper, dog, 1000, {1}, "E001 < 1000, E001 gets up, E001 > 1200, E001 = 1200"},
      {"only once", sniper, dog, 1000, {1}, "E001 < 1000, E001 > 1200 dead, E001 = 1200 dead"},
      {"the dead feel nothing", sniper, dog, 1000, {1}, ""},
      {"a guardian dies of its share",
       monkey,
       medic,
       100,
       {1},
       "P_001 < 100, P_008 < 40, P_008 > 40 dead, P_008 = 40 dead, P_001 > 60, P_001 = 60"},
  };
  for (const auto& hit : hits) {
    SCOPED_TRACE(hit.what);
    Random::Script script(hit.draws);
    trace.clear();
    // A second draw in the row switches criticals on; at a chance of 0.5 the draw of 0 succeeds.
    hit.target->ReceiveDamage({.baseDamage = hit.damage,
                               .canCrit = hit.draws.size() > 1,
                               .critChance = 0.5f,
                               .critMultiplier = 1.5f,
                               .sourceRuntime = hit.attacker.model});
    EXPECT_EQ(trace, hit.trace);
  }
  // One entry, although two hits were deadly: the revival kept the first from being shown, and the
  // hit on the dead dog added nothing.
  EXPECT_EQ(dog.shown, Shown{"death"});
  EXPECT_EQ(guard.shown, Shown{"death"});  // although the hit bypassed its view
  // This matches one stack for each of the sniper's three hits that found the dog alive.
  EXPECT_EQ(dog->cataclysm.ActiveCount(CataclysmType::Radiation), 3);
}

// Blocks other characters' primary skills: the whole cast, or single effects.
struct Stubborn : CharacterTraitDefinitionSO {
  explicit Stubborn(bool wholeCast) : wholeCast(wholeCast) {}
  void OnBeforeReceiveSkillEffect(CharacterRuntime&, SkillEffectContext& effect) const override {
    ++asked;
    wholeCast ? effect.BlockWholeCast("no") : effect.Block("no");
  }
  bool wholeCast;
  // Mutable because the hook that counts is const.
  mutable int asked = 0;
};

TEST(Hits, TraitsCanBlockSkillHits) {
  for (const bool wholeCast : {false, true}) {
    const Stubborn stubborn(wholeCast);
    CharacterStatTemplateSO mule = PlainPerson("Mule");
    mule.characterTraits = {&stubborn};
    const CharacterPtr unit = CharacterRuntime::Create(&mule);
    const DamageInfo spell{.baseDamage = 10, .skillCastId = 7, .isPrimarySkill = true};
    for (int i = 0; i < 2; ++i) {
      const DamageResult result = unit->TakeDamage(spell);
      EXPECT_TRUE(result.isBlocked);
      // A blocked hit still reports what came in, although no health is lost.
      EXPECT_EQ(result.incomingDamage, 10);
    }
    // A block of the whole cast is remembered for cast 7, so the second hit is refused without
    // asking again. A block of a single effect is asked for each time.
    EXPECT_EQ(stubborn.asked, wholeCast ? 1 : 2);
    EXPECT_EQ(unit->Stats().currentHealth, 100);
    DamageInfo share = spell, arrow = spell;
    share.isSharedDamage = true;
    arrow.isPrimarySkill = false;
    unit->TakeDamage(share);
    unit->TakeDamage(arrow);
    // Shared damage and hits that are not primary skills skip the block: 100 - 10 - 10 = 80.
    EXPECT_EQ(unit->Stats().currentHealth, 80);
  }
}

TEST(Hits, CharmsReduceAndWeatheringRaisesDamage) {
  CharacterCharmSetSO set;
  set.tiers = {{.requiredPieces = 1, .finalDamageReduction = 0.2f}};
  const CharacterCharmData charm = PlainCharm(CharacterCharmSlot::Star, {}, &set);
  CharacterStatTemplateSO person = PlainPerson("P");
  person.baseDodgeRate = 0.2f;
  // The charm's fifth multiplies with the hit's own reduction: 100 × 0.5 × 0.8 = 40. A negative
  // reduction counts as 0, and a full one still leaves 1. One weathering stack lowers the dodge
  // rate from 0.2 to 0.08, so a draw of 0.1 hits. Thirty stacks remove the dodge, so that even a
  // draw of 0 hits, and raise the damage by half: 80 × 1.5 = 120.
  const struct {
    float reduction;
    int weathering;
    float dodgeDraw, lost;
  } cases[] = {{0.5f, 0, 1, 40}, {-0.3f, 0, 1, 80}, {1.5f, 0, 1, 1},
               {0, 0, 0.2f, 0},  {0, 1, 0.1f, 80},  // dodges 12 % less
               {0, 30, 0, 120}};                    // and takes more damage
  for (const auto& c : cases) {
    const CharacterPtr unit = CharacterRuntime::Create(&person);
    // With the usual 100 health the last row would kill the unit.
    unit->Stats().maxHealth.baseValue = unit->Stats().currentHealth = 1000;
    std::string reason;
    ASSERT_TRUE(unit->TryEquipCharm(Owned(charm, 1), reason));
    unit->ApplyCataclysmStacks(CataclysmType::Weathering, c.weathering, 60, 1, "test", nullptr);
    Random::Script script({c.dodgeDraw});
    EXPECT_FLOAT_EQ(
        unit->TakeDamage({.baseDamage = 100, .finalDamageReductionPercent = c.reduction}).finalDamage, c.lost)
        << &c - cases;
  }
}

}  // namespace
