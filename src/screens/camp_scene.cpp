/*
 * Registers the camp's panels with the UI manager, most on the base layer and the daily ad reward
 * and item description as popups. The team panel is created first because it is then handed two of
 * the others.
 */
#include "screens/camp_scene.h"

#include "screens/ads/rewarded_ad_daily_reward_panel.h"
#include "screens/camp/building_collection_panel.h"
#include "screens/character/character_attribute_panel.h"
#include "screens/crafting/reagent_crafting_panel.h"
#include "screens/crafting/tool_crafting_panel.h"
#include "screens/forge/equip_upgrade_panel.h"
#include "screens/inventory/inventory_panel.h"
#include "screens/item_popup/item_desc_panel.h"
#include "screens/market/black_market_panel.h"
#include "screens/team/recruit_panel.h"
#include "screens/team/team_panel.h"
#include "screens/vehicles/vehicle_inventory_panel.h"

void BuildCampPanels(UIManager& panels) {
  // Held by reference so that the recruit and character attribute panels can be assigned to it
  // once they exist.
  auto& team = AddPanel<TeamPanel>(panels, UILayer::Base);
  team.recruitPanel = AddPanel<RecruitPanel>(panels, UILayer::Base);
  AddPanel<BuildingCollectionPanel>(panels, UILayer::Base);
  AddPanel<BlackMarketPanel>(panels, UILayer::Base);
  AddPanel<RewardedAdDailyRewardPanel>(panels, UILayer::Popup);
  team.characterAttributePanel = AddPanel<CharacterAttributePanel>(panels, UILayer::Base);
  AddPanel<EquipUpgradePanel>(panels, UILayer::Base);
  AddPanel<VehicleInventoryPanel>(panels, UILayer::Base);
  AddPanel<ReagentCraftingPanel>(panels, UILayer::Base);
  AddPanel<ItemDescPanel>(panels, UILayer::Popup);
  AddPanel<ToolCraftingPanel>(panels, UILayer::Base);
  // The inventory's panels are added by their own function.
  BuildInventory(panels);
}
