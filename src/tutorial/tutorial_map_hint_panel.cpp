/*
 * Keeps a box of advice over the map, with one button that folds it and another that brings it
 * back. The buttons only flip a flag; the late update turns the flag and the state of the other
 * screens into what is visible. Text arrives on opening or by a later call, and both ways pass one
 * setter that ignores blanks.
 */
#include "tutorial/tutorial_map_hint_panel.h"

#include "engine/core/text.h"
#include "kit/ui_manager.h"
#include "map_screens/formation/map_enemy_preview_panel.h"

void TutorialMapHintPanel::OnBuild() {
  using T = RectTransform;
  box_ = AddGuideBox("Box", T::At(12, 12, 1056, 296), kit::Frame::Panel, 28);
  messageText_ = kit::AddLabel(*box_, "Message", T::At(292, 28, 560, 240), "",
                               {.align = TextAlign::Left, .bold = false, .wrap = true, .minSize = 26});
  // Both buttons share this place, since at most one of them is active at a time.
  const kit::Place buttonPlace = T::At(876, 40, 164, 92);
  collapseButton_ = kit::AddButton(Object(), "CollapseButton", buttonPlace,
                                   {.text = "收起", .size = 32, .frame = kit::Frame::ButtonSteel},
                                   [this] { isCollapsed_ = true; });
  expandButton_ = kit::AddButton(Object(), "ExpandButton", buttonPlace,
                                 {.text = "展开", .size = 32, .frame = kit::Frame::ButtonOlive},
                                 [this] { isCollapsed_ = false; });
  LetTapsPass();
}

void TutorialMapHintPanel::OnOpen(const std::any& context) {
  if (const auto* message = ContextAs<std::string>(context)) SetMessage(*message);
}

void TutorialMapHintPanel::ShowHint(const std::string& message) {
  if (!IsOpen()) Open();
  BringToFront(*box_);
  SetMessage(message);
}

void TutorialMapHintPanel::SetMessage(const std::string& message) {
  // The label itself is the only store of the message, so skipping a blank keeps the old text.
  if (!IsBlank(message)) messageText_->SetText(message);
}

// Nothing shows while a screen covers the map: the box would hide its loot, enemies or close button.
void TutorialMapHintPanel::OnLateUpdate() {
  if (!box_) return;
  const bool onMap = !IsWorldBlockedByPanel() && !RequirePanel<MapEnemyPreviewPanel>().IsOpen();
  box_->SetActive(onMap && !isCollapsed_);
  collapseButton_->Object().SetActive(onMap && !isCollapsed_);
  expandButton_->Object().SetActive(onMap && isCollapsed_);
}
