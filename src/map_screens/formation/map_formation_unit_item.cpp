/*
 * Builds one unit's card, fills it with a party member or an enemy, and moves it between cells.
 * OnCreate makes the parts once; BindPlayer or BindEnemy then fills them through Show. A drag
 * lifts the card out of its cell onto the canvas and reports to the editor, which accepts or
 * refuses the drop. The card keeps assignedCell_ while it is dragged, so a refused one knows where
 * to return.
 */
#include "map_screens/formation/map_formation_unit_item.h"

#include "battle/battle_teams.h"
#include "characters/character_runtime.h"
#include "engine/core/text.h"
#include "engine/ui/canvas.h"
#include "kit/kit.h"
#include "kit/sound/ui_audio.h"
#include "map/map_services.h"
#include "map_screens/formation/map_formation_editor.h"

namespace {

constexpr float UnitCardSize = 160, UnitCardSizeOnBench = 156;
constexpr float InjuredLineHeight = 31;  // extra name plate height for the "重伤" line

Image& AddFill(SceneObject& card, const char* name, const RectTransform::Options& place, Color color) {
  Image& fill = kit::AddColor(card, name, place, color);
  fill.look.mode = Image::Mode::Filled;
  return fill;
}

// A maximum of zero gives an empty bar instead of a division by zero. 45 of 60 gives 0.75.
float Share(float current, float most) { return most > 0 ? Clamp01(current / most) : 0; }

}  // namespace

MapFormationUnitItem& AddMapFormationUnit(MapFormationCell& cell, const std::string& characterId) {
  auto& unit =
      AddRect(cell.Object(), "Unit_" + characterId, RectTransform::Centered(UnitCardSize, UnitCardSize))
          .Add<MapFormationUnitItem>();
  // Needed before any drag, since a refused drop dereferences the assigned cell.
  unit.SetAssignedCell(cell);
  return unit;
}

void MapFormationUnitItem::OnCreate() {
  SceneObject& card = Object();
  ground_ = card.Add<Image>(kit::FrameLook(kit::Frame::CardUnit, 1.5f));
  portrait_ = kit::AddPicture(card, "Portrait", RectTransform::At(18, 5, 124, 124), {});
  // Placed by Show, since its height depends on the injured line.
  plate_ = kit::AddColor(card, "NamePlate", {}, kit::colors::Outline.WithAlpha(0.62f));
  name_ = kit::AddLabel(plate_->Object(), "Name", RectTransform::Fill(), "",
                        {.size = 26, .outline = true, .lineSpacing = 0.82f});
  kit::AddColor(card, "Bars", RectTransform::At(7, 137, 146, 16), kit::colors::Outline);
  health_ = AddFill(card, "Health", RectTransform::At(10, 139, 140, 6), Color::Hex(0x5fc04a));
  mana_ = AddFill(card, "Mana", RectTransform::At(10, 146, 140, 4), Color::Hex(0x3f86d8));
  remaining_ = kit::AddLabel(card, "RemainingBattles", RectTransform::At(70, 4, 80, 40), "",
                             {.size = 32, .align = TextAlign::Right, .outline = true});
}

void MapFormationUnitItem::BindPlayer(MapFormationEditor& editor, const CharacterPtr& character) {
  editor_ = editor;
  character_ = character;
  // Set before Show, whose refresh of the battle count reads it and character_. It is not updated
  // later, so a change in fitness needs a new bind.
  draggable_ = BattleTeams::CanRuntimeEnterBattle(character);
  const CharacterStatTemplateSO& person = character->Template();
  Show(person.characterPortrait,
       character->CharacterName().empty() ? person.characterName : character->CharacterName(),
       Color::Hex(draggable_ ? 0x478f7a : 0x7a4040), !draggable_);
}

// On a new card character_ stays null and draggable_ false, so it hides its battle count and
// refuses drags.
void MapFormationUnitItem::BindEnemy(const MapEncounterEnemyRuntime& enemy,
                                     const CharacterStatTemplateSO* enemyTemplate) {
  Show(enemyTemplate ? enemyTemplate->characterPortrait : Picture(), enemy.characterName,
       Color::Hex(0x9e4d4d), false);
}

void MapFormationUnitItem::Show(const Picture& portrait, const std::string& name, Color ground,
                                bool isInjured) {
  portrait_->SetPicture(portrait);
  portrait_->Object().SetActive(bool(portrait));
  ground_->SetColor(ground);
  const float added = isInjured ? InjuredLineHeight : 0;
  RectOf(plate_->Object()).SetPlace(RectTransform::At(7, 105 - added, 146, 32 + added));
  name_->SetText((IsBlank(name) ? "未知" : name) + (isInjured ? "\n<color=#FF6B5B>重伤</color>" : ""));
  RefreshEndlessRemainingBattles();
  RefreshBars();
}

void MapFormationUnitItem::RefreshEndlessRemainingBattles() {
  const IEndlessFighters* fighters = IEndlessFighters::Current();
  remaining_->Object().SetActive(fighters && character_);
  if (!fighters || !character_) return;
  const int remaining = fighters->EndlessRemainingBattles(character_->CharacterId());
  // A draggable unit with no battles left shows a red 0; one that cannot be dragged shows the
  // injured text instead.
  remaining_->SetText(draggable_ ? std::to_string(remaining) : "重伤");
  remaining_->SetColor(draggable_ && remaining > 0 ? Color::White : kit::colors::Bad);
}

// Enemy cards keep full bars.
void MapFormationUnitItem::RefreshBars() {
  if (!character_) return;
  const CharacterStats& stats = character_->Stats();
  health_->SetAmount(Share(stats.currentHealth, stats.maxHealth.GetValue()));
  mana_->SetAmount(Share(stats.currentMana, stats.maxMana.GetValue()));
}

void MapFormationUnitItem::SetAssignedCell(MapFormationCell& cell) {
  assignedCell_ = cell;
  // Keeping the world position lets the move below start where the card was dropped. After a drag
  // the parent is the canvas, so this also runs when the cell is unchanged.
  if (Object().Parent() != &cell.Object()) Object().SetParent(cell.Object(), SceneObject::Keep::World);
  cell.Object().SetAsLastSibling();  // draws the moving card above the others
  // 156 / 160 = 0.975 on the bench.
  Object().SetLocalScale(cell.OnBench() ? UnitCardSizeOnBench / UnitCardSize : 1);
  moveMotion_ = Motions::MoveAnchored(RectOf(Object()), {}, 0.16f).With(Ease::OutCubic).Real();
}

// Dragging.

void MapFormationUnitItem::OnBeginDrag(const PointerEvent&) {
  // A running move would pull the card away from the pointer.
  moveMotion_.Stop();
  if (const Canvas* canvas = Canvas::Of(Object())) {
    Object().SetParent(canvas->Object(), SceneObject::Keep::World);
    Object().SetAsLastSibling();
  }
  // Lets the pointer hit what lies under the card. OnEndDrag relies on this group being there.
  Object().FindOrAdd<CanvasGroup>().options = {.alpha = 0.88f, .blocksHits = false};
}

void MapFormationUnitItem::OnDrag(const PointerEvent& event) {
  Object().SetWorldPosition(Object().WorldPosition() + event.delta);
  editor_->UpdateFormationDrag(event);
}

void MapFormationUnitItem::OnEndDrag(const PointerEvent& event) {
  Object().Get<CanvasGroup>().options = {};
  // A cancelled drag never asks the editor. After an accepted drop nothing here places the card;
  // that is left to the editor.
  if (!event.cancelled && editor_->EndFormationDrag(*this, event)) {
    UIAudio::PlayDragDrop();
  } else {
    UIAudio::PlayDragFail();
    SnapBackToAssignedCell();
  }
  editor_->ClearFormationDragPreview();
}
