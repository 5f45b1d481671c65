/*
 * Shows one dialog over the map for a node's event or quest and passes the player's choice to the
 * map controller. OnOpen reduces either context to a controller and a node id, then a binder looks
 * up the content, lays it out with ShowDialog and adds the buttons. Clicks come back through
 * HandleOptionClicked or HandleQuestActionClicked, which use the stored controller and id.
 * ShowDialog destroys the previous content, so buttons have to be added after it.
 */
#include "map_screens/map_event_panel.h"

#include <cmath>

#include "engine/core/log.h"
#include "engine/core/text.h"
#include "engine/draw/font.h"
#include "kit/kit.h"
#include "kit/sound/ui_audio.h"
#include "kit/ui_manager.h"
#include "map/events/map_events.h"
#include "map/map_controller.h"

namespace {

// DialogLine is both the line step the text is drawn with and the unit its height is rounded to,
// so the two must stay the same value.
constexpr float DialogLine = 54, DialogTextSize = 36, QuestButtonsTop = 1670;

// Adds a wrapped text that ends at `bottom`, and returns its top.
float AddDialogText(SceneObject& parent, std::string name, std::string text, Color color, float bottom) {
  // The label starts with no height, because its text has to be wrapped at the width of 888 before
  // it can be measured.
  Label& label = kit::AddLabel(parent, std::move(name), RectTransform::At(96, 0, 888, 0), std::move(text),
                               {.size = DialogTextSize,
                                .color = color,
                                .align = TextAlign::Left,
                                .bold = false,
                                .wrap = true,
                                .lineSpacing = DialogLine / (DialogTextSize * Font::LineHeight)});
  // Rounds to whole lines, with at least one: a measured 130 is 2.4 lines and becomes 108, and an
  // empty text still takes 54.
  const float height = DialogLine * std::max(std::round(label.PreferredSize().y / DialogLine), 1.0f);
  RectOf(label.Object()).SetPlace(RectTransform::At(96, bottom - height, 888, height));
  return bottom - height;
}

}  // namespace

void MapEventPanel::TryCloseInstance() {
  // Does nothing when no panel is found.
  if (auto* panel = FindPanel<MapEventPanel>()) panel->Close();
}

// A duplicate must not register: its destruction would leave the class without a panel.
void MapEventPanel::OnCreate() {
  if (FindPanel<MapEventPanel>()) return Object().Destroy();
  UIPanel::OnCreate();
}

void MapEventPanel::OnBuild() {
  kit::AddVeil(Object());
  // Kept apart from the veil, so that ShowDialog and OnClose can destroy its children and leave
  // the veil in place.
  content_ = kit::AddScreenContent(Object());
}

void MapEventPanel::OnOpen(const std::any& context) {
  const auto* quest = ContextAs<MapQuestPanelContext, MapEventPanelContext>(context);
  const auto* event = std::any_cast<MapEventPanelContext>(&context);
  // A context of neither type becomes an empty target, which the check below refuses.
  const MapEventPanelContext target = quest   ? MapEventPanelContext{quest->mapController, quest->nodeId}
                                      : event ? *event
                                              : MapEventPanelContext{};
  if (!target.mapController || IsBlank(target.nodeId)) {
    Log::Warning("MapEventPanel", "Open failed: invalid context.");
    return Close();
  }
  // Confirmations are keyed by option index alone, and the same index means another option at the
  // next node, so each opening starts afresh.
  confirmation_.Withdraw();
  mapController_ = target.mapController;
  currentNodeId_ = target.nodeId;
  // The binders read the controller and node id set above. They return false before building
  // anything when the node has nothing to show, and node input is blocked only after a successful
  // bind.
  if (!(quest ? TryBindQuest() : TryBindEvent())) return Close();
  mapController_->SetNodeInputBlocked(true);
}

void MapEventPanel::OnClose() {
  // The controller can still be null here, because a refused context calls Close before one is
  // stored.
  if (mapController_) mapController_->SetNodeInputBlocked(false);
  currentNodeId_.clear();
  runtimeOptionButtons_.clear();
  content_->DestroyChildren();
}

void MapEventPanel::ShowDialog(const std::string& title, const std::string& text, Picture picture,
                               float buttonsTop) {
  using Rect = RectTransform;
  SceneObject& content = *content_;
  runtimeOptionButtons_.clear();
  content.DestroyChildren();
  // Both frames are added first so that they lie behind the text, but get their places later, when
  // the text heights are known.
  Image& panel = kit::AddFrame(content, "Frame", {}, kit::Frame::Panel, 1.5f);
  Image& recess = kit::AddFrame(content, "Recess", {}, kit::Frame::Inset);

  const float recessBottom = buttonsTop - 24;
  float top = recessBottom - 28;
  // Only the first empty line splits the text; later ones stay inside the highlighted part.
  const size_t gap = text.find("\n\n");
  if (gap != std::string::npos) {
    // The highlighted part is the lower one, so it is placed first. The extra DialogLine leaves
    // one blank line above it, with the 2 high divider in its middle.
    top = AddDialogText(content, "Need", text.substr(gap + 2), kit::colors::Gold, top) - DialogLine;
    kit::AddColor(content, "Line", Rect::At(96, top + DialogLine / 2 - 1, 888, 2), kit::colors::Divider);
  }
  // Without an empty line gap is npos, and substr takes the whole text. For a quest with one line
  // of description, the buttons at 1670 put the text's bottom at 1618, its top at 1564 and the
  // recess's top at 1536.
  top = AddDialogText(content, "Description", text.substr(0, gap), kit::colors::Text, top) - 28;
  RectOf(recess.Object()).SetPlace(Rect::At(60, top, 960, recessBottom - top));

  // 400 for the stage and 12 between it and the recess. The picture sits 8 inside the stage on
  // each side.
  top -= 412;
  kit::AddFrame(content, "Stage", Rect::At(60, top, 960, 400), kit::Frame::Inset);
  kit::AddPicture(content, "Picture", Rect::At(68, top + 8, 944, 384), std::move(picture));
  // The title plate straddles the panel's top edge, 70 above and 82 below it, which leaves 22
  // before the stage.
  top -= 104;
  RectOf(panel.Object()).SetPlace(Rect::At(30, top, 1020, 1850 - top));
  kit::AddFrame(content, "TitlePlate", Rect::At(180, top - 70, 720, 152), kit::Frame::TitlePlate);
  kit::AddLabel(content, "Title", Rect::At(260, top - 70, 560, 152), title,
                {.size = 64, .color = kit::colors::Gold, .shadow = true, .minSize = 42});
  kit::PopIn(content);
}

RectTransform* MapEventPanel::GetOptionButtonRect(int optionIndex) const {
  // After OnClose the list is empty, so every index gives null.
  if (optionIndex < 0 || optionIndex >= std::ssize(runtimeOptionButtons_)) return nullptr;
  return kit::ShownRectOrNull(runtimeOptionButtons_[size_t(optionIndex)]);
}

// Events.

bool MapEventPanel::TryBindEvent() {
  const MapNodeEventRuntime* pending = MapEvents::FindPending(mapController_->run, currentNodeId_);
  if (!pending) return false;
  constexpr float OptionStep = 132, OptionsEnd = 1826;
  const MapEventDefinitionSO& event = *pending->definition;
  // An event without options still needs a button, because the dialog has no other way to close.
  const int count = std::max(int(event.options.size()), 1);
  // Options are stacked to end at a fixed height, so more of them push the whole dialog up. Three
  // start at 1826 - 396 = 1430, and the last, at 1694, ends at 1814.
  const float top = OptionsEnd - OptionStep * float(count);
  ShowDialog(TrimOr(event.Title(), "随机事件"), event.description, "scenes/scene-event", top);
  for (int i = 0; i < count; ++i)
    runtimeOptionButtons_.emplace_back(kit::AddButton(
        *content_, fmt::format("Option_{}", i), RectTransform::At(66, top + OptionStep * float(i), 948, 120),
        {.text = event.options.empty() ? "离开" : TrimOr(event.options[size_t(i)].buttonText, "选项"),
         .size = 42,
         .frame = kit::Frame::ButtonSteel,
         .scale = 1.5f},
        [this, i] { HandleOptionClicked(i); }));
  return true;
}

// An option that is too expensive leaves the dialog open for another choice.
void MapEventPanel::HandleOptionClicked(int optionIndex) {
  confirmation_.BeginCommand();
  // An option that would use up the remaining time resolves only once Confirm agrees; until then
  // the handler stops here and the dialog stays as it is. Other options skip Confirm through the
  // short circuit.
  if (mapController_ && MapEvents::UsesUpTheClock(mapController_->run, currentNodeId_, optionIndex) &&
      !confirmation_.Confirm(optionIndex, "剩余时间不够，再次点击将超时失败。"))
    return;
  std::string message;
  // Without a controller the choice counts as unresolved and the message stays empty, so the panel
  // closes below.
  const bool resolved =
      mapController_ && mapController_->TryResolveNodeEvent(currentNodeId_, optionIndex, message);
  if (!resolved) UIAudio::PlayDragFail();
  MapController::PushNotification(message);
  // Success closes the dialog, and so does a failure without a message. Only a failure that
  // explains itself keeps it open.
  if (resolved || message.empty()) Close();
}

// Quests.

bool MapEventPanel::TryBindQuest() {
  MapQuestPanelViewModel quest;
  if (!mapController_->TryGetNodeQuestViewModel(currentNodeId_, quest)) return false;
  ShowDialog(TrimOr(quest.title, "委托"), quest.description, "scenes/scene-commission", QuestButtonsTop);
  // A lone primary button spans 66 to 1014. With a secondary one it shrinks to 460 to 1014, and
  // the secondary takes 66 to 436 on its left.
  const bool alone = quest.secondaryAction == MapQuestPrimaryAction::None;
  // Added first, so when both buttons exist the primary has index 0 in GetOptionButtonRect
  // although it stands on the right.
  TryAddQuestButton(quest.primaryButtonText, quest.primaryAction, alone ? 66 : 460, alone ? 948 : 554);
  TryAddQuestButton(quest.secondaryButtonText, quest.secondaryAction, 66, 370);
  return true;
}

void MapEventPanel::TryAddQuestButton(const std::string& text, MapQuestPrimaryAction action, float x,
                                      float width) {
  if (action == MapQuestPrimaryAction::None) return;
  const bool leaves = action == MapQuestPrimaryAction::Close;
  runtimeOptionButtons_.emplace_back(kit::AddButton(
      *content_, leaves ? "LeaveButton" : "ConfirmButton", RectTransform::At(x, QuestButtonsTop, width, 144),
      {.text = TrimOr(text, "离开"),
       .size = 52,
       .frame = leaves ? kit::Frame::ButtonSteel : kit::Frame::Button,
       .scale = 1.5f},
      [this, action] { HandleQuestActionClicked(action); }));
}

// A refusal leaves the dialog open.
void MapEventPanel::HandleQuestActionClicked(MapQuestPrimaryAction action) {
  // Leaving asks nothing of the controller, so the quest is neither accepted nor submitted.
  if (!mapController_ || action == MapQuestPrimaryAction::Close) return Close();
  const bool submits = action == MapQuestPrimaryAction::Submit;
  std::string message;
  // Whatever isn't Submit is treated as accepting. Close has returned above, and None never gets a
  // button.
  const bool done = submits ? mapController_->TrySubmitNodeQuest(currentNodeId_, message)
                            : mapController_->TryAcceptNodeQuest(currentNodeId_, message);
  MapController::PushNotification(message);
  if (!done) return UIAudio::PlayDragFail();
  if (submits) UIAudio::PlayJingle("sfx_victory");
  Close();
}
