/*
 * Draws a cataclysm as a tinted overlay, streaks and a word attached to the body sprite, all
 * described by a table of looks. Play and SetActive both lead to Start, which builds the objects
 * when there are none and begins a routine that arranges and animates them frame by frame. A look
 * with a duration ends by itself; one without lasts until it is stopped or the body sprite is
 * hidden. The type's value is the index into both the table and visuals_.
 */
#include "battle/show/cataclysm_feedback.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <optional>

#include "battle/show/battle_show.h"
#include "battle/units/character_base.h"
#include "engine/core/clock.h"
#include "engine/draw/sprite.h"
#include "engine/draw/world_text.h"
#include "kit/sound/audio_manager.h"

namespace {

// base + swing × sin(speed × t + phase × i)
struct Wave {
  float base = 1, swing = 0, speed = 0, phase = 0;

  // Radiation's overlay {0.72, 0.16, 8} starts at 0.72 and swings between 0.56 and 0.88. The phase
  // sets the pieces apart, so that they do not flicker in step.
  float At(float t, float i = 0) const { return base + swing * std::sin(speed * t + phase * i); }
};

struct Piece {
  Vec2 place, size;  // shares of the picture
  // Applied once when the piece is built; the animation changes only place, scale and tint.
  float turn;
};

// Members that an entry leaves out are zero or empty. fadeIn, and fadeOut where there is a
// duration, must be above zero in a look that is shown, because Apply divides by them.
struct Look {
  const char* name;
  const char* word;
  Color wordColor, wordOutline, overlayColor, pieceColor;
  Vec2 overlaySize;               // shares of the picture
  std::optional<float> duration;  // none: while it is active
  float pause;                    // after which it may be played again
  float fadeIn, fadeOut;
  Wave overlayAlpha, pieceAlpha;
  std::vector<Piece> pieces;
};

// Entries must stand in the order of the enum's values, with the empty one at index zero. A new
// type needs its entry here and room in visuals_.
const Look& LookOf(CataclysmType type) {
  static const Look Looks[] = {
      {},
      {.name = "Radiation",
       .word = "辐射",
       .wordColor = {0.72f, 1, 0.42f, 1},
       .wordOutline = {0.04f, 0.18f, 0.06f, 1},
       .overlayColor = {0.28f, 1, 0.24f, 0.34f},
       .pieceColor = {0.74f, 1, 0.28f, 0.84f},
       .overlaySize = {1.16f, 1.16f},
       .fadeIn = 0.14f,
       .overlayAlpha = {0.72f, 0.16f, 8},
       .pieceAlpha = {0.72f, 0.18f, 10, 1.6f},
       .pieces = {{{-0.03f, 0.23f}, {0.72f, 0.05f}, 8},
                  {{0, 0}, {0.86f, 0.055f}, -6},
                  {{0.04f, -0.24f}, {0.66f, 0.05f}, 14},
                  {{-0.28f, -0.02f}, {0.78f, 0.055f}, 90}}},
      {.name = "PyroErosion",
       .word = "炎爆",
       .wordColor = {1, 0.55f, 0.18f, 1},
       .wordOutline = {0.24f, 0.05f, 0.01f, 1},
       .overlayColor = {1, 0.26f, 0.05f, 0.42f},
       .pieceColor = {1, 0.82f, 0.18f, 0.88f},
       .overlaySize = {1.18f, 1.12f},
       .duration = 0.8f,
       .fadeIn = 0.08f,
       .fadeOut = 0.18f,
       .overlayAlpha = {0.8f},
       .pieceAlpha = {0.82f, 0.12f, 18, 1},
       .pieces = {{{-0.04f, 0.22f}, {0.7f, 0.06f}, 10},
                  {{0, 0}, {0.82f, 0.065f}, -8},
                  {{0.06f, -0.24f}, {0.58f, 0.055f}, 18},
                  {{-0.24f, -0.02f}, {0.72f, 0.06f}, 90}}},
      {.name = "Frostbite",
       .word = "冰封爆发",
       .wordColor = {0.72f, 0.96f, 1, 1},
       .wordOutline = {0.05f, 0.18f, 0.24f, 1},
       .overlayColor = {0.48f, 0.9f, 1, 0.34f},
       .pieceColor = {0.75f, 0.98f, 1, 0.62f},
       .overlaySize = {1.08f, 1.12f},
       .duration = 2,
       .pause = 0.1f,
       .fadeIn = 0.16f,
       .fadeOut = 0.22f,
       .overlayAlpha = {0.85f, 0.08f, 9},
       .pieceAlpha = {0.86f, 0.1f, 11, 1},
       .pieces = {{{-0.28f, -0.08f}, {0.72f, 0.08f}, 108},
                  {{0.26f, -0.04f}, {0.66f, 0.07f}, 74},
                  {{0, -0.18f}, {0.82f, 0.06f}, 90}}},
      {.name = "Ossification",
       .word = "骨甲",
       .wordColor = {0.94f, 0.9f, 0.78f, 1},
       .wordOutline = {0.22f, 0.2f, 0.18f, 1},
       .overlayColor = {0.88f, 0.86f, 0.78f, 0.32f},
       .pieceColor = {0.96f, 0.92f, 0.8f, 0.72f},
       .overlaySize = {1.1f, 1.08f},
       .duration = 2,
       .pause = 0.1f,
       .fadeIn = 0.14f,
       .fadeOut = 0.22f,
       .overlayAlpha = {0.92f, 0.05f, 7},
       .pieceAlpha = {0.9f, 0.08f, 8, 0.7f},
       .pieces = {{{-0.23f, 0.15f}, {0.2f, 0.1f}, -18},
                  {{0.23f, 0.15f}, {0.2f, 0.1f}, 18},
                  {{0, -0.04f}, {0.48f, 0.11f}, 90},
                  {{0, -0.32f}, {0.34f, 0.08f}, 0}}},
      {.name = "Weathering",
       .word = "风化",
       .wordColor = {0.86f, 0.92f, 0.62f, 1},
       .wordOutline = {0.16f, 0.2f, 0.12f, 1},
       .overlayColor = {0.68f, 0.76f, 0.34f, 0.46f},
       .pieceColor = {1, 0.86f, 0.36f, 0.9f},
       .overlaySize = {1.14f, 1.14f},
       .fadeIn = 0.14f,
       .overlayAlpha = {0.82f, 0.1f, 10},
       .pieceAlpha = {0.86f, 0.1f, 12, 1},
       .pieces = {{{-0.04f, 0.2f}, {0.66f, 0.055f}, -18},
                  {{0, -0.02f}, {0.76f, 0.06f}, -14},
                  {{0.05f, -0.24f}, {0.62f, 0.055f}, -20},
                  {{0.1f, 0.34f}, {0.5f, 0.045f}, -24},
                  {{-0.12f, -0.38f}, {0.56f, 0.05f}, -10}}},
  };
  return Looks[size_t(type)];
}

// An explosion swells and shrinks again.
float Pulse(CataclysmType type, float t) {
  // Must come before the next line, which reads a duration that some looks do not have.
  if (type != CataclysmType::PyroErosion) return 0;
  // Half a sine wave over the duration of 0.8 seconds: 0 at the start, 1 at 0.4 and 0 again at the
  // end.
  return std::sin(Clamp01(t / *LookOf(type).duration) * std::numbers::pi_v<float>);
}

}  // namespace

// Both ways into Start ask this first, since Start uses the body sprite without a check of its
// own.
bool CataclysmFeedback::MayShow() const {
  return BattleShow::Watched() && character_.ActiveBattleRuntime() && character_.Working() &&
         character_.BodySprite();
}

void CataclysmFeedback::Play(CataclysmType type) {
  const Look& look = LookOf(type);
  // The pause counts from the last start, not from the end. Frostbite started at 10.0 ignores
  // calls until 10.1, then starts over although it lasts 2 seconds. The initial -999 lets the
  // first call through.
  if (!MayShow() || Clock::Now() - VisualOf(type).lastPlayed < look.pause) return;
  Start(type);
  if (type != CataclysmType::Frostbite) return;
  // Reached only after a real start, so the pause also keeps the sound and the impact from piling
  // up.
  if (AudioManager* audio = BattleShow::Audio()) audio->PlayFrostbiteFreezeSfx();
  character_.feedback.PlayPooledEffect("FrostbiteFreezeImpact", {0, 0.25f});
}

void CataclysmFeedback::SetActive(CataclysmType type, bool active) {
  Visual& visual = VisualOf(type);
  if (!active) return Stop(visual);
  // Repeated calls leave a running look alone, so it does not fade in again each time.
  if (MayShow() && !visual.routine) Start(type);
}

void CataclysmFeedback::HideAll() {
  for (Visual& visual : visuals_) Stop(visual);
}

void CataclysmFeedback::Start(CataclysmType type) {
  Visual& visual = VisualOf(type);
  // The objects are kept between shows and built again only if the root is gone.
  if (!visual.root) Build(type, *character_.BodySprite());
  visual.lastPlayed = Clock::Now();
  visual.root->SetActive(true);
  // Two routines for one visual would both write to the same pieces, so the old one ends first.
  visual.routine.Stop();
  visual.routine = character_.StartLook(Run(type));
}

void CataclysmFeedback::Stop(Visual& visual) {
  // Only stops and hides. The objects stay for the next Start, and stopping a visual that was
  // never built does no harm.
  visual.routine.Stop();
  if (visual.root) visual.root->SetActive(false);
}

void CataclysmFeedback::Build(CataclysmType type, Sprite& picture) {
  const Look& look = LookOf(type);
  Visual& visual = VisualOf(type);
  // Added inactive, so nothing shows until Start switches on the finished root.
  visual.root = picture.Object().AddInactiveChild(look.name);
  visual.overlay = visual.root->AddChild("Overlay").Add<Sprite>({.picture = "effects/fx-glow"});
  // Drops the references of an earlier build: piece i here must match piece i of the look.
  visual.pieces.clear();
  for (const Piece& piece : look.pieces) {
    SceneObject& object = visual.root->AddChild("Piece");
    object.SetLocalRotation(piece.turn);
    visual.pieces.emplace_back(object.Add<Sprite>({.picture = "effects/fx-streak"}));
  }
  SceneObject& word = visual.root->AddChild("Word", {0, -0.6f});  // at its feet: hides no face
  word.SetLocalScale(0.08f);
  visual.text = word.Add<WorldText>(
      {.text = look.word,
       .style = {.size = 4, .color = look.wordColor, .outline = 0.22f, .outlineColor = look.wordOutline}});
}

// Follows the character's position and the size of its current vehicle.
void CataclysmFeedback::Arrange(CataclysmType type, const Sprite& picture) {
  const Look& look = LookOf(type);
  Visual& visual = VisualOf(type);
  const Vec2 size = picture.LocalSize();
  // The overlay's share is above 1 on both axes in each look, so it reaches past the picture's
  // edges.
  visual.overlay->SetSize(size * look.overlaySize);
  // Orders are relative to the body's, with fixed steps between overlay, pieces and word, so the
  // group moves with the body when its order changes.
  visual.overlay->SetOrder(picture.Order() + 3);
  for (size_t i = 0; i < visual.pieces.size(); ++i) {
    visual.pieces[i]->SetSize(size * look.pieces[i].size);
    visual.pieces[i]->SetOrder(picture.Order() + 4);
  }
  visual.text->SetOrder(picture.Order() + 8);
}

Routine CataclysmFeedback::Run(CataclysmType type) {
  const Look& look = LookOf(type);
  const Ref<Sprite> picture = character_.BodySprite();
  // It ends early when the body has dissolved.
  for (float elapsed = 0; picture->Visible() && (!look.duration || elapsed < *look.duration);) {
    // Advanced before drawing, so the last step may pass the duration. Apply clamps its fades,
    // which then gives an alpha of 0.
    elapsed += Clock::Delta();
    Arrange(type, *picture);
    Apply(type, elapsed);
    co_await NextFrame();
  }
  // Hides the objects after a finished burst as well as after the body has disappeared.
  Stop(VisualOf(type));
}

// The place arrives as a copy, already multiplied by the picture's size, and each frame starts
// from it, so offsets never add up. Types without a branch keep their pieces still.
static void AnimatePiece(CataclysmType type, SceneObject& piece, Vec2 place, float i, float t, float pulse) {
  if (type == CataclysmType::PyroErosion) {
    // At the peak of the pulse even pieces are 0.08 higher and odd ones 0.048 lower, which drives
    // the streaks apart.
    place.y += 0.08f * pulse * (int(i) % 2 == 0 ? 1 : -0.6f);
    piece.SetLocalScale({1 + 0.35f * pulse, 1 + 0.12f * pulse});
  } else if (type == CataclysmType::Weathering) {
    // Later pieces swing wider: the first by 0.02, the fifth by 0.1.
    place.x += 0.02f * std::sin(8 * t) * (i + 1);
  } else if (type == CataclysmType::Radiation) {
    // Different speeds for the two axes make the pieces wander instead of moving along a line.
    place += Vec2{0.025f * std::sin(7 * t), 0.018f * std::cos(5 * t)} * (i + 1);
    piece.SetLocalScale({1 + 0.08f * std::sin(6 * t + i), 1});
  }
  piece.SetLocalPosition(place);
}

// Apply passes the fade-in as alpha, not the combined fade, so the overlay grows by a few percent
// at the start and does not shrink when a burst fades out.
static float OverlayScale(CataclysmType type, float t, float alpha, float pulse) {
  switch (type) {
    case CataclysmType::PyroErosion:
      return 1 + 0.22f * pulse;
    case CataclysmType::Frostbite:
      return 1 + 0.04f * alpha;
    case CataclysmType::Radiation:
      return 1 + 0.035f * std::sin(5 * t);
    default:
      return 1 + 0.05f * alpha;
  }
}

void CataclysmFeedback::Apply(CataclysmType type, float t) {
  const Look& look = LookOf(type);
  Visual& visual = VisualOf(type);
  const float fadeIn = Clamp01(t / look.fadeIn), pulse = Pulse(type, t);
  // A burst takes the lower of its two ramps. Frostbite at 1.89 seconds has a fade-in of 1 and (2
  // - 1.89) / 0.22 = 0.5, so alpha is 0.5.
  const float alpha = look.duration ? std::min(fadeIn, Clamp01((*look.duration - t) / look.fadeOut)) : fadeIn;
  // The factor is clamped, so a colour's own alpha is the upper limit. At its peak PyroErosion's
  // overlay reaches 0.8 + 0.25 = 1.05, which counts as 1 and leaves 0.42.
  auto faded = [&](Color color, float factor) { return color.WithAlpha(color.a * Clamp01(factor * alpha)); };

  visual.text->SetAlpha(alpha);
  visual.overlay->SetTint(faded(look.overlayColor, look.overlayAlpha.At(t) + 0.25f * pulse));
  visual.overlay->Object().SetLocalScale(OverlayScale(type, t, fadeIn, pulse));
  const Vec2 size = character_.BodySprite()->LocalSize();
  for (size_t i = 0; i < visual.pieces.size(); ++i) {
    const float index = float(i);
    visual.pieces[i]->SetTint(faded(look.pieceColor, look.pieceAlpha.At(t, index)));
    AnimatePiece(type, visual.pieces[i]->Object(), size * look.pieces[i].place, index, t, pulse);
  }
}
