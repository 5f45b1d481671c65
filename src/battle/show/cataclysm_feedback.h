#pragma once
#include <array>
#include <vector>

#include "basics/character_types.h"
#include "engine/core/object.h"

class CharacterBase;
class Sprite;
class WorldText;

// Shows the five cataclysms on a character: a word, an overlay and moving pieces over its picture. Three are
// short bursts, two last while they are active.
class CataclysmFeedback {
 public:
  explicit CataclysmFeedback(CharacterBase& character) : character_(character) {}

  void Play(CataclysmType type);  // restarts a running burst, unless its pause has not passed
  void SetActive(CataclysmType type, bool active);
  void HideAll();

 private:
  struct Visual {  // made once, then shown and hidden
    Ref<SceneObject> root;
    Ref<WorldText> text;
    Ref<Sprite> overlay;
    std::vector<Ref<Sprite>> pieces;
    RoutineHandle routine;
    double lastPlayed = -999;
  };
  bool MayShow() const;
  Visual& VisualOf(CataclysmType type) { return visuals_[size_t(type)]; }
  void Start(CataclysmType type);
  void Stop(Visual& visual);
  void Build(CataclysmType type, Sprite& picture);
  void Arrange(CataclysmType type, const Sprite& picture);
  void Apply(CataclysmType type, float elapsed);
  Routine Run(CataclysmType type);

  CharacterBase& character_;
  std::array<Visual, 6> visuals_;
};
