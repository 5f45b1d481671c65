#pragma once
#include <deque>
#include <string>
#include <vector>

#include "devtools/debug_characters.h"
#include "devtools/debug_widgets.h"
#include "devtools/sandbox/debug_battle_preview_panel.h"

class CharacterBase;

// The battle sandbox: starts and stops battles, adds units and forces casts. Each command writes a line to
// the panel's log. Dormant until the scene calls EnsureUi, BindControls and SetVisible.
class BattleDebugPanel : public Component {
 public:
  static constexpr size_t MaxLogLines = 300;

  DebugCharacters::TemplateList sourceEnemySOList;  // set by the scene

  void EnsureUi();
  void BindControls();
  void SetVisible(bool visible);
  bool IsVisible() const { return Object().ActiveSelf(); }

  // Commands; they need the controls.
  void HandleClickStartBattle();
  void HandleClickStopBattle();
  void HandleClickCreateAlly() { CreateDebugUnit(BattleSide::Player); }
  void HandleClickCreateEnemy() { CreateDebugUnit(BattleSide::Enemy); }
  void RefreshBattleUnits() { RefreshBattleUnits(true); }
  void HandleClickCastSkill();
  void HandleClickOpenDebugBattlePreview();
  void HandleClickOpenTrainingDummyBattlePreview();
  void HandleCharacterIdInputEndEdit(const std::string& text);
  void HandleCharacterTemplateSelectionChanged(int index);

  // "E001:3, E003@5; E004". Unknown ids are logged and skipped; a blank text gives one default enemy.
  std::vector<DebugBattleEnemySelection> ParseDebugBattleEnemies(std::string text);

 private:
  using Template = DebugCharacters::Template;
  void OnCreate() override;
  void AppendLog(const std::string& message);
  void RefreshBattleUnits(bool logWhenEmpty);
  void RefreshTemplateOptions();
  CharacterBase* GetSelectedCharacter(const Dropdown& dropdown) const;
  std::string GetSelectedCharacterId() const;
  const Template* ResolveDebugBattleAllyTemplate() const;
  const Template* ResolveDebugBattleEnemyTemplate(const Template* fallback) const;
  std::string StartOneAgainstOne() const;  // returns the log line
  void CreateDebugUnit(BattleSide side);
  CharacterList BuildDebugPreviewPlayers() const;
  void OpenPreview(DebugBattlePreviewContext context, std::string_view openedText);

  Ref<InputField> characterIdInput_, debugBattleEnemyInput_;
  Ref<Dropdown> characterIdDropdown_;              // index for index with availableTemplates_
  Ref<Dropdown> casterDropdown_, targetDropdown_;  // index for index with battleCharacters_
  Ref<DebugWidgets::Output> logText_;
  std::deque<std::string> logLines_;  // the newest first
  std::vector<Ref<CharacterBase>> battleCharacters_;
  DebugCharacters::TemplateList availableTemplates_;
};
