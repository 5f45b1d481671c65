/*
 * Draws one character as a card and turns taps and drags into calls on the TeamPanel that owns it.
 * SetData and the late update both end in RefreshCard, which stores the drawn values in shown_, so
 * a frame without changes costs one comparison. For a drag the card moves from its slot to the
 * canvas and back. While home_ is set the card counts as lifted, and Lift and PutBack both depend
 * on that.
 */
#include "screens/team/hero_card.h"

#include <fmt/format.h>

#include "basics/character_names.h"
#include "engine/core/text.h"
#include "engine/ui/canvas.h"
#include "screens/team/team_panel.h"

namespace {

constexpr Color HighlightTint = {0.75f, 1, 0.75f, 1};

}  // namespace

void HeroCard::OnCreate() {
  frame_ = Object().Add<Image>(kit::FrameLook(kit::Frame::Card));
  Image& portrait = kit::AddPortrait(Object(), "Portrait", RectTransform::At(10, 10, 223, 256), {});
  RectOf(portrait.Object()).SetPlace(RectTransform::At(0, 28, 223, 223));
  portrait_ = portrait;

  const auto label = [this](const char* name, const RectTransform::Options& place, float size, Color color,
                            TextAlign align, bool bold) -> Label& {
    return kit::AddLabel(Object(), name, place, "",
                         {.size = size, .color = color, .align = align, .bold = bold});
  };
  name_ = label("Name", RectTransform::At(18, 276, 130, 48), 36, kit::colors::Text, TextAlign::Left, true);
  level_ = label("Level", RectTransform::At(130, 278, 95, 44), 28, kit::colors::Gold, TextAlign::Right, true);
  class_ =
      label("Class", RectTransform::At(18, 326, 110, 40), 28, kit::colors::Quiet, TextAlign::Left, false);
  state_ =
      label("State", RectTransform::At(130, 326, 95, 40), 28, kit::colors::Good, TextAlign::Right, false);

  healthBar_ = kit::AddBar(Object(), "Health", RectTransform::At(14, 386, 215, 58), Color::White);
  healthBar_.fill->SetPicture("ui/bar-health");
  health_ = kit::AddLabel(healthBar_.fill->Object(), "Text", RectTransform::Fill(), "",
                          {.size = 28, .color = Color::White, .shadow = true});
}

void HeroCard::SetData(CharacterPtr character) {
  character_ = std::move(character);
  RefreshCard();
}

void HeroCard::SetPreviewHighlighted(bool on) { frame_->SetColor(on ? HighlightTint : Color::White); }

HeroCard::Shown HeroCard::Now() const {
  // Without a character this equals a default Shown, so an empty card finds no difference and
  // isn't redrawn.
  if (!character_) return {};
  const CharacterStats& stats = character_->Stats();
  return {character_->CharacterId(), stats.currentHealth, stats.maxHealth.GetValue(), character_->Level(),
          character_->RecoveryState()};
}

bool HeroCard::Shown::SameAs(const Shown& other) const {
  // Health values are floats and match within a tolerance; id, level and state must be equal.
  return characterId == other.characterId && level == other.level && state == other.state &&
         Approximately(health, other.health) && Approximately(maxHealth, other.maxHealth);
}

void HeroCard::OnLateUpdate() {
  // A change during a drag isn't lost: shown_ stays old, so the first late update after the drag
  // redraws the card.
  if (!isDragging_ && !shown_.SameAs(Now())) RefreshCard();
}

void HeroCard::RefreshCard() {
  if (!character_) return;
  // Taken first, because the texts and the bar below read from shown_.
  shown_ = Now();
  const CharacterStatTemplateSO& person = character_->Template();
  // The template's name wins; the character's own name is used only when that is empty.
  name_->SetText(person.characterName.empty() ? character_->CharacterName() : person.characterName);
  portrait_->SetPicture(person.characterPortrait);
  level_->SetText("Lv." + std::to_string(shown_.level));
  class_->SetText(ClassDisplayName(person.classId));
  state_->SetText(RecoveryStateDisplayName(shown_.state));
  state_->SetColor(shown_.state == CharacterRecoveryState::Normal ? kit::colors::Good : kit::colors::Bad);
  health_->SetText(fmt::format("{}/{}", RoundToInt(shown_.health), RoundToInt(shown_.maxHealth)));
  // A maximum of 0 gives an empty bar instead of a division by zero; 50 of 200 gives 0.25.
  healthBar_.Set(shown_.maxHealth > 0 ? shown_.health / shown_.maxHealth : 0);
}

// Dragging.

void HeroCard::Lift() {
  const Canvas* canvas = Canvas::Of(Object());
  // A second Lift would record the canvas as the home, so a lifted card is left alone.
  if (!canvas || home_) return;
  home_ = Object().Parent();
  homeIndex_ = Object().SiblingIndex();
  Object().SetParent(canvas->Object(), SceneObject::Keep::World);
  Object().SetAsLastSibling();
  Object().FindOrAdd<CanvasGroup>().options.blocksHits = false;
}

void HeroCard::PutBack() {
  // Does nothing unless the card is lifted, so callers needn't check first.
  if (!home_) return;
  Object().SetParent(*home_);
  Object().SetSiblingIndex(homeIndex_);
  RectOf(Object()).SetPosition({});
  Object().Get<CanvasGroup>().options.blocksHits = true;
  home_ = {};
}

void HeroCard::AbandonDrag() {
  isDragging_ = false;
  PutBack();
}

void HeroCard::OnBeginDrag(const PointerEvent&) {
  isDragging_ = true;
  Lift();
}

void HeroCard::OnDrag(const PointerEvent& event) {
  if (!isDragging_) return;
  Object().SetWorldPosition(Object().WorldPosition() + event.delta);
  panel_.OnHeroCardDragging(*this, event);
}

void HeroCard::OnEndDrag(const PointerEvent& event) {
  if (!isDragging_) return;
  // The card goes back before the panel is told, because OnHeroCardDragEnd reads the card's parent
  // as the slot where the drag began.
  AbandonDrag();
  panel_.OnHeroCardDragEnd(*this, event);
}

void HeroCard::OnPointerClick(const PointerEvent&) {
  if (!isDragging_) panel_.OnHeroCardClicked(*this);
}
