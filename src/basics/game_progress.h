#pragma once
#include <string>
#include <string_view>

#include "engine/core/event.h"
#include "engine/core/service.h"
#include "engine/data/fields.h"

enum class MapQuestProgressState { NotStarted, Accepted, BossUnlocked, BossDefeated };
ENUM_NAMES(MapQuestProgressState, NotStarted, Accepted, BossUnlocked, BossDefeated)

// The saved state of every map quest. Ids are compared trimmed and without case.
class IQuestProgress : public Service<IQuestProgress> {
 public:
  virtual ~IQuestProgress() = default;
  virtual MapQuestProgressState GetMapQuestProgressState(std::string_view questId) const = 0;
  virtual bool SetMapQuestProgressState(std::string_view questId, MapQuestProgressState state) = 0;

  // NotStarted without a provider.
  static MapQuestProgressState StateOf(std::string_view questId) {
    return Current() ? Current()->GetMapQuestProgressState(questId) : MapQuestProgressState::NotStarted;
  }

  Event<const std::string&, MapQuestProgressState> MapQuestProgressStateChanged;  // not raised by a load
};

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

// The levels of the camp's buildings.
class IBuildingLevels : public Service<IBuildingLevels> {
 public:
  virtual ~IBuildingLevels() = default;
  virtual int GetCurrentLevel(std::string_view buildingId) const = 0;  // 0 for an unknown one

  Event<const std::string&, int> OnBuildingUpgraded;  // id and new level
};
