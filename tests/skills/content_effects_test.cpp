/*
 * Proves that every trait and every skill of the loaded content does something in a fight. For a
 * trait, CourseOfBattle plays the same situation with and without it and reduces each run to a
 * hash, so the two runs may differ in nothing but the trait. For a skill, SkillHasAnEffect lets
 * its owner act alone on a small field and looks for traces that only the skill can leave. Each
 * test also has a counter-check, a blank trait and a fighter who never casts, in which nothing may
 * be found.
 */
#include <map>

#include "battle/show/battle_show.h"
#include "characters/characters_scene.h"
#include "characters/enemy_database.h"
#include "items/equipment/equip_item_runtime.h"
#include "map/map_action_rule.h"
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

// Adds the plain values, which is enough to rank finds against each other but does not give the
// resulting stat.
float SumOf(StatType wanted, const std::vector<ItemStatBonus>& bonuses) {
  float sum = 0;
  for (const ItemStatBonus& bonus : bonuses)
    if (bonus.targetStat == wanted) sum += bonus.value;
  return sum;
}

// What a patient player finds who wants one stat above all, and the mount that has most of it.
void Equip(CharacterRuntime& hero, StatType wanted) {
  constexpr int FindsOfEachPiece = 5, MostLevelsBelow = 15, VehicleLevel = 2;
  std::map<ItemSubType, std::pair<float, EquipItemPtr>> best;
  for (const EquipmentData* piece : Definitions::All<EquipmentData>())
    for (int finds = 0; finds < FindsOfEachPiece; ++finds) {
      const int levelsBelow = hero.Level() - piece->requiredLevel;
      // A hero of level 50 considers pieces that require level 35 to 50. Skipping comes before the
      // map is touched, so each entry in it ends up with a piece.
      if (levelsBelow < 0 || levelsBelow > MostLevelsBelow) continue;
      const auto find = std::make_shared<EquipItemRuntime>(piece);
      find->RollAffixes(Definitions::Find<AffixPoolSO>("AffixPool_Main"), true, true);
      auto& [most, worn] = best[piece->itemSubType];
      // A new entry holds no piece, so the first find is taken even if it adds nothing to the
      // wanted stat. Later ones have to be strictly better.
      if (const float sum = SumOf(wanted, find->GetAllBonuses()); !worn || sum > most)
        most = sum, worn = find;
    }
  for (const auto& [place, found] : best) hero.AddEquipment(found.second);
  // Picks the vehicle with the largest sum at the level it will have. The content must define at
  // least one vehicle, as there is no maximum of an empty list.
  hero.SetVehicle(std::ranges::max(Definitions::All<VehicleDefinitionSO>(), {},
                                   [&](const VehicleDefinitionSO* vehicle) {
                                     return SumOf(wanted, vehicle->GetStatBonusesForLevel(VehicleLevel));
                                   }),
                  {}, VehicleLevel);
}

// The hero and three more, some wounded or out of mana, meet a squad of a land that suits them.
void StartSituation(Arena& arena, const CharacterStatTemplateSO& hero) {
  BuildCharacterManagers(arena.scene.Root());
  std::vector<const MapActionRuleSO*> lands = Definitions::All<MapActionRuleSO>();
  // A land without quotas has no squad to draw from.
  std::erase_if(lands, [](const MapActionRuleSO* land) { return land->squadQuotas.empty(); });
  const MapActionRuleSO& land = *Random::Pick(lands);
  EnemyDatabase::TemplateList squad;
  EnemyDatabase::Require().TryGenerateSquadByCompositionId(Random::Pick(land.squadQuotas).squadId, squad,
                                                           land.EnemyPool());
  CharacterList players, enemies;
  for (const CharacterStatTemplateSO* enemy : squad) enemies.push_back(Veteran(*enemy, land.MaxEnemyLevel()));

  // Drawn once for the whole party, so a situation leans towards one stat and gives the traits
  // that depend on it an occasion to matter.
  const StatType wanted = Random::Pick<StatType>(
      {StatType::Attack, StatType::CriticalRate, StatType::CriticalDamage, StatType::DodgeRate});
  for (const CharacterStatTemplateSO* person :
       {&hero, &PersonNamed("P_003"), &PersonNamed("P_004"), &PersonNamed("P_005")}) {
    // Three levels above the strongest enemy, but at most 50: a land that ends at 20 gives heroes
    // of 23, one that ends at 48 gives 50 and not 51.
    players.push_back(Veteran(*person, std::min(land.MaxEnemyLevel() + 3, 50)));
    Equip(*players.back(), wanted);
    CharacterStats& stats = players.back()->Stats();
    // The equipment may have raised the maxima since Veteran filled the stats, so they are filled
    // again before a share is taken.
    stats.Refill();
    // The 1 stands in the list twice, so full health is twice as likely as either wound.
    stats.currentHealth *= Random::Pick<float>({0.08f, 0.25f, 1, 1});
    stats.currentMana *= Random::Pick<float>({0.5f, 1});
  }
  arena.Start(players, enemies);
}

// A hash of every unit's health, mana and cell in every frame. All draws of one frame give the same number,
// so a trait changes nothing merely by rolling. In every other situation the number changes each second.
size_t CourseOfBattle(CharacterStatTemplateSO hero, const TraitList& traits, int situation) {
  constexpr float Draws[] = {0.055f, 0.11f, 0.3f, 0.46f, 0.71f};
  // The hero is a copy, so the shared definition keeps its traits. As a parameter it also outlives
  // the arena that fights with it.
  hero.characterTraits = traits;
  // The number of the situation is all that the runs with and without a trait share. Land, squad,
  // equipment and wounds have to come out the same from it.
  Arena arena{uint64_t(situation)};
  StartSituation(arena, hero);
  // A trait that raises only this bonus would leave health, mana and cells as they are, so the
  // hash starts from it.
  size_t course = size_t(arena.Unit(BattleSide::Player)->character->GetSearchDropRarityTierOffsetBonus());
  while (arena.battle.IsBattleRunning() && Clock::Now() < 30) {
    // Situation 4 draws 0.71 throughout. Situation 3 draws 0.46 in the first second, 0.71 in the
    // next and then 0.055, as the index wraps around.
    const int shift = situation % 2 * int(Clock::Now());
    // Lives for one frame and is first created here, so the setup above still drew varied numbers.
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

// The hero of the trait's class; for other traits each hero in turn.
const CharacterStatTemplateSO& CarrierOf(const CharacterTraitDefinitionSO& trait, int situation) {
  std::vector<const CharacterStatTemplateSO*> heroes = Definitions::All<CharacterStatTemplateSO>();
  std::erase_if(heroes, [&](const CharacterStatTemplateSO* person) {
    return !person->name.starts_with("P_") ||
           (trait.restrictToClass && person->classId != trait.requiredClass);
  });
  // Halving gives situations 2 and 3 to the same hero, so each hero meets both a constant draw and
  // one that changes by the second.
  return *heroes.at(size_t(situation) / 2 % heroes.size());
}

TEST(SkillContent, EveryTraitChangesSomeBattle) {
  constexpr int Situations = 300;
  LoadContent();
  const Log::Capture log;
  const BattleShow::Unwatched unseen;
  // The courses without a trait, by hero and situation. They are the same for every trait, so each
  // is played only once.
  std::map<std::pair<const CharacterStatTemplateSO*, int>, size_t> withoutTrait;
  const auto changesABattle = [&](const CharacterTraitDefinitionSO& trait, int situations) {
    for (int situation = 1; situation <= situations; ++situation) {
      const CharacterStatTemplateSO& hero = CarrierOf(trait, situation);
      const auto [plain, isNew] = withoutTrait.try_emplace({&hero, situation});
      // try_emplace has put a 0 in place of a course not played yet, and isNew tells that it still
      // has to be computed.
      if (isNew) plain->second = CourseOfBattle(hero, {}, situation);
      // The first difference is enough, so only a trait without any effect goes through all the
      // situations.
      if (CourseOfBattle(hero, {&trait}, situation) != plain->second) return true;
    }
    return false;
  };
  // Two runs with nothing to tell them apart must give the same hash. Otherwise every comparison
  // below would succeed for no reason, so the test stops here.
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
  // The first is the caster, the second an ally for skills that help others.
  const CharacterList own{field.Add(BattleSide::Enemy, {5, 2}, Veteran(person, 10)), field.Enemy({5, 4})};
  // So much health that the targets outlast the whole observation.
  const auto sturdy = [](CharacterStatTemplateSO& target) { target.baseMaxHealth = 100000; };
  // Stands in column 0 and does not act, so a larger x later on means that the skill has moved it.
  const CharacterPtr farthest = field.Player({0, 3}, sturdy);
  field.Player({1, 1}, sturdy);
  field.Player({2, 2}, sturdy);
  field.Begin();
  // Both are wounded, since a heal could not be seen on a fighter with full health.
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
  // Basic attacks also do damage, so a hit counts only if its ids lead to the skill. Some skills
  // deal damage under a source id of their own, which is why chain lightning and ChainShot are
  // named.
  const auto isSkillHit = [&](const SkillField::Hit& hit) {
    return hit.result.finalDamage > 0 &&
           (hit.info.skillId == skillId || hit.info.sourceId == skillId ||
            hit.info.sourceId == FocusedRhythmSkillModuleSO::ChainLightningSourceId ||
            hit.info.sourceId.Text().find("ChainShot") != std::string::npos);
  };
  field.LetAct(own[0]);
  while (Clock::Now() < 40) {
    // Looks again every 0.2 seconds, because a timed modifier or a summoned unit may be gone by
    // the end.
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
  // Several persons may share a skill. emplace keeps the first of them, who then stands for all.
  std::map<const SkillDefinitionSO*, const CharacterStatTemplateSO*> owners;
  for (const CharacterStatTemplateSO* person : Definitions::All<CharacterStatTemplateSO>())
    owners.emplace(person->primarySkillConfig.definition, person);
  // A skill that nobody owns fails as well. contains is asked first, so the index never inserts an
  // empty owner that would then be dereferenced.
  for (const SkillDefinitionSO* skill : Definitions::All<SkillDefinitionSO>())
    EXPECT_TRUE(owners.contains(skill) && SkillHasAnEffect(*owners[skill])) << skill->name;

  CharacterStatTemplateSO idle = PersonNamed("E703");
  // Without a chance to cast only basic attacks remain, and the full 40 seconds have to pass
  // without a finding.
  idle.baseSkillCastChance = 0;
  EXPECT_FALSE(SkillHasAnEffect(idle)) << "basic attacks count as a skill's effect";
}

}  // namespace
