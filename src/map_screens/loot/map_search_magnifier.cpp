/*
 * Plays the search: a lens circles over one covered item after another, and each is uncovered when
 * its scan time is up. The Search routine does the timing and sets target_, while OnUpdate moves
 * the lens towards it every frame. The grid's covered list is the only queue, so uncovering an
 * item is also what moves the search on.
 */
#include "map_screens/loot/map_search_magnifier.h"

#include <cmath>

#include "engine/anim/motion.h"
#include "engine/core/clock.h"
#include "engine/ui/canvas.h"
#include "items/exploration_bonuses.h"
#include "items/item_database.h"
#include "kit/kit.h"
#include "kit/sound/ui_audio.h"

namespace {

constexpr float LensSize = 144;
constexpr Vec2 LensPivot{50 / 128.0f, 78 / 128.0f};  // as a fraction of the picture
constexpr float ShineShare = 0.45f;                  // of a rare item's scan time
constexpr float LensLagPerSecond = 1e-8f;            // distance fraction left after one second

constexpr const char* RevealSounds[] = {"sfx_reveal_common", "sfx_reveal_uncommon", "sfx_reveal_rare",
                                        "sfx_reveal_epic", "sfx_reveal_legendary"};

// The rarity is the index, so the sounds must stay in the order of the enum and cover each of its
// values.
void PlayReveal(Rarity rarity) { UIAudio::PlayJingle(RevealSounds[size_t(rarity)]); }

bool IsRare(const ItemPtr& item) { return item->Data()->rarity >= Rarity::Rare; }

// In grid rows y grows downward but on screen upward, hence the minus signs. An item at column 2,
// row 1, 2 wide and 3 high, has its middle at (3, -2.5) tiles.
Vec2 MiddleOf(const ItemRuntime& item) {
  return Vec2{float(item.GridX()) + float(item.Width()) / 2,
              -float(item.GridY()) - float(item.Height()) / 2} *
         Item::TileSize;
}

}  // namespace

void MapSearchMagnifier::OnCreate() {
  light_ = AddRect(Object(), "Light");
  light_->Add<CanvasGroup>(CanvasGroup::Options{.alpha = 0, .blocksHits = false});
  kit::AddPicture(*light_, "Glow", RectTransform::Fill(-70, -70, -70, -70), "effects/fx-glow", false);
  kit::AddFrame(*light_, "Ground", RectTransform::Fill(), kit::Frame::CellItem);
  lens_ =
      kit::AddPicture(Object(), "Lens", RectTransform::Anchored({0, 1}, LensPivot, {}, {LensSize, LensSize}),
                      "signs/sign-search")
          .Object();
  lens_->SetActive(false);
}

void MapSearchMagnifier::Begin(std::function<void()> finished) {
  // Ends a search still running, whose callback is then not called.
  Stop();
  search_ = StartRoutine(Search(std::move(finished)));
}

void MapSearchMagnifier::Stop() {
  search_.Stop();
  if (lens_) lens_->SetActive(false);
  if (light_) light_->Get<CanvasGroup>().options.alpha = 0;
}

Routine MapSearchMagnifier::Search(std::function<void()> finished) {
  // The bonus is a fraction: 0.5 gives a speed of 1.5, and a 1.2 second scan then takes 0.8.
  speed_ = 1 + IExplorationBonuses::Get().searchScanSpeedPercent;
  const auto lasting = [this](float seconds) { return std::max(0.0f, seconds) / std::max(0.01f, speed_); };
  const float scan = std::max(0.01f, lasting(perItemScanDuration)), gap = lasting(revealGapDuration);
  while (!grid_->Covered().empty()) {
    // A copy, not a reference: Reveal erases this entry from the list while the item is still in
    // use.
    const ItemPtr item = grid_->Covered().front();
    target_ = MiddleOf(*item);
    // A hidden lens appears right on the item instead of gliding in from its last place.
    if (!lens_->ActiveSelf()) place_ = target_;
    lens_->SetActive(true);
    // Shining is part of the scan, not added to it: of a 1 second scan, 0.55 pass plainly and 0.45
    // with the light.
    const float shining = IsRare(item) ? scan * ShineShare : 0;
    co_await WaitReal(scan - shining);
    if (shining > 0) {
      Shine(item, shining);
      co_await WaitReal(shining);
    }
    Reveal(item);
    if (gap > 0) co_await WaitReal(gap);
  }
  lens_->SetActive(false);
  if (finished) finished();
}

void MapSearchMagnifier::OnUpdate() {
  if (!lens_->ActiveSelf()) return;
  angle_ += std::max(0.0f, std::max(0.0f, rotateSpeed) * speed_) * Clock::RealDelta();
  // The power makes the glide independent of the frame rate. At 60 frames a second about 0.74 of
  // the distance is left after each frame.
  place_ = Lerp(target_, place_, std::pow(LensLagPerSecond, Clock::RealDelta()));
  const float radians = Radians(angle_);
  RectOf(*lens_).SetPosition(place_ +
                             Vec2{std::cos(radians), std::sin(radians)} * std::max(0.0f, orbitRadius));
}

// Announces a rare item with its colour and sound before it is uncovered.
void MapSearchMagnifier::Shine(ItemPtr item, float seconds) {
  RectOf(*light_).SetPlace(ItemGrid::PlaceOf(item->GridX(), item->GridY(), item->Width(), item->Height()));
  // Undoes the growth that the last rare item's burst left behind.
  light_->SetLocalScale(1);
  for (Image* image : light_->FindAllInChildren<Image>()) image->SetColor(RarityColor(item->Data()->rarity));
  CanvasGroup& group = light_->Get<CanvasGroup>();
  group.options.alpha = 0;
  Motions::Fade(group, 1, seconds).With(Ease::InQuad).Real();
  PlayReveal(item->Data()->rarity);
}

void MapSearchMagnifier::Reveal(ItemPtr item) {
  grid_->Uncover(item);
  if (const Item* view = grid_->FindView(item)) {
    view->Object().SetLocalScale(IsRare(item) ? 1.12f : 1.05f);
    Motions::Scale(view->Object(), 1, 0.2f).With(Ease::OutCubic).Real();
  }
  // A rare item's sound was already played by Shine.
  if (!IsRare(item)) return PlayReveal(item->Data()->rarity);
  // The light grows more for rarer items: 1.1 for Rare, 1.2 for one step above, and so on.
  const float burst = 1.1f + 0.1f * float(int(item->Data()->rarity) - int(Rarity::Rare));
  Motions::Scale(*light_, burst, 0.4f).With(Ease::OutCubic).Real();
  Motions::Fade(light_->Get<CanvasGroup>(), 0, 0.4f).With(Ease::OutQuad).Real();
}
