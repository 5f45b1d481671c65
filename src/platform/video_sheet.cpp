/*
 * Shows a poster with a five-second countdown in real time while game time stands still. Opening
 * the sheet builds it, saves the clock's scale, sets it to zero and starts Play. Play ends with
 * ShowEarned, which offers the reward button; the skip button can end the sheet before that. Both
 * buttons lead to Close, which restores the clock and tells the caller whether the reward was
 * earned.
 */
#include "platform/video_sheet.h"

#include <fmt/format.h>

#include "engine/core/clock.h"
#include "engine/core/text.h"
#include "engine/draw/preload_picture.h"
#include "engine/ui/canvas.h"
#include "kit/kit.h"

namespace {

constexpr int VideoSheetOrder = 300;  // above the game's own dialogs and the map's countdown
constexpr float VideoSeconds = 5;
constexpr const char* Poster = "scenes/scene-poster";

void AddPoster(SceneObject& sheet) {
  // Fills the whole canvas behind the poster and catches the taps that miss the buttons, so they
  // don't reach the game.
  kit::AddColor(sheet, "Wall", RectTransform::Fill(), Color::Hex(0x39424c)).look.catchesHits = true;
  SceneObject& poster =
      kit::AddPicture(sheet, "Poster", RectTransform::AtBottom(0, 0, 1080, 1920), Poster).Object();
  constexpr Color Ink = Color::Hex(0x2b1c0c);
  kit::AddLabel(poster, "Headline", RectTransform::At(150, 148, 780, 140), "周末，来坐大鹅",
                {.size = 84, .shadow = true});
  kit::AddLabel(poster, "Slogan", RectTransform::At(92, 1246, 620, 104), "性情温顺 从不上岸",
                {.size = 72, .color = Color::Hex(0xb5482f)});
  kit::AddLabel(poster, "SmallPrint", RectTransform::At(92, 1350, 620, 52),
                "公园游船部 · 每位五元 · 请勿投喂", {.color = Color::Hex(0x6b4a2f)});
  kit::AddLabel(poster, "Note", RectTransform::At(752, 1292, 296, 68), "它下午上岸。",
                {.size = 48, .color = Ink, .align = TextAlign::Left});
  kit::AddLabel(poster, "Signature", RectTransform::At(752, 1362, 262, 48), "——老何",
                {.color = Ink, .align = TextAlign::Right, .bold = false});
}

class VideoSheet : public Component {
 public:
  explicit VideoSheet(std::function<void(bool)> closed) : closed_(std::move(closed)) {}

 private:
  void OnCreate() override {
    SceneObject& sheet = Object();
    AddPoster(sheet);
    // Runs 6 units past both sides of the 1080 wide poster and 60 past its height of 1920, so
    // those edges of the frame lie outside the picture.
    kit::AddFrame(sheet, "Ground", RectTransform::AtBottom(-6, 1500, 1092, 480), kit::Frame::Panel);
    kit::AddLabel(sheet, "Notice", RectTransform::AtBottom(40, 1528, 1000, 64),
                  "这是本地的模拟广告，不是真实视频。");
    bar_ = kit::AddBar(sheet, "Countdown", RectTransform::AtBottom(60, 1608, 960, 72), Color::White);
    bar_.fill->SetPicture("ui/bar-exp");
    status_ = kit::AddLabel(sheet, "Status", RectTransform::AtBottom(60, 1608, 960, 70), "",
                            {.size = 36, .color = Color::White, .outline = true});
    // The scale must be saved before it is set to zero, or Close would have nothing to restore.
    timeScale_ = Clock::Scale();
    Clock::SetScale(0);
    StartRoutine(Play());
  }

  Routine Play() {
    const Ref<Button> skip =
        kit::AddButton(Object(), "SkipVideoButton", RectTransform::AtBottom(270, 1728, 540, 112),
                       {.text = "提前关闭，放弃奖励",
                        .frame = kit::Frame::ButtonSteel,
                        .scale = 1.5f,
                        .sign = "signs/sign-close",
                        .signSize = 52},
                       [this] { Close(false); });
    // Counts with RealDelta, since the game clock is stopped. With 4.2 seconds left the bar is at
    // 0.16 and the text says 5, so the text never shows 0.
    for (float left = VideoSeconds; left > 0; left -= Clock::RealDelta()) {
      bar_.Set(1 - left / VideoSeconds);
      status_->SetText(fmt::format("{} 秒后可领取奖励", CeilToInt(left)));
      if (left <= 1) skip->SetInteractable(false);  // the button for the reward appears in its place
      co_await NextFrame();
    }
    skip->Object().Destroy();
    ShowEarned();
  }

  void ShowEarned() {
    bar_.Set(1);
    bar_.fill->SetPicture("ui/bar-health");
    status_->SetText("广告已看完");
    Button& close = kit::AddButton(
        Object(), "CloseVideoButton", RectTransform::AtBottom(60, 1716, 960, 136),
        {.text = "领取奖励", .size = 52, .scale = 1.5f, .sign = "signs/sign-ticked", .signSize = 64},
        [this] { Close(true); });
    kit::PopIn(close.Object());
  }

  // The sheet must end through here, because nothing else in it restores the clock or calls
  // `closed_`. The clock comes first: a callback that opens another sheet then saves the real
  // scale, not zero. If the game already stood still at the start, `timeScale_` is 0 and it stays
  // so.
  void Close(bool earned) {
    if (Clock::Scale() == 0) Clock::SetScale(timeScale_);  // unless the game chose a speed meanwhile
    Object().Destroy();
    closed_(earned);
  }

  std::function<void(bool)> closed_;
  kit::Bar bar_;
  Ref<Label> status_;
  float timeScale_ = 1;
};

}  // namespace

// Loads the same picture that AddPoster shows, so a caller can have it ready before opening the
// sheet.
void PreloadVideoSheet() { PreloadPicture(Poster); }
bool IsVideoSheetLoading() { return IsPictureLoading(Poster); }

void ShowVideoSheet(SceneObject& parent, std::function<void(bool earned)> closed) {
  AddOverlayCanvas(parent, "VideoSheet", VideoSheetOrder).Add<VideoSheet>(std::move(closed));
}
