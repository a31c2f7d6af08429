#pragma once

#include "game/ui/menu/items/ShopCCItemViewItemV2.h"

namespace engine {
class Image;
}

// A part in its list. Parts of a weapon that the player does not have are not for sale: he only sees what he has.
class WeaponPartItemV2 : public ShopCCItemViewItemV2 {
 public:
  ViewState DetermineState(const CCItem& item) const override;
  static void Describe(engine::ClassBuilder<WeaponPartItemV2>& is);

 protected:
  void SetState(ViewState state) override;

 private:
  bool IsForSale() const;

  engine::Ref<engine::SceneObject> _buyedState;
};

// A killstreak in its list, with the kit's place that it is in, and whether it is being upgraded.
class KillStreakItemViewV2 : public CCUpgradableItemViewV2 {
 public:
  using CCUpgradableItemViewV2::Fill;
  void Fill(CCItem& itemData) override;
  static void Describe(engine::ClassBuilder<KillStreakItemViewV2>& is);

 private:
  engine::Ref<engine::Image> _equippedSlot;
  engine::Ref<engine::SceneObject> _inProgressNotification;
};
