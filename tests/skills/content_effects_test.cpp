#include <map>

#include "battle/show/battle_show.h"
#include "skills/modules/hero/focused_rhythm.h"
#include "skills/skill_field.h"
#include "support/content.h"

namespace {

using TraitList = std::vector<const CharacterTraitDefinitionSO*>;

const CharacterStatTemplateSO& PersonNamed(const char* id) {
  return *Definitions::Find<CharacterStatTemplateSO>(id);
}

CharacterPtr Veteran(const CharacterStatTemplateSO& person, int level) {
  const CharacterPtr character = CharacterRuntime::Create(&person);
  character->ResetToLevelIgnoringCaps(level);
  character->RestorePrimarySkillLevel(1);
  character->Stats().Refill();  // up to the maxima that its traits have raised
  return character;
}

// A hero with the traits and two allies, in one of many situations: wounded, out of mana, above the caps,
// outnumbered.
void StartSituation(Arena& arena, const CharacterStatTemplateSO& hero) {
  const CharacterList players{Veteran(hero, 20), Veteran(PersonNamed("P_003"), 20),
                              Veteran(PersonNamed("P_004"), 20)};
  const int enemyLevel = Random::Pick<int>({4, 12, 20});
  CharacterList enemies;
  const bool isHorde = Random::Chance(0.15f);  // all eight, and nobody dies soon
  for (const char* id : {"E212", "E212", "E215", "E215", "E402", "E703", "EB001_Jmq", "E212"})
    if (isHorde || enemies.size() < 2 || Random::Chance(0.7f))
      enemies.push_back(Veteran(PersonNamed(id), enemyLevel));

  const bool isAboveCaps = Random::Chance(0.4f);
  for (const CharacterList& side : {players, enemies})
    for (const CharacterPtr& fighter : side) {
      CharacterStats& stats = fighter->Stats();
      if (isHorde) stats.currentHealth = stats.maxHealth.baseValue *= 20;
      stats.currentHealth *= Random::Pick<float>({0.08f, 0.25f, 1, 1});
      stats.currentMana *= Random::Pick<float>({0.5f, 1});
      stats.criticalRate.baseValue = isAboveCaps ? 1 : 0.1f;  // just below one of the draws
      if (!isAboveCaps) continue;
      stats.dodgeRate.baseValue = 1;
      stats.criticalDamage.baseValue = 4;
    }
  arena.Start(players, enemies);
}

// A hash of every unit's health, mana and cell in every frame. All draws of one frame give the same number,
// so a trait changes nothing merely by rolling. In every other situation the number changes each second.
size_t CourseOfBattle(CharacterStatTemplateSO hero, const TraitList& traits, int situation) {
  constexpr float Draws[] = {0.055f, 0.11f, 0.3f, 0.5f, 0.75f};
  hero.characterTraits = traits;
  Arena arena{uint64_t(situation)};
  StartSituation(arena, hero);
  size_t course = size_t(arena.Unit(BattleSide::Player)->character->GetSearchDropRarityTierOffsetBonus());
  while (arena.battle.IsBattleRunning() && Clock::Now() < 30) {
    const int shift = situation % 2 * int(Clock::Now());
    const Random::Script draws({Draws[size_t(situation + shift) % std::size(Draws)]});
    arena.scene.Step();
    for (const BattleUnitPtr& unit : arena.battle.units.all) {
      const CharacterStats& stats = unit->character->Stats();
      const Vec2Int cell = unit->GridPosition();
      for (const float value : {stats.currentHealth, stats.currentMana, float(cell.x), float(cell.y)})
        course = course * 31 + std::hash<float>()(value);
    }
  }
  return course;
}

// The hero of the trait's class; for the other traits, the sniper with a gun that costs mana.
CharacterStatTemplateSO CarrierOf(const CharacterTraitDefinitionSO& trait) {
  if (trait.restrictToClass)
    for (const CharacterStatTemplateSO* person : Definitions::All<CharacterStatTemplateSO>())
      if (person->name.starts_with("P_") && person->classId == trait.requiredClass) return *person;
  const bool needsIntelligence = trait.traitId == "Trait_General_08";
  CharacterStatTemplateSO hero = PersonNamed(needsIntelligence ? "P_004" : "P_003");
  hero.defaultWeapon = Definitions::Find<EquipmentData>("Weap_044");
  return hero;
}

TEST(SkillContent, EveryTraitChangesSomeBattle) {
  constexpr int Situations = 100;
  LoadContent();
  const Log::Capture log;
  const BattleShow::Unwatched unseen;
  const auto changesABattle = [](const CharacterTraitDefinitionSO& trait, int situations) {
    const CharacterStatTemplateSO hero = CarrierOf(trait);
    for (int situation = 1; situation <= situations; ++situation)
      if (CourseOfBattle(hero, {&trait}, situation) != CourseOfBattle(hero, {}, situation)) return true;
    return false;
  };
  ASSERT_FALSE(changesABattle(CharacterTraitDefinitionSO(), 10)) << "battles differ without a cause";
  for (const CharacterTraitDefinitionSO* trait : Definitions::All<CharacterTraitDefinitionSO>())
    EXPECT_TRUE(changesABattle(*trait, Situations)) << trait->name;
  EXPECT_EQ(log.Count(Log::Level::Error), 0);
}

// Only the caster acts, without traits, so every heal, timed modifier, pull and summon is its skill's.
bool SkillHasAnEffect(CharacterStatTemplateSO person) {
  person.characterTraits.clear();
  const Name skillId = person.primarySkillConfig.definition->skillId;
  SkillField field;
  const CharacterList own{field.Add(BattleSide::Enemy, {5, 2}, Veteran(person, 10)), field.Enemy({5, 4})};
  const auto sturdy = [](CharacterStatTemplateSO& target) { target.baseMaxHealth = 100000; };
  const CharacterPtr farthest = field.Player({0, 3}, sturdy);
  field.Player({1, 1}, sturdy);
  field.Player({2, 2}, sturdy);
  field.Begin();
  for (const CharacterPtr& fighter : own) field.SetHealth(fighter, 0.3f);
  const float wounds = field.Lost(own[0]) + field.Lost(own[1]);
  const size_t units = field.battle.units.all.size();
  const auto hasTimedModifier = [](const BattleUnitPtr& unit) {
    const CharacterStats& stats = unit->character->Stats();
    for (const CharacterStat* stat :
         {&stats.attackSpeedMultiplier, &stats.physicalResist, &stats.magicResist})
      for (const StatModifier& modifier : stat->StatModifiers())
        if (modifier.duration == StatModDuration::Temporary) return true;
    return false;
  };
  const auto isSkillHit = [&](const SkillField::Hit& hit) {
    return hit.result.finalDamage > 0 &&
           (hit.info.skillId == skillId || hit.info.sourceId == skillId ||
            hit.info.sourceId == FocusedRhythmSkillModuleSO::ChainLightningSourceId ||
            hit.info.sourceId.Text().find("ChainShot") != std::string::npos);
  };
  field.LetAct(own[0]);
  while (Clock::Now() < 40) {
    field.Run(0.2f);
    const BattleUnitList& all = field.battle.units.all;
    if (all.size() > units || UnitOf(farthest)->GridPosition().x > 0 ||
        field.Lost(own[0]) + field.Lost(own[1]) < wounds || std::ranges::any_of(all, hasTimedModifier) ||
        std::ranges::any_of(field.hits, isSkillHit))
      return true;
  }
  return false;
}

TEST(SkillContent, EverySkillHasAnEffectWhenItsOwnerFights) {
  LoadContent();
  std::map<const SkillDefinitionSO*, const CharacterStatTemplateSO*> owners;
  for (const CharacterStatTemplateSO* person : Definitions::All<CharacterStatTemplateSO>())
    owners.emplace(person->primarySkillConfig.definition, person);
  for (const SkillDefinitionSO* skill : Definitions::All<SkillDefinitionSO>())
    EXPECT_TRUE(owners.contains(skill) && SkillHasAnEffect(*owners[skill])) << skill->name;

  CharacterStatTemplateSO idle = PersonNamed("E703");
  idle.baseSkillCastChance = 0;
  EXPECT_FALSE(SkillHasAnEffect(idle)) << "basic attacks count as a skill's effect";
}

}  // namespace
