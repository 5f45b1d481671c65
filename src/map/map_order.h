#pragma once

// Who lies above whom on a land. Fog is laid in three sheets, so that many of its patches become one cover.
namespace MapOrder {
inline constexpr int Land = 0, Fog = 10, WayEdges = 20, Ways = 21, Places = 30, Party = 40;
}
