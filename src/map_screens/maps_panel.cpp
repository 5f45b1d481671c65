/*
 * Builds a picture map with one button per MapButtonEntry and keeps the buttons locked or open
 * according to game progress. OnBuild creates the fields once; BindButtons later updates their
 * names, colours and locks on opening and when tutorial mode changes. A tap on an open field hands
 * a MapDescPanelContext to MapDescPanel, which this panel also closes whenever it opens or closes
 * itself. Tutorial mode runs through the same path, but swaps in the tutorial's texts and leaves
 * one field usable.
 */
#include "map_screens/maps_panel.h"

#include <algorithm>

#include "basics/game_progress.h"
#include "engine/core/text.h"
#include "kit/kit.h"
#include "kit/notification_panel.h"
#include "kit/sound/ui_audio.h"
#include "kit/ui_manager.h"
#include "map_screens/map_desc_panel.h"

void MapsPanel::OnBuild() {
  // Fills displays that are longer than the picture.
  kit::AddColor(Object(), "Night", RectTransform::Fill(), Color::Hex(0x14171a)).look.catchesHits = true;
  SceneObject& land = AddRect(Object(), "Land", RectTransform::Centered(1080, 1920));
  kit::AddPicture(land, "Ground", RectTransform::Centered(1200, 2400), "scenes/scene-land");
  // The order of the definitions matters: the first one added becomes the tutorial's destination.
  for (const MapButtonEntry* entry : Definitions::All<MapButtonEntry>()) AddDestination(land, *entry);
  closeButton_ = kit::AddCloseButton(Object(), RectTransform::Anchored({1, 1}, {1, 1}, {-40, -124}, {92, 92}),
                                     [this] { Close(); });
  backButton_ = kit::AddButton(Object(), "BackButton", RectTransform::AtBottom(36, 1772, 260, 112),
                               {.text = "返回", .size = 42, .frame = kit::Frame::ButtonSteel, .scale = 1.5f},
                               [this] { Close(); });
}

void MapsPanel::AddDestination(SceneObject& land, const MapButtonEntry& entry) {
  SceneObject& field =
      AddRect(land, "Map_" + entry.mapId, RectTransform::At(entry.place.x, entry.place.y, 256, 250));
  field.Add<Image>(Image::Options{.color = Color::Clear});
  kit::AddPicture(field, "Picture", RectTransform::At(0, 0, 256, 208), entry.picture);
  SceneObject& plate =
      kit::AddFrame(field, "Plate", RectTransform::At(40, 190, 176, 60), kit::Frame::PlateRust).Object();
  kit::AddPicture(plate, "Lock", RectTransform::At(24, 13, 34, 34), "signs/sign-locked").look.color.a = 0.7f;
  kit::AddLabel(plate, "Text", RectTransform::Fill(), "", {.shadow = true});

  // The click handler captures this small struct by value. A reference into destinations_ would
  // dangle once the vector grows and moves its elements.
  const Destination destination{&entry, field.Add<Button>()};
  destination.button->OnClick.Always([this, destination] {
    UIAudio::PlayClick();
    OpenDescription(destination);
  });
  // The message explains a destination locked by progress. In tutorial mode the others are locked
  // for a different reason, so it is held back there.
  destination.button->OnRefusedClick.Always([this] {
    if (!tutorialOnlyMapMode_) NotificationPanel::PushRefusal("击败地下城首领并成功撤离后开放。");
  });
  destinations_.push_back(destination);
}

// Sizes the plate to the name, plus a lock icon for a locked destination.
void MapsPanel::ShowDestination(const Destination& destination, const std::string& name, bool open) {
  const SceneObject& field = destination.button->Object();
  destination.button->SetInteractable(open);
  field.FindChild("Picture")->Get<Image>().SetColor(open ? Color::White : Color::Hex(0x6b6b6b));
  SceneObject& plate = *field.FindChild("Plate");
  kit::SetFrame(plate.Get<Image>(), open ? kit::Frame::PlateRust : kit::Frame::Plate);
  plate.FindChild("Lock")->SetActive(!open);

  auto& text = plate.FindChild("Text")->Get<Label>();
  text.SetText(name);
  text.SetColor(open ? kit::colors::Text : kit::colors::Quiet);
  // The lock icon adds 40 to the plate and the same inset to the label. A name 150 wide gives 206
  // when open and 246 when locked; a name 100 wide would give 156, so the minimum of 176 applies,
  // or 216 with the lock.
  const float lockWidth = open ? 0 : 40;
  RectOf(text.Object()).SetPlace(RectTransform::Fill(lockWidth));
  RectOf(plate).SetSize({std::max(text.PreferredSize().x + 56, 176.0f) + lockWidth, 60});
}

void MapsPanel::OnOpen(const std::any& context) {
  SlideAnimatedPanel::OnOpen(context);
  // A description left over from before would refer to a choice made on an earlier visit.
  UIManager::Require().Close<MapDescPanel>();
  BindButtons();
}

void MapsPanel::OnClose() {
  SlideAnimatedPanel::OnClose();
  UIManager::Require().Close<MapDescPanel>();
}

// Can be repeated at will, since it sets the state of both open and locked fields. It needs
// OnBuild to have run, because it uses the two closing buttons even when there are no
// destinations.
void MapsPanel::BindButtons() {
  for (const Destination& destination : destinations_) {
    // Compares addresses, not ids, so the loop variable must stay a reference; a copy would never
    // match the first element. Calling front() is fine here because the loop body runs only when
    // the vector has elements.
    const bool isTutorialEntry = tutorialOnlyMapMode_ && &destination == &destinations_.front();
    ShowDestination(destination, isTutorialEntry ? tutorialMapName_ : destination.entry->mapName,
                    tutorialOnlyMapMode_
                        ? isTutorialEntry
                        : IGameProgress::IsPhaseOpen(destination.entry->RequiredGamePhase()));
  }
  closeButton_->SetInteractable(!tutorialOnlyMapMode_);
  backButton_->SetInteractable(!tutorialOnlyMapMode_);
}

void MapsPanel::OpenDescription(const Destination& destination) {
  const MapButtonEntry& entry = *destination.entry;
  MapDescPanelContext context{.mapId = entry.mapId,
                              .mapName = entry.mapName,
                              .description = entry.description,
                              .recommendedLevel = entry.recommendedLevel,
                              .requiredGamePhase = entry.RequiredGamePhase(),
                              .drops = entry.drops,
                              .difficulties = entry.difficulties,
                              .defaultDifficultyIndex = entry.defaultDifficultyIndex,
                              .sourceButtonRect = RectOf(destination.button->Object())};
  if (tutorialOnlyMapMode_) {
    // Without a map id there is nothing to describe, so the tap opens no panel.
    if (IsBlank(tutorialMapId_)) return;
    // Replaces the whole context, so drops, required phase and default difficulty fall back to
    // their defaults instead of leaking in from the entry. The button's rect is read from the old
    // context before the assignment overwrites it.
    context = {.mapId = tutorialMapId_,
               .mapName = tutorialMapName_,
               .description = tutorialMapDescription_,
               .recommendedLevel = tutorialRecommendedLevel_,
               .difficulties = {{.difficultyName = "教程"}},
               .sourceButtonRect = context.sourceButtonRect};
  }
  UIManager::Require().Open<MapDescPanel>(context);
}

void MapsPanel::SetTutorialOnlyMapMode(bool enabled, const std::string& mapId, const std::string& mapName,
                                       const std::string& description, const std::string& recommendedLevel) {
  const auto assignUnlessBlank = [](std::string& text, const std::string& given) {
    if (!IsBlank(given)) text = given;
  };
  // An open description would go on offering the tutorial's map.
  if (tutorialOnlyMapMode_ && !enabled) UIManager::Require().Close<MapDescPanel>();
  // Must come before BindButtons, which reads the mode to decide what is locked and which name the
  // first field shows.
  tutorialOnlyMapMode_ = enabled;
  assignUnlessBlank(tutorialMapId_, mapId);
  assignUnlessBlank(tutorialMapName_, mapName);
  assignUnlessBlank(tutorialMapDescription_, description);
  assignUnlessBlank(tutorialRecommendedLevel_, recommendedLevel);
  // A closed panel catches up in OnOpen. The check for destinations also keeps this from touching
  // buttons before OnBuild has created them.
  if (IsOpen() && !destinations_.empty()) BindButtons();
}

// Null until OnBuild has added a destination. The rect belongs to the button, so the caller must
// not keep it longer than the panel's objects.
RectTransform* MapsPanel::GetTutorialEntryButtonRect() const {
  return destinations_.empty() ? nullptr : &RectOf(destinations_.front().button->Object());
}
