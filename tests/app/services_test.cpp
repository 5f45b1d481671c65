/*
 * Builds the whole game and checks that a list of service interfaces each have a provider. The
 * list is kept by hand, so a new service is covered once it is added there.
 */
#include "basics/ad_reward.h"
#include "basics/battle_state.h"
#include "basics/daily_boss_record.h"
#include "basics/extraction_record.h"
#include "basics/game_progress.h"
#include "basics/tutorial_guide.h"
#include "battle/battle_services.h"
#include "characters/abilities/damage_sharing.h"
#include "engine/core/log.h"
#include "items/carried_items.h"
#include "items/collection_bonuses.h"
#include "items/collection_upgrades.h"
#include "items/exploration_bonuses.h"
#include "items/inventory_access.h"
#include "kit/red_dot_view.h"
#include "map/endless/endless_host.h"
#include "map/map_services.h"
#include "map/traps/beast_trap_dialog.h"
#include "persistence/save/tutorial_progress.h"
#include "platform/anythink_sdk.h"
#include "platform/taptap_cloud.h"
#include "platform/taptap_sdk.h"
#include "screens/inventory/item_grid_host.h"
#include "support/game_test.h"

namespace {

// Returns the names of the services that have no provider. The fold asks them one after the other;
// void() stands in the branch with nothing to do, because both branches of the conditional need
// the same type and push_back returns void.
template <class... Services>
std::vector<std::string> WithoutProvider() {
  std::vector<std::string> missing;
  ((Services::Current() ? void() : missing.push_back(Log::NameOf(typeid(Services)))), ...);
  return missing;
}

// Callers tolerate a missing provider, so a forgotten Provide() would silently switch a feature off.
// Optional by design: IEndlessFighters (only during a run), IMapPassiveEventResolver and IHykbSdk.
TEST(GameScene, ProvidesEveryService) {
  // Has to exist before the services are asked for, as it is what sets up their providers.
  GameRig game;
  const std::vector<std::string> missing =
      WithoutProvider<IAnyThinkSdk, IBattleHost, IBattleState, IBuildingLevels, ICarriedItems,
                      ICollectionBonuses, ICollectionUpgrades, IDailyBossRecord, IDamageSharing, IEndlessHost,
                      IExplorationBonuses, IExtractionRecord, IGameProgress, IInventoryAccess, IItemPopup,
                      IMapBeastTrapPanel, IMapCountdownPanel, IMapHost, IMapMoveGate, IMapNodeActionPanel,
                      IMapSearchLootPanel, IQuestProgress, IRedDots, IRewardedAds, ITapTapCloud, ITapTapSdk,
                      ITutorialGuide, ITutorialProgress>();
  // Comparing with an empty list makes a failure print the missing names.
  EXPECT_EQ(missing, std::vector<std::string>());
}

}  // namespace
