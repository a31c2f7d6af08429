#pragma once

#include "engine/scene/SceneObject.h"
#include "game/ui/menu/items/ItemCallbacks.h"

class BlueprintProgressPanelV2;
class TimerPanelV2;
namespace engine {
class Image;
class LocalisedText;
}  // namespace engine

// Base class of the state views at the bottom of an item's panel, with the buttons for this state. One of them is shown
// at a time.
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

// State view of an item that the player owns, but does not use.
class ItemUnequippedStateViewV2 : public ItemViewStateBaseV2 {
 public:
  void Fill(CCItem& item) override;
  void OnEquipBtnClicked() { Do(&ItemCallbacks::onEquip); }
  static void Describe(engine::ClassBuilder<ItemUnequippedStateViewV2>& is);

 private:
  engine::Ref<TimerPanelV2> _timerPanel;  // for a rented item; may be null
};

class ItemEquippedStateViewV2 : public ItemUnequippedStateViewV2 {
 public:
  static void Describe(engine::ClassBuilder<ItemEquippedStateViewV2>& is);
};

// State view of an item for which the player's level is too low.
class ItemLockedStateViewV2 : public ItemViewStateBaseV2 {
 public:
  void Fill(CCItem& item) override;
  static void Describe(engine::ClassBuilder<ItemLockedStateViewV2>& is);

 private:
  engine::Ref<engine::Image> _rankIcon;
  engine::Ref<engine::LocalisedText> _needLvlLocParams;
  engine::Ref<BlueprintProgressPanelV2> _bpPanel;  // may be null
};

// Like ItemLockedStateViewV2, for grenades and boosters of which the player has some, but cannot buy more yet.
class ItemLockedAndExistStateView : public ItemLockedStateViewV2 {
 public:
  void Fill(CCItem& item) override;
  static void Describe(engine::ClassBuilder<ItemLockedAndExistStateView>& is);

 private:
  engine::Ref<engine::LocalisedText> _countToBuyParams;
};

// State view of the entry "no item", which counts as equipped while the slot is empty.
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
