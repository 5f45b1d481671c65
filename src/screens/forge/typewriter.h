#pragma once
#include "engine/anim/motion.h"
#include "engine/core/text.h"
#include "engine/ui/graphic.h"

// A negative count shows the whole text.
inline void SetVisibleCharacters(Label& label, int count) {
  TextStyle style = label.Style();
  style.maxCharacters = count;
  label.SetStyle(style);
}

// Reveals the label's text character by character, in real time.
inline Motion PlayTypewriter(Label& label, float seconds) {
  SetVisibleCharacters(label, 0);
  const float length = float(CountCharacters(label.Text()));
  const auto reveal = [&label, length](float t) {
    SetVisibleCharacters(label, t < 1 ? RoundToInt(t * length) : -1);
  };
  return Motions::Value(label, seconds, reveal).Real();
}
