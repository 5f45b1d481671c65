#pragma once
#include <functional>

#include "basics/character_types.h"
#include "kit/kit.h"

// How the vehicle screen draws and explains the cataclysms.
namespace CataclysmGuide {

inline constexpr float SummaryHeight = 284;

Color ColorOf(CataclysmType type);
Picture SignOf(CataclysmType type);  // empty for None

// The plate that heads the list: which cataclysm counters which, and what each does.
void AddSummary(SceneObject& list);
// The dialog with the ring of counters and the rules of upgrading, disassembling and rerolling.
SceneObject& AddDetailPage(SceneObject& panel, std::function<void()> closed);

}  // namespace CataclysmGuide
