/*
 * Turns character and enemy templates into tab-separated level tables, skill summaries and squad
 * lists. A table makes one scratch character from the template, resets it to one level after
 * another and reads its stats as a row, so the numbers come from CharacterRuntime and not from
 * formulas kept here. The lookup at the end turns typed text into the enemy templates to report
 * on. No state is kept between calls.
 */
#include "devtools/cheats/stat_reports.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/text.h"

namespace StatReports {
namespace {

// Sixteen columns in the order in which BuildRow fills them: the level, seven plain stats, then
// eight more. A column added or moved here must be added or moved there too.
constexpr const char* ColumnHeader =
    "Lv\tHP\tMP\tATK\tINT\tAtkInt\tAtkMul\tSPD\tCrit\tCritDmg\tLS\tMRes\tPRes\tDodge\tAR\tMR\n";
// The heading in BuildEnemyStatsReport spells out the 50 as text, so both have to change together.
constexpr int EnemyTableMaxLevel = 50;

std::string Number(float value) {
  const int rounded = RoundToInt(value);
  return Approximately(float(rounded), value) ? std::to_string(rounded) : FormatNumber(value, "0.##");
}

// Takes a fraction: 0.125 gives "12.5%".
std::string Percent(float value) { return FormatNumber(value * 100, "0.##") + "%"; }

// `describe` turns one entry into text. An empty list gives `ifEmpty`, so the field isn't left
// blank in the report.
template <class List, class Describe>
std::string JoinOr(const List& list, const char* ifEmpty, Describe describe) {
  std::vector<std::string> pieces;
  for (const auto& entry : list) pieces.push_back(describe(entry));
  return pieces.empty() ? ifEmpty : Join(pieces, ", ");
}

// Heroes show their rates within the base caps, enemies within the caps that their traits raise.
std::string BuildRow(const CharacterRuntime& character, int level, bool isEnemy) {
  const CharacterStats& stats = character.Stats();
  // An enemy row prints the level that the character reports after its reset, a hero row the level
  // that was asked for.
  std::vector<std::string> columns = {std::to_string(isEnemy ? character.Level() : level)};
  for (const CharacterStat* stat : {&stats.maxHealth, &stats.maxMana, &stats.attack, &stats.intelligence,
                                    &stats.attackSpeed, &stats.attackSpeedMultiplier, &stats.speed})
    columns.push_back(Number(stat->GetValue()));
  columns.insert(
      columns.end(),
      {Percent(isEnemy ? character.GetEffectiveCriticalRate() : stats.GetEffectiveCriticalRate(0)),
       Percent(character.GetEffectiveCriticalDamageMultiplier()), Percent(stats.lifeSteal.GetValue()),
       Number(stats.magicResist.GetValue()), Number(stats.physicalResist.GetValue()),
       Percent(isEnemy ? character.GetEffectiveDodgeRate() : stats.GetEffectiveDodgeRate(0, 0)),
       std::to_string(RoundToInt(stats.attackRange.GetValue())),
       std::to_string(RoundToInt(stats.moveRange.GetValue()))});
  return Join(columns, "\t") + "\n";
}

std::string BuildTable(const Template& person, int maxLevel, bool isEnemy) {
  // One character serves the whole table. CreateDebugRuntime returns null for a null template,
  // which the reference rules out.
  const CharacterPtr scratch = DebugCharacters::CreateDebugRuntime(&person);
  std::string table = ColumnHeader;
  for (int level = 1; level <= maxLevel; ++level) {
    // Keeps level 1, the multiples of 5 and the last level: a maxLevel of 12 gives rows for 1, 5,
    // 10 and 12.
    if (level != 1 && level % 5 != 0 && level != maxLevel) continue;
    // Must come before BuildRow, which reads the stats of whatever level the character is at.
    scratch->DebugResetToLevelIgnoringPhaseCap(level);
    table += BuildRow(*scratch, level, isEnemy);
  }
  return table;
}

std::string BuildSkillLine(const PrimarySkillConfig& config) {
  const SkillDefinitionSO* skill = config.definition;
  if (!skill) return "主技能: None\n";
  const SkillResolvedData data = config.Resolve();
  // A copy, so that dropping the nulls leaves the shared skill definition as it is. The lambda
  // below can then read each name without a check.
  auto modules = skill->modules;
  std::erase(modules, nullptr);
  return fmt::format(
      "主技能: {} ({}) Lv.{}, Mana={}, CD={}, BaseDamage={}, AtkRatio={}, IntRatio={}, Modules={}\n",
      skill->skillName, skill->skillId, data.skillLevel, Number(data.manaCost), Number(data.cooldown),
      Number(data.baseDamage), Percent(data.attackRatio), Percent(data.intelligenceRatio),
      JoinOr(modules, "None", [](const SkillModuleSO* module) { return module->name; }));
}

}  // namespace

std::string BuildCharacterStatsTable(const Template& hero, int fallbackMaxLevel) {
  const ExperienceCurveSO* curve = hero.experienceCurve;
  // A curve whose maxLevel is 0 or less counts as none. A fallback below 1 becomes 1, which leaves
  // a single row.
  const int maxLevel = curve && curve->maxLevel > 0 ? curve->maxLevel : std::max(1, fallbackMaxLevel);
  return fmt::format("角色: {} ({})\n等级范围: 1 - {}（每5级打印）\n", hero.characterName, hero.characterID,
                     maxLevel) +
         BuildTable(hero, maxLevel, false);
}

std::string BuildEnemyStatsReport(const Template& enemy) {
  std::string report = fmt::format("敌人: {} ({})\n", enemy.characterName, enemy.characterID);
  report += fmt::format(
      "基础信息: Class={}, Rank={}, Tags={}, SpawnWeight={}, RewardExp={}, SkillCastChance={}, "
      "TargetPolicy={}, "
      "DefaultWeapon={}\n",
      NameOf(enemy.classId), NameOf(enemy.enemyRank),
      JoinOr(enemy.enemyTags, "None", [](EnemyTag tag) { return NameOf(tag); }),
      Number(enemy.enemySpawnWeight), enemy.enemyRewardExp, Percent(enemy.baseSkillCastChance),
      NameOf(enemy.baseTargetPolicy), enemy.defaultWeapon ? enemy.defaultWeapon->itemID : "None");
  report += BuildSkillLine(enemy.primarySkillConfig);
  report += "团队技能: " + JoinOr(enemy.teamSkills, "None", [](const TeamSkill& skill) {
              return NameOf(skill.type) + "=" + Number(skill.value);
            });
  return report + "\n等级范围: 1, 5, 10 ... 50\n" + BuildTable(enemy, EnemyTableMaxLevel, true);
}

std::string BuildEnemySquads(const EnemyDatabase& database) {
  std::string report;
  for (size_t i = 0; i < database.squadCompositions.size(); ++i) {
    const EnemySquadComposition* composition = database.squadCompositions[i];
    if (!composition) continue;
    TemplateList squad;
    const bool generated = database.TryGenerateSquadByComposition(composition, squad);
    // The label falls back from id to name to the index in the database. Null entries are passed
    // over but still counted, so after one at index 0 the next unnamed squad is "squad_1". A squad
    // without members and a failed generation get different texts.
    report += fmt::format(
        "{}: {}\n",
        TrimOr(composition->compositionId, TrimOr(composition->compositionName, fmt::format("squad_{}", i))),
        generated ? JoinOr(squad, "空队伍",
                           [](const Template* member) { return member ? member->characterID : "null"; })
                  : "生成失败");
  }
  return report;
}

TemplateList FindEnemyTemplatesForStatsInput(const TemplateList& enemies, std::string_view input) {
  const std::string query = Trim(input);
  // Cuts the wildcards off the end: "E70x" and "E70*" both give "E70". Text made up of wildcards
  // alone gives an empty prefix, as npos + 1 is 0, and then matches nothing.
  const std::string prefix = Trim(query.substr(0, query.find_last_not_of("*xX?") + 1));
  const Template* exact = DebugCharacters::FindEnemyTemplateById(enemies, query);
  // An exact hit is returned alone only if no wildcard was cut off; it can come from the enemy
  // database without being in `enemies`. A listed id that itself ends in x is still found by its
  // prefix, along with others that share it.
  if (exact && prefix == query) return {exact};
  TemplateList matches;
  // An id shorter than the prefix is compared whole and so can't match.
  for (const Template* enemy : enemies)
    if (enemy && !prefix.empty() && EqualsIgnoreCase(enemy->characterID.substr(0, prefix.size()), prefix))
      DebugCharacters::AddTemplateIfUnique(matches, enemy);
  std::ranges::sort(matches, LessIgnoreCase(), &Template::characterID);
  return matches;
}

}  // namespace StatReports
