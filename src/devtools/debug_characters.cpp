/*
 * Finds character templates by id and builds scratch characters for the debug tools, including a
 * training dummy made in code. Lookups ignore case and outer spaces, and enemy ids missing from
 * the given list are sought in the enemy database. The dummy is one static template known by its
 * address, which lets CreateDebugRuntime treat it specially.
 */
#include "devtools/debug_characters.h"

#include <algorithm>
#include <charconv>

#include "characters/player_manager.h"
#include "engine/core/text.h"

namespace DebugCharacters {
namespace {

constexpr float TrainingDummyDodgeRate = 0.5f;

EquipmentData CreateTrainingDummyWeapon() {
  EquipmentData weapon;
  weapon.name = weapon.itemID = "DEBUG_TRAINING_DUMMY_WEAPON";
  weapon.itemNameKey = weapon.itemID + "_name";
  weapon.descriptionKey = weapon.itemID + "_desc";
  weapon.itemType = ItemType::Equipment;
  weapon.itemSubType = ItemSubType::Weapon;
  weapon.manaCostPerShot = 1;
  weapon.statBonuses = {{StatType::AttackRange, 3, StatModType::Flat}};
  return weapon;
}

Template CreateTrainingDummyEnemyTemplate(const EquipmentData& weapon) {
  Template dummy;
  dummy.name = dummy.characterID = "DEBUG_TRAINING_DUMMY";
  dummy.characterName = "战斗测试稻草人";
  dummy.characterPortrait = "people/enemy-scarecrow";
  dummy.baseMaxHealth = 999999;
  dummy.baseMaxMana = 500;
  dummy.baseAttack = 10;
  dummy.baseIntelligence = 0;
  dummy.baseCriticalRate = 0;
  dummy.baseCriticalDamage = 1;
  dummy.baseMagicResist = dummy.basePhysicalResist = 200;
  dummy.baseDodgeRate = TrainingDummyDodgeRate;
  // Stores a pointer, so `weapon` must outlive the template.
  dummy.defaultWeapon = &weapon;
  dummy.baseSkillCastChance = 0;
  dummy.enemySpawnWeight = 0;
  dummy.enemyRewardExp = 0;
  return dummy;
}

}  // namespace

const Template* FindIn(const TemplateList& templates, std::string_view id) {
  const std::string trimmed = Trim(id);
  for (const Template* candidate : templates)
    if (candidate && !trimmed.empty() && EqualsIgnoreCase(candidate->characterID, trimmed)) return candidate;
  return nullptr;
}

const Template* FindEnemyTemplateById(const TemplateList& enemies, std::string_view id) {
  const Template* listed = FindIn(enemies, id);
  // A blank id returns null here without asking the database.
  return listed || IsBlank(id) ? listed : EnemyDatabase::Require().GetById(Trim(id));
}

const Template* FindCharacterTemplateById(const TemplateList& enemies, std::string_view id) {
  // A hero wins over an enemy with the same id.
  const Template* hero = FindIn(PlayerManager::Require().sourcePlayerSOList, id);
  return hero ? hero : FindEnemyTemplateById(enemies, id);
}

void AddTemplateIfUnique(TemplateList& templates, const Template* candidate) {
  // Ids that differ only in case count as the same, and the first one stays.
  if (candidate && !IsBlank(candidate->characterID) && !FindIn(templates, candidate->characterID))
    templates.push_back(candidate);
}

CharacterPtr CreateDebugRuntime(const Template* characterTemplate, int level) {
  if (!characterTemplate) return nullptr;
  const ExperienceCurveSO* curve = characterTemplate->experienceCurve;
  const CharacterPtr character =
      CharacterRuntime::Create(characterTemplate, characterTemplate->characterID, 1, 0,
                               curve ? curve->GetExpToNextLevel(1) : 100, characterTemplate->teamSkills);
  // Created at level 1 without experience, then reset to the wanted level; 0 or less becomes 1.
  character->ResetToLevel(std::max(1, level));
  // Cap plus bonus comes to 0.5, so the dummy's own dodge rate isn't cut. The test is by address,
  // so a copy of the dummy wouldn't get the bonus.
  if (characterTemplate == &TrainingDummyTemplate())
    character->DebugSetDodgeRateCapBonus(TrainingDummyDodgeRate - CharacterStats::MaxDodgeRate);
  return character;
}

const Template& TrainingDummyTemplate() {
  // The weapon comes first because the dummy stores its address; both last until the program ends.
  static const EquipmentData weapon = CreateTrainingDummyWeapon();
  static const Template dummy = CreateTrainingDummyEnemyTemplate(weapon);
  return dummy;
}

std::optional<int> ParseLevel(std::string_view text) {
  std::string digits = Trim(text);
  if (digits.starts_with('+')) digits.erase(0, 1);
  int level = 0;
  const char* last = digits.data() + digits.size();
  const auto [end, error] = std::from_chars(digits.data(), last, level);
  // The whole text must be a number: "12a", an empty text or a value too large for int gives
  // nullopt. "+5" gives 5 because the plus, which from_chars doesn't accept, was removed above.
  // "-3" gives -3, so the range is left to the caller.
  if (error != std::errc() || end != last) return std::nullopt;
  return level;
}

}  // namespace DebugCharacters
