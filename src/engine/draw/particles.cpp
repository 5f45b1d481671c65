/*
 * Simulates and paints small pictures in the object's local space. Play starts a run with a burst;
 * OnUpdate moves the living particles and removes the old ones, then advances the run and emits
 * more by rate. When a run ends, its particles live on until their time is up, while StopAndClear
 * removes them at once.
 */
#include "engine/draw/particles.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/draw/painter.h"
#include "engine/draw/picture_info.h"

namespace {

// Cosmetic only; independent of the game's random source.
float Dice() {
  // A xorshift generator shared by all effects. The state must not be 0, or it would stay 0.
  static uint32_t state = 0x9e3779b9;
  state ^= state << 13;
  state ^= state >> 17;
  state ^= state << 5;
  // 24 bits fit a float exactly, so the result stays below 1.
  return float(state >> 8) / float(1 << 24);
}
float Dice(float min, float max) { return min + (max - min) * Dice(); }

Vec2 Toward(float degrees) {
  float radians = Radians(degrees);
  return {std::cos(radians), std::sin(radians)};
}

}  // namespace

Color StartColor::Pick(float duration01) const {
  switch (mode) {
    case Mode::Color:
      return color;
    case Mode::TwoColors:
      return Lerp(color, secondColor, Dice());
    case Mode::Gradient:
      return gradient.At(duration01);
    case Mode::TwoGradients:
      return Lerp(gradient.At(duration01), secondGradient.At(duration01), Dice());
    case Mode::RandomColor:
      return gradient.At(Dice());
  }
  return color;
}

void Particles::OnEnable() {
  if (look.playOnEnable) Play();
}

void Particles::Play() {
  if (playing_) return;
  playing_ = true;
  age_ = owed_ = 0;
  Emit(look.burst);
}

void Particles::StopAndClear() {
  playing_ = false;
  alive_.clear();
}

// A run that is playing counts even before its first particle. Children are asked without their
// own children, as the list is searched only once.
bool Particles::AnyAlive(bool withChildren) const {
  if (playing_ || !alive_.empty()) return true;
  if (!withChildren) return false;
  auto all = Object().FindAllInChildren<Particles>();
  return std::any_of(all.begin(), all.end(), [](const Particles* one) { return one->AnyAlive(false); });
}

void Particles::Emit(int count) {
  float progress = look.duration > 0 ? Clamp01(age_ / look.duration) : 0;
  for (int i = 0; i < count; ++i) {
    Vec2 way = Toward(look.direction + Dice(-0.5f, 0.5f) * look.spread);
    // The square root spreads the places evenly over the disc: a dice of 0.25 gives half the
    // radius, which encloses a quarter of the area. Life has a minimum because Paint divides by
    // it.
    alive_.push_back({.place = Toward(Dice(0, 360)) * (look.radius * std::sqrt(Dice())),
                      .speed = way * Dice(look.minSpeed, look.maxSpeed),
                      .life = std::max(0.01f, Dice(look.minLife, look.maxLife)),
                      .size = Dice(look.minSize, look.maxSize),
                      .turn = look.spin != 0 ? Dice(0, 360) : 0,
                      .color = look.startColor.Pick(progress)});
  }
}

void Particles::OnUpdate() {
  float time = Clock::Delta();
  for (Particle& particle : alive_) {
    particle.age += time;
    particle.speed.y -= look.gravity * time;
    particle.place += particle.speed * time;
    particle.turn += look.spin * time;
  }
  std::erase_if(alive_, [](const Particle& particle) { return particle.age >= particle.life; });
  if (!playing_) return;
  age_ += time;
  if (age_ >= look.duration) {
    playing_ = look.loop;
    // The surplus carries over into the next loop: 0.52 of 0.5 seconds starts it at 0.02.
    age_ = look.duration > 0 ? std::fmod(age_, look.duration) : 0;
    if (playing_) Emit(look.burst);
  }
  if (!playing_) return;
  // Fractions are kept for later updates: 1.5 particles per update emit one, then two.
  owed_ += look.rate * time;
  Emit(int(owed_));
  owed_ -= std::floor(owed_);
}

void Particles::Paint(Painter& painter) const {
  if (alive_.empty()) return;
  Vec2 shape = look.picture ? PictureSize(look.picture) : Vec2{1, 1};
  // The longer side becomes 1, so a particle's size is that of its longer side: 200 x 100 gives 1
  // x 0.5.
  shape = shape / std::max(shape.x, shape.y);
  painter.PushPlace(ToWorld());
  for (const Particle& particle : alive_) {
    float age = particle.age / particle.life;
    float size = particle.size * Lerp(1, look.endSize, age);
    Painter::Style style{particle.color};
    // Opaque for the first half of its life, then fading evenly: at three quarters the alpha is
    // halved.
    if (look.fade) style.tint.a *= std::min(1.0f, 2 * (1 - age));
    if (particle.turn == 0) {
      painter.Image(look.picture, {particle.place - shape * (size / 2), shape * size}, style);
      continue;
    }
    painter.PushPlace(Affine::Of(particle.place, particle.turn, {size, size}));
    painter.Image(look.picture, {-(shape / 2), shape}, style);
    painter.PopPlace();
  }
  painter.PopPlace();
}
