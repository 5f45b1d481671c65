/*
 * Creates one child object per manager, for saves, login, cloud saves, ads and shared ad rewards.
 * The TapTap and AnyThink interfaces are served by the Local classes, each on an object of its
 * own.
 */
#include "persistence/persistence_scene.h"

#include "persistence/accounts/login_service.h"
#include "persistence/accounts/taptap_cloud_save_service.h"
#include "persistence/ads/ad_service.h"
#include "persistence/ads/rewarded_ad_shared_reward_service.h"
#include "persistence/save/save_manager.h"
#include "platform/local_anythink_sdk.h"
#include "platform/local_taptap_cloud.h"
#include "platform/local_taptap_sdk.h"

void BuildPersistenceManagers(SceneObject& managers) {
  managers.AddChild("SaveManager").Add<SaveManager>();
  managers.AddChild("LoginService").Add<LoginService>();
  managers.AddChild("TapTapSdk").Add<LocalTapTapSdk>();
  managers.AddChild("TapTapCloud").Add<LocalTapTapCloud>();
  managers.AddChild("TapTapCloudSaveService").Add<TapTapCloudSaveService>();
  managers.AddChild("AnyThinkSdk").Add<LocalAnyThinkSdk>();
  // AdService accepts null and then uses AdServiceConfig's defaults. It copies the settings, so
  // its switches leave the definition unchanged.
  managers.AddChild("AdService").Add<AdService>(Definitions::Find<AdServiceConfig>("AdServiceConfig"));
  managers.AddChild("RewardedAdSharedRewardService").Add<RewardedAdSharedRewardService>();
}
