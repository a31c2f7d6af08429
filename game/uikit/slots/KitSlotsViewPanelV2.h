#pragma once

#include <map>

#include "engine/base/Callback.h"
#include "engine/ui/List.h"
#include "game/uikit/slots/SlotViews.h"
#include "game/uikit/slots/UIKitViewItemV2.h"

class IConsumableCCItem;

// The player's kits as a row of buttons, and what the selected one holds. A click selects a kit. A template leaves out
// the slots that it has no use for, and even the row.
class KitSlotsViewPanelV2 : public engine::Component {
 public:
  // The handler hears of every click, also on a kit that is not bought.
  void InitCallbacks(engine::Callback<UIKitViewItemV2&> handler) { _onKitSelectedHandler = std::move(handler); }
  virtual void Fill(UserKit* kit);
  void HideEmptySlots();

  static void Describe(engine::ClassBuilder<KitSlotsViewPanelV2>& is);

 protected:
  // What is used up: the explosive grenade, the tactical one, and the booster. Null for an empty slot.
  using Consumables = std::array<IConsumableCCItem*, 3>;
  static Consumables ConsumablesOf(const UserKit& kit);

  virtual void FillKitsScrollView();
  virtual int WeaponSlotOnButtons() const;
  virtual void FillConsumableSlots(const UserKit& kit);
  virtual int CountOf(const IConsumableCCItem& item) const;
  virtual void FillNewItemNotificationsPanels();
  virtual void OnKitItemClicked(UIKitViewItemV2& view);

  std::map<int, engine::Ref<UIKitViewItemV2>> _kitViews;  // by the kits' numbers

 private:
  void FillSlots(const UserKit* kit);
  void FillNewUpgradeItemNotification();
  // Hands each slot to `show`, with how many of the items belong into it.
  void CountBySlot(const std::vector<const CCItem*>& items, void (BaseSlotViewV2::*show)(int)) const;

  engine::ListOf<UIKitViewItemV2> _uiKitsGrid;
  engine::Ref<WeaponSlotViewV2> _mainWpnSlotView, _sidearmWpnSlotView, _thirdWpnSlotView;
  engine::Ref<WearSlotViewV2> _maskSlotView, _armorSlotView, _bootsSlotView, _headSlotView;
  engine::Ref<HatSlotView> _hatSlotView;
  engine::Ref<BoostSlotViewV2> _explosiveGrenadeSlotView, _tacticalGrenadeSlotView, _boosterSlotView;
  engine::Ref<KillStreakSlotViewV2> _killStreak_1, _killStreak_2;
  engine::Callback<UIKitViewItemV2&> _onKitSelectedHandler;
};
