/*
 * Gives the tutorial's panels a shared way to rise above other panels, build the portrait box and
 * let taps through.
 */
#include "tutorial/tutorial_panel.h"

#include <utility>

#include "kit/notification_panel.h"
#include "kit/ui_manager.h"

void TutorialPanel::BringToFront(const SceneObject& textBox) {
  auto* toasts = FindPanel<NotificationPanel>();
  if (!toasts) return Object().SetAsLastSibling();
  toasts->KeepClearOf(RectOf(textBox));
  toasts->Object().SetAsLastSibling();
  // The toasts now hold the last index, so this is the one just below: 8 of 10 children.
  Object().SetSiblingIndex(Object().Parent()->ChildCount() - 2);
}

SceneObject& TutorialPanel::AddGuideBox(std::string name, const kit::Place& place, kit::Frame frame,
                                        float margin) {
  SceneObject& box = kit::AddFrame(Object(), std::move(name), place, frame).Object();
  // The portrait's square fills the height between the margins: 296 with a margin of 28 gives 240.
  const float side = place.size.y - 2 * margin;
  kit::AddFrame(box, "Inset", RectTransform::At(margin, margin, side, side), kit::Frame::Inset);
  kit::AddPortrait(box, "Portrait", RectTransform::At(margin + 8, margin + 8, side - 16, side - 16),
                   "nodes/party-token");
  return box;
}

void TutorialPanel::LetTapsPass() {
  // Looks only at images that exist now; those added later keep their own setting.
  for (Image* image : Object().FindAllInChildren<Image>(SceneObject::Which::All))
    image->look.catchesHits = image->Find<Button>() != nullptr;
}
