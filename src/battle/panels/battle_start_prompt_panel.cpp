/*
 * Fades and grows a message in, holds it, fades it out and then closes the panel. OnOpen runs one
 * motion over the group and plate that OnBuild made, and OnClose stops it and restores the hidden
 * look.
 */
#include "battle/panels/battle_start_prompt_panel.h"

#include "kit/kit.h"

void BattleStartPromptPanel::OnBuild() {
  group_ = Object().Add<CanvasGroup>(CanvasGroup::Options{.interactable = false});
  kit::AddVeil(Object());
  Image& plate =
      kit::AddFrame(Object(), "Message", RectTransform::Centered(720, 152), kit::Frame::TitlePlate);
  plate.look.catchesHits = false;
  kit::AddLabel(plate.Object(), "Text", RectTransform::Fill(), "战斗开始",
                {.size = 84, .color = kit::colors::Gold, .shadow = true});
  message_ = plate.Object();
}

void BattleStartPromptPanel::OnOpen(const std::any&) {
  Object().SetAsLastSibling();
  // A motion left from an earlier opening would keep writing alpha and scale, and its OnDone would
  // close the panel too soon.
  play_.Stop();
  ResetVisualState();
  // The fade covers the whole panel with its veil; the scale moves only the plate.
  auto step = [this](float alpha, float scale, float seconds, Ease fade, Ease grow) {
    return Motions::Together({Motions::Fade(*group_, alpha, seconds).With(fade),
                              Motions::Scale(*message_, scale, seconds).With(grow)});
  };
  play_ = Motions::Sequence({step(1, 1, fadeInDuration, Ease::OutCubic, Ease::OutBack),
                             Motions::Pause(holdDuration),
                             step(0, 1.03f, fadeOutDuration, Ease::InCubic, Ease::InCubic)})
              .OnDone([this] { Close(); });
}

void BattleStartPromptPanel::OnClose() {
  play_.Stop();
  ResetVisualState();
}

void BattleStartPromptPanel::ResetVisualState() {
  group_->options.alpha = 0;
  message_->SetLocalScale(enterStartScale);
}
