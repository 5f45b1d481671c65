#pragma once
#include <string>

#include "items/item_data.h"

// The item's own text. "{0}" in it stands for what a material or reagent gives: "6份纤维和6份化学品", "+8%".
std::string ItemDescription(const ItemData& item);
