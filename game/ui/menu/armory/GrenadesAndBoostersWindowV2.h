#pragma once

#include <optional>

#include "game/ui/menu/armory/KitWatch.h"
#include "game/ui/menu/items/EquipmentSelectWindowV2.h"
#include "game/ui/menu/items/FilterTabs.h"

class IConsumableCCItem;

// A list card of a grenade or booster, with the number that the player owns.
class ConsumableItemView : public ShopCCItemViewItemV2 {
 public:
  using ShopCCItemViewItemV2::Fill;
  void Fill(CCItem& itemData, bool isSelected, engine::Callback<ShopCCItemViewItemV2&> onClickHandler) override;
  ViewState DetermineState(const CCItem& item) const override;
  static void Describe(engine::ClassBuilder<ConsumableItemView>& is);

 private:
  engine::Ref<engine::Text> _countLabel;
};
using GrenadeItemViewV2 = ConsumableItemView;
using BoosterItemViewV2 = ConsumableItemView;

// The information panel of a grenade or booster. The player can buy more of it whether or not it is equipped.
class ConsumableInfoView : public EquipmentBaseInfoViewV2 {
 public:
  static void Describe(engine::ClassBuilder<ConsumableInfoView>& is);

 protected:
  std::vector<ItemCharacteristic> Characteristics(CCItem& item) const override;
  const CCItem* EquippedInPlaceOf(const CCItem& item) const override;
  void ShowState(CCItem& item) override;

 private:
  engine::Ref<ItemLockedAndExistStateView> _lockedAndExistStateView;
  engine::Ref<engine::SceneObject> _cantEquipStateViewGO;  // shown if the player has none left
};
using GrenadeInfoViewV2 = ConsumableInfoView;
using BoosterInfoViewV2 = ConsumableInfoView;

// The window of consumables, with tabs for explosive grenades, tactical grenades and boosters.
class GrenadesAndBoostersWindowV2 : public EquipmentSelectWindowV2 {
 public:
  ENGINE_NESTED_ENUM(TabType, int32_t, None, ExplosiveGrenade, TacticalGrenade, Boosters);

  static void Open(TabType tab, IConsumableCCItem* item = nullptr);
  static TabType TabOf(const CCItem& item);
  void Init(TabType tab, IConsumableCCItem* item = nullptr);

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<GrenadesAndBoostersWindowV2>& is);

 protected:
  void Fill() override;
  void OnBuyBtnClicked(CCItem& item) override;

 private:
  std::vector<CCItem*> ItemsToShow() const;

  engine::Ref<BaseFilterPanelV2> _tabs;  // in the order of TabType
  TabType _tab = TabType::ExplosiveGrenade;
  std::optional<KitWatch> _kit;
};
