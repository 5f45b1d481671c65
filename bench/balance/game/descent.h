#pragma once
#include "balance/game/field.h"

// Makes these heroes the active party, with the fighters in front and the weak ones behind.
void LineUp(const CharacterList& party);

// One endless run, from the entry dialog and its fee to the last defeat. The heroes take turns.
void Descend(Field& field);
