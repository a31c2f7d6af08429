#pragma once

#include <functional>

#include "engine/base/Callback.h"
#include "engine/base/Enum.h"
#include "game/uikit/views/BaseCCItemViewItemV2.h"

class SmallPriceViewV2;
class UpgradeRankPanelV2;

namespace engine {
class Button;
class Image;
}  // namespace engine

// Shows the price of an item that the player does not own, or a symbol of where to get it, on the item's card.
class ShopItemNotBuyedStateViewV2 : public engine::Component {
 public:
  void Fill(const CCItem& item);
  void SetActiveState(bool active) { Owner().SetActive(active); }
  static void Describe(engine::ClassBuilder<ShopItemNotBuyedStateViewV2>& is);

 private:
  engine::Ref<SmallPriceViewV2> _priceView;
  engine::Ref<engine::Image> _marker;
};

// The card of an item in a list, with its state for the player (template "Menu/ListCard").
class ShopCCItemViewItemV2 : public BaseCCItemViewItemV2 {
 public:
  ENGINE_NESTED_ENUM(ViewState, int32_t, NotBuyed, Equipped, Unequipped, Locked);

  // Sets how the card finds out whether an item is equipped. By default it uses CCItem::IsUsedByLocalUser.
  void Init(std::function<bool(const CCItem&)> isItemEquipped) { _isItemEquipped = std::move(isItemEquipped); }
  using BaseCCItemViewItemV2::Fill;
  // Shows the item. A selected card ignores clicks.
  virtual void Fill(CCItem& itemData, bool isSelected, engine::Callback<ShopCCItemViewItemV2&> onClickHandler);

  virtual ViewState DetermineState(const CCItem& item) const;
  void Select() { SetSelected(true); }
  void Deselect() { SetSelected(false); }
  bool IsSelected() const { return _isSelected; }

  void OnItemClicked() override;
  static void Describe(engine::ClassBuilder<ShopCCItemViewItemV2>& is);

 protected:
  bool IsEquipped(const CCItem& item) const;
  virtual void SetState(ViewState state);
  virtual void OnSelectedStateChanged(bool /*isSelected*/) {}

 private:
  void SetSelected(bool isSelected);

  // Any of these may be null.
  engine::Ref<engine::SceneObject> _equippedState;
  engine::Ref<ShopItemNotBuyedStateViewV2> _notBuyedState;
  engine::Ref<UpgradeRankPanelV2> _ranks;  // for owned items

  std::function<bool(const CCItem&)> _isItemEquipped;  // set by the window
  engine::Callback<ShopCCItemViewItemV2&> _onClickHandler;
  bool _isSelected = false;
};

// The card of an upgradable item. The player owns the item if he owns any level of it.
class CCUpgradableItemViewV2 : public ShopCCItemViewItemV2 {
 public:
  ViewState DetermineState(const CCItem& item) const override;
  static void Describe(engine::ClassBuilder<CCUpgradableItemViewV2>& is);
};
