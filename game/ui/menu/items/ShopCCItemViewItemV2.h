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

// On the card of an item that the player does not have: its price, or a sign of where else it may be had.
class ShopItemNotBuyedStateViewV2 : public engine::Component {
 public:
  void Fill(const CCItem& item);
  void SetActiveState(bool active) { Owner().SetActive(active); }
  static void Describe(engine::ClassBuilder<ShopItemNotBuyedStateViewV2>& is);

 private:
  engine::Ref<SmallPriceViewV2> _priceView;
  engine::Ref<engine::Image> _marker;
};

// An item of the catalogue in a window's list, and what it is to the player: "Menu/ListCard".
class ShopCCItemViewItemV2 : public BaseCCItemViewItemV2 {
 public:
  ENGINE_NESTED_ENUM(ViewState, int32_t, NotBuyed, Equipped, Unequipped, Locked);

  // Without this test, the item itself says whether it is in use.
  void Init(std::function<bool(const CCItem&)> isItemEquipped) { _isItemEquipped = std::move(isItemEquipped); }
  // A selected card takes no clicks.
  using BaseCCItemViewItemV2::Fill;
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

  // Each may be missing.
  engine::Ref<engine::SceneObject> _equippedState;
  engine::Ref<ShopItemNotBuyedStateViewV2> _notBuyedState;
  engine::Ref<UpgradeRankPanelV2> _ranks;  // of what is owned

  std::function<bool(const CCItem&)> _isItemEquipped;  // of the window that the card lies in
  engine::Callback<ShopCCItemViewItemV2&> _onClickHandler;
  bool _isSelected = false;
};

// For items of a chain of upgrades: having any level of it is having the item.
class CCUpgradableItemViewV2 : public ShopCCItemViewItemV2 {
 public:
  ViewState DetermineState(const CCItem& item) const override;
  static void Describe(engine::ClassBuilder<CCUpgradableItemViewV2>& is);
};
