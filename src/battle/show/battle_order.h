#pragma once

// Drawing order in the battle's part of the world.
namespace BattleOrder {

inline constexpr int Scene = -200;
// Units from the top row down; a unit's own effects lie up to 9 above its picture.
inline constexpr int Units = 0;
inline constexpr int UnitsPerRow = 10;
inline constexpr int Bars = 200;
inline constexpr int Effects = 250;
inline constexpr int Numbers = 400;

}  // namespace BattleOrder
