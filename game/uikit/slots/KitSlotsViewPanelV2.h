#pragma once

#include <map>

#include "engine/base/Callback.h"
#include "engine/ui/List.h"
#include "game/uikit/slots/SlotViews.h"
#include "game/uikit/slots/UIKitViewItemV2.h"

class IConsumableCCItem;

// The player's kits as a row of buttons, and the items of the selected kit. A click selects a kit. Templates may omit
// slots and the row of buttons.
class KitSlotsViewPanelV2 : public engine::Component {
 public:
  // The handler is called for every click, including clicks on kits that the player does not own.
  void InitCallbacks(engine::Callback<UIKitViewItemV2&> handler) { _onKitSelectedHandler = std::move(handler); }
  virtual void Fill(UserKit* kit);
  void HideEmptySlots();

  static void Describe(engine::ClassBuilder<KitSlotsViewPanelV2>& is);

 protected:
  // The consumables of a kit: explosive grenade, tactical grenade, booster. Null for each empty slot.
  using Consumables = std::array<IConsumableCCItem*, 3>;
  static Consumables ConsumablesOf(const UserKit& kit);

  virtual void FillKitsScrollView();
  virtual int WeaponSlotOnButtons() const;
  virtual void FillConsumableSlots(const UserKit& kit);
  virtual int CountOf(const IConsumableCCItem& item) const;
  virtual void FillNewItemNotificationsPanels();
  virtual void OnKitItemClicked(UIKitViewItemV2& view);

  std::map<int, engine::Ref<UIKitViewItemV2>> _kitViews;  // by kit number

 private:
  void FillSlots(const UserKit* kit);
  void FillNewUpgradeItemNotification();
  // Counts the `items` that fit into each slot, and passes the count to the method `show` of the slot.
  void CountBySlot(const std::vector<const CCItem*>& items, void (BaseSlotViewV2::*show)(int)) const;

  engine::ListOf<UIKitViewItemV2> _uiKitsGrid;
  engine::Ref<WeaponSlotViewV2> _mainWpnSlotView, _sidearmWpnSlotView, _thirdWpnSlotView;
  engine::Ref<WearSlotViewV2> _maskSlotView, _armorSlotView, _bootsSlotView, _headSlotView;
  engine::Ref<HatSlotView> _hatSlotView;
  // Only their badges are filled here. Gloves have no slot, but share a button.
  engine::Ref<BaseSlotViewV2> _skinSlotView, _glovesSlotView;
  engine::Ref<BoostSlotViewV2> _explosiveGrenadeSlotView, _tacticalGrenadeSlotView, _boosterSlotView;
  engine::Ref<KillStreakSlotViewV2> _killStreak_1, _killStreak_2;
  engine::Callback<UIKitViewItemV2&> _onKitSelectedHandler;
};
