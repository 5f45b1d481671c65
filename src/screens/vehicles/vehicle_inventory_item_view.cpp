/*
 * Builds the parts of a list row once, mostly blank, and fills them again whenever a vehicle is
 * bound. Bind stores the binding first, then the three Show methods copy it into the parts, so
 * they depend on a vehicle being there. The buttons are wired once too, and a tap looks up its
 * action in the binding of that moment. The icon's choice and size are shared with the preloading
 * function, so that what is prepared is what the row shows.
 */
#include "screens/vehicles/vehicle_inventory_item_view.h"

#include <fmt/format.h>

#include "basics/character_names.h"
#include "economy/vehicles/vehicle_skill_description_formatter.h"
#include "engine/core/text.h"
#include "engine/draw/preload_picture.h"
#include "engine/ui/canvas.h"
#include "engine/ui/layout.h"
#include "screens/vehicles/cataclysm_guide.h"

namespace {

using RowBinding = VehicleInventoryItemView::Binding;

constexpr float VehicleIconSize = 188;
constexpr Color IdleTint = Color::Hex(0x5b6570), RiddenTint = Color::Hex(0xffca59),
                OwnRideTint = Color::Hex(0x9fe681);

// The pointer to member ties a button to its optional action in a binding, so one loop can wire
// and show the buttons without a case for each.
struct RowButton {
  const char* name;
  std::optional<VehicleInventoryItemView::Action> RowBinding::*action;
  kit::Frame frame;
  float textSize;
  const char* sign;
  float y;
};
// Positions in the table below and in buttons_, named only for the buttons that ShowButtons treats
// specially. They must follow the table's order.
enum RowButtonIndex { SelectButton, UpgradeButton };
// Needs as many entries as buttons_, whose size drives the loops. Select and upgrade share one
// place, and so do disassemble and reroll; this works because a binding never offers both of a
// pair.
constexpr RowButton RowButtons[] = {
    {"SelectButton", &RowBinding::select, kit::Frame::Button, 42, "", 80},
    {"UpgradeButton", &RowBinding::upgrade, kit::Frame::Button, 30, "signs/sign-up", 80},
    {"DisassembleButton", &RowBinding::disassemble, kit::Frame::ButtonGold, 32,
     "signs/currency-refined-stone", 140},
    {"RerollButton", &RowBinding::reroll, kit::Frame::ButtonBlue, 32, "signs/currency-gold", 140},
};

// A button is 112 high. Alone at 80 it sits in the middle of the 272 high row, with 80 above and
// below; a pair at 20 and 140 leaves a gap of 8.
kit::Place RowButtonPlace(float y) { return RectTransform::At(776, y, 244, 112); }

// The general picture stands in both for an unknown vehicle and for a definition that has no
// picture for this variant.
Picture VehicleIcon(const VehicleRuntime& vehicle, const VehicleDefinitionSO* definition) {
  const Picture picture = definition ? definition->GetBattleSprite(vehicle.variantId) : Picture();
  return picture ? picture : Picture("menu/menu-vehicle");
}

}  // namespace

// A blank name in the definition counts as missing, so the id is used then too. The fixed text is
// the last resort.
std::string VehicleDisplayName(const VehicleRuntime& vehicle, const VehicleDefinitionSO* definition) {
  return definition && !IsBlank(definition->vehicleName) ? definition->vehicleName
                                                         : TrimOr(vehicle.vehicleId, "未知载具");
}

void PreloadVehicleIcon(const VehicleRuntime& vehicle, const VehicleDefinitionSO* definition) {
  PreloadPicture(VehicleIcon(vehicle, definition), VehicleIconSize);
}

void VehicleInventoryItemView::OnCreate() {
  Object().Add<Image>(kit::FrameLook(kit::Frame::Card));
  // Bind fades the whole row through this group.
  Object().Add<CanvasGroup>();
  BuildPicture();
  BuildHeadline();
  skillDescriptionText_ = kit::AddLabel(Object(), "Skills", RectTransform::At(272, 74, 496, 186), "",
                                        {.size = 28,
                                         .align = TextAlign::Left,
                                         .vertical = TextVerticalAlign::Top,
                                         .bold = false,
                                         .minSize = 26,
                                         .lineSpacing = 0.86f});  // five lines fit
  BuildButtons();
}

void VehicleInventoryItemView::BuildPicture() {
  using T = RectTransform;
  iconBackground_ = kit::AddFrame(Object(), "IconBackground", T::At(12, 12, 236, 248), kit::Frame::CardUnit);
  kit::AddPicture(Object(), "Ground", T::At(22, 22, 216, 188), "scenes/scene-road", false);
  vehicleIcon_ = kit::AddPicture(Object(), "Icon", T::At(36, 22, VehicleIconSize, VehicleIconSize), {});
  equippedText_ = kit::AddLabel(Object(), "Rider", T::At(12, 208, 236, 44), "", {.size = 28});
  // Sign and text are children of this plate, so switching the plate switches the whole mark.
  lockedRoot_ =
      kit::AddColor(Object(), "Locked", T::At(22, 22, 132, 40), kit::colors::Shadow.WithAlpha(0.8f)).Object();
  kit::AddPicture(*lockedRoot_, "Sign", T::At(4, 3, 34, 34), "signs/sign-locked");
  kit::AddLabel(*lockedRoot_, "Text", T::At(40, 0, 88, 40), "已锁定", {.size = 26});
}

void VehicleInventoryItemView::BuildHeadline() {
  SceneObject& line = AddRect(Object(), "Headline", RectTransform::At(272, 12, 500, 62));
  const kit::Place word = RectTransform::Centered(100, 62);
  nameText_ = kit::AddLabel(line, "Name", word, "", {.size = 42});
  levelText_ = kit::AddLabel(line, "Level", word, "", {.color = kit::colors::Gold});
  variantSign_ = kit::AddPicture(line, "Sign", RectTransform::Centered(40, 40), {});
  // The stack controls the widths of its children, so the sign states the size it wants to keep.
  variantSign_->Object().Add<LayoutElement>(LayoutElement::Options{.preferred = {40, 40}});
  variantText_ = kit::AddLabel(line, "Variant", word, "");
  line.Add<StackLayout>(
      StackLayout::Options{.vertical = false, .spacing = 14, .align = {0, 0.5f}, .controlWidth = true});
}

void VehicleInventoryItemView::BuildButtons() {
  for (size_t i = 0; i < buttons_.size(); ++i) {
    const RowButton& row = RowButtons[i];
    const kit::ButtonLook look{.text = " ",
                               .size = row.textSize,
                               .frame = row.frame,
                               .scale = 1.5f,
                               .sign = row.sign,
                               .signSize = 36};
    // Capturing the table entry by reference is fine, as the table is constant and outlives the
    // row.
    buttons_[i] = kit::AddButton(Object(), row.name, RowButtonPlace(row.y), look, [this, &row] {
      // Without the copy, a new binding would destroy the function while it is still running and
      // could release the vehicle that it was given.
      const Binding tapped = bound_;  // the action binds this row anew
      if (const auto& action = tapped.*row.action) action->run(*tapped.runtime);
    });
    kit::RunWhileGrey(*buttons_[i]);
  }
}

void VehicleInventoryItemView::Bind(Binding binding) {
  Object().SetActive(true);
  bound_ = std::move(binding);
  // Set in both cases, because the row may have shown a vehicle that was gone before.
  Get<CanvasGroup>().options.alpha = bound_.isGone ? 0.35f : 1;
  ShowPicture();
  ShowTexts();
  ShowButtons();
}

// Drops the vehicle and the actions with their captures. The Show methods must not run after this
// until the next Bind, since they dereference the vehicle.
void VehicleInventoryItemView::Clear() {
  bound_ = {};
  Object().SetActive(false);
}

void VehicleInventoryItemView::ShowPicture() const {
  const VehicleRuntime& vehicle = *bound_.runtime;
  const bool ridden = vehicle.IsEquipped();
  vehicleIcon_->SetPicture(VehicleIcon(vehicle, bound_.definition));
  // The current character's own ride comes first, then a ride of someone else, then idle.
  iconBackground_->SetColor(bound_.equippedByCurrentCharacter ? OwnRideTint : ridden ? RiddenTint : IdleTint);
  // Used when the binding brings no display text. A ridden vehicle whose rider has no known name
  // shows the rider's id; otherwise the row says whether the vehicle is gone or idle.
  const std::string rider = ridden ? vehicle.equippedCharacterId : bound_.isGone ? "已拆解" : "空闲";
  equippedText_->SetText(TrimOr(bound_.equippedDisplayText, rider));
  equippedText_->SetColor(ridden ? kit::colors::OnChosenTab : kit::colors::Text);
  lockedRoot_->SetActive(vehicle.isLocked);
}

void VehicleInventoryItemView::ShowTexts() const {
  const VehicleRuntime& vehicle = *bound_.runtime;
  // An unknown vehicle counts as having no cataclysm, which hides the sign and gives the name the
  // quiet colour.
  const CataclysmType type =
      bound_.definition ? bound_.definition->GetCataclysmType(vehicle.variantId) : CataclysmType::None;
  nameText_->SetText(VehicleDisplayName(vehicle, bound_.definition));
  // A level below 1 is shown as 1, so a stored 0 reads Lv.1.
  levelText_->SetText(fmt::format("Lv.{}", std::max(1, vehicle.level)));
  variantSign_->SetPicture(CataclysmGuide::SignOf(type));
  variantSign_->Object().SetActive(type != CataclysmType::None);
  variantText_->SetText(CataclysmDisplayName(type));
  variantText_->SetColor(CataclysmGuide::ColorOf(type));
  skillDescriptionText_->SetText(VehicleSkillDescriptionFormatter::Build(&vehicle, bound_.definition));
}

void VehicleInventoryItemView::ShowButtons() const {
  kit::SetFrame(buttons_[SelectButton]->Get<Image>(),
                bound_.runtime->IsEquipped() ? kit::Frame::ButtonSteel : kit::Frame::Button);
  SceneObject& upgrade = buttons_[UpgradeButton]->Object();
  // Moves up to 20 when a second button needs the place below, and back to 80 when that button
  // goes. Both cases are set because rows are reused.
  RectOf(upgrade).SetPlace(
      RowButtonPlace(bound_.disassemble || bound_.reroll ? 20 : RowButtons[UpgradeButton].y));
  // At the highest level the label holds no price, so the sign goes as well.
  upgrade.FindDescendant("Sign")->SetActive(bound_.runtime->level < VehicleDefinitionSO::MaxLevel);
  for (size_t i = 0; i < buttons_.size(); ++i) {
    const std::optional<Action>& action = bound_.*RowButtons[i].action;
    // A button without an action keeps its old label while hidden; the label is renewed before the
    // button can be seen again.
    buttons_[i]->Object().SetActive(action.has_value());
    if (!action) continue;
    kit::SetButtonText(*buttons_[i], action->label);
    buttons_[i]->SetInteractable(action->interactable);
  }
}
