#pragma once
#include <string>
#include <string_view>

#include "engine/core/event.h"
#include "engine/core/service.h"
#include "engine/data/fields.h"

enum class MapQuestProgressState { NotStarted, Accepted, BossUnlocked, BossDefeated };
ENUM_NAMES(MapQuestProgressState, NotStarted, Accepted, BossUnlocked, BossDefeated)

// How far the player has come, as the save keeps it.
class IGameProgress : public Service<IGameProgress> {
 public:
  static constexpr int FirstPhaseLevelCap = 30;  // also the cap while nobody answers

  virtual ~IGameProgress() = default;
  virtual int CurrentLevelCap() const = 0;
  virtual bool IsGamePhaseUnlocked(int phase) const = 0;

  // The same, and open while nobody answers.
  static bool IsPhaseOpen(int phase) { return !Current() || Current()->IsGamePhaseUnlocked(phase); }
};

// The levels of the base's buildings.
class IBuildingLevels : public Service<IBuildingLevels> {
 public:
  virtual ~IBuildingLevels() = default;
  virtual int GetCurrentLevel(std::string_view buildingId) const = 0;  // 0 for an unknown one

  Event<const std::string&, int> OnBuildingUpgraded;  // id and new level
};
