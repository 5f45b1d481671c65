#pragma once

// Who lies above whom on a land. Clouds come in sheets: all lowest ones first, so that many become one cover.
namespace MapOrder {
inline constexpr int Land = 0, Clouds = 10, WayEdges = 20, Ways = 21, Places = 30, Party = 40;
}
