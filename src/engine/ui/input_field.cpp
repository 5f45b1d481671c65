/*
 * Lets the player edit a single line of text. A click starts the edit and asks for text input;
 * each update then takes in typed text and Backspace, blinks the caret, and ends the edit on
 * Enter, Escape or a press elsewhere. Changes of the text go through SetText, which filters them,
 * refreshes the label and raises Changed only if the result differs.
 */
#include <cmath>

#include "engine/core/clock.h"
#include "engine/core/text.h"
#include "engine/ui/canvas.h"
#include "engine/ui/widgets.h"

namespace {

// The end of a text that is too long for its field stays visible.
std::string EndThatFits(const Label& label, const std::string& text) {
  float width = label.Get<RectTransform>().Size().x;
  std::u32string characters = ToCodePoints(text);
  size_t first = 0;
  // Characters are dropped from the front until the remainder fits. If not even one fits, the
  // result is empty.
  while (first < characters.size() &&
         TextLayout::Measure(FromCodePoints(std::u32string_view(characters).substr(first)), label.Style()).x >
             width)
    ++first;
  return FromCodePoints(std::u32string_view(characters).substr(first));
}

bool PressedElsewhere(const SceneObject& field) {
  if (!Pointer::PressedThisFrame()) return false;
  auto hits = Pointer::HitsAt(Pointer::Position());
  // Only the topmost element counts: a press on something that covers the field is a press
  // elsewhere.
  return hits.empty() || !hits.front()->IsChildOf(field);
}

}  // namespace

void InputField::SetText(std::string text) {
  text = Accepted(text);
  bool changed = text != text_;
  text_ = std::move(text);
  Show();
  // Raised last, when the text and the label already agree with what listeners are told.
  if (changed) Changed.Raise(text_);
}

std::string InputField::Accepted(const std::string& text) const {
  std::u32string kept;
  for (char32_t character : ToCodePoints(text)) {
    // The limit counts kept characters, not bytes or rejected ones: with a limit of 3 and digits
    // only, "1a234" becomes "123". A limit of 0 or less means none.
    if (options.maxCharacters > 0 && int(kept.size()) == options.maxCharacters) break;
    bool digit = character >= U'0' && character <= U'9';
    bool control = character < U' ' || character == 0x7f;
    if (digit || (!options.digitsOnly && !control)) kept += character;
  }
  return FromCodePoints(kept);
}

void InputField::OnPointerClick(const PointerEvent&) {
  if (editing_ || !InteractableInTree(Object())) return;
  editing_ = caretShown_ = true;
  caretSince_ = Clock::RealNow();
  Keys::ExpectText(true);
  Show();
}

void InputField::EndEdit() {
  if (!editing_) return;
  // Cleared before anything else, so that Show draws no caret and a listener of EndedEdit that
  // ends the edit again returns at once.
  editing_ = false;
  Keys::ExpectText(false);
  Show();
  EndedEdit.Raise(text_);
}

void InputField::OnUpdate() {
  if (!editing_) return;
  // Checked before the typed text, so what arrives in the same frame as that press is not added.
  if (PressedElsewhere(Object())) return EndEdit();
  // Restarting the blink keeps the caret visible while the player types.
  if (!Keys::Typed().empty() || Keys::PressedThisFrame(Key::Backspace)) caretSince_ = Clock::RealNow();
  // Text comes before the keys, as Keys::Step delivers it: "a" followed by Backspace in one frame
  // removes that "a", and text typed just before Enter is still taken in.
  if (!Keys::Typed().empty()) SetText(text_ + Keys::Typed());
  if (Keys::PressedThisFrame(Key::Backspace) && !text_.empty()) {
    // Works on code points, since removing the last byte would break a character that takes
    // several in UTF-8.
    std::u32string characters = ToCodePoints(text_);
    characters.pop_back();
    SetText(FromCodePoints(characters));
  }
  if (Keys::PressedThisFrame(Key::Enter) || Keys::PressedThisFrame(Key::Escape)) return EndEdit();
  // Visible in the first half of each second: 1.2 s after the restart gives 0.2 and shows it, 1.7
  // s gives 0.7 and hides it.
  bool caret = std::fmod(Clock::RealNow() - caretSince_, 1.0) < 0.5;
  if (caret != caretShown_) {
    caretShown_ = caret;
    Show();
  }
}

void InputField::Show() {
  if (SceneObject* placeholder = Object().FindDescendant("Placeholder"))
    placeholder->SetActive(text_.empty() && !editing_);
  SceneObject* object = Object().FindDescendant("Text");
  Label* label = object ? object->Find<Label>() : nullptr;
  if (!label) return;
  TextStyle style = label->Style();
  style.rich = false;  // typed tags are not interpreted
  style.wrap = false;
  // Must precede the text below, because EndThatFits measures with the label's style.
  label->SetStyle(style);
  // The caret keeps its width while hidden, so that blinking doesn't shift the text.
  label->SetText(editing_ ? EndThatFits(*label, text_ + (caretShown_ ? "|" : " ")) : text_);
}
