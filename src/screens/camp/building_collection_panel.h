#pragma once
#include <string>

#include "basics/ad_reward.h"
#include "economy/building_definition.h"
#include "kit/ui_panel.h"
#include "screens/camp/collection_cabinet.h"

// Without a context the panel shows the first building.
struct BuildingCollectionPanelContext {
  std::string buildingId, buildingName;
  ItemSubType buildingSubType = ItemSubType::None;  // the collectibles that are listed
};

// The screen of one building: its collectibles above, its next level and the ways to reach it below.
class BuildingCollectionPanel : public UIPanel {
 public:
  bool BlocksWorldInput() const override { return true; }

 protected:
  void OnBuild() override;
  void OnOpen(const std::any& context) override;

 private:
  void BuildHeader();
  void BuildStage(SceneObject& section);
  void BuildUpgradeControls(SceneObject& section);

  void RefreshAll();
  void RefreshStage();
  void RefreshCosts();
  void RefreshUpgradeButtons();

  void SwitchBuilding(int offset);
  void MarkMaterials();
  bool TryUpgrade(const std::string& buildingId, bool byAd, std::string& reason);
  void HandleAdUpgradeClicked();
  void HandleAdUpgradeCompleted(const AdRewardOffer& offer, AdRewardResult result);

  BuildingCollectionPanelContext context_;
  CollectionCabinet cabinet_;
  Ref<Image> buildingPicture_;
  Ref<Label> titleText_, buildingLevelText_, buildingEffectDescriptionText_, upgradeGoldText_,
      upgradeMaterialText_;
  Ref<Button> previousBuildingButton_, nextBuildingButton_, upgradeButton_, adUpgradeButton_,
      markMaterialsButton_;
};
