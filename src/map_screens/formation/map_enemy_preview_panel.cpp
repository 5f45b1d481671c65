/*
 * Lets the player inspect an encounter and arrange the party before fighting. OnOpen resolves the
 * context and the map, then builds the enemy cards here and hands the formation to
 * MapFormationEditor, whose Changed event refreshes the buttons. Challenge and escape save the
 * formation and call back into the context; they don't close the panel themselves. OnClose saves
 * once more, unblocks the map's nodes and empties both halves.
 */
#include "map_screens/formation/map_enemy_preview_panel.h"

#include "characters/enemy_database.h"
#include "engine/core/scene.h"
#include "engine/core/text.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll.h"
#include "kit/kit.h"
#include "kit/messages_above_title.h"
#include "kit/notification_panel.h"
#include "kit/ui_manager.h"
#include "map_screens/map_countdown_panel.h"

namespace {

constexpr float EnemyCardGap = 10;

// The countdown stays visible, so the list moves down between it and the grid.
kit::Place EnemyListPlace() {
  // Even the lower place fits on a panel 1920 high: 128 + 394 = 522, and the grid's top row begins
  // at 531.
  const bool belowCountdown = Scene::Current()->Root().FindInChildren<MapCountdownPanel>() != nullptr;
  return RectTransform::At(20, belowCountdown ? 128 : 56, 1040, 394);
}

}  // namespace

MapEnemyPreviewPanel* MapEnemyPreviewPanel::ActivePanel() { return FindPanel<MapEnemyPreviewPanel>(); }

void MapEnemyPreviewPanel::OnBuild() {
  SceneObject& panel = Object();
  panel.Add<MessagesAboveTitle>(MessagesAboveTitle::Title::AtUpperEnd);
  kit::AddBackground(panel, "scenes/scene-battle");
  kit::AddColor(panel, "Veil", RectTransform::Fill(), kit::colors::Shadow.WithAlpha(0.45f));
  editor_ = AddRect(panel, "Formation", RectTransform::Fill()).Add<MapFormationEditor>();

  SceneObject& frame = kit::AddFrame(panel, "Enemies", EnemyListPlace(), kit::Frame::Panel).Object();
  cardList_ = AddScrollView(frame, "Cards", RectTransform::At(8, 17, 1024, MapEnemyCardItem::Size.y),
                            {.horizontal = true, .vertical = false});
  cardList_->Content().Add<StackLayout>({.vertical = false, .spacing = EnemyCardGap});

  // Both ways out share this place, so a context that sets showEscapeButton must clear
  // showCloseButton, which is true by default.
  const auto leave = RectTransform::AtBottom(40, 1700, 280, 144);
  closeButton_ = kit::AddButton(
      panel, "CloseButton", leave,
      {.frame = kit::Frame::ButtonSteel, .scale = 1.5f, .sign = "signs/sign-close", .signSize = 88},
      [this] { Close(); });
  escapeButton_ =
      kit::AddButton(panel, "EscapeButton", leave,
                     {.text = "逃跑", .size = 52, .frame = kit::Frame::ButtonSteel, .scale = 1.5f},
                     [this] { OnClickEscape(); });
  challengeButton_ = kit::AddButton(
      panel, "ChallengeButton", RectTransform::AtBottom(344, 1700, 696, 144),
      {.text = "战斗", .size = 64, .scale = 1.5f, .sign = "signs/sign-battle", .signSize = 108},
      [this] { OnClickChallenge(); });
  challengeButton_->OnRefusedClick.Always([this] {
    // If everyone can fight, the button is disabled only because there are no enemies, and the
    // messages about exhausted members would be wrong.
    if (editor_->CanEveryoneFight()) return;
    NotificationPanel::PushRefusal(editor_->HasSubstitute() ? MapFormationEditor::ExhaustedText
                                                            : "没人可换了，把显示0的队员拖下场也能开打");
  });
}

void MapEnemyPreviewPanel::OnOpen(const std::any& context) {
  SlideAnimatedPanel::OnOpen(context);
  // The countdown may have appeared or gone since OnBuild, so the list's frame is placed again at
  // each opening.
  RectOf(*cardList_->Object().Parent()).SetPlace(EnemyListPlace());
  Listen(editor_->Changed, [this] { RefreshButtons(); });
  // The map found earlier outlives the reset, while old callbacks, texts and flags don't leak into
  // this opening. The map comes from the new context first, then from the previous one, then from
  // a search of the scene.
  const Ref<MapController> known = context_.mapController;
  context_ = {};
  if (const auto* given = ContextAs<MapEnemyPreviewContext, std::string>(context)) context_ = *given;
  // A bare string is accepted as the encounter's id. The panel then has no callbacks, so escape
  // stays disabled and challenge only saves the formation.
  if (const auto* encounterId = std::any_cast<std::string>(&context)) context_.encounterId = *encounterId;
  if (!context_.mapController) context_.mapController = known;
  if (!context_.mapController) context_.mapController = Scene::Current()->FindAny<MapController>();

  if (MapController* map = context_.mapController.Get()) {
    map->SetNodeInputBlocked(true);
    const EncounterPtr encounter = map->TryGetEncounter(context_.encounterId);
    // An unknown encounter gives null: the list is emptied and the editor places just the player's
    // side.
    RebuildEnemyCards(encounter.get());
    editor_->Build(*map, encounter.get());
  }
  // enemyCount_ and context_ have changed even if nobody drags a card.
  RefreshButtons();
}

void MapEnemyPreviewPanel::OnClose() {
  SlideAnimatedPanel::OnClose();
  // Must come before Clear, as the layout is read from the cards; afterwards an empty formation
  // would be saved.
  editor_->SaveFormation();
  if (context_.mapController) context_.mapController->SetNodeInputBlocked(false);
  RebuildEnemyCards(nullptr);
  editor_->Clear();
}

void MapEnemyPreviewPanel::RebuildEnemyCards(const MapNodeEncounterRuntime* encounter) {
  SceneObject& list = cardList_->Content();
  list.DestroyChildren();
  enemyCount_ = 0;
  if (!encounter) return;
  for (const MapEncounterEnemyRuntime& enemy : encounter->enemies) {
    // Beaten enemies get no card and don't count, so an encounter with all of them beaten disables
    // both fighting and escaping.
    if (enemy.defeatedInEndlessBattle) continue;
    AddRect(list, "EnemyCard", {.size = MapEnemyCardItem::Size})
        .Add<MapEnemyCardItem>()
        .Bind(enemy, EnemyDatabase::Require().GetById(enemy.characterId));
    ++enemyCount_;
  }
  // Centre the cards when they don't fill the list.
  const float width = float(enemyCount_) * (MapEnemyCardItem::Size.x + EnemyCardGap) - EnemyCardGap;
  // Three cards take 3 * 202 - 10 = 596 of 1024, which leaves 428 and a left padding of 214. Six
  // take 1202; the negative rest becomes 0 and the list scrolls.
  const float spare = RectOf(cardList_->Object()).Size().x - width;
  list.Get<StackLayout>().options.padding.left = std::max(spare / 2, 0.0f);
  cardList_->JumpToTop();
}

void MapEnemyPreviewPanel::RefreshButtons() {
  const bool hasEnemies = enemyCount_ > 0;
  challengeButton_->SetInteractable(hasEnemies && editor_->CanEveryoneFight());
  // Escape needs a callback but, unlike the challenge, no party that can fight.
  escapeButton_->SetInteractable(hasEnemies && context_.onEscapeRequested);
  escapeButton_->Object().SetActive(context_.showEscapeButton);
  closeButton_->Object().SetActive(context_.showCloseButton);
  const auto label = [](Button& button, const std::string& text, const char* otherwise) {
    kit::SetButtonText(button, IsBlank(text) ? otherwise : text);
  };
  label(*challengeButton_, context_.challengeButtonText, "战斗");
  label(*escapeButton_, context_.escapeButtonText, "逃跑");
}

// Copies the callback and the id: the callback may close or reopen the panel.
void MapEnemyPreviewPanel::OnClickChallenge() {
  editor_->SaveFormation();
  const auto callback = context_.onChallengeRequested;
  if (callback) callback(std::string(context_.encounterId), editor_->Layout());
}

// Saves the formation first, because a failed escape starts the battle.
void MapEnemyPreviewPanel::OnClickEscape() {
  editor_->SaveFormation();
  const auto callback = context_.onEscapeRequested;
  if (callback) callback(std::string(context_.encounterId));
}

RectTransform* MapEnemyPreviewPanel::GetChallengeButtonRect() const {
  return kit::ShownRectOrNull(challengeButton_);
}
