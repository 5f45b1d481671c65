#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "map/map_definition.h"
#include "map/traps/beast_trap_dialog.h"

// Ready → Waiting → Captured → Claimed. A failed capture and an escaped beast end in Expired.
enum class MapBeastTrapState { Ready = 0, Waiting = 1, Captured = 2, Claimed = 3, Expired = 4 };

// One trap; it exists from the first press of its point's action. Times are game seconds.
struct MapBeastTrapRuntime {
  std::string nodeId;
  MapBeastTrapHabitat habitat = MapBeastTrapHabitat::Ground;
  MapBeastTrapState state = MapBeastTrapState::Ready;
  BeastTrapToolQuality toolQuality = BeastTrapToolQuality::Common;
  float captureRemainingSeconds = 0, claimRemainingSeconds = 0, deployedElapsedSeconds = 0;
  bool captureReached = false;  // stays set after the beast has escaped
  std::optional<MapBeastTrapCapturedVehicle> capturedVehicle;
};

// A run's trap points and traps.
struct MapBeastTrapSession {
  std::map<std::string, MapBeastTrapHabitat, LessIgnoreCase> beastTrapHabitatByNodeId;  // the drawn points
  std::map<std::string, MapBeastTrapRuntime, LessIgnoreCase> beastTrapByNodeId;
};

struct MapRun;

// The cages for a habitat, with the number owned.
std::vector<MapBeastTrapToolOption> BuildBeastTrapToolOptions(MapBeastTrapHabitat habitat);

// The rules of beast traps: where they can be set, and their timers. A claimed beast joins the run's
// ClaimedVehicles.
class MapBeastTraps {
 public:
  explicit MapBeastTraps(MapController& map) : map_(map) {}

  void BuildRuntimeBeastTrapPoints();
  void ClearBeastTrapSession();
  void HandleBeastTrapUpdate();

  // The habitat of a drawn or authored point.
  static std::optional<MapBeastTrapHabitat> TryResolveNodeBeastTrapHabitat(const MapRun& run,
                                                                           const MapNodeData& node);
  static void AppendRuntimeBeastTrapAction(const MapRun& run, std::string_view nodeId,
                                           MapNodeActionList& actions);
  static MapNodeActionConfig BuildBeastTrapActionConfig(const MapRun& run, std::string_view nodeId,
                                                        MapNodeActionConfig source);
  void HandleBeastTrapAction(const std::string& nodeId, const MapNodeActionConfig& action);

  // For the dialog. `message` is for the player, and may stay empty.
  bool TryDeployBeastTrap(const std::string& nodeId, MapBeastTrapHabitat habitat,
                          const MapBeastTrapToolOption& option, std::string& message);
  bool TryClaimBeastTrapCapture(const std::string& nodeId, std::string& message);

 private:
  MapBeastTrapRuntime& GetOrCreateBeastTrapRuntime(const std::string& nodeId, MapBeastTrapHabitat habitat);
  bool CanCatch(MapBeastTrapHabitat habitat, const char* step) const;  // logs why not
  MapBeastTrapPanelContext BuildPanelContext(const MapBeastTrapRuntime& trap) const;
  void TriggerBeastTrapCapture(MapBeastTrapRuntime& trap);
  void SetState(MapBeastTrapRuntime& trap, MapBeastTrapState state);
  void RefreshBeastTrapNodeStatus(const MapBeastTrapRuntime& trap) const;

  MapController& map_;
};
