/*
 * Queues messages and shows them as toasts that fade in, hold and fade out in real time. Push
 * finds the panel, ShowMessage queues the text and opens the panel if needed, and
 * SpawnPendingMessages turns queued messages into toasts while there is room. Each finished toast
 * calls Finish, which makes room for the next or closes the panel. The top screen decides through
 * title_ where the toasts lie and how high they are; OnLateUpdate applies that to the toasts in
 * activeItems_.
 */
#include "kit/notification_panel.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/text.h"
#include "engine/ui/canvas.h"
#include "engine/ui/layout.h"
#include "kit/kit.h"
#include "kit/slide_animated_panel.h"
#include "kit/sound/ui_audio.h"
#include "kit/ui_manager.h"

namespace {

constexpr float ToastWidth = 780, ToastHeight = 72, ToastText = 32, ToastGap = 8;
constexpr float BelowTitle = 152;                        // depth of the first toast
constexpr float LowToastHeight = 36, LowToastText = 28;  // fits above titles and the map's countdown

constexpr int CanvasOrder = 210;  // above the map's countdown

RectTransform::Options MessagesPlace(float top) {
  return RectTransform::At(150, top, ToastWidth, 5 * (ToastHeight + ToastGap));
}

// A screen that slides out doesn't count, or its last message would jump when it is gone.
std::optional<MessagesAboveTitle::Title> TitleOfTopScreen() {
  const UIManager* panels = UIManager::Instance();
  const SceneObject* screens = panels ? panels->GetLayerRoot(UILayer::Base) : nullptr;
  // The last child is on top, so the search runs backwards; without a panel manager or layer it
  // starts at -1 and finds nothing. The first screen that counts decides, even if it has no
  // MessagesAboveTitle.
  for (int i = screens ? screens->ChildCount() - 1 : -1; i >= 0; --i) {
    const SceneObject& screen = screens->Child(i);
    const auto* sliding = screen.Find<SlideAnimatedPanel>();
    if (!screen.ActiveSelf() || (sliding && sliding->IsClosing())) continue;
    const auto* margin = screen.Find<MessagesAboveTitle>();
    return margin ? std::optional(margin->title) : std::nullopt;
  }
  return {};
}

NotificationToastItem& BuildToast(SceneObject& parent) {
  Image& frame =
      kit::AddFrame(parent, "Toast", RectTransform::Centered(ToastWidth, ToastHeight), kit::Frame::Toast);
  frame.look.catchesHits = false;
  kit::AddLabel(frame.Object(), "Text", RectTransform::Fill(30, 0, 20, 0), "", {.wrap = true});
  frame.Object().Add<CanvasGroup>(CanvasGroup::Options{.alpha = 0, .blocksHits = false});
  return frame.Object().Add<NotificationToastItem>();
}

}  // namespace

void NotificationToastItem::Play(const NotificationToastPlayData& data,
                                 std::function<void(NotificationToastItem&)> onComplete) {
  play_.Stop();
  Object().FindDescendant("Text")->Get<Label>().SetText(data.message);
  // The new text may need another height, so the next SetLow has to lay it out even if the mode is
  // the same.
  low_.reset();
  auto& group = Get<CanvasGroup>();
  group.options.alpha = 0;
  play_ = Motions::Sequence({Motions::Fade(group, 1, data.enterDuration).With(Ease::OutCubic),
                             Motions::Pause(data.holdDuration),
                             Motions::Fade(group, 0, data.exitDuration).With(Ease::InOutQuad)})
              .Real()
              .OnDone([this, onComplete = std::move(onComplete)] { onComplete(*this); });
}

void NotificationToastItem::SetLow(bool low) {
  // An unset low_ equals neither value, so the first call after Play always goes through.
  if (low_ == low) return;
  low_ = low;
  auto& text = Object().FindDescendant("Text")->Get<Label>();
  kit::SetTextSize(text, low ? LowToastText : ToastText);
  // A message too long for one line makes its toast higher.
  const float height = text.PreferredSize().y;
  // Less than two text sizes, 56, means a single line, which gets the low toast of 36. A low
  // message with a height of 68 has two lines and gets 68 + 24 = 92.
  const bool fitsMargin = low && height < 2 * LowToastText;
  RectOf(Object()).SetSize({ToastWidth, fitsMargin ? LowToastHeight : std::max(ToastHeight, height + 24)});
}

NotificationPanel* NotificationPanel::Instance() { return FindPanel<NotificationPanel>(); }

void NotificationPanel::Push(std::string_view message) { Push({Trim(message), false}); }
void NotificationPanel::PushImportant(std::string_view message) { Push({Trim(message), true}); }

void NotificationPanel::Push(Message message) {
  if (NotificationPanel* panel = Instance())
    panel->ShowMessage(std::move(message));
  else
    Log::Warning("NotificationPanel", "Push ignored: NotificationPanel instance not found. message={}",
                 message.text);
}

void NotificationPanel::PushRefusal(std::string_view reason) {
  // The sound is played even when no panel exists to show the reason.
  UIAudio::PlayDragFail();
  Push(reason);
}

void NotificationPanel::OnCreate() {
  // A second panel removes itself before UIPanel sets it up, so the first one stays the instance.
  if (HasInstance()) return Object().Destroy();
  UIPanel::OnCreate();
}

void NotificationPanel::OnBuild() {
  Object().Add<Canvas>(Canvas::Options{.order = CanvasOrder});
  SceneObject& messages = AddRect(Object(), "Messages", MessagesPlace(BelowTitle));
  messages.Add<StackLayout>(StackLayout::Options{.spacing = ToastGap});
  messageRoot_ = messages;
}

void NotificationPanel::OnLateUpdate() {
  if (!messageRoot_) return;
  // Messages move above the title of a screen that opens under them, and stay there when it closes. At the
  // upper end they are above every title.
  const auto title = TitleOfTopScreen();
  if (title && title_ != MessagesAboveTitle::Title::AtUpperEnd) title_ = title;
  RectOf(*messageRoot_).SetPosition(MessagesPlace(MessagesTop()).position);
  // Above a title there is space for one low message; a second one goes below the title.
  const bool aboveTitle = title_.has_value();
  // The first low toast ends at 36, and 116 more put the second at 152, the depth where toasts
  // begin without a title.
  messageRoot_->Get<StackLayout>().options.spacing = aboveTitle ? BelowTitle - LowToastHeight : ToastGap;
  // Toasts are appended as they appear, so the last one that isn't important is the newest. It and
  // the important ones stay visible.
  Ref<NotificationToastItem> newest;
  for (const auto& item : activeItems_)
    if (!item->important) newest = item;
  for (const auto& item : activeItems_) {
    item->SetLow(aboveTitle);
    if (aboveTitle && !item->important && item != newest) item->Object().SetActive(false);
  }
}

// Measured down from the panel's upper edge.
float NotificationPanel::MessagesTop() {
  const auto depth = [this](Vec2 onScreen) {
    return Rectangle().LocalRect().Max().y - Rectangle().ScreenToLocal(onScreen).y;
  };
  // On a panel 2340 high, a title on the lower part gives 420, one at the upper end 0, and no
  // title 152.
  float top = title_ ? 0 : BelowTitle;
  if (title_ == MessagesAboveTitle::Title::OnLowerPart)
    top = std::max(Rectangle().LocalRect().size.y - 1920, 0.0f);
  if (!avoidedPart_ || !avoidedPart_->Object().ActiveInTree()) return top;
  // The first toast may stay if the part begins more than a toast's height below `top`. Otherwise
  // the toasts begin 16 below its lower edge: with top 152, a part from 40 to 200 moves them to
  // 216.
  const Rect part = avoidedPart_->ScreenRect();
  if (depth(part.Max()) > top + ToastHeight) return top;
  return std::max(top, depth(part.min) + 2 * ToastGap);
}

void NotificationPanel::ShowMessage(Message message) {
  // Returns before the queue, so that an empty text can't open the panel.
  if (message.text.empty()) return;
  // Important messages go to the front, so the latest of them is also ahead of earlier ones still
  // waiting.
  pendingMessages_.insert(message.important ? pendingMessages_.begin() : pendingMessages_.end(),
                          std::move(message));
  // Before its first frame it is active, but not yet open.
  if (!IsOpen() || !messageRoot_ || IsCompletingClose()) return Open();
  Object().SetAsLastSibling();  // above whatever was opened since
  SpawnPendingMessages();
}

void NotificationPanel::SpawnPendingMessages() {
  // Only the front is examined. An important message ignores the limit but still counts towards it
  // for the others.
  while (!pendingMessages_.empty() &&
         (pendingMessages_.front().important || int(activeItems_.size()) < maxVisibleMessages)) {
    const Message message = std::move(pendingMessages_.front());
    pendingMessages_.pop_front();
    const auto title = TitleOfTopScreen();
    // A message above a title is replaced by the next one, also when its screen has closed since.
    if (title_ && !title)
      for (const auto& shown : activeItems_)
        if (!shown->important) shown->Object().SetActive(false);
    // Here a title that has closed is finally forgotten; OnLateUpdate only ever sets title_ to
    // another title.
    title_ = title;
    NotificationToastItem& item = BuildToast(*messageRoot_);
    item.important = message.important;
    activeItems_.emplace_back(item);
    item.Play({message.text, enterDuration, holdDuration, exitDuration},
              [this](NotificationToastItem& finished) { Finish(finished); });
  }
}

void NotificationPanel::Finish(NotificationToastItem& item) {
  std::erase(activeItems_, Ref(item));
  item.Object().Destroy();
  // Comes before the check, because waiting messages must fill the free place before the panel is
  // found empty and closes.
  SpawnPendingMessages();
  if (activeItems_.empty()) Close();
}

void NotificationPanel::Close() {
  // What is pushed while a close is completing belongs to the reopening that ShowMessage asks for,
  // and must stay in the queue.
  if (!IsCompletingClose()) pendingMessages_.clear();
  UIPanel::Close();
}

void NotificationPanel::OnClose() {
  // Toasts still on show have not gone through Finish, so they are removed here; a reference may
  // already be null.
  for (const auto& item : activeItems_)
    if (item) item->Object().Destroy();
  activeItems_.clear();
}
