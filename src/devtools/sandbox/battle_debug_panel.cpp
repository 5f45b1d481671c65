/*
 * Runs the battle sandbox: it picks characters by id, starts and stops battles, adds units to a
 * running field and forces skills. Two lists carry the state, availableTemplates_ for the id
 * dropdown and battleCharacters_ for the caster and target dropdowns, and a dropdown's value is an
 * index into its list. So a list and its entries are always rebuilt together, by
 * RefreshTemplateOptions and RefreshBattleUnits. EnsureUi has to run before BindControls and
 * before any command, since they all use the controls it creates. Commands report through
 * AppendLog, and the formation editor answers through a callback.
 */
#include "devtools/sandbox/battle_debug_panel.h"

#include <algorithm>
#include <functional>

#include "battle/battle_manager.h"
#include "battle/units/character_base.h"
#include "characters/player_manager.h"
#include "engine/core/clock.h"
#include "engine/core/scene.h"
#include "engine/core/text.h"
#include "shell/modes/battle_mode_controller.h"

namespace {

// Rows start 104 units from the top, below the title and warning, and follow each other every 94:
// row 2 lies at 104 + 2 * 94 = 292. A control is 88 high, which leaves a gap of 6.
kit::Place SandboxSlot(int row, float x, float width) {
  return RectTransform::At(x, 104 + DebugWidgets::RowPitch * float(row), width, DebugWidgets::ControlHeight);
}

// Read twice: EnsureUi creates a button for each entry and BindControls finds it again by name, so
// names must be unique within the panel. The type of `command` also picks the RefreshBattleUnits
// overload without arguments, the one that logs when no unit is found.
constexpr struct {
  const char *name, *text;
  int row;
  float x, width;
  void (BattleDebugPanel::*command)();
} SandboxButtons[] = {
    {"CreateAllyButton", "创建队友", 0, 688, 183, &BattleDebugPanel::HandleClickCreateAlly},
    {"CreateEnemyButton", "创建敌人", 0, 877, 183, &BattleDebugPanel::HandleClickCreateEnemy},
    {"CastSkillButton", "释放技能", 1, 688, 183, &BattleDebugPanel::HandleClickCastSkill},
    {"RefreshButton", "刷新", 1, 877, 183, &BattleDebugPanel::RefreshBattleUnits},
    {"OpenDebugBattlePreviewButton", "编排战斗", 2, 688, 183,
     &BattleDebugPanel::HandleClickOpenDebugBattlePreview},
    {"OpenTrainingDummyBattlePreviewButton", "稻草人对战", 2, 877, 183,
     &BattleDebugPanel::HandleClickOpenTrainingDummyBattlePreview},
    {"StartBattleButton", "开始战斗", 3, 877, 183, &BattleDebugPanel::HandleClickStartBattle},
    {"StopBattleButton", "停止战斗", 4, 877, 183, &BattleDebugPanel::HandleClickStopBattle},
};

bool IsEnemyUnit(const CharacterBase& unit) { return unit.Side() == BattleSide::Enemy; }

bool IsLivingUnit(const CharacterBase& unit) { return unit.Runtime() && unit.Runtime()->IsAlive(); }

// Takes the first name that is not blank: the template's, then the character's own, then that of
// the scene object.
std::string UnitName(const CharacterBase& unit) {
  const CharacterPtr& character = unit.Runtime();
  if (!character) return unit.Object().Name();
  return TrimOr(character->Template().characterName,
                TrimOr(character->CharacterName(), unit.Object().Name()));
}

// Without a runtime the level comes from the unit itself. Either way it is shown as at least 1.
std::string BuildUnitLabel(const CharacterBase& unit) {
  return fmt::format("{} {} Lv.{}", IsEnemyUnit(unit) ? "[敌]" : "[我]", UnitName(unit),
                     std::max(1, unit.Runtime() ? unit.Runtime()->Level() : unit.level));
}

}  // namespace

// Starts hidden and disabled. SetVisible only switches the object, so the component itself stays
// disabled while the panel is shown.
void BattleDebugPanel::OnCreate() {
  Object().SetActive(false);
  SetEnabled(false);
}

void BattleDebugPanel::EnsureUi() {
  // logText_ doubles as the mark that the controls exist. A second call skips the building and
  // only refreshes the template choices.
  if (!logText_) {
    using namespace DebugWidgets;
    SceneObject& root = Object();
    AddFrame(root, "Battle Debug Panel (F2)", "沙盒战斗使用真实队伍，伤亡和经验会写入存档。",
             [this] { SetVisible(false); });
    characterIdInput_ = AddInput(root, "CharacterIdInput", SandboxSlot(0, 20, 268), "角色ID");
    characterIdDropdown_ = AddDropdown(root, "CharacterIdDropdown", SandboxSlot(0, 294, 388));
    casterDropdown_ = AddDropdown(root, "CasterDropdown", SandboxSlot(1, 20, 328));
    targetDropdown_ = AddDropdown(root, "TargetDropdown", SandboxSlot(1, 354, 328));
    casterDropdown_->Object().FindInChildren<Label>(SceneObject::Which::All)->SetText("施法者");
    targetDropdown_->Object().FindInChildren<Label>(SceneObject::Which::All)->SetText("目标");
    debugBattleEnemyInput_ =
        AddInput(root, "DebugBattleEnemyInput", SandboxSlot(2, 20, 662), "敌人配置: E001:3, E002:5");
    for (const auto& button : SandboxButtons)
      AddButton(root, button.name, SandboxSlot(button.row, button.x, button.width), button.text);
    logText_ = Output::Add(root, "LogText", RectTransform::At(20, 386, 851, 182));
    logLines_ = {"等待战斗开始。"};
    logText_->SetText(logLines_.front());
  }
  RefreshTemplateOptions();
}

void BattleDebugPanel::BindControls() {
  // Looks the buttons up by name, so it fails without the controls from EnsureUi.
  for (const auto& button : SandboxButtons)
    Object().FindChild(button.name)->Get<Button>().OnClick.Always(std::bind_front(button.command, this));
  characterIdInput_->EndedEdit.Always(
      [this](const std::string& text) { HandleCharacterIdInputEndEdit(text); });
  characterIdDropdown_->Changed.Always([this](int index) { HandleCharacterTemplateSelectionChanged(index); });
}

void BattleDebugPanel::SetVisible(bool visible) {
  Object().SetActive(visible);
  // The last sibling is drawn on top, so a panel that is shown again covers the others on its
  // layer.
  if (visible) Object().SetAsLastSibling();
}

void BattleDebugPanel::AppendLog(const std::string& message) {
  const std::string now = Clock::LocalDateTime();
  // Keeps only the time, the part after the first space. Without a space, find returns npos and
  // npos + 1 wraps to 0, so the whole text is kept.
  logLines_.push_front(fmt::format("[{}] {}", now.substr(now.find(' ') + 1), message));
  // One line comes in per call, so dropping one from the back, the oldest, is enough to hold the
  // limit.
  if (logLines_.size() > MaxLogLines) logLines_.pop_back();
  logText_->SetText(Join({logLines_.begin(), logLines_.end()}, "\n"));
}

// Choices.

void BattleDebugPanel::RefreshTemplateOptions() {
  // The id has to be read before the list is cleared, because it is looked up in that list. The
  // selection is restored by id further down, as the same index may mean another character after
  // the rebuild.
  const std::string selectedId = GetSelectedCharacterId();
  availableTemplates_.clear();
  // Heroes are added first, so when an id occurs in both sources the hero's template is the one
  // that is kept.
  for (const auto* source : {&PlayerManager::Require().sourcePlayerSOList, &sourceEnemySOList})
    for (const Template* candidate : *source)
      DebugCharacters::AddTemplateIfUnique(availableTemplates_, candidate);
  characterIdDropdown_->entries.clear();
  for (const Template* option : availableTemplates_)
    characterIdDropdown_->entries.push_back(option->characterID + " - " + option->DisplayName());
  // Writes the value back to make the dropdown take up its new entries without raising Changed.
  characterIdDropdown_->SetValueWithoutNotify(characterIdDropdown_->Value());
  HandleCharacterIdInputEndEdit(selectedId);
  characterIdInput_->SetText(availableTemplates_.empty() ? "" : GetSelectedCharacterId());
}

void BattleDebugPanel::HandleCharacterIdInputEndEdit(const std::string& text) {
  // An unknown id makes FindIn return null. The list holds no nulls, so nothing matches and the
  // dropdown keeps its selection.
  const auto found =
      std::ranges::find(availableTemplates_, DebugCharacters::FindIn(availableTemplates_, text));
  if (found != availableTemplates_.end())
    characterIdDropdown_->SetValueWithoutNotify(int(found - availableTemplates_.begin()));
}

void BattleDebugPanel::HandleCharacterTemplateSelectionChanged(int index) {
  // The way back from dropdown to input. An index outside the list leaves the typed text alone.
  if (index >= 0 && index < int(availableTemplates_.size()))
    characterIdInput_->SetText(availableTemplates_[size_t(index)]->characterID);
}

std::string BattleDebugPanel::GetSelectedCharacterId() const {
  // With no templates to choose from, the typed text itself serves as the id. Otherwise the
  // dropdown decides, even if the input shows an id that was not found.
  if (availableTemplates_.empty()) return characterIdInput_->Text();
  return availableTemplates_[size_t(characterIdDropdown_->Value())]->characterID;
}

// The dropdowns keep their index, not their unit.
void BattleDebugPanel::RefreshBattleUnits(bool logWhenEmpty) {
  RefreshTemplateOptions();
  std::vector<CharacterBase*> units = GetScene().FindAll<CharacterBase>(SceneObject::Which::All);
  // The search covers the whole scene, so units that are not taking part in a battle have to be
  // dropped here.
  std::erase_if(units, [](const CharacterBase* unit) { return !unit->ActiveBattleRuntime(); });
  // false sorts before true, so the player's side comes first and each side is ordered by name.
  // The stable sort keeps units of equal name in the order they were found.
  std::ranges::stable_sort(units, {},
                           [](const auto* unit) { return std::pair(IsEnemyUnit(*unit), UnitName(*unit)); });
  // Stored in the same order as the entries below; GetSelectedCharacter relies on equal indices.
  battleCharacters_.assign(units.begin(), units.end());
  for (const Ref<Dropdown>& dropdown : {casterDropdown_, targetDropdown_}) {
    dropdown->entries.clear();
    for (const CharacterBase* unit : units) dropdown->entries.push_back(BuildUnitLabel(*unit));
    dropdown->SetValueWithoutNotify(dropdown->Value());
  }
  if (units.empty() && logWhenEmpty) AppendLog("未找到战斗中的角色。");
}

CharacterBase* BattleDebugPanel::GetSelectedCharacter(const Dropdown& dropdown) const {
  return battleCharacters_.empty() ? nullptr : battleCharacters_[size_t(dropdown.Value())].Get();
}

const CharacterStatTemplateSO* BattleDebugPanel::ResolveDebugBattleAllyTemplate() const {
  const auto& heroes = PlayerManager::Require().sourcePlayerSOList;
  const std::string id = GetSelectedCharacterId();
  // The chosen hero comes first, then the first hero on the roster's list. An enemy template
  // stands in as ally only when there are no heroes at all.
  if (const Template* hero = DebugCharacters::FindIn(heroes, id)) return hero;
  return heroes.empty() ? DebugCharacters::FindEnemyTemplateById(sourceEnemySOList, id) : heroes.front();
}

const CharacterStatTemplateSO* BattleDebugPanel::ResolveDebugBattleEnemyTemplate(
    const Template* fallback) const {
  // Falls back to the first enemy of the list, and to `fallback` only when that list is empty.
  // StartOneAgainstOne passes the ally here, so a character can then fight its own copy.
  if (const Template* enemy =
          DebugCharacters::FindEnemyTemplateById(sourceEnemySOList, GetSelectedCharacterId()))
    return enemy;
  return sourceEnemySOList.empty() ? fallback : sourceEnemySOList.front();
}

// Battles.

void BattleDebugPanel::HandleClickStartBattle() {
  std::string message = "已按当前战斗配置启动战斗。";
  if (BattleManager::Require().IsBattleRunning())
    message = "战斗已经开始。";
  else if (!BattleModeController::Require().encounters.StartSandboxBattle(nullptr))
    message = StartOneAgainstOne();
  RefreshBattleUnits(false);
  AppendLog(message);
}

std::string BattleDebugPanel::StartOneAgainstOne() const {
  const Template* ally = ResolveDebugBattleAllyTemplate();
  const Template* enemy = ResolveDebugBattleEnemyTemplate(ally);
  if (!ally || !enemy) return "启动战斗失败：找不到可用于调试战斗的队友或敌人模板。";
  // Both fighters are fresh test characters at the default level of 1 and come without cells.
  const SandboxLineUp lineUp = {.players = {DebugCharacters::CreateDebugRuntime(ally)},
                                .enemies = {DebugCharacters::CreateDebugRuntime(enemy)}};
  if (!BattleModeController::Require().encounters.StartSandboxBattle(&lineUp))
    return "启动战斗失败，请检查战斗队伍、对象池或 BattleManager 配置。";
  return fmt::format("已启动 1v1 调试战斗: {} vs {}", ally->characterID, enemy->characterID);
}

void BattleDebugPanel::HandleClickStopBattle() {
  // A forced stop counts as a win for the enemy. A false result means there was no battle to end.
  if (!BattleManager::Require().DebugForceEndBattle(BattleOutcome::EnemyWin))
    return AppendLog("当前没有进行中的战斗。");
  RefreshBattleUnits(false);
  AppendLog("已停止战斗，判定队伍失败。");
}

void BattleDebugPanel::CreateDebugUnit(BattleSide side) {
  BattleManager& battle = BattleManager::Require();
  // A unit can only join a field that has been set up, so this is checked before the id is looked
  // at.
  if (!battle.IsBattlePrepared()) return AppendLog("请先进入战斗，再创建测试角色。");
  const std::string id = Trim(GetSelectedCharacterId());
  if (id.empty()) return AppendLog("请选择角色 ID。");
  const Template* person = DebugCharacters::FindCharacterTemplateById(sourceEnemySOList, id);
  if (!person) return AppendLog("未找到角色模板: " + id);
  const BattleUnitPtr unit = battle.TryAddDebugUnit(DebugCharacters::CreateDebugRuntime(person), side);
  if (!unit || !unit->body) return AppendLog("加入战场失败: " + person->characterID);
  // The new unit must be in battleCharacters_ before its index can be found below.
  RefreshBattleUnits(false);
  // Compares the bodies by pointer, since two units may carry the same label. Both dropdowns then
  // select the newcomer, ready to cast or to be hit.
  const auto listed = std::ranges::find(battleCharacters_, unit->body.Get(), &Ref<CharacterBase>::Get);
  for (const Ref<Dropdown>& dropdown : {casterDropdown_, targetDropdown_})
    dropdown->SetValueWithoutNotify(int(listed - battleCharacters_.begin()));
  AppendLog(fmt::format("已创建测试{}: {}", side == BattleSide::Player ? "队友" : "敌人",
                        BuildUnitLabel(*unit->body)));
}

void BattleDebugPanel::HandleClickCastSkill() {
  CharacterBase* caster = GetSelectedCharacter(*casterDropdown_);
  const CharacterBase* target = GetSelectedCharacter(*targetDropdown_);
  if (!BattleManager::Require().IsBattleRunning()) return AppendLog("当前没有进行中的战斗。");
  if (!caster) return AppendLog("未选择施法者。");
  if (!target) return AppendLog("未选择目标。");
  // The dropdowns are filled only on a refresh, so a unit that was alive when listed may have died
  // since.
  if (!IsLivingUnit(*caster)) return AppendLog("施法者无效或已死亡。");
  if (!IsLivingUnit(*target)) return AppendLog("目标无效或已死亡。");
  // Clears the cooldown and fills the mana, so that neither holds the cast back. A negative
  // maximum counts as 0.
  caster->ResetPrimarySkillCooldown();
  CharacterStats& stats = caster->Runtime()->Stats();
  stats.currentMana = std::max(0.0f, stats.maxMana.GetValue());
  const std::string units = BuildUnitLabel(*caster) + " -> " + BuildUnitLabel(*target);
  // The definition is needed only for its name in the log and may be null; the cast itself goes
  // through the caster.
  const SkillDefinitionSO* skill = caster->Runtime()->Template().primarySkillConfig.definition;
  if (!caster->UsePrimarySkill(target->Runtime())) return AppendLog("释放失败: " + units);
  AppendLog(fmt::format("释放技能: {} | {}", units, skill ? skill->skillName : "未命名技能"));
}

// The formation editor.

void BattleDebugPanel::HandleClickOpenDebugBattlePreview() {
  if (BattleManager::Require().IsBattleRunning()) return AppendLog("战斗已经开始，无法打开调试编队。");
  OpenPreview({.enemies = ParseDebugBattleEnemies(debugBattleEnemyInput_->Text())}, "已打开调试战斗编队");
}

void BattleDebugPanel::HandleClickOpenTrainingDummyBattlePreview() {
  if (BattleManager::Require().IsBattleRunning()) return AppendLog("战斗已经开始，无法打开稻草人调试战斗。");
  DebugBattlePreviewContext context = {.isTrainingDummyBattle = true};
  // Fills the context with TrainingDummyEnemyCount copies of the same template, 4 in all, each at
  // level 1.
  context.enemies.assign(DebugCharacters::TrainingDummyEnemyCount,
                         {&DebugCharacters::TrainingDummyTemplate(), 1});
  OpenPreview(std::move(context), "已打开稻草人调试编队");
}

void BattleDebugPanel::OpenPreview(DebugBattlePreviewContext context, std::string_view openedText) {
  // Callers fill in only the enemies; the players are always worked out here.
  context.players = BuildDebugPreviewPlayers();
  if (context.players.empty()) return AppendLog("没有可参战的玩家角色。");
  if (context.enemies.empty()) return AppendLog("没有可用的调试敌人。输入示例: E001:3, E002:5");
  // The editor may answer long after this call, so the callback holds a Ref and does nothing once
  // the panel is gone. The success flag is ignored because the message already tells the outcome.
  context.onBattleStartCompleted = [self = Ref(this)](bool, const std::string& message) {
    if (!self) return;
    self->RefreshBattleUnits(false);
    self->AppendLog(message);
  };
  DebugBattlePreviewPanel::OpenOrCreate(context);
  AppendLog(fmt::format("{}，敌人数: {}", openedText, context.enemies.size()));
}

CharacterList BattleDebugPanel::BuildDebugPreviewPlayers() const {
  PlayerManager& roster = PlayerManager::Require();
  CharacterList players = roster.GetActivePartyCharacters(roster.ActivePartySize());
  // Party members who cannot enter a battle are left out. If none remains, a single test character
  // takes their place, so the list stays empty only when no template is found either.
  std::erase_if(players, [](const CharacterPtr& hero) { return !BattleTeams::CanRuntimeEnterBattle(hero); });
  if (const Template* ally = ResolveDebugBattleAllyTemplate(); ally && players.empty())
    players.push_back(DebugCharacters::CreateDebugRuntime(ally));
  return players;
}

std::vector<DebugBattleEnemySelection> BattleDebugPanel::ParseDebugBattleEnemies(std::string text) {
  std::vector<DebugBattleEnemySelection> enemies;
  // Handled before the separators are replaced. A blank text then yields only blank entries, which
  // the loop skips, so the default enemy stays alone.
  if (const Template* enemy = ResolveDebugBattleEnemyTemplate(nullptr); enemy && IsBlank(text))
    enemies.push_back({enemy, 1});
  // Full-width commas and semicolons are accepted too, as are line breaks, and all become plain
  // commas for the split.
  for (const char* separator : {";", "\n", "\r", "，", "；"}) text = Replace(std::move(text), separator, ",");
  for (const std::string& entry : Split(text, ',')) {
    if (IsBlank(entry)) continue;
    // A colon takes precedence over '@'. With neither, mark is npos and the whole entry is the id:
    // "E003@5" gives E003 at level 5, "E004" gives level 1. A level that is no integer, as in
    // "E001:x", also becomes 1, and "E001:0" is raised to 1 below.
    const size_t mark = entry.find(entry.find(':') != std::string::npos ? ':' : '@');
    const std::string id = Trim(entry.substr(0, mark));
    const int level =
        mark == std::string::npos ? 1 : DebugCharacters::ParseLevel(entry.substr(mark + 1)).value_or(1);
    if (const Template* enemy = DebugCharacters::FindEnemyTemplateById(sourceEnemySOList, id))
      enemies.push_back({enemy, std::max(1, level)});
    else
      AppendLog("跳过未知敌人: " + id);
  }
  return enemies;
}
