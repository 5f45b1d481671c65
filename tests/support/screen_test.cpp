/*
 * Loads the content, then installs the interface into the scene.
 */
#include "support/screen_test.h"

#include "app/bootstrap.h"
#include "engine/ui/canvas.h"

ScreenRig::ScreenRig() {
  LoadContent();
  InstallInterface(scene);
}
