/*
 * Gathers the save, login SDK, ad service and ad reward types into one Register call; a further
 * type joins through the template list.
 */
#include "persistence/persistence_definitions.h"

#include "persistence/accounts/hykb_login_provider.h"
#include "persistence/accounts/taptap_login_provider.h"
#include "persistence/ads/ad_service.h"
#include "persistence/ads/rewarded_ad_reward_definition.h"
#include "persistence/save/save_crypto.h"

void RegisterPersistenceDefinitions() {
  Definitions::Register<SaveSettingsSO, TapTapSdkConfig, HykbSdkConfig, AdServiceConfig,
                        RewardedAdRewardDefinition>();
}
