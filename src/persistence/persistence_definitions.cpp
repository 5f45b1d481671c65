#include "persistence/persistence_definitions.h"

#include "persistence/accounts/hykb_login_provider.h"
#include "persistence/accounts/taptap_login_provider.h"
#include "persistence/save/save_crypto.h"

void RegisterPersistenceDefinitions() {
  Definitions::Register<SaveSettingsSO, TapTapSdkConfig, HykbSdkConfig>();
}
