#pragma once
#include <string>

#include "economy/building_manager.h"
#include "engine/ui/graphic.h"
#include "engine/ui/widgets.h"
#include "kit/ui_panel.h"

// What the building's own screen is opened with.
struct BuildingCollectionPanelContext {
  std::string buildingId, buildingName;
  ItemSubType buildingSubType = ItemSubType::None;
};

// A building in the camp, with the board before it: name, level, and what the next level costs. It keeps no
// state: all it shows follows the buildings and the warehouse.
class BuildingView : public Component {
 public:
  explicit BuildingView(const BuildingDefinitionSO& definition) : definition_(definition) {}

  Ref<UIPanel> collectionPanel;  // opened by a tap on the building

  const std::string& BuildingId() const { return definition_.buildingId; }
  const std::string& DisplayName() const { return definition_.DisplayName(); }
  ItemSubType CollectibleSubType() const { return definition_.collectibleSubType; }

  void RefreshView();
  void TryUpgrade();
  void OpenCollectionPanel();

 private:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void BuildBoard();
  void ShowWhetherPossible();
  void ShowCosts(const BuildingLevelConfig* next);

  const BuildingDefinitionSO& definition_;
  Ref<Image> picture_;
  Ref<Label> buildingNameLevelText_, materialCostText_, maxLevelText_;
  Ref<Button> upgradeButton_;
  Subscription buildingUpgraded_, statesLoaded_, warehouseChanged_, goldChanged_;
};
