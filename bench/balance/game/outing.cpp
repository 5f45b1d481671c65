/*
 * Plays one run on a map, from the first node to the evacuation or the loss of the party. Play
 * repeats Step until the game has left both map and battle mode, and each step answers an open
 * panel, acts on the current node, walks on or leaves. IsWorthDoing judges actions both here and
 * on distant nodes, so ActHere and NextNode agree on what is left to do. `doneKeys_` keeps
 * finished actions from being chosen again. WayOut serves both the choice of the next stop and the
 * decision when to go home.
 */
#include "balance/game/outing.h"

#include <algorithm>
#include <climits>
#include <numeric>
#include <stdexcept>

#include "balance/game/belongings.h"
#include "balance/game/manner.h"
#include "balance/strength.h"
#include "battle/panels/battle_result_panel.h"
#include "economy/tools/tool_resource_manager.h"
#include "engine/core/random.h"
#include "engine/ui/widgets.h"
#include "map/quests/quest_requirements.h"
#include "map_screens/formation/map_enemy_preview_panel.h"
#include "map_screens/loot/map_node_search_loot_panel.h"
#include "map_screens/map_beast_trap_panel.h"
#include "map_screens/map_event_panel.h"
#include "map_screens/map_node_action_panel.h"
#include "shell/modes/battle_mode_controller.h"

namespace {

constexpr float SecondsPerChoice = 1.5f, SecondsPerDialog = 10;

// The payload is part of the key, so two actions of one type on the same node are told apart.
std::string KeyOf(const std::string& nodeId, const MapNodeActionConfig& action) {
  return fmt::format("{}|{}|{}", nodeId, NameOf(action.actionType), action.payload);
}

// Fights come first, so that nobody ambushes the search.
MapNodeActionList ActionsInOrder(const MapRun& run, const std::string& nodeId) {
  MapNodeActionList actions = MapNodeActions::BuildRuntimeActionList(run, nodeId);
  // Stable, so the other actions keep the order in which the game lists them.
  std::ranges::stable_partition(actions, [](const MapNodeActionConfig& action) {
    return action.actionType == MapNodeActionType::KnownEnemy;
  });
  return actions;
}

const MapBeastTrapRuntime* TrapAt(const MapRun& run, const std::string& nodeId) {
  const auto found = run.traps.beastTrapByNodeId.find(nodeId);
  return found == run.traps.beastTrapByNodeId.end() ? nullptr : &found->second;
}

}  // namespace

void Outing::Play() {
  constexpr int MostSteps = 5000;
  // The preview is answered in a later step, and AnswerAmbush needs the id of the squad by then.
  const Subscription ambushed =
      map_.OnEnemyAmbushTriggered.Subscribe([this](const std::string& id) { ambusherId_ = id; });
  const Subscription evacuated =
      map_.OnNodeActionClicked.Subscribe([this](MapNodeActionType type, const std::string&) {
        if (type == MapNodeActionType::Evacuate) field_.record.keptBag = true;
      });
  field_.record.mapId = run_.mapId;
  // Counts as lost until the evacuation is clicked, so a run that ends in any other way leaves it
  // false.
  field_.record.keptBag = false;
  const BattleModeController& modes = BattleModeController::Require();
  for (int steps = 0; modes.IsInMapMode() || modes.IsInBattleMode(); ++steps) {
    // Turns a player who goes round in circles into an error instead of an endless loop.
    if (steps == MostSteps) throw std::runtime_error("a run on " + run_.mapId + " doesn't end");
    Step();
  }
}

// Does one thing and returns, so that the next step looks at the panels afresh. The result dialog
// comes first, then a preview; the map is used only when neither is open.
void Outing::Step() {
  const auto isInterrupted = [] { return Shown<BattleResultPanel>() || Shown<MapEnemyPreviewPanel>(); };
  if (Shown<BattleResultPanel>()) return field_.ConfirmResult();
  if (Shown<MapEnemyPreviewPanel>()) return AnswerAmbush();
  field_.TreatParty();
  field_.session.Wait(SecondsPerChoice);
  // Treating and choosing take time on the map's clock, so an ambush may have come up since the
  // first look.
  if (isInterrupted() || ActHere()) return;

  const std::string next = IsTimeToLeave() ? "" : NextNode();
  if (!next.empty()) return WalkTowards(next);
  // Standing still is enough: the next step spends at least another 1.5 seconds, during which the
  // trap may catch something.
  if (WaitsForATrap() && !IsTimeToLeave()) return;
  // Reached when it is time to leave or nothing is left to visit.
  if (!run_.graph.IsEvacNode(run_.currentNodeId)) return WalkTowards(NextStopOnTheWayOut());
  Press({.actionType = MapNodeActionType::Evacuate});
}

void Outing::AnswerAmbush() {
  const EncounterPtr encounter = map_.TryGetEncounter(ambusherId_);
  field_.Fight(*encounter, !field_.Dares(*encounter));
}

void Outing::WalkTowards(const std::string& nodeId) {
  // The first test keeps the player to nodes that he can see, whatever the map would accept.
  if (!CanTap(nodeId) || !map_.TryMoveToNode(nodeId))
    throw std::runtime_error(fmt::format("{}: no way from {} to {}", run_.mapId, run_.currentNodeId, nodeId));
  field_.session.WaitUntil([&] { return !map_.IsMoving(); }, "the walk to end");
}

// Acting on a node.

void Outing::Press(const MapNodeActionConfig& action) {
  const RectTransform* button =
      MapNodeActionPanel::Require().GetActionButtonRect(action.actionType, action.payload, "");
  // Goes through the visible button, so an action that the panel doesn't offer ends the run with
  // an error instead of happening unseen.
  if (!button || !button->Object().ActiveInTree())
    throw std::runtime_error("no button for " + KeyOf(run_.currentNodeId, action) + " on " + run_.mapId);
  button->Get<Button>().Click();
}

bool Outing::ActHere() {
  // A copy, so that the key below still names this node if the action moves the party.
  const std::string here = run_.currentNodeId;
  const MapNodeActionList actions = ActionsInOrder(run_, here);
  const auto action =
      std::ranges::find_if(actions, [&](const auto& each) { return IsWorthDoing(here, each); });
  // Without anything to do, or without time for it, Step goes on to walking.
  if (action == actions.end() || IsTimeToLeave()) return false;
  Press(*action);
  bool isDone = true;
  switch (action->actionType) {
    case MapNodeActionType::KnownEnemy:
      field_.Fight(*map_.TryGetEncounter(action->payload));
      // Not marked as done. After a fight that wasn't won, Judgement asks for 1.25 times its odds,
      // which decides about another try.
      isDone = false;
      break;
    case MapNodeActionType::Search:
      field_.TakeLoot();
      // An ambush has interrupted the search, so it may be taken up again after the fight.
      isDone = !Shown<MapEnemyPreviewPanel>();
      break;
    case MapNodeActionType::RandomEvent:
      ChooseInEvent();
      break;
    case MapNodeActionType::Quest:
      // A talk that changed the quest may open the next stage, so the player may come back. One
      // that changed nothing isn't repeated.
      isDone = !TalkToNpc();
      break;
    default:
      // Only beast traps get here, because IsWorthDoing turns down the remaining types. A failed
      // attempt is marked as done, or the player would try it forever.
      isDone = !TendTrap();
  }
  if (isDone) doneKeys_.insert(KeyOf(here, *action));
  return true;
}

// The options don't show their effects, so any is as good as another. A refused one leaves the dialog open.
void Outing::ChooseInEvent() {
  // At least one entry, so that an event without options still gets a press on Option_0.
  std::vector<int> options(
      std::max<size_t>(map_.TryGetNodeEvent(run_.currentNodeId)->definition->options.size(), 1));
  std::iota(options.begin(), options.end(), 0);
  Random::Shuffle(options);
  field_.session.Wait(SecondsPerDialog);
  // Once an option is accepted the dialog is gone, and the rest of the loop does nothing.
  for (const int option : options)
    if (auto* dialog = Shown<MapEventPanel>()) Session::Press(*dialog, fmt::format("Option_{}", option));
  if (Shown<MapEventPanel>()) throw std::runtime_error("an event on " + run_.mapId + " refuses every option");
  field_.session.Close(*FindPanel<MapEventPanel>());
}

bool Outing::TalkToNpc() {
  const MapQuestDefinitionSO& quest =
      *MapQuests::TryGetNodeQuestRuntime(run_, run_.currentNodeId)->definition;
  // Read before the button is pressed; comparing it with the state afterwards is the only way this
  // method learns whether the talk had an effect.
  const MapQuestProgressState before = quest.ProgressState();
  field_.session.Wait(SecondsPerDialog);
  if (auto* dialog = Shown<MapEventPanel>()) Session::Press(*dialog, "ConfirmButton");
  field_.session.Close(*FindPanel<MapEventPanel>());
  return quest.ProgressState() != before;
}

bool Outing::TendTrap() {
  const std::string here = run_.currentNodeId;
  const MapBeastTrapRuntime& trap = *TrapAt(run_, here);
  field_.session.Wait(SecondsPerDialog / 2);
  field_.session.Close(*FindPanel<MapBeastTrapPanel>());
  std::string message;
  if (trap.state == MapBeastTrapState::Captured) return map_.traps.TryClaimBeastTrapCapture(here, message);
  // Stops at the first usable cage that the map accepts, so at most one is set.
  return std::ranges::any_of(
      BuildBeastTrapToolOptions(trap.habitat), [&](const MapBeastTrapToolOption& cage) {
        return cage.CanUse() && map_.traps.TryDeployBeastTrap(here, trap.habitat, cage, message);
      });
}

// Deciding.

bool Outing::IsWorthDoing(const std::string& nodeId, const MapNodeActionConfig& action) const {
  if (doneKeys_.contains(KeyOf(nodeId, action))) return false;
  switch (action.actionType) {
    case MapNodeActionType::KnownEnemy:
      return field_.Dares(*map_.TryGetEncounter(action.payload));
    case MapNodeActionType::Search:
      // One guard who can ambush and is too strong is enough to leave the loot alone.
      return std::ranges::none_of(map_.encounters.GetNodeEncounters(nodeId), [&](const EncounterPtr& guard) {
        return MapEncounters::CanAmbush(*guard) && !field_.Dares(*guard);
      });
    case MapNodeActionType::RandomEvent:
      return true;
    case MapNodeActionType::Quest:
      return HasQuestBusiness(nodeId);
    case MapNodeActionType::BeastTrap:
      return HasTrapBusiness(nodeId);
    default:
      return false;
  }
}

bool Outing::HasQuestBusiness(const std::string& nodeId) const {
  const MapQuestDefinitionSO& quest = *MapQuests::TryGetNodeQuestRuntime(run_, nodeId)->definition;
  // A new quest is worth a talk, an accepted one only when its requirement is met, and one in any
  // other state isn't.
  if (quest.ProgressState() != MapQuestProgressState::Accepted)
    return quest.ProgressState() == MapQuestProgressState::NotStarted;
  const QuestRequirements::Progress progress = QuestRequirements::Measure(quest.requirement, run_);
  const bool costsGold = quest.requirement.requirementType == MapQuestRequirementType::Gold;
  // Gold is spent only out of plenty: a quest for 200 needs 600 in hand. Other requirements need
  // just the amount itself.
  return progress.owned >= progress.required * (costsGold ? 3 : 1);
}

bool Outing::HasTrapBusiness(const std::string& nodeId) const {
  // A trap that is already set is worth a visit only with a catch in it. Otherwise the node needs
  // a habitat and the player a usable cage.
  if (const MapBeastTrapRuntime* trap = TrapAt(run_, nodeId))
    return trap->state == MapBeastTrapState::Captured;
  const auto habitat = MapBeastTraps::TryResolveNodeBeastTrapHabitat(run_, *run_.graph.Find(nodeId));
  return habitat && std::ranges::any_of(BuildBeastTrapToolOptions(*habitat), &MapBeastTrapToolOption::CanUse);
}

bool Outing::WaitsForATrap() const {
  // Traps that can't be reached from here aren't waited for.
  return std::ranges::any_of(run_.traps.beastTrapByNodeId, [&](const auto& entry) {
    return entry.second.state == MapBeastTrapState::Waiting && map_.walk.CanMoveTo(entry.first);
  });
}

// Finding the way. The player remembers a land's paths and its possible exits, but not this run's exit.

bool Outing::CanTap(const std::string& nodeId) const {
  return run_.known.revealedNodeIds.contains(nodeId) &&
         map_.fog.CalculateNodeVisualState(nodeId) != MapNodeVisualState::HiddenUndiscovered;
}

// The exit once the fog has shown it; until then the candidates that are still fogged.
std::vector<std::string> Outing::PossibleExits() const {
  std::vector<std::string> fogged;
  // With candidates A, B and C, of which A is visible but no exit, the result is B and C. As soon
  // as the real exit is visible, it is the only result.
  for (const std::string& id : run_.definition->evacNodeCandidates) {
    if (!CanTap(id))
      fogged.push_back(id);
    else if (run_.graph.IsEvacNode(id))
      return {id};
  }
  return fogged;
}

// Through all possible exits, the nearest first. Starts with the current node.
MapPath Outing::WayOut() const {
  MapPath way{run_.currentNodeId};
  for (std::vector<std::string> exits = PossibleExits(); !exits.empty();) {
    // Measured from the end of the way so far, not from the player. A candidate without a path has
    // size 0 and comes first; it adds nothing and is erased.
    const auto nearest = std::ranges::min_element(
        exits, {}, [&](const std::string& id) { return run_.graph.FindPath(way.back(), id).size(); });
    const MapPath leg = run_.graph.FindPath(way.back(), *nearest);
    // The leg starts with the node where the way already ends, so that one is skipped.
    if (!leg.empty()) way.insert(way.end(), leg.begin() + 1, leg.end());
    exits.erase(nearest);
  }
  return way;
}

// The last node of the way out before the fog begins.
std::string Outing::NextStopOnTheWayOut() const {
  const MapPath way = WayOut();
  if (CanTap(way.back())) return way.back();
  // The search starts at the third node, so the result is at least one node ahead and the player
  // moves. On a way A, B, C, D with C in the fog it finds C and returns B.
  return *(std::find_if_not(way.begin() + 2, way.end(), [&](const std::string& id) { return CanTap(id); }) -
           1);
}

// A catch comes first, a node without a way back last.
std::string Outing::NextNode() const {
  constexpr int NoWayBack = 100;
  const std::vector<std::string> exits = PossibleExits();
  std::string best;
  int lowestCost = INT_MAX;
  for (const MapNodeData* node : run_.graph.Nodes()) {
    const std::string& id = node->nodeId;
    const bool isVisited = run_.known.visitedNodeIds.contains(id);
    if (id == run_.currentNodeId || !CanTap(id)) continue;
    const MapBeastTrapRuntime* trap = TrapAt(run_, id);
    int cost = int(run_.graph.FindPath(run_.currentNodeId, id).size());
    if (cost == 0) continue;
    if (trap && trap->state == MapBeastTrapState::Captured) cost = 0;
    // Spares the path searches below for a node that can't win. Among equal costs the first one
    // found stays.
    if (cost >= lowestCost) continue;
    const auto isWorthDoing = [&](const MapNodeActionConfig& action) { return IsWorthDoing(id, action); };
    // A node not yet visited is worth the walk for itself; a visited one needs an action that is
    // still worth doing.
    if (isVisited && std::ranges::none_of(ActionsInOrder(run_, id), isWorthDoing)) continue;
    const auto isCutOff = [&](const std::string& exit) { return run_.graph.FindPath(id, exit).empty(); };
    // While the exit is unknown any candidate may be the one, so a node that is cut off from one
    // of them could be a trap for the party.
    if (std::ranges::any_of(exits, isCutOff)) continue;
    // A node three steps along a one-way path costs 103 and loses to one at 12, but is still taken
    // when nothing else is left.
    if (run_.graph.FindPath(id, run_.currentNodeId).empty()) cost += NoWayBack;
    if (cost < lowestCost) best = id, lowestCost = cost;
  }
  return best;
}

bool Outing::IsTimeToLeave() const {
  constexpr float SecondsInHand = 120, SecondsPerNode = 12;  // with room for ambushes on the way
  // The way leads through all exits still possible, so an unknown exit makes the player leave
  // earlier. With ten nodes on it he turns back below 240 seconds. Without an active time limit
  // only the party's health counts.
  const float way = float(WayOut().size());
  return Health(field_.Party()) < Manner::current->goesHomeBelow ||
         (run_.hasActiveTimeLimit && run_.remainingTimeSeconds < SecondsInHand + SecondsPerNode * way);
}
