/*
 * Runs the dialog of a trap point on the map. OnOpen checks and stores the context, blocks the
 * map's node input and builds one of two screens: a row of cages to deploy, or the captured beast
 * with a timed reveal. Clicks go to the controller's traps with the stored node id, and the
 * message that comes back is shown as a notification. Everything below content_ is rebuilt on each
 * opening. OnClose undoes the input block, stops the reveal and empties content_.
 */
#include "map_screens/map_beast_trap_panel.h"

#include <cmath>
#include <numbers>
#include <utility>

#include "economy/vehicles/vehicle_inventory_manager.h"
#include "economy/vehicles/vehicle_skill_description_formatter.h"
#include "engine/core/clock.h"
#include "kit/kit.h"
#include "kit/notification_panel.h"
#include "kit/sound/ui_audio.h"
#include "kit/ui_manager.h"
#include "map/map_controller.h"

namespace {

// Gives an empty text when the database or the vehicle's definition is missing, so the reveal can
// go on without skills. A level below 1 is described as level 1.
std::string BuildCapturedSkillDescription(const MapBeastTrapCapturedVehicle& beast) {
  const VehicleDatabaseSO* database = VehicleInventoryManager::Require().VehicleDatabase();
  const VehicleDefinitionSO* definition = database ? database->GetById(beast.vehicleId) : nullptr;
  return definition
             ? VehicleSkillDescriptionFormatter::Build(definition, beast.variantId, std::max(1, beast.level))
             : "";
}

// Clamping the alpha lets the reveal pass raw results: the sine of a float pi, for example, comes
// out slightly below 0.
void ShowRevealStep(Image& image, float alpha, float scale) {
  image.look.color.a = Clamp01(alpha);
  image.Object().SetLocalScale(scale);
}

}  // namespace

void MapBeastTrapPanel::Show(const MapBeastTrapPanelContext& context) {
  UIManager::Require().Open<MapBeastTrapPanel>(context);
}

void MapBeastTrapPanel::OnBuild() {
  kit::AddVeil(Object());
  content_ = kit::AddScreenContent(Object());
}

void MapBeastTrapPanel::OnOpen(const std::any& context) {
  const auto* given = ContextAs<MapBeastTrapPanelContext>(context);
  // A refused context is not stored, so the OnClose that follows has no new controller to unblock.
  // The later handlers use the controller without checking it and rely on this test.
  if (!given || !given->mapController || IsBlank(given->nodeId)) return Close();
  currentContext_ = *given;
  currentContext_.mapController->SetNodeInputBlocked(true);
  revealRoutine_.Stop();
  content_->DestroyChildren();
  if (currentContext_.capturedVehicle)
    BindCapturedResult();
  else
    BindToolOptions();
}

void MapBeastTrapPanel::OnClose() {
  // The controller is read from the context, so the unblocking has to come before the reset below.
  if (currentContext_.mapController) currentContext_.mapController->SetNodeInputBlocked(false);
  currentContext_ = {};
  // The reveal writes to images and texts under content_, so it must stop before they are
  // destroyed.
  revealRoutine_.Stop();
  content_->DestroyChildren();
}

// The lower edge stays at 1850 whatever the top is: 1026 gives the cage screen a height of 824,
// and 496 gives the catch 1354. The title plate starts 70 above the frame.
void MapBeastTrapPanel::BuildFrame(float top) {
  kit::AddFrame(*content_, "Frame", RectTransform::At(30, top, 1020, 1850 - top), kit::Frame::Panel, 1.5f);
  Image& plate = kit::AddFrame(*content_, "TitlePlate", RectTransform::At(180, top - 70, 720, 152),
                               kit::Frame::TitlePlate);
  kit::AddLabel(plate.Object(), "Title", RectTransform::Fill(),
                TrimOr(currentContext_.title, MapBeastTrapTableSO::DefaultPointName),
                {.size = 64, .color = kit::colors::Gold, .shadow = true});
  kit::AddCloseButton(*content_, RectTransform::At(926, top + 20, 92, 92), [this] { Close(); });
}

// Any habitat other than Water gets the ground scene. The cage cards and the reveal's stage share
// this choice.
Picture MapBeastTrapPanel::HabitatScene() const {
  return currentContext_.habitat == MapBeastTrapHabitat::Water ? "scenes/scene-trap-water"
                                                               : "scenes/scene-trap-ground";
}

// Choosing a cage.

void MapBeastTrapPanel::BindToolOptions() {
  BuildFrame(1026);
  kit::AddFrame(*content_, "Recess", RectTransform::At(60, 1150, 960, 164), kit::Frame::Inset);
  kit::AddLabel(*content_, "Description", RectTransform::At(96, 1170, 888, 124),
                TrimOr(currentContext_.description, "选择一个工具部署。工具会立即消耗，未及时领取不会返还。"),
                {.size = 36, .align = TextAlign::Left, .bold = false, .wrap = true});
  // The left edge advances only for options with a tool, so skipped ones leave no hole. Cards are
  // 466 wide with a gap of 16: the first two start at 66 and 548 and end at 1014, inside the
  // frame's right edge at 1050.
  float left = 66;
  for (const MapBeastTrapToolOption& option : currentContext_.toolOptions)
    if (option.HasTool()) AddOptionButton(option, std::exchange(left, left + 482));
}

void MapBeastTrapPanel::AddOptionButton(const MapBeastTrapToolOption& option, float left) {
  SceneObject& card =
      kit::AddFrame(*content_, option.toolId, RectTransform::At(left, 1334, 466, 480), kit::Frame::Card)
          .Object();
  const Color tint = option.CanUse() ? Color::White : Color::Hex(0x808080);
  SceneObject& window = AddRect(card, "Window", RectTransform::At(10, 10, 446, 346));
  window.Add<RectMask>();
  // The ground is larger than its window, which clips it. An offset of -17 centres 480 in 446, and
  // the cut falls on the lower part. The icon is added to the card instead, so the window does not
  // clip it.
  kit::AddPicture(window, "Ground", RectTransform::At(-17, 0, 480, 488), HabitatScene()).look.color = tint;
  if (option.icon)
    kit::AddPicture(card, "Icon", RectTransform::At(113, 78, 240, 240), option.icon).look.color = tint;
  Image& plate = kit::AddFrame(card, "Plate", RectTransform::At(0, 352, 466, 128),
                               option.CanUse() ? kit::Frame::Button : kit::Frame::ButtonOff, 1.5f);
  kit::AddLabel(
      plate.Object(), "Text", RectTransform::Fill(),
      fmt::format("{}  x{}", TrimOr(option.displayName, "工具"), std::max(0, option.quantity)),
      {.size = 42, .color = option.CanUse() ? kit::colors::Text : kit::colors::Off, .shadow = true});
  // The card's own frame image has to catch hits, since the button sits on the card and covers its
  // whole area.
  card.Get<Image>().look.catchesHits = true;
  Button& button = card.Add<Button>();
  button.SetInteractable(option.CanUse());
  // The option is captured by value, because the context that holds the original is cleared when
  // the panel closes.
  button.OnClick.Always([this, option] { HandleOptionClicked(option); });
  button.OnRefusedClick.Always(
      [] { NotificationPanel::PushRefusal("没有这种笼子，可在营地的“工具”中制作。"); });
}

void MapBeastTrapPanel::HandleOptionClicked(const MapBeastTrapToolOption& option) {
  UIAudio::PlayClick();
  std::string message;
  // The message is pushed for success and failure alike. After a failure the panel stays open, so
  // another cage can be tried.
  const bool deployed = currentContext_.mapController->traps.TryDeployBeastTrap(
      currentContext_.nodeId, currentContext_.habitat, option, message);
  MapController::PushNotification(message);
  deployed ? Close() : UIAudio::PlayDragFail();
}

// The catch.

void MapBeastTrapPanel::BindCapturedResult() {
  const MapBeastTrapCapturedVehicle& beast = *currentContext_.capturedVehicle;
  BuildFrame(496);
  kit::AddLabel(*content_, "Description", RectTransform::At(160, 594, 760, 56), currentContext_.description,
                {.size = 36, .bold = false});
  kit::AddFrame(*content_, "StageFrame", RectTransform::At(60, 670, 960, 976), kit::Frame::Inset);
  SceneObject& stage = AddRect(*content_, "Stage", RectTransform::At(68, 678, 944, 960));
  stage.Add<RectMask>();
  kit::AddPicture(stage, "Scene", RectTransform::Fill(), HabitatScene(), false);
  // The glow's centre is 368 below the stage's top, and so is the beast's at scale 1: its pivot
  // lies 570 down and 38 above the lower edge of a 480 picture, which puts the middle 202 higher.
  glowImage_ =
      kit::AddPicture(stage, "Glow", RectTransform::Anchored({0.5f, 1}, {0.5f, 0.5f}, {0, -368}, {640, 640}),
                      "effects/fx-rays");
  // Both grow from the beast's feet.
  const auto place = RectTransform::Anchored({0.5f, 1}, {0.5f, 38 / 480.0f}, {0, -570}, {480, 480});
  silhouetteIconImage_ = kit::AddPicture(stage, "Silhouette", place, beast.icon);
  silhouetteIconImage_->look.color = Color::Black;
  capturedIconImage_ = kit::AddPicture(stage, "Beast", place, beast.icon);
  // Without an icon the three images are hidden, but the reveal still runs and brings in the texts
  // and the claim button.
  for (const Ref<Image>& image : {glowImage_, silhouetteIconImage_, capturedIconImage_})
    image->SetEnabled(bool(beast.icon));

  SceneObject& texts = AddRect(*content_, "Texts", RectTransform::Fill());
  // One group fades the name and skills together. It spans the whole content, so it must not block
  // hits.
  capturedTexts_ = texts.Add<CanvasGroup>({.alpha = 0, .blocksHits = false});
  kit::AddLabel(texts, "Name", RectTransform::At(100, 1304, 880, 76), beast.FullName(),
                {.size = 52, .color = kit::colors::Gold, .shadow = true});
  kit::AddLabel(texts, "Skills", RectTransform::At(140, 1388, 800, 240), BuildCapturedSkillDescription(beast),
                {.size = 32, .vertical = TextVerticalAlign::Top, .bold = false, .wrap = true, .minSize = 26});
  claimButton_ =
      kit::AddButton(*content_, "ClaimButton", RectTransform::At(66, 1670, 948, 144),
                     {.text = "回收", .size = 52, .scale = 1.5f}, [this] { HandleClaimClicked(); });
  claimButton_->SetInteractable(false);
  // Started last, because the routine uses the images, the text group and the claim button made
  // above.
  revealRoutine_ = StartRoutine(PlayCapturedReveal());
}

Routine MapBeastTrapPanel::PlayCapturedReveal() {
  constexpr float SilhouetteAlpha = 0.82f, GlowAlpha = 0.85f, GlowScale = 1.35f;
  ShowRevealStep(*capturedIconImage_, 0, hiddenIconScale);
  ShowRevealStep(*silhouetteIconImage_, SilhouetteAlpha, hiddenIconScale);
  ShowRevealStep(*glowImage_, 0, hiddenIconScale);
  // With the default values the silhouette stands alone for 1.3 seconds, and the whole reveal
  // takes about 3.7.
  co_await WaitReal(revealStartDelay + silhouetteHoldDuration);

  // Halfway through the curve, t = 0.5, the beast is half opaque at scale 0.95 and the glow peaks
  // at 0.85. At t = 1 the silhouette and the glow have faded out. A duration of 0 skips the loop,
  // and the code below still sets the final look.
  for (float elapsed = 0; elapsed < iconRevealDuration;) {
    elapsed += Clock::RealDelta();
    const float t = Clamp01(revealCurve.At(Clamp01(elapsed / std::max(0.01f, iconRevealDuration))));
    const float scale = std::lerp(hiddenIconScale, revealIconScale, t);
    ShowRevealStep(*capturedIconImage_, t, scale);
    ShowRevealStep(*silhouetteIconImage_, 1 - t, scale);
    ShowRevealStep(*glowImage_, std::sin(t * std::numbers::pi_v<float>) * GlowAlpha,
                   std::lerp(hiddenIconScale, GlowScale, t));
    co_await NextFrame();
  }

  UIAudio::PlayJingle("sfx_reveal_epic");
  ShowRevealStep(*silhouetteIconImage_, 0, revealIconScale);
  // Since settled starts at 0, the body runs at least once. A settleDuration of 0 therefore still
  // shows the beast at its final scale and the texts at full alpha, without dividing by zero.
  for (float elapsed = 0, settled = 0; settled < 1;) {
    elapsed += Clock::RealDelta();
    settled = settleDuration <= 0 ? 1 : Clamp01(elapsed / settleDuration);
    ShowRevealStep(*capturedIconImage_, 1, std::lerp(revealIconScale, finalIconScale, settled));
    ShowRevealStep(*glowImage_, 1 - settled, GlowScale);
    capturedTexts_->options.alpha = settled;
    co_await NextFrame();
  }
  claimButton_->SetInteractable(true);
}

// Unlike deploying, claiming closes the panel whatever the result; the message carries the
// outcome.
void MapBeastTrapPanel::HandleClaimClicked() {
  std::string message;
  currentContext_.mapController->traps.TryClaimBeastTrapCapture(currentContext_.nodeId, message);
  MapController::PushNotification(message);
  Close();
}
