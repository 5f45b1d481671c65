/*
 * Builds a label that fades as a group, and moves it from wherever it stands when Play is called.
 * Each step of the motion goes through Show, and the end releases the object under the given tag.
 */
#include "kit/floating_gain_text.h"

#include "engine/ui/canvas.h"
#include "kit/kit.h"

SceneObject& BuildFloatingGainText(SceneObject& parent) {
  Label& label = kit::AddLabel(parent, "GainText", RectTransform::Centered(300, 60), "",
                               {.size = 42, .color = kit::colors::Gold, .outline = true});
  label.Object().Add<CanvasGroup>(CanvasGroup::Options{.blocksHits = false});
  label.Object().Add<FloatingGainText>();
  return label.Object();
}

void FloatingGainText::Play(const std::string& text, std::string returnPoolTag) {
  play_.Stop();
  Get<Label>().SetText(text);
  Vec2 start = RectOf(Object()).Position();
  // Shows the first state at once, because a reused object still has the alpha its last run ended
  // with.
  Show(start, 0);
  play_ = Motions::Value(*this, duration, [this, start](float time) { Show(start, time); })
              .Real()
              .OnDone([this, tag = std::move(returnPoolTag)] { ObjPools::Release(tag, Object()); });
}

void FloatingGainText::Show(Vec2 start, float time) {
  RectOf(Object()).SetPosition(start + moveOffset * time);
  Get<CanvasGroup>().options.alpha = Clamp01(alphaCurve.At(time));
}
