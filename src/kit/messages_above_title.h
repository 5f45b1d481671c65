#pragma once
#include "engine/core/object.h"

// For a screen whose upper part shows what messages speak of, such as a grid or a result: while it is the top
// screen, only the newest message is shown, in the narrow margin above the title, and any important one. They
// stay there when the screen closes. Goes on the panel's own object.
class MessagesAboveTitle : public Component {
 public:
  enum class Title { OnLowerPart, AtUpperEnd };  // where a display longer than 1920 units shows the title

  explicit MessagesAboveTitle(Title title = Title::OnLowerPart) : title(title) {}

  const Title title;
};
