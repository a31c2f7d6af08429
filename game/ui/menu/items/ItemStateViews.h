#pragma once

#include "engine/scene/SceneObject.h"
#include "game/ui/menu/items/ItemCallbacks.h"

class BlueprintProgressPanelV2;
class CurrentItemPanel;
class TimerPanelV2;
namespace engine {
class Image;
class LocalisedText;
}  // namespace engine

// Base of what an item's panel shows at its foot: where the player stands with the item, and what he can do about it.
// One of them is seen at a time.
class ItemViewStateBaseV2 : public engine::Component {
 public:
  bool IsStateActive() const { return Owner().IsActiveSelf(); }
  void SetState(bool newState) { Owner().SetActive(newState); }

  virtual void InitCallbacks(const ItemCallbacks& callbacks) { _callbacks = callbacks; }
  virtual void Fill(CCItem& item);
  CCItem* ItemModel() const;

  static void Describe(engine::ClassBuilder<ItemViewStateBaseV2>& is);

 protected:
  using Action = engine::Callback<CCItem&> ItemCallbacks::*;
  void Do(Action action) const;

  ItemCallbacks _callbacks;
  engine::Ref<CCItem> _itemModel;
};

// Owned, and not in use.
class ItemUnequippedStateViewV2 : public ItemViewStateBaseV2 {
 public:
  void Fill(CCItem& item) override { Fill(item, {}); }
  // With the term of what is in use in its place.
  virtual void Fill(CCItem& item, std::string_view currentItemName);
  void OnEquipBtnClicked() { Do(&ItemCallbacks::onEquip); }
  static void Describe(engine::ClassBuilder<ItemUnequippedStateViewV2>& is);

 private:
  // Each may be missing.
  engine::Ref<TimerPanelV2> _timerPanel;  // of what is rented
  engine::Ref<CurrentItemPanel> _currentItemPanel;
};

class ItemEquippedStateViewV2 : public ItemUnequippedStateViewV2 {
 public:
  static void Describe(engine::ClassBuilder<ItemEquippedStateViewV2>& is);
};

// The player's level is too low to get it.
class ItemLockedStateViewV2 : public ItemViewStateBaseV2 {
 public:
  void Fill(CCItem& item) override;
  static void Describe(engine::ClassBuilder<ItemLockedStateViewV2>& is);

 private:
  engine::Ref<engine::Image> _rankIcon;
  engine::Ref<engine::LocalisedText> _needLvlLocParams;
  engine::Ref<BlueprintProgressPanelV2> _bpPanel;  // may be missing
};

// What is used up: the player has some, but may not buy more yet.
class ItemLockedAndExistStateView : public ItemLockedStateViewV2 {
 public:
  void Fill(CCItem& item) override;
  static void Describe(engine::ClassBuilder<ItemLockedAndExistStateView>& is);

 private:
  engine::Ref<engine::LocalisedText> _countToBuyParams;
};

// The choice of no item for a place: it is in use while the place is empty.
class ItemEmptyStateViewV2 : public ItemViewStateBaseV2 {
 public:
  using ItemViewStateBaseV2::Fill, ItemViewStateBaseV2::InitCallbacks;
  void InitCallbacks(engine::Callback<> onEquipBtnClicked) { _onEquipBtnClicked = std::move(onEquipBtnClicked); }
  void Fill(std::function<bool()> isAnyItemEquippedInSlot);
  void Refill();
  void OnEquipBtnClicked() { _onEquipBtnClicked(); }
  static void Describe(engine::ClassBuilder<ItemEmptyStateViewV2>& is);

 private:
  engine::Ref<engine::SceneObject> _equippedPanel, _equipBtn;
  engine::Callback<> _onEquipBtnClicked;
  std::function<bool()> _isAnyItemEquippedInSlot;
};
