#pragma once
#include <vector>

#include "engine/data/fields.h"
#include "engine/draw/renderable.h"

// The initial colour of particles.
struct StartColor {
  enum class Mode { Color, TwoColors, Gradient, TwoGradients, RandomColor } mode = Mode::Color;
  Color color, secondColor;  // TwoColors picks between them
  Gradient gradient, secondGradient;

  Color Pick(float duration01) const;
};

// A short effect made of many small pictures: sparks, smoke, healing crosses. It has its own random source,
// so a battle runs the same whether or not it is drawn. The particles move with the object.
class Particles : public Renderable {
 public:
  struct Options {
    Picture picture;
    int burst = 12;  // at once when it plays
    float rate = 0;  // per second, for `duration`
    float duration = 0.5f;
    bool loop = false, playOnEnable = true;
    float minLife = 0.3f, maxLife = 0.6f;
    float minSpeed = 0.5f, maxSpeed = 2;  // units a second
    float direction = 90, spread = 360;   // degrees
    float radius = 0.05f;                 // of the spawn area
    float minSize = 0.1f, maxSize = 0.25f;
    float endSize = 0;  // share of the size at the end of life
    float gravity = 0, spin = 0;
    bool fade = true;
    StartColor startColor;
    int order = 0;
  };
  Particles() = default;
  explicit Particles(Options options) : Renderable(options.order), look(std::move(options)) {}
  Options look;

  void Play();  // no effect while playing
  void StopAndClear();
  bool AnyAlive(bool withChildren = true) const;

  void Paint(Painter& painter) const override;

 private:
  void OnEnable() override;
  void OnUpdate() override;
  void OnDisable() override { StopAndClear(); }
  void Emit(int count);
  struct Particle {
    Vec2 place, speed;
    float age = 0, life = 1, size = 1, turn = 0;
    Color color;
  };
  std::vector<Particle> alive_;
  float age_ = 0, owed_ = 0;
  bool playing_ = false;
};
