/*
 * Declares a panel that is driven through Show and Hide and keeps one context from opening to
 * closing. The reveal's timings and scales are public fields, read while the routine runs.
 */
#pragma once
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "engine/ui/widgets.h"
#include "kit/ui_panel.h"
#include "map/traps/beast_trap_dialog.h"

// The dialog of a trap point: it offers the cages, or reveals the catch. MapBeastTraps carries out the
// choice.
class MapBeastTrapPanel : public UIPanel, public IMapBeastTrapPanel {
 public:
  MapBeastTrapPanel() { Provide(); }

  // The reveal, in real seconds.
  float revealStartDelay = 0.5f, silhouetteHoldDuration = 0.8f, iconRevealDuration = 1.8f,
        settleDuration = 0.6f;
  // The beast grows from 0.82, overshoots to 1.08 and settles at 1.
  float hiddenIconScale = 0.82f, revealIconScale = 1.08f, finalIconScale = 1;
  // Turns the elapsed share of iconRevealDuration into progress; the result is clamped to 0..1, so
  // an overshooting curve is cut off.
  Curve revealCurve = Curve::EaseInOut(0, 0, 1, 1);

  bool BlocksWorldInput() const override { return true; }
  void Show(const MapBeastTrapPanelContext& context) override;
  void Hide() override { Close(); }

 protected:
  void OnBuild() override;
  void OnOpen(const std::any& context) override;
  void OnClose() override;

 private:
  void BuildFrame(float top);
  void BindToolOptions();
  void AddOptionButton(const MapBeastTrapToolOption& option, float left);
  void BindCapturedResult();
  Routine PlayCapturedReveal();
  void HandleOptionClicked(const MapBeastTrapToolOption& option);
  void HandleClaimClicked();
  Picture HabitatScene() const;

  MapBeastTrapPanelContext currentContext_;
  Ref<SceneObject> content_;
  // Set when a catch is bound. They belong to content_'s children and are not valid after these
  // are destroyed.
  Ref<Image> capturedIconImage_, silhouetteIconImage_, glowImage_;
  Ref<CanvasGroup> capturedTexts_;
  Ref<Button> claimButton_;
  RoutineHandle revealRoutine_;
};
