#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "characters/player_manager.h"
#include "engine/core/color.h"
#include "engine/core/service.h"
#include "map/loot/map_search_record.h"
#include "map/map_definition.h"

// Services that the map needs from higher layers. Each is optional: a step that lacks its service is skipped.
// Panels call Provide in their constructors, because they must answer while inactive.

// The action bar of the current node.
class IMapNodeActionPanel : public Service<IMapNodeActionPanel> {
 public:
  virtual ~IMapNodeActionPanel() = default;
  virtual void Show(const MapNodeActionList& actionConfigs,
                    std::function<void(const MapNodeActionConfig&)> onActionClicked) = 0;
  virtual void Hide() = 0;
  virtual void SetButtonsVisible(bool visible) = 0;  // the bar itself stays visible during a move
};

class IMapSearchLootPanel : public Service<IMapSearchLootPanel> {
 public:
  virtual ~IMapSearchLootPanel() = default;
  virtual void ShowDrops(MapSearchLootPanelContext context) = 0;
  virtual void Hide() = 0;
  virtual std::optional<Vec2Int> TryGetLootGridSize() const = 0;
};

class IMapCountdownPanel : public Service<IMapCountdownPanel> {
 public:
  virtual ~IMapCountdownPanel() = default;
  virtual void SetVisible(bool visible) = 0;
  virtual void SetCountdown(std::string_view prefix, int totalSeconds, Color normalColor, Color dangerColor,
                            bool isDanger) = 0;
};

// Switches between the game's modes.
class IMapHost : public Service<IMapHost> {
 public:
  virtual ~IMapHost() = default;
  virtual bool IsInMapMode() const = 0;  // false during a battle
  virtual void EnterMapFromDesc(const std::string& mapId) = 0;
};

// The party's limits in an endless run. Provided only during one.
class IEndlessFighters : public Service<IEndlessFighters> {
 public:
  virtual ~IEndlessFighters() = default;
  virtual bool CanCharacterEnterEndlessBattle(std::string_view characterId) const = 0;
  virtual int EndlessRemainingBattles(std::string_view characterId) const = 0;
  virtual Lineup LineupAfterRun() const = 0;  // the one before it
};

// Decides whether entering a node triggers an event that needs no choice.
class IMapPassiveEventResolver : public Service<IMapPassiveEventResolver> {
 public:
  virtual ~IMapPassiveEventResolver() = default;
  virtual bool TryResolvePassiveEvent(std::string_view mapId, std::string_view nodeId) = 0;
};

// Restricts movement to the tutorial's route.
class IMapMoveGate : public Service<IMapMoveGate> {
 public:
  virtual ~IMapMoveGate() = default;
  virtual bool CanMoveToTutorialMapNode(std::string_view mapId, std::string_view currentNodeId,
                                        std::string_view targetNodeId) const = 0;
};
