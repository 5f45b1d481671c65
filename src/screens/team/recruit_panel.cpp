/*
 * Lists the heroes that can be recruited now and shows one of them in detail above the list.
 * RefreshView filters and sorts the templates, rebuilds the rows, repairs the selection and ends
 * in RefreshDetail, which redraws the upper part from selected_. Both kinds of recruit button go
 * through Recruit, which acts on selected_, so a row selects its hero first. While the panel is
 * open, changes to owned characters, gold, buildings and the tutorial trigger the redraws.
 */
#include "screens/team/recruit_panel.h"

#include <fmt/format.h>

#include <algorithm>

#include "basics/character_names.h"
#include "basics/tutorial_guide.h"
#include "economy/building_manager.h"
#include "engine/core/app.h"
#include "engine/core/text.h"
#include "engine/draw/preload_picture.h"
#include "engine/ui/layout.h"
#include "kit/kit.h"
#include "kit/messages_above_title.h"
#include "kit/notification_panel.h"
#include "kit/sound/ui_audio.h"

namespace {

using Template = CharacterStatTemplateSO;

constexpr float PortraitSize = 540;

std::string RequiredBuilding(const Template& person) {
  const std::string& id = person.recruitRequiredBuildingId;
  const BuildingDefinitionSO* building = BuildingManager::Require().TryGetDefinition(id);
  // An id without a definition is shown as it is: a missing "inn" at level 3 reads "inn Lv.3".
  return fmt::format("{} Lv.{}", building ? building->DisplayName() : id,
                     person.recruitRequiredBuildingLevel);
}

std::string RecruitRequirementText(const Template& person) {
  if (IsBlank(person.recruitRequiredBuildingId)) return "无需建筑条件";
  const IBuildingLevels* levels = IBuildingLevels::Current();
  // Without a source of building levels the current level is shown as 0.
  return fmt::format("建筑要求: {}  当前 Lv.{}", RequiredBuilding(person),
                     levels ? levels->GetCurrentLevel(person.recruitRequiredBuildingId) : 0);
}

// Sets the recruit button's text and whether it is enabled.
void ShowOffer(Button& button, const Template* person) {
  std::string reason;
  // With no person CanRecruit isn't called, so the reason stays blank and the button shows the
  // general refusal text.
  const bool canRecruit = person && PlayerManager::Require().CanRecruit(person, reason);
  button.SetInteractable(canRecruit);
  // A reason can be much longer than the two characters of the normal caption, so it gets the
  // smaller size.
  kit::SetTextSize(kit::LabelOf(button), canRecruit ? 42 : 32);
  kit::SetButtonText(button, canRecruit ? "招募" : IsBlank(reason) ? "不可招募" : reason);
}

const char* EmptyListMessage() {
  const ITutorialGuide* guide = ITutorialGuide::Current();
  // An active recruit step is tested first and hides the message for the closing step.
  if (guide && guide->IsRecruitCharacterStepActive()) return "当前教程角色暂时不可招募。";
  if (ITutorialGuide::IsAt(TutorialStepId::CloseRecruitPanel)) return "招募已完成，请关闭面板继续教程。";
  return "当前没有可见的可招募角色。";
}

kit::LabelLook Left(float size, Color color, bool bold = true) {
  return {.size = size, .color = color, .align = TextAlign::Left, .bold = bold};
}

}  // namespace

void RecruitPanel::OnBuild() {
  Object().Add<MessagesAboveTitle>(MessagesAboveTitle::Title::AtUpperEnd);
  kit::AddBackground(Object());
  SceneObject& content = AddRect(Object(), "Content", RectTransform::Fill());
  BuildDetail(content);
  closeButton_ = kit::AddScreenCloseButton(content, [this] { Close(); });

  // The list starts at 780, which is 20 below the stage frame that ends at 140 + 620 = 760.
  ScrollView& list = AddScrollView(content, "List", RectTransform::Fill(20, 780, 20, 0));
  list.Content().Add<StackLayout>(StackLayout::Options{.padding = {.bottom = 20}, .spacing = 10});
  list_ = list;
  emptyText_ = kit::AddLabel(content, "EmptyText", RectTransform::At(140, 980, 800, 120), "",
                             {.size = 32, .color = kit::colors::Quiet, .bold = false, .wrap = true});
}

void RecruitPanel::BuildDetail(SceneObject& content) {
  using namespace kit::colors;
  name_ = kit::AddLabel(content, "Name", RectTransform::At(36, 40, 800, 88), "",
                        {.size = 64, .align = TextAlign::Left, .shadow = true});
  // This x position is only a start value; RefreshDetail moves the label to follow the name.
  class_ = kit::AddLabel(content, "Class", RectTransform::At(188, 54, 500, 76), "", Left(32, Gold, false));

  kit::AddFrame(content, "Stage", RectTransform::At(20, 140, 1040, 620), kit::Frame::Inset);
  kit::AddPicture(content, "Dusk", RectTransform::At(28, 148, 1024, 604), "scenes/scene-dusk-wide", false);
  portrait_ =
      kit::AddPicture(content, "Portrait", RectTransform::At(36, 178, PortraitSize, PortraitSize), {});

  SceneObject& plate =
      kit::AddFrame(content, "Plate", RectTransform::At(580, 166, 456, 568), kit::Frame::Card).Object();
  // One look serves two labels: it is changed after the description is made, so the order of these
  // lines decides what each label gets.
  kit::LabelLook text = Left(28, Text, false);
  text.wrap = true;
  text.vertical = TextVerticalAlign::Top;
  description_ = kit::AddLabel(plate, "Description", RectTransform::At(28, 22, 400, 240), "", text);
  kit::AddColor(plate, "Line", RectTransform::At(28, 278, 400, 3), Off);
  text.color = Quiet;
  text.vertical = TextVerticalAlign::Middle;
  requirement_ = kit::AddLabel(plate, "Requirement", RectTransform::At(28, 290, 400, 76), "", text);
  cost_ = kit::AddLabel(plate, "Cost", RectTransform::At(28, 370, 400, 44), "", Left(32, Gold));
  recruitButton_ = kit::AddButton(plate, "RecruitButton", RectTransform::At(20, 436, 416, 112),
                                  {.text = "招募", .size = 42, .scale = 1.5f}, [this] { Recruit(); });
  // A disabled button still answers a click, with the reason for the refusal.
  recruitButton_->OnRefusedClick.Always([this] { ExplainRefusal(); });
}

void RecruitPanel::OnOpen(const std::any& context) {
  SlideAnimatedPanel::OnOpen(context);
  Listen(PlayerManager::Require().OnOwnedCharactersChanged, [this] { RefreshView(); });
  Listen(ResourceService::Require().OnResourceChanged, [this](ResourceType type, int64_t, int64_t) {
    // Prices are in gold, so changes to other resources are ignored. Gold doesn't decide which
    // heroes are listed, so the rows aren't rebuilt for it.
    if (type == ResourceType::Gold) RefreshDetail();
  });
  Listen(BuildingManager::Require().OnBuildingUpgraded, [this](const std::string&, int) { RefreshView(); });
  if (ITutorialGuide* guide = ITutorialGuide::Current())
    Listen(guide->StateChanged, [this] { RefreshView(); });
  RefreshView();
}

Vec2 RecruitPanel::GetEnterStartPos(Vec2 openedPos, const RectTransform& rectangle) const {
  const float height = rectangle.Size().y;
  // Starts above the opened position by the panel's height plus 120: a height of 1920 gives an
  // offset of 2040. If the height is 0, 80% of the screen height stands in for it, so a screen
  // 1000 high gives 800 + 120 = 920.
  return {openedPos.x, openedPos.y + (height > 0 ? height : float(App::ScreenSize().y) * 0.8f) + 120};
}

Vec2 RecruitPanel::GetExitEndPos(Vec2 openedPos, const RectTransform& rectangle) const {
  // The panel leaves by the way it came, so a change to the start position changes both movements.
  return GetEnterStartPos(openedPos, rectangle);
}

std::vector<const Template*> RecruitPanel::FindVisibleTemplates() const {
  std::vector<const Template*> visible;
  const PlayerManager& players = PlayerManager::Require();
  const ITutorialGuide* guide = ITutorialGuide::Current();
  // A hero must pass all of these tests: present, recruitable, not owned yet, building level
  // reached, and allowed by the tutorial if there is one. Lack of gold doesn't hide a hero.
  for (const Template* person : players.sourcePlayerSOList)
    if (person && person->isRecruitable && !players.IsOwnedTemplate(person) &&
        players.HasReachedRecruitBuildingRequirement(*person) &&
        (!guide || guide->CanShowRecruitTemplate(*person)))
      visible.push_back(person);
  // Lower sort order comes first, then the name decides. The sort is stable, so heroes equal in
  // both keep their order from the source list.
  std::ranges::stable_sort(visible, [](const Template* a, const Template* b) {
    if (a->recruitSortOrder != b->recruitSortOrder) return a->recruitSortOrder < b->recruitSortOrder;
    return CompareOrdinal(a->DisplayName(), b->DisplayName()) < 0;
  });
  return visible;
}

void RecruitPanel::RefreshView() {
  const std::vector<const Template*> visible = FindVisibleTemplates();
  // Rows are rebuilt from nothing on each refresh, so no reference to a row or its button may be
  // kept across one.
  list_->Content().DestroyChildren();
  for (const Template* person : visible) {
    AddItem(*person);
    // Requested at the size of the detail portrait, not of the row's smaller one, as selecting the
    // hero will need it.
    PreloadPicture(person->characterPortrait, PortraitSize);
  }
  emptyText_->SetText(visible.empty() ? EmptyListMessage() : "");
  // The selection survives as long as its hero is listed. Otherwise it moves to the first row,
  // which is how the next hero comes up after a recruitment, or to null when the list is empty.
  // The pointer is only compared here, not followed.
  if (std::ranges::find(visible, selected_) == visible.end())
    selected_ = visible.empty() ? nullptr : visible.front();
  RefreshDetail();
}

void RecruitPanel::AddItem(const Template& person) {
  using namespace kit::colors;
  SceneObject& item = kit::AddFrame(list_->Content(), "RecruitPanelItem_" + person.characterID,
                                    RectTransform::At(0, 0, 1040, 208), kit::Frame::Card)
                          .Object();
  kit::AddFrame(item, "PortraitFrame", RectTransform::At(14, 14, 180, 180), kit::Frame::Inset);
  kit::AddPortrait(item, "Portrait", RectTransform::At(22, 22, 164, 164), person.characterPortrait);
  kit::AddLabel(item, "Name", RectTransform::At(220, 22, 500, 56), person.DisplayName(), Left(42, Text));
  kit::AddLabel(item, "Class", RectTransform::At(220, 82, 110, 46), ClassDisplayName(person.classId),
                Left(28, Gold, false));
  kit::AddLabel(item, "Building", RectTransform::At(336, 82, 400, 46),
                IsBlank(person.recruitRequiredBuildingId) ? "无建筑要求" : RequiredBuilding(person),
                Left(28, Quiet, false));
  kit::AddLabel(item, "Cost", RectTransform::At(220, 132, 480, 48),
                fmt::format("招募费用: {}", person.recruitCostGold), Left(32, Text, false));
  Button& recruit = kit::AddButton(item, "RecruitButton", RectTransform::At(766, 48, 246, 112),
                                   {.text = "招募", .size = 42, .scale = 1.5f}, [this, &person] {
                                     // Recruit takes its hero from selected_, so this must come
                                     // before the call.
                                     selected_ = &person;
                                     Recruit();
                                   });
  ShowOffer(recruit, &person);
}

void RecruitPanel::RefreshDetail() {
  const Picture portrait = selected_ ? selected_->characterPortrait : Picture();
  // Compared before SetPicture replaces the old picture; afterwards the two would match and the
  // animation would not play. Redraws of the same hero don't replay it.
  if (portrait != portrait_->look.picture) kit::PopIn(portrait_->Object());
  portrait_->SetPicture(portrait);
  portrait_->Object().SetActive(bool(portrait_->look.picture));
  name_->SetText(selected_ ? selected_->DisplayName() : "暂无角色");
  class_->SetText(selected_ ? ClassDisplayName(selected_->classId) : "");
  RectTransform& classPlace = RectOf(class_->Object());
  // Needs the new name already set, because its width decides the place: a name 130 wide puts the
  // class at 36 + 130 + 24 = 190.
  classPlace.SetPlace(RectTransform::At(36 + name_->PreferredSize().x + 24, 54, 500, 76));
  description_->SetText(selected_ && !IsBlank(selected_->recruitDescription) ? selected_->recruitDescription
                                                                             : "暂无招募说明。");
  cost_->SetText(selected_ ? fmt::format("招募费用: {} 金币", selected_->recruitCostGold) : "");
  requirement_->SetText(selected_ ? RecruitRequirementText(*selected_) : "");
  ShowOffer(*recruitButton_, selected_);
  // Tutorial changes also lead here, so the close button is unlocked once its step is reached.
  ApplyTutorialState();
}

void RecruitPanel::Recruit() {
  if (!selected_) return;
  std::string reason;
  CharacterPtr recruited;
  bool joinedParty = false;
  // Conditions are checked again at the click, whatever the button showed. A failure gives the
  // reason and redraws the detail; after a success the redraw is left to the listeners from
  // OnOpen.
  if (!PlayerManager::Require().TryRecruit(selected_, reason, recruited, joinedParty)) {
    NotificationPanel::PushRefusal(reason);
    RefreshDetail();
    return;
  }
  Pointer::RenewClicked();  // the next hero has moved up
  UIAudio::PlayJingle("sfx_recruit");
  NotificationPanel::Push(recruited->CharacterName() + "招募成功" +
                          (joinedParty ? "，已自动加入出战阵容。" : "，已加入后备队伍。"));
}

// The list leaves out heroes that need a higher building.
void RecruitPanel::ExplainRefusal() {
  // With a hero selected, trying again lets TryRecruit supply the current reason, which Recruit
  // then shows.
  if (selected_) return Recruit();
  if (tutorialRecruitMode_ || ITutorialGuide::IsAt(TutorialStepId::CloseRecruitPanel))
    return NotificationPanel::PushRefusal(EmptyListMessage());
  const PlayerManager& players = PlayerManager::Require();
  // Repeats the tests of FindVisibleTemplates without building level and tutorial, so it tells
  // heroes that are still locked from a roster that is fully owned. Keep the shared tests the same
  // in both.
  const bool moreToCome = std::ranges::any_of(players.sourcePlayerSOList, [&](const Template* person) {
    return person && person->isRecruitable && !players.IsOwnedTemplate(person);
  });
  NotificationPanel::PushRefusal(moreToCome ? "升级住所后，会有新的队员可以招募。" : "所有队员都已招募。");
}

// The tutorial.

void RecruitPanel::SetTutorialRecruitMode(bool enabled) {
  tutorialRecruitMode_ = enabled;
  ApplyTutorialState();
}

void RecruitPanel::ApplyTutorialState() {
  // The mode can be set before OnBuild has made the button. In that case the flag is kept and
  // takes effect with the next refresh.
  if (closeButton_)
    closeButton_->SetInteractable(!tutorialRecruitMode_ ||
                                  ITutorialGuide::IsAt(TutorialStepId::CloseRecruitPanel));
}

RectTransform* RecruitPanel::GetCloseButtonRect() const { return kit::RectOrNull(closeButton_); }

RectTransform* RecruitPanel::GetPrimaryRecruitActionRect() const { return kit::RectOrNull(recruitButton_); }
