#pragma once
#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/anim/motion.h"
#include "kit/messages_above_title.h"
#include "kit/ui_panel.h"

struct NotificationToastPlayData {
  std::string message;
  float enterDuration = 0.18f, holdDuration = 2.2f, exitDuration = 0.35f;
};

// One message: fades in, stays, fades out, in real time.
class NotificationToastItem : public Component {
 public:
  void Play(const NotificationToastPlayData& data, std::function<void(NotificationToastItem&)> onComplete);
  void SetLow(bool low);  // small enough for the margin above a title

  bool important = false;

 private:
  Motion play_;
  std::optional<bool> low_;
};

// Short messages for the player, from anywhere: NotificationPanel::Push("金币不足。"). At most five show
// at once and the rest are queued; the panel opens and closes itself.
class NotificationPanel : public UIPanel {
 public:
  static void Push(std::string_view message);
  static void PushRefusal(std::string_view reason);  // also plays the failure sound
  // For what the player must not miss, such as a failing save: no other message delays or hides it.
  static void PushImportant(std::string_view message);
  static NotificationPanel* Instance();
  static bool HasInstance() { return Instance() != nullptr; }

  bool DefaultUsePanelAudio() const override { return false; }
  void Close() override;  // drops the messages; those pushed while it closes open it again

  // While `part` is shown where the first message would appear, the messages begin below it.
  void KeepClearOf(RectTransform& part) { avoidedPart_ = part; }

  int maxVisibleMessages = 5;
  float enterDuration = 0.18f, holdDuration = 2.2f, exitDuration = 0.35f;

 protected:
  void OnCreate() override;
  void OnBuild() override;
  void OnOpen(const std::any&) override { SpawnPendingMessages(); }
  void OnClose() override;
  void OnLateUpdate() override;

 private:
  struct Message {
    std::string text;
    bool important = false;
  };

  static void Push(Message message);
  void ShowMessage(Message message);
  float MessagesTop();
  void SpawnPendingMessages();
  void Finish(NotificationToastItem& item);

  Ref<SceneObject> messageRoot_;
  Ref<RectTransform> avoidedPart_;
  std::optional<MessagesAboveTitle::Title> title_;  // above which the messages are shown
  std::deque<Message> pendingMessages_;
  std::vector<Ref<NotificationToastItem>> activeItems_;
};
