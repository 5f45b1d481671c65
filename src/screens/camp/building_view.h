#pragma once
#include <string>

#include "economy/building_manager.h"
#include "engine/ui/graphic.h"
#include "engine/ui/widgets.h"

// A building in the camp and its board: name, level and upgrade costs. Stateless: it reads BuildingManager
// and the warehouse.
class BuildingView : public Component {
 public:
  explicit BuildingView(const BuildingDefinitionSO& definition) : definition_(definition) {}

  const std::string& BuildingId() const { return definition_.buildingId; }
  const std::string& DisplayName() const { return definition_.DisplayName(); }
  ItemSubType CollectibleSubType() const { return definition_.collectibleSubType; }

  void RefreshView();
  void TryUpgrade();
  void OpenCollectionPanel();

 private:
  void OnCreate() override;
  void OnEnable() override;
  void BuildBoard();
  void RefreshUpgradeButton();
  void ShowCosts(const BuildingLevelConfig* next);

  const BuildingDefinitionSO& definition_;
  Ref<Image> picture_;
  Ref<Label> buildingNameLevelText_, materialCostText_, maxLevelText_;
  Ref<Button> upgradeButton_;
};
