#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/core/event.h"
#include "engine/ui/graphic.h"
#include "engine/ui/pointer.h"

// Reacts to taps. It shrinks and its image darkens on press, and springs back on release.
class Button : public Component,
               public IPointerDown,
               public IPointerUp,
               public IPointerEnter,
               public IPointerExit,
               public IPointerClick {
 public:
  struct Options {
    Picture offPicture;  // shown by the image on the same object while it isn't interactable
    float offAlpha = 1;  // of signs and labels below it then
    float pressedScale = 0.96f;
    bool quick = false;     // both halves of a double tap click it
    bool isSwitch = false;  // a second click undoes the first, so a slow double tap clicks it once
    bool onlyLeadsBack = false;
  };
  Button() = default;
  explicit Button(Options look) : look(std::move(look)) {}
  Options look;

  bool Interactable() const { return interactable_; }
  void SetInteractable(bool interactable);
  bool CanBePressed() const;  // itself and all canvas groups above it

  Event<> OnClick;
  Event<> OnRefusedClick;  // tapped while it isn't interactable: tell the player why
  void Click();            // as if tapped, when it can be pressed

 private:
  void OnPointerDown(const PointerEvent&) override;
  void OnPointerUp(const PointerEvent&) override;
  void OnPointerEnter(const PointerEvent&) override;
  void OnPointerExit(const PointerEvent&) override;
  void OnPointerClick(const PointerEvent&) override;
  bool CanBeClicked() const override;
  bool WantsSecondTap() const override { return look.quick; }
  bool OnlyLeadsBack() const override { return look.onlyLeadsBack; }
  void OnEnable() override { ShowReleased(); }
  void OnDisable() override;
  void ShowPressed();
  void ShowReleased();
  Routine SpringBack();
  void ShowPressure(float pressure);
  void ShowInteractable();
  bool interactable_ = true, held_ = false;
  Picture onPicture_;
  float pressure_ = 0;  // 1 while held down
  Vec2 restScale_{1, 1}, shownScale_{1, 1};
  RoutineHandle springBack_;
};

class Toggle : public Component, public IPointerClick {
 public:
  struct Options {
    Picture onPicture, offPicture;  // of the image on the same object, when given
    std::string checkmark;          // child shown while on, when given
  };
  Toggle() = default;
  explicit Toggle(Options look) : look(std::move(look)) {}
  Options look;
  bool interactable = true;

  bool IsOn() const { return on_; }
  void SetIsOn(bool on);  // raises Changed when it changes
  void SetIsOnWithoutNotify(bool on);
  Event<bool> Changed;

 private:
  void OnCreate() override { Show(); }
  void OnPointerClick(const PointerEvent&) override;
  void Show();
  bool on_ = false;
};

// One line of typed text, shown by the label named "Text", or "Placeholder" while empty.
class InputField : public Component, public IPointerClick {
 public:
  struct Options {
    int maxCharacters = 0;  // 0: any number
    bool digitsOnly = false;
  };
  InputField() = default;
  explicit InputField(Options options) : options(options) {}
  Options options;

  const std::string& Text() const { return text_; }
  void SetText(std::string text);
  bool Editing() const { return editing_; }
  void EndEdit();
  Event<const std::string&> Changed, EndedEdit;

 private:
  void OnPointerClick(const PointerEvent&) override;
  void OnUpdate() override;
  void OnDisable() override { EndEdit(); }
  void Show();
  std::string Accepted(const std::string& text) const;
  std::string text_;
  bool editing_ = false, caretShown_ = false;
  double caretSince_ = 0;  // the blink restarts with each key
};

// Shows one of several entries in its label; a tap opens the list over everything else.
class Dropdown : public Component, public IPointerClick {
 public:
  // Builds one entry of the open list; looks belong to the game. Without it an entry is a plain line.
  using BuildEntry = std::function<SceneObject&(SceneObject& list, const std::string& text, bool chosen)>;
  BuildEntry buildEntry;
  std::vector<std::string> entries;  // set the value after changing them
  float entryHeight = 88;

  int Value() const { return value_; }
  void SetValue(int value);
  void SetValueWithoutNotify(int value);
  Event<int> Changed;
  void Open();
  void Close();

 private:
  void OnPointerClick(const PointerEvent&) override { Open(); }
  void OnDisable() override { Close(); }
  void AddEntry(SceneObject& list, int index);
  void Show();
  int value_ = 0;
  Ref<SceneObject> list_;
};
