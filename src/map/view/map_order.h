#pragma once

// Draw order of the map's sprites. Each cloud layer takes its own order, so overlapping clouds merge into one
// cover.
namespace MapOrder {
inline constexpr int Land = 0, Clouds = 10, WayEdges = 20, Ways = 21, Places = 30, Party = 40,
                     TrapStatus = 50;
}
