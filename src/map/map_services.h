#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/color.h"
#include "engine/core/service.h"
#include "map/loot/map_search_record.h"
#include "map/map_definition.h"

// What an expedition asks of those above it. All may be missing: then the step that needs one is skipped.
// Panels provide themselves when they are constructed, since an inactive one must answer too.

// The bar with the actions of the party's node.
class IMapNodeActionPanel : public Service<IMapNodeActionPanel> {
 public:
  virtual ~IMapNodeActionPanel() = default;
  virtual void Show(const MapNodeActionList& actionConfigs,
                    std::function<void(const MapNodeActionConfig&)> onActionClicked) = 0;
  virtual void Hide() = 0;
  virtual void SetButtonsVisible(bool visible) = 0;  // while the party walks the bar stays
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

// Whoever leads the game from one mode to the next.
class IMapHost : public Service<IMapHost> {
 public:
  virtual ~IMapHost() = default;
  virtual bool IsInMapMode() const = 0;  // no battle over the map
  virtual void EnterMapFromDesc(const std::string& mapId) = 0;
};

// How often characters may still fight in the endless run that is on. Nobody provides it outside of one.
class IEndlessFighters : public Service<IEndlessFighters> {
 public:
  virtual ~IEndlessFighters() = default;
  virtual bool CanCharacterEnterEndlessBattle(std::string_view characterId) const = 0;
  virtual int EndlessRemainingBattles(std::string_view characterId) const = 0;
};

// Keeps the party on the tutorial's way.
class IMapMoveGate : public Service<IMapMoveGate> {
 public:
  virtual ~IMapMoveGate() = default;
  virtual bool CanMoveToTutorialMapNode(std::string_view mapId, std::string_view currentNodeId,
                                        std::string_view targetNodeId) const = 0;
};
