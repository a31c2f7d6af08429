#pragma once

#include <optional>

#include "game/ui/menu/armory/KitWatch.h"
#include "game/ui/menu/items/EquipmentSelectWindowV2.h"
#include "game/ui/menu/items/FilterTabs.h"
#include "game/uikit/PopupInfoV2.h"

// Says that a killstreak cannot be equipped in both slots.
class KillStreaksSlotErrorPopup : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::KillStreaksSlotErrorPopup;

  void OnCloseBtnClicked() override { Destroy(); }
  static void Describe(engine::ClassBuilder<KillStreaksSlotErrorPopup>& is);
};

// State view of a killstreak that is equipped in the kit's other killstreak slot.
class KillStreakEquippedInOtherSlotStateViewV2 : public ItemViewStateBaseV2 {
 public:
  using ItemViewStateBaseV2::Fill;
  void Fill(int usedSlot);
  void OnEquipBtnClicked() { Do(&ItemCallbacks::onEquip); }
  static void Describe(engine::ClassBuilder<KillStreakEquippedInOtherSlotStateViewV2>& is);

 private:
  engine::Ref<engine::LocalisedText> _usedSlotLocParams;
};

// The information panel of a killstreak. Its template is part of "Menu/KillStreaks".
class KillStreakInfoViewV2 : public EquipmentBaseInfoViewV2 {
 public:
  void Init(int killStreakSlot) { _killStreakSlot = killStreakSlot; }
  void InitCallbacks(ItemCallbacks callbacks) override;
  static void Describe(engine::ClassBuilder<KillStreakInfoViewV2>& is);

 protected:
  std::vector<ItemCharacteristic> Characteristics(CCItem& item) const override;
  const CCItem* EquippedInPlaceOf(const CCItem& item) const override;
  void ShowState(CCItem& item) override;

 private:
  engine::Ref<KillStreakEquippedInOtherSlotStateViewV2> _equippedInOtherSlotStateView;
  int _killStreakSlot = KillStreakSlot::First;
};

// Lists all killstreaks, and equips one in either of the kit's two slots.
class KillStreaksWindowV2 : public EquipmentSelectWindowV2 {
 public:
  static void Open(KillStreakSlot::Slot slot, KillStreak* killStreak = nullptr);
  void Init(KillStreakSlot::Slot killStreakSlotID, KillStreak* itemToSelectOnShow = nullptr);
  bool IsItemEquipped(const CCItem& item) const override;
  bool SelectTutorialItem();  // selects the second killstreak of the list; false if there is none
  engine::UiRect& KillstreaksPanel() const { return *_killstreaksPanel; }  // the information panel

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<KillStreaksWindowV2>& is);

 protected:
  void Fill() override;
  void OnBuyBtnClicked(CCItem& item) override;
  void OnUpgradeBtnClicked(CCItem& item) override;
  void OnEquipBtnClicked(CCItem& item) override;

 private:
  engine::Ref<BaseFilterPanelV2> _tabs;  // in the order of the slots
  engine::Ref<engine::UiRect> _killstreaksPanel;
  KillStreakSlot::Slot _killStreakSlot = KillStreakSlot::First;
  std::optional<KitWatch> _kit;
};
