/*
 * Logs which interface objects lie under the pointer when it is pressed, with each one's depth,
 * canvas order and path in the scene tree. A press seen in OnUpdate writes one log entry that
 * holds all the lines.
 */
#include "devtools/components/ui_debug_raycast_logger.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/text.h"
#include "engine/ui/canvas.h"
#include "engine/ui/pointer.h"

void UIDebugRaycastLogger::OnUpdate() {
  if (logOnLeftClick && Pointer::PressedThisFrame()) LogCurrentPointerHits();
}

void UIDebugRaycastLogger::LogCurrentPointerHits() const {
  const Vec2 position = Pointer::Position();
  const std::vector<SceneObject*> hits = Pointer::HitsAt(position);
  std::string text = fmt::format("Pointer position: ({}, {}) | Hit Count: {}", FormatNumber(position.x, "F2"),
                                 FormatNumber(position.y, "F2"), hits.size());
  // The header gives the full count even when maxResults cuts the list short; a maxResults of 0 or
  // less lists nothing.
  for (int i = 0; i < std::min(maxResults, int(hits.size())); ++i) {
    const SceneObject& hit = *hits[size_t(i)];
    text += fmt::format("\n  [{}] {} | depth={} | sortingLayer=Overlay | sortingOrder={} | path={}", i,
                        hit.Name(), hit.TreeOrder(), Canvas::Of(hit)->Order(), BuildHierarchyPath(&hit));
  }
  Log::Write(Log::Level::Info, "UIDebugRaycastLogger", text);
}

std::string UIDebugRaycastLogger::BuildHierarchyPath(const SceneObject* object) const {
  if (!object) return "<null>";
  std::vector<std::string> names;
  for (; object->Parent(); object = object->Parent())  // the scene's root is left out
    if (includeInactiveParentsInPath || object->ActiveInTree()) names.push_back(object->Name());
  // The names were gathered from the object upwards, while the path reads from the top down.
  std::ranges::reverse(names);
  return Join(names, "/");
}
