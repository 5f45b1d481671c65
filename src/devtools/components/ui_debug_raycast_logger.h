#pragma once
#include <string>

#include "engine/core/object.h"

// Unused: logs the interface elements under the pointer at every press. Add it to any object to find out what
// swallows a tap.
class UIDebugRaycastLogger : public Component {
 public:
  bool logOnLeftClick = true;
  bool includeInactiveParentsInPath = true;
  int maxResults = 20;

  void LogCurrentPointerHits() const;
  std::string BuildHierarchyPath(const SceneObject* object) const;

 private:
  void OnUpdate() override;
};
