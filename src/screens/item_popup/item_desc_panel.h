#pragma once
#include <string>
#include <string_view>

#include "characters/character_runtime.h"
#include "items/building_material_data.h"
#include "items/item_runtime.h"
#include "kit/kit.h"
#include "kit/ui_panel.h"
#include "screens/inventory/item.h"
#include "screens/inventory/item_grid_host.h"

// The popup that describes a stack beside the tapped element, with the actions that its host allows. It is
// shown and hidden by its own operations, not through UIManager. Actions work on the stack, never on its
// view, which a grid may recycle at any change.
class ItemDescPanel : public UIPanel, public IItemPopup {
 public:
  ItemDescPanel() { Provide(); }
  static ItemDescPanel* ActivePanel();  // null while hidden

  // `host` is the panel that holds the element; the popup hides with it.
  void Show(Item& view);
  void ShowReadOnly(ItemPtr item, RectTransform& anchor, UIPanel& host, bool hidePrice = false);
  void ShowCollectionPreview(const BuildingMaterialItemData* item, RectTransform& anchor, UIPanel& host);
  void Toggle(Item& view) override;
  void Hide() override;
  static void HideIfHostedBy(const UIPanel& host);

  bool IsShowing(const Item& view) const override { return shown_.view.Get() == &view; }
  const ItemPtr& ShowingRuntime() const { return shown_.stack; }

  // For the tutorial.
  std::string ShowingItemId() const;
  bool IsShowingItemId(std::string_view itemId) const;
  RectTransform* GetUpgradeButtonRect() const;  // null while it isn't shown

  // The centre for a popup of this size: on the side of `item` where it fits best, inside `bounds`.
  static Vec2 PlaceNearItem(const Rect& item, Vec2 size, const Rect& bounds);

 protected:
  void OnBuild() override;
  void OnEnable() override;
  void OnUpdate() override;
  void OnClose() override { shown_ = {}; }

 private:
  struct Showing {
    ItemPtr stack;
    Ref<Item> view;  // empty for offers and previews
    Ref<SceneObject> anchor;
    Ref<UIPanel> host;
    bool collectionPreview = false, hidePrice = false;
  };
  void BuildButtons();
  void Present(Showing showing);
  void RefreshTexts();
  void Arrange();
  float ArrangeButtons(float top);

  // In item_desc_panel_actions.cpp.
  bool IsReadOnlyContext() const;
  CharacterPtr UseTarget() const;
  void RefreshButtons();
  void RefreshCollectButton();
  void RefreshUseButton();
  void OnClickUpgradeButton();
  void OnClickCollectButton();
  void OnClickSellButton();
  void OnClickLockButton();
  void OnClickMarkButton();
  void OnClickUseButton();

  Showing shown_;
  Ref<Label> nameText_, rarityText_, typeText_, priceText_, weaponStatsText_, descText_, collectHintText_;
  Ref<SceneObject> coin_, rule_;
  Ref<ScrollView> descView_;
  Ref<Button> upgradeButton_, collectButton_, useButton_, sellButton_, lockButton_, markButton_;
};
