#pragma once
#include <map>
#include <string>

// `gift Might`: a factor on the heroes' attack, health and mana, in place of gear. Saves don't hold it.
namespace Might {

using ByHero = std::map<std::string, float>;  // factors by character id

void Grant(const ByHero& factors);  // health and mana keep their share of the maxima
ByHero TakeBack();                  // the same

}  // namespace Might
