/*
 * Holds the data that tunes the tutorial, with defaults in code: switches, content ids, the hints
 * for each screen and the texts of its map. The presenter picks hints from here by step and open
 * screen, and the map content takes its item and squad ids.
 */
#pragma once
#include <string>

#include "engine/data/definitions.h"

// The tutorial's switches, content ids and texts.
struct TutorialSettingsSO : Definition {
  bool enableRecruitTutorial = true;
  std::string recruitTargetCharacterId;  // blank: any recruit counts
  bool autoCompleteWhenTargetAlreadyOwned = true, autoCompleteWhenAnyCharacterAlreadyOwned = true;
  bool autoSaveOnStepCompleted = true;
  float fallbackPresentationRefreshInterval = 0.15f;  // real seconds; 0: every frame

  // The weapon's id is matched against the bag, the worn slot, the item popup and the forge, so
  // the guided steps all follow this one item.
  std::string tutorialWeaponItemId = "Weap_005", tutorialStoneItemId = "St_015";
  // Blank adds no loot to the map.
  std::string tutorialMapLootItemId = "Vest_001";
  // A blank squad id adds no encounter, and the button text then goes unused.
  std::string tutorialEnemySquadId = "ET001", tutorialEnemyButtonText = "教程敌人";

  // Accompanies only the recruit hint on the main menu. The overlay hides its background box when
  // the text is blank.
  std::string recruitStepBackgroundInfoText;
  std::string recruitMenuTipText = "点击招募，开始教程。";
  // Blank falls back to recruitMenuTipText.
  std::string teamRecruitMenuTipText = "点击招募，打开招募面板。";
  std::string recruitPanelTipText = "点击招募，将角色加入队伍。";
  std::string closeRecruitTipText = "关闭招募面板，继续教程。";
  std::string openCharacterMenuTipText = "点击队伍，查看角色。";
  std::string openCharacterCardTipText = "点击这张角色卡，打开角色界面。";
  std::string openWeaponDescTipText = "点击背包里的武器，打开物品说明。";
  // Replaces the bag hint when the weapon is already worn before it was forged.
  std::string openWornWeaponDescTipText = "点击已穿戴的武器，打开物品说明。";
  std::string openForgePanelTipText = "点击铸造按钮。";
  std::string forgeWeaponTipText = "点击铸造，完成这一步。";
  // Also shown during the earlier forging steps when the forge is open on another item.
  std::string closeForgePanelTipText = "先关闭铸造界面，再继续。";
  std::string equipWeaponTipText = "双击穿戴这把武器，拖拽也可以。";
  std::string closeCharacterPanelTipText = "关闭角色界面，继续教程。";
  // Can appear in any guided step, as an open vehicle panel is looked for before the step's own
  // control.
  std::string closeVehiclePanelTipText = "关闭载具界面，继续教程。";
  std::string closeTeamPanelTipText = "关闭队伍界面，前往探索。";
  std::string openExploreTipText = "点击探索，前往地图。";
  std::string openTutorialMapTipText = "点击教程地图，开始探索。";
  std::string enterTutorialMapTipText = "点击进入，开始教程地图。";
  std::string tutorialCompletedOverlayText = "教程已结束。现在可以开始进入地图搜索物资，并逐步建设营地。";

  std::string tutorialMapName = "教程地图";
  std::string tutorialMapDescription = "按照引导完成探索、事件、战斗与撤离。";
  std::string tutorialMapRecommendedLevel = "Tutorial";
  std::string tutorialMapHint;

  // Names every member above, so a new setting has to be added here as well as declared.
  FIELDS(enableRecruitTutorial, recruitTargetCharacterId, autoCompleteWhenTargetAlreadyOwned,
         autoCompleteWhenAnyCharacterAlreadyOwned, autoSaveOnStepCompleted,
         fallbackPresentationRefreshInterval, tutorialWeaponItemId, tutorialStoneItemId,
         tutorialMapLootItemId, tutorialEnemySquadId, tutorialEnemyButtonText, recruitStepBackgroundInfoText,
         recruitMenuTipText, teamRecruitMenuTipText, recruitPanelTipText, closeRecruitTipText,
         openCharacterMenuTipText, openCharacterCardTipText, openWeaponDescTipText, openWornWeaponDescTipText,
         openForgePanelTipText, forgeWeaponTipText, closeForgePanelTipText, equipWeaponTipText,
         closeCharacterPanelTipText, closeVehiclePanelTipText, closeTeamPanelTipText, openExploreTipText,
         openTutorialMapTipText, enterTutorialMapTipText, tutorialCompletedOverlayText, tutorialMapName,
         tutorialMapDescription, tutorialMapRecommendedLevel, tutorialMapHint)
};
