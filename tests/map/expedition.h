/*
 * Runs a map controller for tests without the game's screens. Expedition builds the controller in
 * its own scene on a land written as text, and ActionBar takes the place of the action panel. A
 * test orders a move, lets time go by with Pass, then reads the run, the party's position or the
 * buttons last shown.
 */
#pragma once
#include "characters/player_manager.h"
#include "engine/core/clock.h"
#include "engine/core/scene.h"
#include "inventory/inventory_manager.h"
#include "map/lands.h"
#include "map/map_controller.h"
#include "map/map_services.h"

// A fake action bar that records what the map shows.
struct ActionBar : IMapNodeActionPanel {
  ActionBar() { Provide(); }
  void Show(const MapNodeActionList& actionConfigs,
            std::function<void(const MapNodeActionConfig&)> onActionClicked) override {
    shown = buttonsVisible = true;
    actions = actionConfigs;
    clicked = std::move(onActionClicked);
  }
  // Keeps the actions and the callback, so Labels and Press still work on the last list.
  void Hide() override { shown = false; }
  void SetButtonsVisible(bool visible) override { buttonsVisible = visible; }

  std::string Labels() const {
    std::vector<std::string> labels;
    for (const MapNodeActionConfig& action : actions) labels.push_back(action.buttonText);
    return Join(labels, ", ");
  }
  void Press(size_t index) { clicked(actions.at(index)); }

  bool shown = false, buttonsVisible = false;
  MapNodeActionList actions;
  std::function<void(const MapNodeActionConfig&)> clicked;
};

// A map in its own scene, without pictures. The party moves two nodes per second without stopping, and random
// ambushes are off.
//
//   Expedition trip("a-b b-c");
//   trip.map.TryMoveToNode("c");
//   trip.Pass(1.5f);
struct Expedition {
  explicit Expedition(std::string_view ways) : land(Land(ways)) {
    // The clock is shared by all tests, so it is reset here and again in the destructor.
    Clock::Reset();
    profile.mapDefinition = &land;
    map.settings.buildOnEnable = false;
    // Land places nodes two units apart, so 4 units per second make two nodes per second.
    map.settings.teamMoveSpeed = 4;
    map.settings.nodeStopDuration = 0;
    map.settings.enemyAmbushOnEnterChance = -1;
    map.settings.enemyAmbushStayCheckInterval = 0;
    map.mapProfiles = {&profile};
    map.pan.mapContentRoot = map.view.nodeRoot = map.view.lineRoot = content;
    map.view.nodeViewTemplate = [](SceneObject& parent) -> MapNodeView& {
      return parent.AddChild("Place").Add<MapNodeView>();
    };
    map.walk.teamToken = content.AddChild("Party");
  }
  ~Expedition() { Clock::Reset(); }

  // A step of 1/64 is exact in binary: 1.5 seconds are 96 steps without rounding error.
  void Pass(float seconds) { scene.Run(seconds, 1 / 64.0f); }
  float PartyX() const { return map.walk.teamToken->LocalPosition().x; }

  // The members above scene are destroyed after it, so the map's pointers to the profile and land
  // stay valid throughout.
  MapDefinitionSO land;
  MapProfile profile;
  MapActionRuleSO rule;
  ActionBar bar;
  Scene scene;
  PlayerManager& players = scene.Root().AddChild("Players").Add<PlayerManager>();
  InventoryManager& inventory = scene.Root().AddChild("Inventory").Add<InventoryManager>();
  SceneObject& content = scene.Root().AddChild("Content");
  MapController& map = content.Add<MapController>();
};
