#pragma once

#include <functional>

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"

class CCItem;
class ItemCardView;

// An item of the catalogue in a window's list: "Menu/ListCard".
class ShopCCItemViewItemV2 : public engine::Component {
 public:
  // Without this test, the item itself says whether it is in use.
  void Init(std::function<bool(const CCItem&)> isItemEquipped) { _isItemEquipped = std::move(isItemEquipped); }
  // A selected card takes no clicks.
  virtual void Fill(CCItem& itemData, bool isSelected, engine::Callback<ShopCCItemViewItemV2&> onClickHandler);
  void Deselect() { SetSelected(false); }
  bool IsSelected() const { return _isSelected; }
  CCItem* ItemData() const;

  void OnItemClicked();
  static void Describe(engine::ClassBuilder<ShopCCItemViewItemV2>& is);

 private:
  void SetSelected(bool isSelected);

  engine::Ref<ItemCardView> _card;
  engine::Ref<engine::SceneObject> _equippedState;
  engine::Ref<CCItem> _itemData;
  std::function<bool(const CCItem&)> _isItemEquipped;  // of the window that the card lies in
  engine::Callback<ShopCCItemViewItemV2&> _onClickHandler;
  bool _isSelected = false;
};
