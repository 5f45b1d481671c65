#include "persistence/persistence_scene.h"

#include "persistence/login_service.h"
#include "persistence/save_manager.h"
#include "platform/local_taptap_sdk.h"

void BuildPersistenceManagers(SceneObject& managers) {
  managers.AddChild("SaveManager").Add<SaveManager>();
  managers.AddChild("LoginService").Add<LoginService>();
  managers.AddChild("TapTapSdk").Add<LocalTapTapSdk>();
}
