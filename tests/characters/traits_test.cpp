/*
 * Follows which traits a character has and which hooks reach them. NotingTrait and NotingModule
 * write a line to a shared Log for each hook they receive, so the tests can compare the exact
 * order of calls. Traits come from the character's template, the default weapon, worn equipment
 * and temporary registration. Modules belong to the primary skill and take part once it has a
 * level.
 */
#include <gtest/gtest.h>

#include "characters/abilities/basic_attack_trait_context.h"
#include "characters/abilities/skill_context.h"
#include "characters/fighter.h"

namespace {

using Log = std::vector<std::string>;

// Keeps a reference to the test's log, which must be declared before the trait and outlive it. The
// hooks are const and can still write, because the reference leads outside the object.
struct NotingTrait : CharacterTraitDefinitionSO {
  NotingTrait(const std::string& id, Log& log) : log(log) { traitId = id; }
  void Note(const char* what) const { log.push_back(traitId + " " + what); }

  // Notes the key instead of the trait's id: the key names the source, the place in the source's
  // list and the trait, as in "TemplateTraits|3|b".
  void OnApplied(CharacterRuntime&, const std::string& key) const override { log.push_back("+" + key); }
  void OnRemoved(CharacterRuntime&, const std::string& key) const override { log.push_back("-" + key); }
  void OnBattleStarted(CharacterRuntime&) const override { Note("start"); }
  void OnBattleEnded(CharacterRuntime&) const override { Note("end"); }
  void OnAfterPrimarySkillCast(CharacterRuntime&, SkillContext&, const DamageResult&) const override {
    Note("cast");
  }
  void OnKilledTarget(CharacterRuntime&, CharacterRuntime&, SkillContext&,
                      const DamageResult&) const override {
    Note("kill by cast");
  }
  void OnBeforeBasicAttack(CharacterRuntime&, BasicAttackTraitContext&) const override { Note("before"); }
  void OnAfterBasicAttack(CharacterRuntime&, BasicAttackTraitContext&, const DamageResult&) const override {
    Note("after");
  }
  void OnKilledTargetByBasicAttack(CharacterRuntime&, CharacterRuntime&, BasicAttackTraitContext&,
                                   const DamageResult&) const override {
    Note("kill");
  }
  float GetDodgeRateCapBonus(const CharacterRuntime&) const override { return bonus; }
  // The conversion drops the fraction, so tests that use this bonus should choose whole numbers.
  int GetSearchDropRarityTierOffsetBonus(const CharacterRuntime&) const override { return int(bonus); }

  Log& log;
  float bonus = 0;
};

TEST(Traits, ComeFromTemplateAndGear) {
  Log log;
  NotingTrait a("a", log), b("b", log), heavy("heavy", log), fists("fists", log), blade("blade", log);
  heavy.restrictToClass = true;
  heavy.requiredClass = CharacterClass::Heavy;
  EquipmentData defaultWeapon = PlainPiece("Fists", ItemSubType::Weapon, {});
  defaultWeapon.traitBonuses = {&fists};
  EquipmentData sword = PlainPiece("Sword", ItemSubType::Weapon, {});
  sword.rarity = Rarity::Legendary;
  sword.traitBonuses = {&blade};
  CharacterStatTemplateSO person = PlainPerson("P");
  // The empty entry is skipped and heavy is listed without being applied, but both keep their
  // place in the numbering, so b gets index 3.
  person.characterTraits = {&a, nullptr, &heavy, &b};
  person.defaultWeapon = &defaultWeapon;

  const CharacterPtr hero = CharacterRuntime::Create(&person);
  EXPECT_EQ(log, (Log{"+TemplateTraits|0|a", "+TemplateTraits|3|b", "+TemplateDefaultWeapon:Fists|0|fists"}));
  ASSERT_EQ(hero->TraitEntries().size(), 4u);
  EXPECT_FALSE(hero->TraitEntries()[1].isActive);  // listed, but for another class

  const EquipItemPtr worn = Owned(sword);
  std::string reason;
  // The two affixes differ in their source kind, which decides the form of the key: a mark names
  // the slot and the item, a stone the item and "RuntimeTrait".
  worn->DebugForceAddTraitAffix({&a, "mark", TraitAffixSourceKind::EquipmentMark}, reason);
  worn->DebugForceAddTraitAffix({&b, "stone", TraitAffixSourceKind::UpgradeStone}, reason);
  log.clear();
  // New equipment rebuilds the whole list: the active traits are removed, then those of the
  // template and the gear are applied. The default weapon's trait stays away while a sword is
  // worn.
  hero->AddEquipment(worn);
  EXPECT_EQ(log, (Log{"-TemplateTraits|0|a", "-TemplateTraits|3|b", "-TemplateDefaultWeapon:Fists|0|fists",
                      "+TemplateTraits|0|a", "+TemplateTraits|3|b", "+Sword|0|blade",
                      "+EquipmentMark:Weapon:Sword:mark|0|a", "+Sword:RuntimeTrait:stone|0|b"}));

  log.clear();
  // A blank source name becomes "TemporaryTraits". This adds to the list without a rebuild, so the
  // log has a single line.
  hero->RegisterTemporaryTraitDefinitions({&fists}, " ");
  EXPECT_EQ(log, Log{"+TemporaryTraits|0|fists"});
  hero->RemoveEquipmentWithSameType(*worn);
  // The template's three entries and one for fists. Had the temporary trait stayed beside the
  // default weapon's, there would be five.
  EXPECT_EQ(hero->TraitEntries().size(), 4u);
}

TEST(Traits, SumTheirBonuses) {
  Log log;
  NotingTrait generous("a", log), mean("b", log);
  generous.bonus = 2;
  mean.bonus = -5;
  CharacterStatTemplateSO person = PlainPerson("P");
  // The same definition listed twice counts twice: 2 + 2 = 4 for dodge, and 2 - 5 + 2 = -1 for
  // search rarity.
  person.characterTraits = {&generous, &mean, &generous};
  const CharacterPtr hero = CharacterRuntime::Create(&person);
  EXPECT_FLOAT_EQ(hero->GetDodgeRateCapBonus(), 4);           // negative bonuses are ignored …
  EXPECT_EQ(hero->GetSearchDropRarityTierOffsetBonus(), -1);  // … except for search rarity
}

// Takes part in battles through the three listener interfaces it implements beside SkillModuleSO.
// Each note includes the level from the resolved data, which shows at what level the skill was
// running.
struct NotingModule : SkillModuleSO,
                      ISkillBattleSessionListener,
                      ISkillBasicAttackListener,
                      ISkillBasicAttackFireListener {
  explicit NotingModule(Log& log) : log(log) {}
  void Note(const char* what, const SkillResolvedData& data) const {
    log.push_back("skill " + std::to_string(data.skillLevel) + " " + what);
  }
  void OnBattleStarted(CharacterRuntime&, const SkillResolvedData& data) const override {
    Note("start", data);
  }
  void OnBattleEnded(CharacterRuntime&, const SkillResolvedData& data) const override { Note("end", data); }
  void OnBeforeBasicAttack(CharacterRuntime&, const SkillResolvedData& data,
                           BasicAttackTraitContext&) const override {
    Note("before", data);
  }
  void OnBasicAttackFired(CharacterRuntime&, const SkillResolvedData& data,
                          BasicAttackTraitContext&) const override {
    Note("fired", data);
  }
  void OnAfterBasicAttack(CharacterRuntime&, const SkillResolvedData& data, BasicAttackTraitContext&,
                          const DamageResult&) const override {
    Note("after", data);
  }
  void OnKilledTargetByBasicAttack(CharacterRuntime&, const SkillResolvedData& data, CharacterRuntime&,
                                   BasicAttackTraitContext&, const DamageResult&) const override {
    Note("kill", data);
  }
  Log& log;
};

TEST(Traits, BattleHooksReachTraitsAndLearnedModules) {
  Log log;
  NotingTrait trait("trait", log);
  NotingModule module(log);
  SkillDefinitionSO skill;
  // The empty module must be passed over without disturbing the one after it.
  skill.modules = {nullptr, &module};
  skill.levels = {{.level = 1}, {.level = 2}};
  CharacterStatTemplateSO person = PlainPerson("P_001"), other = PlainPerson("E");
  person.characterTraits = {&trait};
  person.primarySkillConfig.definition = &skill;
  const CharacterPtr hero = CharacterRuntime::Create(&person), victim = CharacterRuntime::Create(&other);

  // Runs one battle with a basic attack and a skill cast, both aimed at the victim, and returns a
  // copy of the log. The hero and the victim are shared by both runs, so what changes between them
  // decides the difference.
  const auto fight = [&] {
    log.clear();
    hero->BeginBattleSession();
    BasicAttackTraitContext attack;
    attack.targetRuntime = victim;
    hero->NotifyBeforeBasicAttack(attack);
    hero->NotifyBasicAttackFired(attack);
    hero->NotifyAfterBasicAttack(attack, {});
    SkillContext cast(&skill, {}, hero, victim);
    hero->NotifyAfterPrimarySkillCast(cast, {});
    hero->EndBattleSession();
    return log;
  };
  // The skill has no level yet, so its module hears nothing, and the victim is alive, so there are
  // no kills.
  EXPECT_EQ(fight(), (Log{"trait start", "trait before", "trait after", "trait cast", "trait end"}));
  EXPECT_EQ(hero->BattleKillCount(), 0);

  hero->RestorePrimarySkillLevel(2);
  victim->TakeDamage(1000);  // a dead target counts as a kill
  // The module comes before the trait at the start, before an attack, at a kill and at the end,
  // but after it in the step after an attack. The shot being fired is reported to the module
  // alone.
  EXPECT_EQ(fight(), (Log{"skill 2 start", "trait start", "skill 2 before", "trait before", "skill 2 fired",
                          "trait after", "skill 2 after", "skill 2 kill", "trait kill", "trait cast",
                          "trait kill by cast", "skill 2 end", "trait end"}));
  // The dead victim is counted once for the basic attack and once for the cast, and the count can
  // still be read after the battle.
  EXPECT_EQ(hero->BattleKillCount(), 2);
}

}  // namespace
