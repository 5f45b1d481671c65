#pragma once
#include "engine/core/object.h"

// For a screen whose upper part shows what messages speak of, such as a grid or a result: while it is the top
// screen, messages appear over its title row. Goes on the panel's own object.
class MessagesOnTitle : public Component {};
