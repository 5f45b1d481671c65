/*
 * Carries out the panel's commands for levels, gear and rosters, and prints stat reports. The
 * level commands pick one body through TryGetTarget or walk the owned roster; they set the level
 * first and then sync skills and equipment, because the sync reads the new level. Reports are
 * built as text blocks, joined, and sent to both the output box and the log. The commands use the
 * input and output widgets directly, so the controls must be built before any of them runs.
 */
#include <algorithm>
#include <tuple>

#include "battle/battle_manager.h"
#include "battle/units/character_base.h"
#include "characters/player_manager.h"
#include "devtools/cheats/debug_panel.h"
#include "devtools/cheats/stat_reports.h"
#include "engine/core/scene.h"
#include "engine/core/text.h"
#include "inventory/inventory_manager.h"
#include "items/collection_bonuses.h"
#include "kit/notification_panel.h"
#include "kit/ui_manager.h"
#include "screens/character/character_attribute_panel.h"

namespace {

// Upper bound on the upgrade loop, which ends here even if upgrades keep succeeding.
constexpr int MaxFreeSkillUpgrades = 12;
constexpr ItemSubType DebugEquipSubTypes[] = {ItemSubType::Weapon,    ItemSubType::Helmet,
                                              ItemSubType::Accessory, ItemSubType::Vest,
                                              ItemSubType::Bag,       ItemSubType::Belt};
constexpr const char* DebugPlayerStatTableCharacterIds[] = {"P_001", "P_002", "P_003", "P_004",
                                                            "P_005", "P_006", "P_007", "P_008"};

// Among equals, the later one in the catalogue.
const ItemData* FindBestEquipmentForLevel(const ItemCatalogue& catalogue, int level, ItemSubType subType) {
  // Tuples compare left to right, so required level outweighs rarity, and rarity outweighs price:
  // a level 10 item beats a level 9 one however rare or costly the latter is.
  const auto rank = [](const ItemData& item) {
    return std::tuple(GetEffectiveRequiredLevel(item), item.rarity, item.price);
  };
  const ItemData* best = nullptr;
  // The cast comes first because it also yields null for a null entry, which keeps the later tests
  // from dereferencing it.
  for (const ItemData* item : catalogue.GetAllItemDefinitions())
    if (dynamic_cast<const EquipmentData*>(item) && item->itemSubType == subType &&
        GetEffectiveRequiredLevel(*item) <= level && (!best || rank(*item) >= rank(*best)))
      best = item;
  // Null when nothing of this subtype is usable at the level.
  return best;
}

// The runtime's level wins when there is one; the body's own field counts only without a runtime.
int LevelOf(const CharacterBase& body) { return body.Runtime() ? body.Runtime()->Level() : body.level; }

}  // namespace

CharacterBase* DebugPanel::TryGetTarget() const {
  if (targetCharacter) return targetCharacter.Get();
  const std::vector<CharacterBase*> bodies = GetScene().FindAll<CharacterBase>();
  // If the sheet's character has no body in the scene, the loop finds nothing and the first body
  // is taken instead.
  if (const auto* sheet = CharacterAttributePanel::ActivePanel())
    for (CharacterBase* body : bodies)
      if (body->Runtime() == sheet->Character()) return body;
  return bodies.empty() ? nullptr : bodies.front();
}

void DebugPanel::Refresh() {
  // Without a target the input keeps its text.
  if (const CharacterBase* target = TryGetTarget()) levelInput_->SetText(std::to_string(LevelOf(*target)));
  // The weapon notice serves here as the way to make an open sheet update, whatever was changed.
  if (auto* sheet = CharacterAttributePanel::ActivePanel()) sheet->NotifyWeaponChanged();
}

// Expects the character's level to be final, since both the upgrades and the choice of gear follow
// it.
void DebugPanel::SyncDebugProgressionAndLoadout(CharacterRuntime& character) {
  // Ends at the first refused upgrade.
  for (int i = 0; i < MaxFreeSkillUpgrades; ++i)
    if (!character.TryUpgradePrimarySkillLevel()) break;
  const ItemCatalogue& catalogue = InventoryManager::Require().catalogue;
  // A subtype without a fitting item is skipped, so nothing is added for it.
  for (ItemSubType subType : DebugEquipSubTypes)
    if (const ItemData* best = FindBestEquipmentForLevel(catalogue, character.Level(), subType))
      character.AddEquipment(EquipItemRuntime::From(catalogue.CreateRuntimeFromDefinition(best, true, true)));
  // Done last, so that the body copies the new skill levels and equipment. A character that has no
  // body needs only its runtime changed.
  if (ICharacterView* body = character.OwnerCharacter()) {
    body->SyncMirrorFromRuntime();
    body->RefreshPrimarySkillConfigFromRuntime();
  }
}

void DebugPanel::SetTargetLevel(CharacterBase& target, int level) {
  target.DebugSetLevel(level);
  // A body without a runtime gets the level alone, with no skills or gear.
  if (target.Runtime()) SyncDebugProgressionAndLoadout(*target.Runtime());
  Refresh();
}

// Text that doesn't parse falls back to the present level, so the click then just repeats the sync
// at that level.
void DebugPanel::OnClickApplyLevel() {
  if (CharacterBase* target = TryGetTarget())
    SetTargetLevel(*target, DebugCharacters::ParseLevel(levelInput_->Text()).value_or(LevelOf(*target)));
}

void DebugPanel::OnClickLevelDown() {
  if (CharacterBase* target = TryGetTarget()) SetTargetLevel(*target, LevelOf(*target) - 1);
}

void DebugPanel::OnClickLevelUp() {
  // A copy, so the loop doesn't depend on the manager's own list staying unchanged.
  const CharacterList roster = PlayerManager::Require().PlayerCharacterList();
  if (roster.empty()) return Log::Warning(DebugPanelLog, "Level up skipped: player character list is empty.");
  for (const CharacterPtr& hero : roster) {
    // Works on runtimes, not bodies, so characters that aren't on the field are levelled too.
    hero->ResetToLevel(hero->Level() + 1);
    SyncDebugProgressionAndLoadout(*hero);
  }
  Refresh();
  NotificationPanel::Push("已为全部角色提升1级。");
  Log::Info(DebugPanelLog, "Leveled up all player characters by 1. count={}", roster.size());
}

void DebugPanel::OnClickPlaySkillTelegraph() {
  if (CharacterBase* target = TryGetTarget()) return target->DebugPlaySkillTelegraph();
  Log::Warning(DebugPanelLog, "Play skill telegraph skipped: target character not found.");
}

// Replaces the whole roster with new level 1 runtimes, one per source template; levels and gear of
// the old ones are not carried over. The templates must not be null, as their ids are read
// directly.
void DebugPanel::OnClickRebuildDebugPlayers() {
  PlayerManager& players = PlayerManager::Require();
  CharacterList roster;
  for (const CharacterStatTemplateSO* hero : players.sourcePlayerSOList) {
    roster.push_back(CharacterRuntime::Create(hero, hero->characterID, 1, 390, 200));
    // Synced before the hand-over, so the manager receives characters that are already equipped.
    SyncDebugProgressionAndLoadout(*roster.back());
  }
  // The ids are copied because the getter returns a reference to the manager's own list, which the
  // load below is about to replace.
  const std::vector<std::string> party = players.ActivePartyCharacterIds();
  players.LoadOwnedCharactersFromSave(std::move(roster), players.ActivePartySize(), party);
  Refresh();
  NotificationPanel::Push("已重建测试玩家队伍。");
  Log::Info(DebugPanelLog, "Rebuilt debug player runtimes.");
}

// Configured templates take precedence; the random draw is used only when they yield no enemy.
void DebugPanel::OnClickRebuildDebugEnemies() {
  CharacterList enemies;
  for (const CharacterStatTemplateSO* enemy : sourceEnemySOList)
    enemies.push_back(CharacterRuntime::Create(enemy, enemy->characterID, 1, 100, 200));
  // At least one enemy is requested: a debugEnemyCount of 0 or -3 becomes 1.
  if (enemies.empty())
    enemies =
        EnemyDatabase::Require().CreateRandomRuntimes(std::max(1, debugEnemyCount), uniqueRandomEnemy, 1);
  BattleManager::Require().SetEnemyCharacterList(enemies);
  NotificationPanel::Push("已重建测试敌方队伍。");
  Log::Info(DebugPanelLog, "Rebuilt debug enemy runtimes.");
}

// Reports.

void DebugPanel::ShowProblem(const std::string& text) {
  characterStatsTableText_->SetText(text);
  Log::Warning(DebugPanelLog, "{}", text);
}

// A missing template gets a placeholder block in its place, so the others are still printed. With
// two ids missing out of eight, the report has six tables and two notes.
void DebugPanel::OnClickPrintCharacterStatsTable() {
  std::vector<std::string> blocks;
  bool anyFound = false;
  for (const char* id : DebugPlayerStatTableCharacterIds) {
    if (const auto* hero = DebugCharacters::FindCharacterTemplateById(sourceEnemySOList, id)) {
      blocks.push_back(StatReports::BuildCharacterStatsTable(*hero, fallbackTableMaxLevel));
      anyFound = true;
    } else {
      blocks.push_back(fmt::format("未找到角色模板: {}\n", id));
      Log::Warning(DebugPanelLog, "未找到角色模板: {}", id);
    }
  }
  // When no id was found, one message replaces the eight placeholders.
  if (!anyFound) return ShowProblem("未找到 P_001 - P_008 的角色模板。");
  const std::string report = Join(blocks, "\n");
  characterStatsTableText_->SetText(report);
  Log::Info(DebugPanelLog, "{}", report);
}

// One input may match several enemies. Each report is logged as its own entry, while the output
// box gets them joined.
void DebugPanel::OnClickPrintEnemyStatsTable() {
  const std::string query = Trim(characterIdInput_->Text());
  if (query.empty()) {
    characterStatsTableText_->SetText("请输入敌人ID或前缀，例如 E701 / E70x / E70*。");
    return Log::Warning(DebugPanelLog, "Print enemy stats skipped: empty enemy id input.");
  }
  std::vector<std::string> reports;
  for (const auto* enemy : StatReports::FindEnemyTemplatesForStatsInput(sourceEnemySOList, query)) {
    reports.push_back(StatReports::BuildEnemyStatsReport(*enemy));
    Log::Info(DebugPanelLog, "{}", reports.back());
  }
  if (reports.empty()) return ShowProblem("未找到匹配敌人: " + query);
  characterStatsTableText_->SetText(Join(reports, "\n"));
}

void DebugPanel::OnClickPrintEnemySquads() {
  const EnemyDatabase& database = EnemyDatabase::Require();
  // Handled apart from the report, so that an unconfigured database gives a clear message instead
  // of an empty text.
  if (database.squadCompositions.empty()) {
    characterStatsTableText_->SetText("EnemyDatabase 未配置 squadCompositions。");
    return Log::Warning(DebugPanelLog, "Print enemy squads skipped: squadCompositions is empty.");
  }
  const std::string report = StatReports::BuildEnemySquads(database);
  characterStatsTableText_->SetText(report);
  Log::Info(DebugPanelLog, "{}", report);
}
