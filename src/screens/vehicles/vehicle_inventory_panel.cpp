/*
 * Runs the vehicle screen in two modes: choosing a vehicle for a character, or managing the garage
 * by upgrading, disassembling and rerolling. OnOpen takes the context, arranges the layout and
 * listens for changes of vehicles, resources and saves. These lead to Refresh, which filters and
 * sorts the owned vehicles and hands them to the list; the list calls back to Describe for the
 * content of a row. Actions made by MakeAction hold back the listeners while they change the
 * garage, then refresh once themselves.
 */
#include "screens/vehicles/vehicle_inventory_panel.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>
#include <tuple>

#include "basics/character_names.h"
#include "basics/resources.h"
#include "characters/player_manager.h"
#include "engine/core/text.h"
#include "kit/kit.h"
#include "kit/messages_above_title.h"
#include "kit/notification_panel.h"
#include "kit/sound/ui_audio.h"
#include "persistence/save/save_manager.h"
#include "screens/vehicles/cataclysm_guide.h"

namespace {

// The filters after the first, which lets every vehicle through.
constexpr CataclysmType CataclysmFilterTypes[] = {CataclysmType::None,         CataclysmType::Radiation,
                                                  CataclysmType::PyroErosion,  CataclysmType::Frostbite,
                                                  CataclysmType::Ossification, CataclysmType::Weathering};

VehicleInventoryManager& Garage() { return VehicleInventoryManager::Require(); }

// The filter is the index of the chosen tab. Tab 0 is the one for everything, so tab 1 stands for
// the first type, None, and tab 2 for Radiation. A vehicle without a definition passes as None and
// can be found under tab 1.
bool PassesCataclysmFilter(const VehicleRuntime& vehicle, int filter) {
  if (filter == 0) return true;
  const VehicleDefinitionSO* definition = Garage().TryGetDefinition(&vehicle);
  return CataclysmFilterTypes[filter - 1] ==
         (definition ? definition->GetCataclysmType(vehicle.variantId) : CataclysmType::None);
}

// An unknown variant gets the largest int and so sorts behind the known ones. Without a definition
// the loop doesn't start, with the same result.
int VariantPosition(const VehicleRuntime& vehicle, const VehicleDefinitionSO* definition) {
  for (size_t i = 0; definition && i < definition->variants.size(); ++i)
    if (definition->variants[i].variantId == vehicle.variantId) return int(i);
  return std::numeric_limits<int>::max();
}

// Highest level first, then highest stone value, name, id, variant and age.
VehicleList BuildSortedVehicleList(int filter) {
  using Key = std::tuple<int, int64_t, std::u16string, std::string, int, size_t>;
  // The key is built once per vehicle, so that sorting needs no further lookups of definitions or
  // conversions of names.
  std::vector<std::pair<Key, VehiclePtr>> entries;
  for (const VehiclePtr& vehicle : Garage().OwnedVehicles()) {
    if (!PassesCataclysmFilter(*vehicle, filter)) continue;
    const VehicleDefinitionSO* definition = Garage().TryGetDefinition(vehicle.get());
    // Level and stone value are negated to put the highest first in an ascending sort: levels 3
    // and 1 become -3 and -1. Names compare by UTF-16 code units, not by the rules of a language.
    // The last part is the number of entries so far, which differs for each vehicle, so equal
    // vehicles keep the order in which the garage lists them.
    entries.emplace_back(
        Key(-vehicle->ClampedLevel(), definition ? -definition->GetBaseRefinedStoneValue() : 0,
            ToUtf16(VehicleDisplayName(*vehicle, definition)), vehicle->vehicleId,
            VariantPosition(*vehicle, definition), entries.size()),
        vehicle);
  }
  // Only the keys are compared, not the pointers.
  std::ranges::sort(entries, {}, &std::pair<Key, VehiclePtr>::first);
  VehicleList sorted;
  for (const auto& [key, vehicle] : entries) sorted.push_back(vehicle);
  return sorted;
}

// Blank for an idle vehicle and an unknown rider.
std::string RiderName(const VehicleRuntime& vehicle) {
  const CharacterPtr rider = PlayerManager::Require().GetRuntimeByCharacterId(vehicle.equippedCharacterId);
  if (!rider) return "";
  // Starts as null, so that a failed lookup falls through to the character's own name below. The
  // template's name is preferred when it isn't blank.
  const CharacterStatTemplateSO* source = nullptr;
  PlayerManager::Require().TryGetTemplateByCharacterId(rider->CharacterId(), source);
  return source && !IsBlank(source->characterName) ? source->characterName : rider->CharacterName();
}

// Shared by the button and the message after a reroll, so both name the same price.
std::string RerollCostText() { return FormatCompactNumber(VehicleInventoryManager::CataclysmRerollGoldCost); }

void AnnounceVehicleChange(const std::string& text, std::string_view sound) {
  UIAudio::PlayJingle(sound);
  NotificationPanel::Push(text);
}

}  // namespace

// Building.

void VehicleInventoryPanel::OnBuild() {
  using T = RectTransform;
  Object().Add<MessagesAboveTitle>(MessagesAboveTitle::Title::AtUpperEnd);
  kit::AddBackground(Object());
  BuildHeader();
  // The list keeps this callback and asks for a row's content through it, so a row reflects the
  // panel's mode and second button at the time of the call. The place given here is provisional;
  // ArrangeForMode sets the real one.
  list_ = AddScrollView(Object(), "VehicleList", T::Fill())
              .Object()
              .Add<VehicleListView>([this](const VehiclePtr& vehicle) { return Describe(vehicle); });
  emptyMessage_ = AddRect(Object(), "EmptyMessage", T::At(140, 780, 800, 340));
  kit::AddPicture(*emptyMessage_, "Picture", T::At(272, 0, 256, 256), "vehicles/vehicle-scooter")
      .SetColor(Color::Black.WithAlpha(0.35f));
  kit::AddLabel(*emptyMessage_, "Text", T::At(0, 260, 800, 80), "暂无载具",
                {.color = kit::colors::Quiet, .bold = false});
  BuildFooter();
}

void VehicleInventoryPanel::BuildHeader() {
  using T = RectTransform;
  titleText_ = kit::AddScreenTitle(Object(), "", 270);
  // Has no place yet, because that depends on the mode. ArrangeForMode sets it on each opening.
  countText_ =
      kit::AddLabel(Object(), "Count", {}, "",
                    {.color = kit::colors::Gold, .align = TextAlign::Left, .bold = false, .minSize = 26});
  kit::AddFrame(Object(), "CrystalPlate", T::At(560, 42, 240, 80), kit::Frame::Plate);
  kit::AddPicture(Object(), "Crystal", T::At(536, 44, 76, 76), "signs/currency-refined-stone");
  crystalCountText_ = kit::AddLabel(Object(), "CrystalCount", T::At(618, 42, 174, 80), "",
                                    {.align = TextAlign::Left, .minSize = 26});
  // A page that was never built counts as hidden, so the first tap shows it.
  detailButton_ =
      kit::AddButton(Object(), "DetailButton", T::At(812, 36, 148, 92),
                     {.text = "详情", .size = 32, .frame = kit::Frame::ButtonSteel, .isSwitch = true},
                     [this] { ShowDetailPage(!detailPage_ || !detailPage_->ActiveSelf()); });
  closeButton_ = kit::AddScreenCloseButton(Object(), [this] { Close(); });
}

void VehicleInventoryPanel::BuildFooter() {
  using T = RectTransform;
  footer_ = kit::AddFrame(Object(), "Footer", {}, kit::Frame::Panel).Object();
  // The first tab has no type of its own and an empty sign. The loop then adds a text and a sign
  // per type in the table's order, which PassesCataclysmFilter relies on when it subtracts 1 from
  // the tab's index.
  kit::TabBar::Options filters{.texts = {"全部"}, .signs = {Picture()}, .gap = 3, .signSize = 40};
  for (CataclysmType type : CataclysmFilterTypes) {
    filters.texts.emplace_back(CataclysmDisplayName(type));
    filters.signs.push_back(CataclysmGuide::SignOf(type));
  }
  filters_ = kit::AddTabBar(*footer_, "CataclysmFilters", T::At(26, 20, 1040, 96), std::move(filters));
  // Both toggles are made without text; RefreshToggles writes it, since it changes with their
  // state.
  rerollToggle_ = kit::AddButton(*footer_, "RerollToggle", T::At(26, 132, 512, 112),
                                 {.scale = 1.5f, .isSwitch = true}, [this] { Toggle(SecondButton::Reroll); });
  disassembleToggle_ =
      kit::AddButton(*footer_, "DisassembleToggle", T::At(554, 132, 512, 112),
                     {.scale = 1.5f, .isSwitch = true}, [this] { Toggle(SecondButton::Disassemble); });
}

// Showing.

void VehicleInventoryPanel::OnOpen(const std::any& context) {
  SlideAnimatedPanel::OnOpen(context);
  const auto* given = ContextAs<VehicleInventoryPanelContext>(context);
  // Without a fitting context a default one is used, so that no character or callback remains from
  // the last opening.
  context_ = given ? *given : VehicleInventoryPanelContext();
  secondButton_ = SecondButton::None;
  // Must follow the assignment of the context, whose mode it reads.
  ArrangeForMode();
  ShowDetailPage(false);
  // A tap on the chosen filter also returns to the top.
  for (int i = 0; i < filters_->TabCount(); ++i) Listen(filters_->Tab(i).OnClick, [this] { Refresh(false); });
  // Skips changes caused by a row's own action, which refreshes once when it is done.
  Listen(Garage().OnVehiclesChanged, [this] {
    if (!suppressPanelRefresh_) Refresh();
  });
  // Gold pays for rerolls and refined stones for upgrades, so these two can change prices within
  // reach and the count in the header. Other resources leave the screen as it is.
  Listen(ResourceService::Require().OnResourceChanged, [this](ResourceType type, int64_t, int64_t) {
    if (!suppressPanelRefresh_ && (type == ResourceType::Gold || type == ResourceType::RefinedStone))
      Refresh();
  });
  Listen(SaveManager::Require().LoadCompleted, [this] { HandleLoaded(); });
  Refresh(false);
}

// A load replaces every character and vehicle; a vehicle equipped on the old object would be lost.
void VehicleInventoryPanel::HandleLoaded() {
  // A reference, so that the assignment below replaces the character in the context itself. If the
  // loaded save lacks that character the target becomes null, and a tap on a vehicle then reports
  // that no target was found.
  CharacterPtr& target = context_.targetCharacter;
  if (target) target = PlayerManager::Require().GetRuntimeByCharacterId(target->CharacterId());
  Refresh(false);
}

void VehicleInventoryPanel::ArrangeForMode() {
  const bool selecting = context_.selectionMode;
  // Without the two toggles the footer can start 128 lower, which the list gains. The count starts
  // further right when selecting, to make room for the longer title.
  const float footerTop = selecting ? 1752 : 1624, countLeft = selecting ? 310 : 188;
  titleText_->SetText(selecting ? "选择载具" : "载具");
  // The width shrinks as the left edge moves, 222 or 344, so the right edge stays at 532, just
  // before the crystal at 536.
  RectOf(countText_->Object()).SetPlace(RectTransform::At(countLeft, 54, 532 - countLeft, 76));
  RectOf(*footer_).SetPlace(RectTransform::AtBottom(-6, footerTop, 1092, 400));
  // The last number is the distance from the bottom, 168 when selecting and 296 otherwise, so the
  // list ends where the footer begins on a screen 1920 high.
  RectOf(list_->Object()).SetPlace(RectTransform::Fill(20, 140, 20, 1920 - footerTop));
  rerollToggle_->Object().SetActive(!selecting);
  disassembleToggle_->Object().SetActive(!selecting);
}

// Does nothing while the panel isn't open, so callers needn't check. The header and toggles are
// renewed along with the rows, because one change can affect them all.
void VehicleInventoryPanel::Refresh(bool preserveScrollPosition) {
  if (!IsOpen() || !list_) return;
  RefreshHeader();
  RefreshToggles();
  const VehicleList shown = BuildSortedVehicleList(filters_->Chosen());
  list_->Show(shown, preserveScrollPosition);
  emptyMessage_->SetActive(list_->IsEmpty());
  // The latest request is served first.
  for (auto vehicle = shown.rbegin(); vehicle != shown.rend(); ++vehicle)
    PreloadVehicleIcon(**vehicle, Garage().TryGetDefinition(vehicle->get()));
}

void VehicleInventoryPanel::RefreshHeader() const {
  // Counts all owned vehicles, whatever the filter, since the limit applies to the whole garage.
  countText_->SetText(fmt::format("拥有: {}/{}", Garage().OwnedVehicles().size(),
                                  VehicleInventoryManager::MaxOwnedVehicleCount));
  crystalCountText_->SetText("晶石: " +
                             FormatCompactNumber(ResourceService::Require().Get(ResourceType::RefinedStone)));
}

void VehicleInventoryPanel::RefreshToggles() const {
  // The label names what a tap will do, not the present state: a toggle that is on offers to hide
  // its buttons. The frame shows the state.
  const auto show = [](Button& toggle, bool on, const std::string& subject) {
    kit::SetButtonText(toggle, (on ? "隐藏" : "显示") + subject);
    kit::SetFrame(toggle.Get<Image>(), on ? kit::Frame::ButtonOlive : kit::Frame::ButtonSteel);
  };
  show(*disassembleToggle_, secondButton_ == SecondButton::Disassemble, "分解");
  show(*rerollToggle_, secondButton_ == SecondButton::Reroll, "转灾厄");
}

void VehicleInventoryPanel::Toggle(SecondButton button) {
  // A tap on the active toggle turns it off, and a tap on the other one switches over. As one
  // field holds the choice, disassemble and reroll are never both on, which their shared place in
  // the row requires.
  secondButton_ = secondButton_ == button ? SecondButton::None : button;
  Refresh();
}

// The detail button lies above the page's veil, so that it can close the page too.
void VehicleInventoryPanel::ShowDetailPage(bool shown) {
  // The page is built when first shown and then kept, so later calls only switch it.
  if (shown && !detailPage_) {
    detailPage_ = CataclysmGuide::AddDetailPage(Object(), [this] { ShowDetailPage(false); });
    detailButton_->Object().SetAsLastSibling();
  }
  if (detailPage_) detailPage_->SetActive(shown);
  // The page exists here, because a call that shows it has built it above if needed.
  if (shown) kit::PopIn(*detailPage_);
  kit::SetButtonText(*detailButton_, shown ? "关闭" : "详情");
}

// Rows.

bool VehicleInventoryPanel::IsEquippedByTarget(const VehicleRuntime& vehicle) const {
  // Compares ids rather than objects. Without a target, as when the panel opens with no character,
  // the answer is false.
  return context_.targetCharacter &&
         context_.targetCharacter->EquippedVehicleInstanceId() == vehicle.instanceId;
}

VehicleInventoryItemView::Binding VehicleInventoryPanel::Describe(const VehiclePtr& vehicle) {
  VehicleInventoryItemView::Binding row{vehicle, Garage().TryGetDefinition(vehicle.get()),
                                        RiderName(*vehicle), IsEquippedByTarget(*vehicle)};
  // A vehicle that was used up or disassembled is no longer found by its id. Its row gets no
  // actions, which hides the buttons, and the view fades it.
  row.isGone = !Garage().GetVehicle(vehicle->instanceId);
  if (row.isGone) return row;
  // Either the select action or the management actions are set, never both, as the binding
  // demands.
  if (context_.selectionMode)
    row.select = MakeAction(row.equippedByCurrentCharacter ? "取消" : "装备",
                            &VehicleInventoryPanel::HandleSelectVehicle, true);
  else
    AddManagementActions(row);
  return row;
}

void VehicleInventoryPanel::AddManagementActions(VehicleInventoryItemView::Binding& row) {
  const VehicleRuntime& vehicle = *row.runtime;
  std::string reason;
  int64_t stones = 0;
  int materialCount = 0;
  // The price is shown even when the upgrade is refused, and both amounts start at 0 in case the
  // check doesn't set them. The reason isn't used here; the handler gets its own when the action
  // runs.
  const bool canUpgrade = Garage().CanUpgradeVehicle(vehicle.instanceId, reason, stones, materialCount);
  row.upgrade = MakeAction(vehicle.level >= VehicleDefinitionSO::MaxLevel
                               ? "满级"
                               : fmt::format("{}晶石\n{}辆同款", FormatCompactNumber(stones), materialCount),
                           &VehicleInventoryPanel::HandleUpgradeVehicle, canUpgrade);
  if (secondButton_ == SecondButton::Disassemble) {
    // The stones now hold the reward. Reusing the variable is possible because the upgrade label
    // has already been formatted from it.
    const bool canDisassemble = Garage().CanDisassembleVehicle(vehicle.instanceId, reason, stones);
    row.disassemble = MakeAction("分解 +" + FormatCompactNumber(stones),
                                 &VehicleInventoryPanel::HandleDisassembleVehicle, canDisassemble);
  }
  // Above level 1 there is no reroll button, even with the toggle on, in line with the rule on the
  // detail page.
  if (secondButton_ == SecondButton::Reroll && vehicle.level <= 1)
    row.reroll =
        MakeAction("转灾厄 " + RerollCostText(), &VehicleInventoryPanel::HandleRerollVehicleCataclysm,
                   Garage().CanRerollVehicleCataclysm(vehicle.instanceId, reason));
}

VehicleInventoryPanel::Action VehicleInventoryPanel::MakeAction(
    std::string label, void (VehicleInventoryPanel::*handle)(const VehicleRuntime&), bool interactable) {
  // The handler's reference to the vehicle stays valid during the refresh only if the caller holds
  // the vehicle, which the row does with its copy of the binding.
  const auto run = [this, handle](const VehicleRuntime& vehicle) {
    // One action may change both vehicles and resources. Each notice would otherwise rebuild the
    // list in the middle of the handler, so the listeners stay quiet until it returns.
    suppressPanelRefresh_ = true;
    (this->*handle)(vehicle);
    suppressPanelRefresh_ = false;
    // Equipping a vehicle closes the panel, and the rows needn't change while it leaves. Refresh
    // doesn't look at the flag itself; only the listeners do.
    if (!IsClosing()) Refresh();
  };
  return {std::move(label), run, interactable};
}

// Actions.

void VehicleInventoryPanel::HandleSelectVehicle(const VehicleRuntime& vehicle) {
  // The copy keeps the character for the whole handler, even if a callback changes the context.
  const CharacterPtr target = context_.targetCharacter;
  if (!target) return NotificationPanel::Push("未找到目标角色。");
  // Must be read before the change, as equipping or unequipping turns the answer around, and the
  // end of this method needs the old one.
  const bool unequips = IsEquippedByTarget(vehicle);
  // Unequipping reports no reason of its own, so this text serves as its refusal. Equipping passes
  // the string on to be filled.
  std::string reason = "取消载具失败。";
  const bool changed = unequips ? Garage().UnequipCharacter(target->CharacterId(), target.get(), true)
                                : Garage().TryEquipVehicle(vehicle.instanceId, target.get(), reason);
  if (!changed) return NotificationPanel::PushRefusal(reason);
  UIAudio::PlayDragDrop();
  // Calls a copy, because the callback could open the panel again and so replace the context that
  // holds it.
  if (const auto notify = context_.onVehicleChanged) notify();
  // After unequipping the panel stays open, so that another vehicle can be chosen.
  if (!unequips) Close();
}

void VehicleInventoryPanel::HandleUpgradeVehicle(const VehicleRuntime& vehicle) {
  if (std::string reason; !Garage().TryUpgradeVehicle(vehicle.instanceId, reason))
    return NotificationPanel::PushRefusal(reason);
  AnnounceVehicleChange("载具升级成功。", "sfx_level_up");
}

void VehicleInventoryPanel::HandleDisassembleVehicle(const VehicleRuntime& vehicle) {
  // The message states the reward reported by the disassembly itself, not the amount on the
  // button.
  int64_t reward = 0;
  if (std::string reason; !Garage().TryDisassembleVehicle(vehicle.instanceId, reason, reward))
    return NotificationPanel::PushRefusal(reason);
  AnnounceVehicleChange("分解获得" + FormatCompactNumber(reward) + "晶石。", "sfx_crate_open");
}

void VehicleInventoryPanel::HandleRerollVehicleCataclysm(const VehicleRuntime& vehicle) {
  // Both are read only after success, for the message that names the old and the new cataclysm.
  CataclysmType previous, next;
  if (std::string reason; !Garage().TryRerollVehicleCataclysm(vehicle.instanceId, reason, previous, next))
    return NotificationPanel::PushRefusal(reason);
  Pointer::RenewClicked();  // the player hasn't seen the new cataclysm yet
  AnnounceVehicleChange(fmt::format("{}转为{}，消耗{}金币。", CataclysmDisplayName(previous),
                                    CataclysmDisplayName(next), RerollCostText()),
                        "sfx_forge_success");
}
