#include "persistence/persistence_definitions.h"

#include "persistence/hykb_login_provider.h"
#include "persistence/save_crypto.h"
#include "persistence/taptap_login_provider.h"

void RegisterPersistenceDefinitions() {
  Definitions::Register<SaveSettingsSO>("SaveSettingsSO");
  Definitions::Register<TapTapSdkConfig>("TapTapSdkConfig");
  Definitions::Register<HykbSdkConfig>("HykbSdkConfig");
}
