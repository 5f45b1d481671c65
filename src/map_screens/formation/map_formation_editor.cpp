/*
 * Shows both sides' formations on a copy of the battle grid and lets the player rearrange their
 * own. OnCreate makes the cells once; Build fills them with cards for an encounter, and Clear
 * removes the cards. The cell assigned to each card is the one record of the formation: Layout
 * reads it, and SaveFormation passes the result to PlayerManager. During an endless run a bench
 * appears too, and a drag between bench and grid also changes the active party.
 */
#include "map_screens/formation/map_formation_editor.h"

#include <algorithm>

#include "battle/battle_manager.h"
#include "characters/enemy_database.h"
#include "characters/player_manager.h"
#include "engine/core/text.h"
#include "kit/kit.h"
#include "kit/notification_panel.h"
#include "map/map_party.h"
#include "map/map_services.h"

namespace {

constexpr int GridColumns = 6, GridRows = 5;
constexpr float GridCellSize = 166.8f, GridCellStep = 172.8f;

constexpr auto CanFight = BattleTeams::CanRuntimeEnterBattle;

bool MayFightInEndlessRun(const CharacterPtr& character) {
  const IEndlessFighters* fighters = IEndlessFighters::Current();
  // Outside an endless run there are no such limits, so everyone may fight.
  return !fighters || fighters->CanCharacterEnterEndlessBattle(character->CharacterId());
}

bool IsInDeploymentArea(BattleSide side, Vec2Int cell) {
  // A present battle decides by its own rules. Otherwise the grid is split by column, and a cell
  // outside the grid belongs to neither side.
  if (const BattleManager* battle = BattleManager::Instance())
    return battle->IsCellWithinDeploymentArea(side, cell);
  const bool isPlayers = cell.x <= MapFormationEditor::PlayerDeploymentSplitColumn;
  return cell.x >= 0 && cell.x < GridColumns && cell.y >= 0 && cell.y < GridRows &&
         isPlayers == (side == BattleSide::Player);
}

CharacterList PreviewableParty(const MapController& map) {
  CharacterList party = map.GetCurrentExplorationPartyCharacters();
  std::erase_if(party, [](const CharacterPtr& character) { return !CanFight(character); });
  return party;
}

// The reserve, followed by party members that can't fight.
CharacterList BenchParty() {
  PlayerManager& players = PlayerManager::Require();
  CharacterList bench = players.GetReserveCharacters();
  for (const CharacterPtr& member : players.GetActivePartyCharacters(players.ActivePartySize()))
    if (!CanFight(member)) bench.push_back(member);
  return bench;
}

// Moves a character from the party to the bench, the reverse, or both. One of the two may be null.
bool ChangeParty(const MapFormationUnitItem* leaving, const MapFormationUnitItem* joining) {
  PlayerManager& players = PlayerManager::Require();
  // Checked before anything changes, so a character unable to fight can't enter the party even as
  // part of a swap. Without a joining character, leaving must not be null.
  if (joining && !CanFight(joining->Character())) return false;
  if (!joining) return players.TryRemoveFromActiveParty(leaving->Character());
  if (!leaving) return players.TryAddToActiveParty(joining->Character());
  return players.TrySwapActivePartyMember(leaving->Character(), joining->Character());
}

}  // namespace

// Building.

// The grid has the same screen position as the battle's.
void MapFormationEditor::OnCreate() {
  SceneObject& grid = AddRect(Object(), "Grid", RectTransform::Centered(1080, 1920));
  // Row 0 is the lowest: its cells start at 531 + 4 * 172.8 = 1222.2 and those of row 4 at 531. A
  // step of 172.8 leaves gaps of 6 between cells.
  for (int row = 0; row < GridRows; ++row)
    for (int column = 0; column < GridColumns; ++column)
      cells_.emplace_back(AddMapFormationCell(
          grid, fmt::format("Cell_{}_{}", column, row),
          RectTransform::At(24.6f + GridCellStep * float(column),
                            531 + GridCellStep * float(GridRows - 1 - row), GridCellSize, GridCellSize),
          {.gridPosition = {column, row},
           .side = column > PlayerDeploymentSplitColumn ? BattleSide::Enemy : BattleSide::Player}));

  bench_ = kit::AddFrame(Object(), "Bench", RectTransform::AtBottom(12, 1440, 1056, 236), kit::Frame::Panel)
               .Object();
  // The bench slots must come last in cells_, where BuildReserve looks for them. They keep the
  // default player side, which makes them drop targets in CellUnder.
  for (int i = 0; i < ReserveSlotCount; ++i)
    cells_.emplace_back(AddMapFormationCell(*bench_, fmt::format("BenchSlot_{}", i + 1),
                                            RectTransform::At(23 + 170 * float(i), 38, 160, 160),
                                            {.gridPosition = {i, 0}, .onBench = true}));
}

void MapFormationEditor::Build(const MapController& map, const MapNodeEncounterRuntime* encounter) {
  Clear();
  Cells occupied;
  int index = 0;
  for (const CharacterPtr& character : PreviewableParty(map))
    AddPlayerUnit(character,
                  FindCell(BattleSide::Player, ResolvePlayerCell(map, *character, index++, occupied)));
  BuildReserve();
  if (!encounter) return;

  // Enemies are kept apart from one another only, so the player's cells are forgotten.
  occupied.clear();
  index = 0;
  for (const MapEncounterEnemyRuntime& enemy : encounter->enemies) {
    const int place = index++;  // defeated enemies keep their index
    if (enemy.defeatedInEndlessBattle) continue;
    MapFormationUnitItem& unit = AddMapFormationUnit(
        FindCell(BattleSide::Enemy, ResolveEnemyCell(map, enemy, place, occupied)), enemy.characterId);
    unit.BindEnemy(enemy, EnemyDatabase::Require().GetById(enemy.characterId));
    units_.emplace_back(unit);
  }
}

void MapFormationEditor::AddPlayerUnit(const CharacterPtr& character, MapFormationCell& cell) {
  MapFormationUnitItem& unit = AddMapFormationUnit(cell, character->CharacterId());
  unit.BindPlayer(*this, character);
  units_.emplace_back(unit);
}

void MapFormationEditor::BuildReserve() {
  const CharacterList party = IEndlessFighters::Current() ? BenchParty() : CharacterList{};
  // A hidden bench is no drop target either, because CellUnder skips inactive cells.
  bench_->SetActive(!party.empty());
  const size_t first = cells_.size() - ReserveSlotCount;
  // Characters beyond the number of slots get no card.
  for (size_t i = 0; i < party.size() && i < ReserveSlotCount; ++i)
    AddPlayerUnit(party[i], *cells_[first + i]);
}

// Destroys cards through units_, because a dragged card is not a child of its cell.
void MapFormationEditor::Clear() {
  ClearFormationDragPreview();
  for (const Ref<MapFormationUnitItem>& unit : units_)
    if (unit) unit->Object().Destroy();
  units_.clear();
}

// Initial positions.

Vec2Int MapFormationEditor::ResolvePlayerCell(const MapController& map, const CharacterRuntime& character,
                                              int index, Cells& occupied) {
  Vec2Int cell;
  // Accepts a cell inside the player's area that nobody has taken, and reserves it at once. The
  // area is tested first, so a rejected cell isn't marked as occupied.
  const auto take = [&](Vec2Int wanted) {
    cell = wanted;
    return IsInDeploymentArea(BattleSide::Player, cell) && occupied.insert(cell).second;
  };
  const PlayerManager& players = PlayerManager::Require();
  Vec2Int saved;
  // A saved cell that is now outside the area or taken falls through to the defaults below.
  if (players.TryGetSavedPlayerPosition(character.CharacterId(), saved) && take(saved)) return cell;

  if (const BattleManager* battle = BattleManager::Instance()) {
    // The search starts at the character's own index and wraps round: index 2 tries 2, 3 and so
    // on, then 0 and 1.
    if (map.UsesEightCharacterParty())
      for (int i = 0; i < EightCharacterPartySize; ++i)
        if (take(battle->GetEightUnitInitialGridPositionForPreview(BattleSide::Player,
                                                                   (index + i) % EightCharacterPartySize)))
          return cell;
    const int size = players.ActivePartySize();
    // Default places are tried from the last to the first, whatever the character's index.
    for (int i = size - 1; i >= 0; --i)
      if (take(battle->GetDefaultInitialGridPositionForPreview(BattleSide::Player, i))) return cell;
  }
  // Reached without a battle or when its places are all taken: the first column, from the top row
  // down.
  for (int row = GridRows - 1; row >= 0; --row)
    if (take({0, row})) return cell;
  return {0, std::clamp(index, 0, GridRows - 1)};  // no free cell: share one
}

// Must match the battle's own placement.
Vec2Int MapFormationEditor::ResolveEnemyCell(const MapController& map, const MapEncounterEnemyRuntime& enemy,
                                             int index, Cells& occupied) {
  // The cell is reserved last, after the other two conditions hold. A second enemy wanting the
  // same cell gets a default one.
  if (enemy.usePreferredGridPosition && IsInDeploymentArea(BattleSide::Enemy, enemy.preferredGridPosition) &&
      occupied.insert(enemy.preferredGridPosition).second)
    return enemy.preferredGridPosition;
  const BattleManager* battle = BattleManager::Instance();
  // Without a battle the enemies fill the last column by index; from index 4 on they share its top
  // row.
  if (!battle) return {GridColumns - 1, std::clamp(index, 0, GridRows - 1)};
  if (map.UsesEightCharacterParty())
    return battle->placement.ResolveFallbackInitialGridPosition(
        BattleSide::Enemy, battle->GetEightUnitInitialGridPositionForPreview(BattleSide::Enemy, index),
        occupied);
  const CharacterStatTemplateSO* enemyTemplate = EnemyDatabase::Require().GetById(enemy.characterId);
  return battle->GetDefaultEnemyGridPositionForPreview(
      enemy.characterId, enemyTemplate ? enemyTemplate->classId : CharacterClass::None, enemy.rank, index,
      occupied);
}

BattleFormationLayout MapFormationEditor::Layout() const {
  BattleFormationLayout layout;
  for (const Ref<MapFormationUnitItem>& unit : units_)
    if (unit->Character() && !unit->IsInReserve())
      layout.SetPlayerPosition(unit->Character()->CharacterId(), unit->AssignedCell()->GridPosition());
  return layout;
}

void MapFormationEditor::SaveFormation() const { PlayerManager::Require().SetSavedPlayerFormation(Layout()); }

bool MapFormationEditor::CanEveryoneFight() const {
  if (!IEndlessFighters::Current()) return true;
  // The entries are tested separately, because all_of would also accept a grid with no player on
  // it.
  return Layout().HasEntries() && std::ranges::all_of(units_, [](const Ref<MapFormationUnitItem>& unit) {
           return !unit->Character() || unit->IsInReserve() || MayFightInEndlessRun(unit->Character());
         });
}

bool MapFormationEditor::HasSubstitute() const {
  return std::ranges::any_of(units_, [](const Ref<MapFormationUnitItem>& unit) {
    // CanFight is needed here because BenchParty also seats party members who can't fight.
    return unit->IsInReserve() && CanFight(unit->Character()) && MayFightInEndlessRun(unit->Character());
  });
}

// Moving.

MapFormationCell& MapFormationEditor::FindCell(BattleSide side, Vec2Int position) const {
  MapFormationCell* first = nullptr;
  for (const Ref<MapFormationCell>& cell : cells_) {
    // Bench slots are skipped because their positions clash with the grid's: slot 2 and the cell
    // in column 2, row 0 are both {2, 0}. An unknown position yields the side's first cell, so the
    // result is valid as long as OnCreate has made the cells.
    if (cell->Side() != side || cell->OnBench()) continue;
    if (cell->GridPosition() == position) return *cell;
    if (!first) first = cell.Get();
  }
  return *first;
}

MapFormationCell* MapFormationEditor::CellUnder(const PointerEvent& pointer) const {
  for (const Ref<MapFormationCell>& cell : cells_)
    if (cell->Side() == BattleSide::Player && cell->Object().ActiveInTree() &&
        RectOf(cell->Object()).ContainsScreenPoint(pointer.position))
      return cell.Get();
  return nullptr;
}

MapFormationUnitItem* MapFormationEditor::UnitOn(const MapFormationCell& cell) const {
  // If cards share a cell, the one added first is found.
  for (const Ref<MapFormationUnitItem>& unit : units_)
    if (unit->AssignedCell() == &cell) return unit.Get();
  return nullptr;
}

void MapFormationEditor::Highlight(MapFormationCell* cell) {
  if (lit_ == cell) return;
  if (lit_) lit_->RefreshVisual(false);
  lit_ = cell;
  if (cell) cell->RefreshVisual(true);
}

// Moves a card to the cell under the pointer, swapping with a card already there. False means that
// no card was assigned to another cell. Moves within the grid or within the bench leave the party
// alone.
bool MapFormationEditor::EndFormationDrag(MapFormationUnitItem& unit, const PointerEvent& pointer) {
  MapFormationCell* target = CellUnder(pointer);
  if (!unit.IsDraggable() || !target) return false;
  // Both the old cell and the other card are looked up before any reassignment; afterwards UnitOn
  // could find the dragged card itself.
  MapFormationCell& from = *unit.AssignedCell();
  MapFormationUnitItem* other = UnitOn(*target);
  if (other == &unit) {
    unit.SnapBackToAssignedCell();
    return true;
  }

  if (from.OnBench() && !target->OnBench()) {
    if (!MayFightInEndlessRun(unit.Character())) {
      NotificationPanel::Push(ExhaustedText);
      return false;
    }
    // The party changes before the cards do, so a refusal leaves the cards as they were. Dropping
    // B from the bench on A at {1, 3} swaps them in the party, then B gets {1, 3} and A gets B's
    // slot.
    if (!ChangeParty(other, &unit)) return false;
  }
  if (!from.OnBench() && target->OnBench() && !ChangeParty(&unit, other)) return false;

  unit.SetAssignedCell(*target);
  if (other) other->SetAssignedCell(from);
  // Saved after both cards have moved, since Layout reads their cells, and before Changed, so
  // listeners find the new formation stored.
  SaveFormation();
  Changed.Raise();
  return true;
}
