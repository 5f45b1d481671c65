#pragma once
#include <string>
#include <string_view>

#include "engine/core/event.h"
#include "engine/core/service.h"
#include "engine/data/fields.h"

enum class MapQuestProgressState { NotStarted, Accepted, BossUnlocked, BossDefeated };
ENUM_NAMES(MapQuestProgressState, NotStarted, Accepted, BossUnlocked, BossDefeated)

// The player's saved progress.
class IGameProgress : public Service<IGameProgress> {
 public:
  static constexpr int FirstPhaseLevelCap = 30;  // also the cap without a provider

  virtual ~IGameProgress() = default;
  virtual int CurrentLevelCap() const = 0;
  virtual bool IsGamePhaseUnlocked(int phase) const = 0;

  // Like IsGamePhaseUnlocked, but true without a provider.
  static bool IsPhaseOpen(int phase) { return !Current() || Current()->IsGamePhaseUnlocked(phase); }
};

// The levels of the base's buildings.
class IBuildingLevels : public Service<IBuildingLevels> {
 public:
  virtual ~IBuildingLevels() = default;
  virtual int GetCurrentLevel(std::string_view buildingId) const = 0;  // 0 for an unknown one

  Event<const std::string&, int> OnBuildingUpgraded;  // id and new level
};
