/*
 * Fills and places the popup that describes a map destination, and starts the entry into it.
 * OnOpen copies the context, builds the tabs of the unlocked difficulties and selects one.
 * SelectDifficulty then sets currentMapId_, from which the rule, the drop text and the entry are
 * derived, and resizes and places the panel to fit its text. The enter button checks the party and
 * the difficulty, and a routine waits for the map's preload before handing the id to the host.
 */
#include "map_screens/map_desc_panel.h"

#include <algorithm>
#include <cmath>

#include "characters/player_manager.h"
#include "engine/core/text.h"
#include "items/exploration_bonuses.h"
#include "items/item_database.h"
#include "kit/kit.h"
#include "kit/notification_panel.h"
#include "map/map_controller.h"
#include "map/map_party.h"
#include "map/map_services.h"
#include "persistence/save/save_manager.h"

namespace {

constexpr Vec2 Size{1048, 792};  // with one line of drop text
// FindsWidth has to equal the real width of the finds label, or ShowFinds counts the wrong number
// of lines: 1048 less 32 on both sides, 112 on the left and 28 on the right is 844.
constexpr float FindsLineHeight = 48, FindsLeft = 112, FindsWidth = 844;
constexpr float PopupGap = 16;
constexpr Vec2 PopupMargin{16, 16};
constexpr std::pair<Rarity, const char*> PreviewRarities[] = {{Rarity::Common, "普通"},
                                                              {Rarity::Uncommon, "优秀"},
                                                              {Rarity::Rare, "稀有"},
                                                              {Rarity::Epic, "史诗"},
                                                              {Rarity::Legendary, "传说"}};

// Returns a reference to one of its arguments. A result that may refer to a temporary, such as
// "-", must be used or copied within the same expression.
const std::string& OrElse(const std::string& text, const std::string& other) {
  return IsBlank(text) ? other : text;
}

bool CanWalk(const CharacterPtr& character) {
  return character->IsAlive() && character->Stats().currentHealth > 0;
}

}  // namespace

void MapDescPanel::OnBuild() {
  using namespace kit::colors;
  const auto left = [](float size, Color color, bool bold = true) {
    return kit::LabelLook{.size = size, .color = color, .align = TextAlign::Left, .bold = bold};
  };
  Object().Add<Image>(kit::FrameLook(kit::Frame::Panel, 1.5f));
  kit::LabelLook title = left(52, Text);
  title.shadow = true;
  name_ = kit::AddLabel(Object(), "Name", RectTransform::At(40, 28, 800, 88), "", title);
  kit::AddCloseButton(Object(), RectTransform::At(928, 30, 92, 92), [this] { Close(); });

  kit::LabelLook text = left(32, Quiet, false);
  text.vertical = TextVerticalAlign::Top;
  text.wrap = true;
  description_ = kit::AddLabel(Object(), "Description", RectTransform::At(40, 140, 968, 144), "", text);

  SceneObject& field =
      kit::AddFrame(Object(), "Field", RectTransform::Fill(32, 304, 32, 304), kit::Frame::Inset).Object();
  kit::AddLabel(field, "Caption", RectTransform::At(28, 18, 180, 64), "推荐等级", left(32, Quiet, false));
  level_ = kit::AddLabel(field, "Level", RectTransform::At(198, 18, 400, 64), "", left(36, Gold));
  kit::AddColor(field, "Line", RectTransform::At(28, 91, 928, 2), kit::colors::Divider);
  kit::AddLabel(field, "FindsCaption", RectTransform::At(28, 100, FindsLeft - 28, 68), "掉落",
                left(32, Quiet, false));
  kit::LabelLook finds = left(32, Text);
  finds.wrap = true;
  finds_ = kit::AddLabel(field, "Finds", RectTransform::Fill(FindsLeft, 100, 28, 16), "", finds);

  // The field above stretches between fixed insets, while the tabs and the button are placed from
  // the bottom edge. When ShowFinds makes the panel taller, the field takes up the extra height.
  difficultyTabs_ = AddRect(Object(), "Difficulties", RectTransform::AtBottom(32, 512, 984, 100, Size.y));
  enterMapButton_ =
      kit::AddButton(Object(), "EnterMapButton", RectTransform::AtBottom(32, 636, 984, 124, Size.y),
                     {.text = "进入地图", .size = 52, .scale = 1.5f}, [this] { HandleEnterClicked(); });
}

void MapDescPanel::OnOpen(const std::any& context) {
  SlideAnimatedPanel::OnOpen(context);
  const auto* wanted = ContextAs<MapDescPanelContext>(context);
  if (!wanted) return;
  shown_ = *wanted;
  // Ensures at least one difficulty, which the clamp in ChooseInitialDifficulty and the indexing
  // in SelectDifficulty need. This one has no map id of its own, so the destination's id is used.
  if (shown_.difficulties.empty())
    shown_.difficulties = {{.difficultyName = "Normal", .requiredGamePhase = shown_.requiredGamePhase}};
  name_->SetText(OrElse(shown_.mapName, "-"));
  // Must come before the selection: it fills openDifficulties_, which the initial choice searches,
  // and creates the tabs that SelectDifficulty marks.
  BuildDifficultyButtons();
  SelectDifficulty(ChooseInitialDifficulty());
  kit::PopIn(Object());
}

// Difficulties.

void MapDescPanel::BuildDifficultyButtons() {
  openDifficulties_.clear();
  std::vector<std::string> names;
  for (int i = 0; i < int(shown_.difficulties.size()); ++i) {
    if (!IsSelectable(i)) continue;
    // Tabs exist only for unlocked difficulties, so a tab's position is not a difficulty's index.
    // With the second of three locked the list is {0, 2}, and tapping tab 1 selects difficulty 2.
    openDifficulties_.push_back(i);
    names.push_back(
        OrElse(shown_.difficulties[size_t(i)].difficultyName, fmt::format("Difficulty {}", i + 1)));
  }
  difficultyTabs_->DestroyChildren();
  // A single choice is shown as a caption without a tab bar, which is why SelectDifficulty has to
  // look for the bar.
  if (names.size() == 1) {
    kit::AddLabel(*difficultyTabs_, "Difficulty", RectTransform::Fill(), "难度: " + names.front(),
                  {.size = 36, .color = kit::colors::Gold});
    return;
  }
  auto& tabs = kit::AddTabBar(*difficultyTabs_, "Tabs", RectTransform::Fill(),
                              {.texts = std::move(names), .gap = 15, .textSize = 36});
  tabs.Tapped.Always([this](int tab) { SelectDifficulty(openDifficulties_[size_t(tab)]); });
}

bool MapDescPanel::IsSelectable(int index) const {
  return index >= 0 && index < int(shown_.difficulties.size()) &&
         IGameProgress::IsPhaseOpen(shown_.difficulties[size_t(index)].RequiredGamePhase());
}

// The difficulty entered last, or else the hardest unlocked one.
int MapDescPanel::ChooseInitialDifficulty() const {
  std::string remembered;
  // The save holds a map id, not an index. Only unlocked difficulties are compared, so a
  // remembered one that is locked is passed over.
  if (SaveManager::Require().TryGetMapDescSelectedMapId(Trim(shown_.mapId), remembered))
    for (int index : openDifficulties_)
      if (EqualsIgnoreCase(OrElse(shown_.difficulties[size_t(index)].mapId, shown_.mapId), remembered))
        return index;
  // Used when nothing is unlocked: the panel still describes a difficulty, and ConfirmEntry
  // refuses to enter it.
  const int byDefault = std::clamp(shown_.defaultDifficultyIndex, 0, int(shown_.difficulties.size()) - 1);
  return openDifficulties_.empty() ? byDefault : openDifficulties_.back();
}

void MapDescPanel::SelectDifficulty(int index) {
  const MapDifficultyInfo& difficulty = shown_.difficulties[size_t(index)];
  pendingEntry_.Stop();  // it was for the previous choice
  selectedDifficultyIndex_ = index;
  // Set before the lookups below, since BuildRarityPreview also reads the rule of this id.
  currentMapId_ = OrElse(difficulty.mapId, shown_.mapId);
  // Loading starts with the selection, so part or all of it may be done by the time the player
  // clicks enter.
  if (map) map->PreloadMap(currentMapId_);
  const MapActionRuleSO* rule = map ? map->TryGetActionRule(currentMapId_) : nullptr;
  const float startDamage = rule ? rule->BattleStartPlayerMaxHealthDamagePercent() : 0;
  description_->SetText(FillTemplate(OrElse(OrElse(difficulty.description, shown_.description), "-"),
                                     {FormatNumber(startDamage, "0%")}));
  level_->SetText(OrElse(OrElse(difficulty.recommendedLevel, shown_.recommendedLevel), "-"));
  if (auto* tabs = difficultyTabs_->FindInChildren<kit::TabBar>())
    tabs->Choose(int(std::ranges::find(openDifficulties_, index) - openDifficulties_.begin()));
  ShowFinds(BuildDropText(difficulty));
}

void MapDescPanel::ShowFinds(const std::string& text) {
  finds_->SetText(text);
  const TextStyle& style = finds_->Style();
  // The line count is the wrapped height divided by that of one line, rounded and at least 1.
  // Three lines add 2 * 48, making the panel 888 high. It is then placed again, because its
  // position depends on its size.
  const float lines = std::max(
      std::round(TextLayout::Measure(text, style, FindsWidth).y / TextLayout::Measure("一", style).y), 1.0f);
  Rectangle().SetSize({Size.x, Size.y + FindsLineHeight * (lines - 1)});
  Place();
}

// Drop text.

std::string MapDescPanel::BuildDropText(const MapDifficultyInfo& difficulty) const {
  const std::string preview = BuildRarityPreview();
  if (!preview.empty()) return preview;
  std::vector<std::string> lines;
  // A difficulty's own drops replace the destination's list; the two are not merged.
  for (const MapDropRateInfo& drop : difficulty.drops.empty() ? shown_.drops : difficulty.drops)
    if (!IsBlank(drop.itemType))
      lines.push_back(drop.itemType + ": " + FormatNumber(drop.dropPercent, "0.##") + "%");
  return lines.empty() ? "无" : Join(lines, "\n");
}

std::string MapDescPanel::BuildRarityPreview() const {
  const MapActionRuleSO* rule = map ? map->TryGetActionRule(currentMapId_) : nullptr;
  if (!rule || !rule->searchDropTable) return "";
  const auto percents =
      rule->searchDropTable->TryGetRarityPreviewPercents(IExplorationBonuses::Get().dropRarityTierOffset);
  if (percents.empty()) return "";
  std::vector<std::string> pieces;
  for (const auto& [rarity, name] : PreviewRarities) {
    const auto percent = percents.find(rarity);
    // A rarity absent from the table is listed with 0%, so all five appear in a fixed order.
    pieces.push_back(fmt::format("<color={}>{}{}%</color>", RarityColor(rarity).ToHex(true), name,
                                 FormatNumber(percent == percents.end() ? 0 : percent->second, "0.##")));
  }
  return Join(pieces, "  ");
}

// Placement.

void MapDescPanel::Place() {
  const RectTransform* source = shown_.sourceButtonRect.Get();
  const SceneObject* parent = Object().Parent();
  // With no source button or no parent rectangle the panel keeps its present position.
  if (!source || !parent || !parent->Find<RectTransform>()) return;
  const RectTransform& container = RectOf(*parent);
  // Uses the unscaled size: the button is still shrunk by its press animation.
  const Vec2 middle = container.ScreenToLocal(source->ScreenRect().Center()), size = source->Size();
  Rectangle().SetPosition(PlaceBeside({middle - size / 2, size}, container.LocalRect(), Rectangle().Size(),
                                      PopupGap, PopupMargin));
}

// Y grows upwards, and all rectangles share the container's space. Take a container of 1080 x 1920
// from the origin, a source spanning 400..600 by 300..400, a panel of 1048 x 792 and a gap and
// margins of 16. The space above, 1504, is the largest, so the centre starts at (500, 812). The
// margins leave only x = 540, so the result is (540, 812).
Vec2 MapDescPanel::PlaceBeside(const Rect& source, const Rect& container, Vec2 panelSize, float gap,
                               Vec2 margin) {
  const Vec2 half = panelSize / 2, middle = source.Center();
  const float above = container.Max().y - source.Max().y - gap, below = source.min.y - gap - container.min.y;
  const float left = source.min.x - gap - container.min.x, right = container.Max().x - source.Max().x - gap;

  Vec2 place;
  // Ties go to above, then below, then the right side.
  if (above >= std::max({left, below, right}))
    place = {middle.x, source.Max().y + gap + half.y};
  else if (below >= std::max(left, right))
    place = {middle.x, source.min.y - gap - half.y};
  else
    place = {left <= right ? source.Max().x + gap + half.x : source.min.x - gap - half.x, middle.y};

  // A panel larger than its container is aligned to the lower left.
  const Vec2 lowest = container.min + margin + half, highest = container.Max() - margin - half;
  // The lower bound is applied last, so it wins when the panel is too large and the bounds cross;
  // std::clamp does not allow crossed bounds.
  return {std::max(std::min(place.x, highest.x), lowest.x), std::max(std::min(place.y, highest.y), lowest.y)};
}

// Entering the map.

bool MapDescPanel::CanPartyEnter(std::string& reason) const {
  PlayerManager* players = PlayerManager::Instance();
  const CharacterList party =
      players ? players->GetActivePartyCharacters(players->ActivePartySize()) : CharacterList{};
  // Filled in before the outcome is known, so the reason is meaningful only when the method
  // returns false.
  reason = !players        ? "未找到出战队伍，无法进入地图。"
           : party.empty() ? "出战队伍为空，无法进入地图。"
                           : "出战队伍全员重伤，无法进入地图。";
  if (party.empty()) return false;
  if (std::ranges::any_of(party, CanWalk)) return true;
  // Reserve characters count only on maps for eight; elsewhere someone in the active party must be
  // able to walk.
  if (!map || !map->IsEightCharacterPartyMap(currentMapId_)) return false;
  CharacterList reserve = players->GetReserveCharacters();
  // The minimum keeps resize from growing a short list with empty pointers, which CanWalk would
  // dereference.
  reserve.resize(std::min(reserve.size(), size_t(EightCharacterPartyReserve)));
  return std::ranges::any_of(reserve, CanWalk);
}

void MapDescPanel::HandleEnterClicked() {
  // Clicking again while the map loads replaces the waiting routine, so two entries never wait at
  // once.
  pendingEntry_.Stop();
  if (ConfirmEntry()) pendingEntry_ = StartRoutine(EnterWhenLoaded());
}

// Frames go on while the map's background is rasterised. Closing the panel or another choice cancels the
// entry.
Routine MapDescPanel::EnterWhenLoaded() {
  while (map && map->IsMapPreloading(currentMapId_)) co_await NextFrame();
  const std::string mapId = currentMapId_;
  // The choice is recorded only where there was more than one difficulty. ChooseInitialDifficulty
  // looks it up under the destination's id.
  if (shown_.difficulties.size() > 1)
    SaveManager::Require().RecordMapDescSelectedMap(shown_.mapId, mapId, false);  // entering saves
  IMapHost::Current()->EnterMapFromDesc(mapId);
}

bool MapDescPanel::ConfirmEntry() const {
  // Without a host or a map id the entry is refused silently. Otherwise the party is checked
  // first, so its reason takes precedence over a locked difficulty.
  if (!IMapHost::Current() || currentMapId_.empty()) return false;
  std::string reason;
  if (CanPartyEnter(reason)) {
    if (IsSelectable(selectedDifficultyIndex_)) return true;
    reason = "尚未解锁该区域。";
  }
  NotificationPanel::PushRefusal(reason);
  return false;
}

RectTransform* MapDescPanel::GetEnterMapButtonRect() const { return kit::RectOrNull(enterMapButton_); }
