/*
 * Shows the active party and the reserve as hero cards and turns a dropped card into a change in
 * PlayerManager. Cards report drags here; FindPlace resolves the pointer to an area, slot and
 * card, MoveCharacter changes the data, and RefreshHeroCards lays the cards out again. With
 * useFixedSlots, slotOf_ remembers where each character stands; without it, a grid follows the
 * list order. Refreshes wait while a card is carried, dropped or in flight, so those states must
 * be cleared before a refresh can work.
 */
#include "screens/team/team_panel.h"

#include <fmt/format.h>

#include <algorithm>

#include "basics/tutorial_guide.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "engine/ui/canvas.h"
#include "engine/ui/layout.h"
#include "kit/kit.h"
#include "kit/messages_above_title.h"
#include "kit/sound/ui_audio.h"
#include "kit/ui_manager.h"
#include "screens/team/hero_card.h"

namespace {

constexpr int SlotColumns = 4;
// Distance from one slot corner to the next. With cards of 243 by 476 it leaves gaps of 12 and 14.
constexpr Vec2 SlotStep{255, 490};

std::string NameOf(const CharacterPtr& character) {
  if (!character) return "null-card";
  return IsBlank(character->CharacterName()) ? character->CharacterId() : character->CharacterName();
}

const char* TrueOrFalse(bool value) { return value ? "True" : "False"; }

void OpenByType(const Ref<UIPanel>& panel, const std::any& context) {
  // A panel that isn't set is skipped; otherwise its type is opened, not this instance directly.
  if (panel) UIManager::Require().Open(panel->Type(), context, true);
}

}  // namespace

void TeamPanel::OnBuild() {
  Object().Add<MessagesAboveTitle>();
  SceneObject& content = kit::AddWallContent(Object());
  kit::AddLabel(content, "PartyTitle", RectTransform::At(36, 46, 600, 76), "出战阵容",
                {.size = 42, .align = TextAlign::Left, .shadow = true});
  kit::AddLabel(content, "ReserveTitle", RectTransform::At(36, 652, 600, 66), "后备队伍",
                {.size = 36, .color = kit::colors::Quiet, .align = TextAlign::Left, .shadow = true});
  party_ = BuildArea(
      kit::AddFrame(content, "Party", RectTransform::At(20, 140, 1040, 508), kit::Frame::Panel).Object(),
      "PartySlot_", PlayerManager::MaxActivePartySize);
  // Eight slots make two rows, and the frame fits them exactly: 16 + 490 + 476 + 16 = 998 high,
  // and 16 + 3 * 255 + 243 + 16 = 1040 wide. Another slot count needs another frame height.
  reserve_ = BuildArea(
      kit::AddFrame(content, "Reserve", RectTransform::At(20, 720, 1040, 998), kit::Frame::Inset).Object(),
      "ReserveSlot_", 8);
  closeButton_ = kit::AddScreenCloseButton(content, [this] { Close(); });
  recruitButton_ =
      kit::AddButton(content, "RecruitButton", RectTransform::At(20, 1742, 1040, 124),
                     {.text = "招募", .size = 52, .scale = 1.5f}, [this] { OpenByType(recruitPanel, {}); });
}

TeamPanel::Area TeamPanel::BuildArea(SceneObject& frame, const char* slotName, int slotCount) const {
  Area area{frame, {}};
  // Without fixed slots a grid places the cards and area.slots stays empty; the loop below then
  // doesn't run.
  if (!useFixedSlots)
    frame.Add<GridLayout>(GridLayout::Options{.padding = {16, 16, 16, 16},
                                              .cell = HeroCard::Size,
                                              .spacing = SlotStep - HeroCard::Size,
                                              .columns = SlotColumns});
  for (int i = 0; i < slotCount && useFixedSlots; ++i) {
    // Slot 5 counted from 0 is column 1, row 1, so its corner is at 16 + 255 = 271 and 16 + 490 =
    // 506.
    const Vec2 corner = Vec2{16, 16} + SlotStep * Vec2{float(i % SlotColumns), float(i / SlotColumns)};
    SceneObject& slot =
        kit::AddFrame(frame, slotName + std::to_string(i + 1),
                      RectTransform::At(corner.x, corner.y, HeroCard::Size.x, HeroCard::Size.y),
                      kit::Frame::Slot)
            .Object();
    kit::AddPicture(slot, "Shape", RectTransform::At(11, 110, 221, 221), "ui/slot-hero");
    area.slots.push_back(&slot);
  }
  return area;
}

void TeamPanel::OnOpen(const std::any& context) {
  SlideAnimatedPanel::OnOpen(context);
  Listen(PlayerManager::Require().OnOwnedCharactersChanged, [this] { HandleOwnedCharactersChanged(); });
  RefreshHeroCards();
  ApplyTutorialState();
}

void TeamPanel::OnClose() {
  // A drag or flight may be under way at closing. Both are ended here so that no card is left on
  // the canvas outside the panel.
  if (carried_) carried_->AbandonDrag();
  carried_ = {};
  flight_.Stop();
  StopListening();
  SlideAnimatedPanel::OnClose();
}

// The cards.

void TeamPanel::HandleOwnedCharactersChanged() {
  LogSwap(flight_.Running() ? "OwnedCharactersChanged suppressed during swap animation."
                            : "OwnedCharactersChanged triggers immediate refresh.");
  // A load replaces every character. The layout may wait for a swap to end; a tap on a card can't.
  for (const CharacterPtr& character : PlayerManager::Require().PlayerCharacterList())
    if (HeroCard* card = CardOf(character->CharacterId())) card->SetData(character);
  RefreshHeroCards();
}

void TeamPanel::RefreshHeroCards() {
  // Deferred during a drag or swap animation; both refresh when they end.
  if (isDropping_ || carried_ || flight_.Running()) return;
  PlayerManager& players = PlayerManager::Require();
  Highlight(nullptr);
  // Existing cards by character id, shared by both areas, so a card that changes between party and
  // reserve is moved instead of made anew.
  std::map<std::string, Ref<HeroCard>> cards;
  for (HeroCard* card : Object().FindAllInChildren<HeroCard>(SceneObject::Which::All))
    cards[card->Character()->CharacterId()] = card;
  ShowCharacters(party_, players.GetActivePartyCharacters(players.ActivePartySize()), cards);
  ShowCharacters(reserve_, players.GetReserveCharacters(), cards);
  // What is left belongs to characters that are in neither list or got no slot.
  for (const auto& [id, unused] : cards) unused->Object().Destroy();
}

// Removes the cards that it reuses from `cards`.
void TeamPanel::ShowCharacters(Area& area, const CharacterList& people,
                               std::map<std::string, Ref<HeroCard>>& cards) {
  const std::vector<SceneObject*> slots = AssignSlots(area, people);
  for (size_t i = 0; i < people.size(); ++i) {
    SceneObject* parent = useFixedSlots ? slots[i] : area.root.Get();
    // Tested before the card is taken out of the map, so a character without a slot loses its old
    // card in RefreshHeroCards.
    if (!parent) continue;
    const std::string& id = people[i]->CharacterId();
    const auto known = cards.extract(id);
    const RectTransform::Options center = RectTransform::Centered(HeroCard::Size.x, HeroCard::Size.y);
    HeroCard& card =
        known ? *known.mapped() : AddRect(*parent, "HeroCard_" + id, center).Add<HeroCard>(*this);
    if (card.Object().Parent() != parent) card.Object().SetParent(*parent);
    if (useFixedSlots)
      RectOf(card.Object()).SetPlace(center);
    else
      card.Object().SetSiblingIndex(int(i));
    card.SetData(people[i]);
  }
}

// Characters keep their slot in this area; the rest take free slots in order. Null when no slot is left.
std::vector<SceneObject*> TeamPanel::AssignSlots(const Area& area, const CharacterList& people) {
  std::vector<SceneObject*> free = area.slots, assigned;
  // All kept slots are settled before any free one is given out; in a single pass a newcomer could
  // take the slot of someone later in the list. With A in slot 1, C in slot 3 and B new, B gets
  // slot 2. A slot remembered from the other area isn't among the free ones, so it counts as none.
  for (const CharacterPtr& person : people) {
    const auto known = slotOf_.find(person->CharacterId());
    const auto slot = known == slotOf_.end() ? free.end() : std::ranges::find(free, known->second);
    assigned.push_back(slot == free.end() ? nullptr : *slot);
    if (slot != free.end()) free.erase(slot);
  }
  for (size_t i = 0; i < people.size(); ++i) {
    if (assigned[i] || free.empty()) continue;
    // Recorded at once, so the next refresh keeps the character here.
    assigned[i] = slotOf_[people[i]->CharacterId()] = free.front();
    free.erase(free.begin());
  }
  return assigned;
}

HeroCard* TeamPanel::CardOf(std::string_view characterId) const {
  for (HeroCard* card : Object().FindAllInChildren<HeroCard>(SceneObject::Which::All))
    if (card->Character()->CharacterId() == characterId) return card;
  return nullptr;
}

void TeamPanel::OnHeroCardClicked(const HeroCard& card) {
  OpenByType(characterAttributePanel, card.Character());
}

// Dragging.

bool TeamPanel::FindPlace(const HeroCard& dragged, Vec2 pointer, Place& place) const {
  const auto under = [&](const SceneObject& object) { return RectOf(object).ContainsScreenPoint(pointer); };
  place.inParty = under(*party_.root);
  // False means outside both areas. True can still come with neither slot nor card, for a drop in
  // a gap.
  if (!place.inParty && !under(*reserve_.root)) return false;
  const Area& area = place.inParty ? party_ : reserve_;
  for (SceneObject* slot : area.slots)
    if (under(*slot)) place.slot = slot;
  if (useFixedSlots && !place.slot) return true;
  // With fixed slots only the slot under the pointer is searched, otherwise the whole area. The
  // dragged card is left out, or it would be found as its own target.
  for (HeroCard* card : (useFixedSlots ? *place.slot : *area.root).FindAllInChildren<HeroCard>())
    if (card != &dragged && !place.card && under(card->Object())) place.card = card;
  return true;
}

void TeamPanel::OnHeroCardDragging(HeroCard& card, const PointerEvent& event) {
  // From here until the drag ends, RefreshHeroCards returns early.
  carried_ = card;
  Place place;
  Highlight(FindPlace(card, event.position, place) ? place.card : nullptr);
}

void TeamPanel::Highlight(HeroCard* card) {
  if (highlighted_ == card) return;
  if (highlighted_) highlighted_->SetPreviewHighlighted(false);
  highlighted_ = card;
  if (card) card->SetPreviewHighlighted(true);
}

void TeamPanel::OnHeroCardDragEnd(HeroCard& card, const PointerEvent& event) {
  // The carried card and the flight are cleared first, since either would block the refresh that
  // catches up on changes held back during the drag.
  carried_ = {};
  flight_.Stop();
  RefreshHeroCards();
  const CharacterPtr dragged = card.Character();
  // HeroCard has already put the card back, so this is its slot and not the canvas.
  SceneObject* from = card.Object().Parent();
  Place to;
  if (event.cancelled || !FindPlace(card, event.position, to)) {
    LogSwap("DragEnd ignored: drop zone is None.");
    return UIAudio::PlayDragFail();
  }
  if (!useFixedSlots) LogDropTarget(to, event.position);
  const PlayerManager& players = PlayerManager::Require();
  const CharacterPtr other = to.card ? to.card->Character() : nullptr;
  // Read before the move, because the refresh below puts the other card in its new place and the
  // animation starts from the old one.
  const Vec2 otherPosition = to.card ? to.card->Object().WorldPosition() : Vec2{};

  // Also read before the move, which may change who is in the party.
  const bool draggedIsActive = players.IsInActiveParty(dragged),
             targetWasActive = other && players.IsInActiveParty(other);
  // Keeps change events raised by the move from laying out the cards before slotOf_ holds the new
  // places.
  isDropping_ = true;
  const bool changed = MoveCharacter(dragged, from, to);
  isDropping_ = false;
  if (!changed) {
    LogSwap(
        fmt::format("DragEnd produced no data change. dragged={} target={}", NameOf(dragged), NameOf(other)));
    return UIAudio::PlayDragFail();
  }
  LogSwap(fmt::format("DragEnd changed. dragged={} target={} draggedIsActive={} targetWasActive={}",
                      NameOf(dragged), NameOf(other), TrueOrFalse(draggedIsActive),
                      TrueOrFalse(targetWasActive)));
  UIAudio::PlayDragDrop();
  // The two characters trade slots: dragging from slot 2 onto a card in slot 5 records 5 for the
  // dragged one and 2 for the other. A null slot, from a drop in a reserve gap, makes AssignSlots
  // choose a free one.
  slotOf_[dragged->CharacterId()] = to.slot;
  if (other) slotOf_[other->CharacterId()] = from;
  RefreshHeroCards();
  // Looked up again, because the refresh may have destroyed the card found by FindPlace.
  HeroCard* displaced = other ? CardOf(other->CharacterId()) : nullptr;
  if (!displaced) return LogSwap("No swap animation branch. Refresh hero cards immediately.");
  if (draggedIsActive != targetWasActive) LogSwap("Cross-zone swap detected. Play swap animation.");
  AnimateSwap(*displaced, otherPosition, dragged);
}

void TeamPanel::LogDropTarget(const Place& to, Vec2 pointer) const {
  const char* zone = to.inParty ? "Active" : "Reserve";
  if (!to.card) return LogSwap(fmt::format("No direct card hit in zone={}. Treat as blank-area drop.", zone));
  LogSwap(fmt::format("Resolved target by direct card hit: target={} zone={} screenPoint=({}, {})",
                      NameOf(to.card->Character()), zone, FormatNumber(pointer.x, "0.#"),
                      FormatNumber(pointer.y, "0.#")));
}

void TeamPanel::LogSwap(std::string_view message) const {
  if (verboseSwapLog) Log::Write(Log::Level::Info, "TeamPanel][Swap", message);  // "[TeamPanel][Swap] …"
}

bool TeamPanel::MoveCharacter(const CharacterPtr& dragged, const SceneObject* from, const Place& to) const {
  PlayerManager& players = PlayerManager::Require();
  const bool fromParty = players.IsInActiveParty(dragged);
  // A drop outside the slots only applies to a party member, which moves to the reserve.
  if (useFixedSlots && (to.slot == from || (!to.slot && (to.inParty || !fromParty)))) return false;

  const CharacterPtr other = to.card ? to.card->Character() : nullptr;
  const int partyIndex = players.GetActivePartyIndex(dragged);
  const int lastIndex = int(players.ActivePartyCharacterIds().size()) - 1;
  // Inside the party a card under the pointer means a swap. An empty fixed slot needs no change in
  // PlayerManager, as slotOf_ alone holds the place, yet it counts as a change. In list mode the
  // member moves to the end: index 2 in a party of three.
  if (fromParty && to.inParty)
    return other ? players.TrySwapActivePartyPositions(partyIndex, players.GetActivePartyIndex(other))
                 : useFixedSlots || players.TryMoveActivePartyMember(partyIndex, lastIndex);
  if (to.inParty)
    return other ? players.TrySwapActivePartyMember(other, dragged)
                 : players.TryInsertToActiveParty(dragged, lastIndex + 1);
  if (fromParty && other) return players.TrySwapActivePartyMember(dragged, other);
  if (fromParty) {
    // Only the removal decides the result. The move to the end of the list just sets the order and
    // its outcome isn't checked.
    if (!players.TryRemoveFromActiveParty(dragged)) return false;
    if (!useFixedSlots) players.TryMoveOwnedCharacterToEnd(dragged);
    return true;
  }
  if (useFixedSlots) return true;
  return other ? players.TrySwapOwnedCharacterPositions(dragged, other)
               : players.TryMoveOwnedCharacterToEnd(dragged);
}

// The card is already in its new slot; this animates it from the old position.
void TeamPanel::AnimateSwap(HeroCard& card, Vec2 from, const CharacterPtr& dragged) {
  const std::string name = NameOf(card.Character());
  LogSwap(fmt::format("Swap animation start. swappedOut={} dragged={}", name, NameOf(dragged)));
  // Shared by the two callbacks, which run after this method has returned; it tells OnEnd whether
  // the flight finished or was cut short.
  const auto completed = std::make_shared<bool>(false);
  // In grid mode the new position exists only after a layout pass, so this must run before the
  // target is read.
  if (!useFixedSlots) RebuildLayout(*card.Object().Parent());
  // The target has to be read before the card is lifted and set back to its old position.
  const Vec2 to = card.Object().WorldPosition();
  card.Lift();
  card.Object().SetWorldPosition(from);
  flight_ = Motions::Move(card.Object(), to, std::max(swapMoveDuration, 0.01f))
                .With(Ease::OutCubic)
                .Real()
                .OnDone([completed] { *completed = true; })
                .OnEnd([this, flying = Ref(card), completed, name] {
                  LogSwap(*completed ? "Swap animation complete. swappedOut=" + name
                                     : "Swap tween interrupted. Force refresh.");
                  // Runs for a finished and an interrupted flight alike, so the card returns to
                  // its slot in both cases. The reference is tested because the card may be gone
                  // by then.
                  if (flying) flying->PutBack();
                  RefreshHeroCards();
                });
}

// The tutorial.

void TeamPanel::SetTutorialRecruitMode(bool enabled) {
  tutorialRecruitMode_ = enabled;
  ApplyTutorialState();
}

void TeamPanel::SetTutorialCharacterCardOnlyMode(bool enabled) {
  tutorialCardOnlyMode_ = enabled;
  ApplyTutorialState();
}

void TeamPanel::ApplyTutorialState() {
  // Either mode locks the close button until the step for closing this panel is reached, while
  // only the card mode locks recruiting. Both flags are kept, so modes set before OnBuild take
  // effect when the panel opens.
  const bool guided = tutorialRecruitMode_ || tutorialCardOnlyMode_;
  if (closeButton_)
    closeButton_->SetInteractable(!guided || ITutorialGuide::IsAt(TutorialStepId::CloseTeamPanel));
  if (recruitButton_) recruitButton_->SetInteractable(!tutorialCardOnlyMode_);
}

RectTransform* TeamPanel::GetRecruitButtonRect() const { return kit::RectOrNull(recruitButton_); }

RectTransform* TeamPanel::GetCloseButtonRect() const { return kit::RectOrNull(closeButton_); }

RectTransform* TeamPanel::GetHeroCardRect(std::string_view characterId) const {
  // Null when the character has no card, so callers must check.
  const HeroCard* card = CardOf(characterId);
  return card ? &RectOf(card->Object()) : nullptr;
}
