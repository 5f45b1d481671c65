#pragma once
#include "engine/core/object.h"
#include "engine/ui/rect_transform.h"

// For a screen whose upper part shows what messages speak of, such as a grid or a result: while it is the top
// screen, messages appear over its title row, and are lower. Goes on the panel's own object.
class MessagesOnTitle : public Component {};

// For what stands in the title row above all screens and must stay readable: while it is shown, messages
// begin below it.
void KeepMessagesBelow(RectTransform& part);
