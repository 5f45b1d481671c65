/*
 * Holds the data that the trap dialog shows and the interface through which the map opens and
 * closes it. The map code fills a context for one node and hands it to the current panel.
 */
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/service.h"
#include "engine/core/text.h"
#include "map/traps/beast_trap_table.h"
#include "map/traps/captured_vehicle.h"

class MapController;

enum class BeastTrapToolQuality { Common = 0, Advanced = 1 };
ENUM_NAMES(BeastTrapToolQuality, Common, Advanced)

// A cage that the trap dialog offers.
struct MapBeastTrapToolOption {
  BeastTrapToolQuality quality = BeastTrapToolQuality::Common;
  std::string toolId, displayName;
  Picture icon;
  int quantity = 0;  // owned

  // Says only that the option names a tool, even if none is owned; CanUse also needs one in stock.
  bool HasTool() const { return !IsBlank(toolId); }
  bool CanUse() const { return HasTool() && quantity > 0; }
};

// With a captured vehicle the dialog shows the catch; without one, the cages.
struct MapBeastTrapPanelContext {
  MapController* mapController = nullptr;
  std::string nodeId;
  MapBeastTrapHabitat habitat = MapBeastTrapHabitat::Ground;
  std::string title, description;
  std::vector<MapBeastTrapToolOption> toolOptions;
  std::optional<MapBeastTrapCapturedVehicle> capturedVehicle;
};

class IMapBeastTrapPanel : public Service<IMapBeastTrapPanel> {
 public:
  virtual ~IMapBeastTrapPanel() = default;
  // The context may be a temporary of the caller, so a panel must copy what it needs after the
  // call.
  virtual void Show(const MapBeastTrapPanelContext& context) = 0;
  virtual void Hide() = 0;
};
