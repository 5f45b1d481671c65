#include "persistence/persistence_scene.h"

#include "persistence/accounts/login_service.h"
#include "persistence/save/save_manager.h"
#include "platform/local_taptap_sdk.h"

void BuildPersistenceManagers(SceneObject& managers) {
  managers.AddChild("SaveManager").Add<SaveManager>();
  managers.AddChild("LoginService").Add<LoginService>();
  managers.AddChild("TapTapSdk").Add<LocalTapTapSdk>();
}
