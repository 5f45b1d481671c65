#pragma once
#include "balance/game/field.h"

// One endless run, from the entry dialog and its fee to the last defeat. The heroes take turns.
void Descend(Field& field);
