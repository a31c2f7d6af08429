#pragma once

#include "game/ui/menu/items/ShopCCItemViewItemV2.h"

namespace engine {
class Image;
}

// A list card of a weapon part. If the player does not own the weapon, its parts are not for sale, and the card only
// shows whether the player owns the part.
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

// A list card of a killstreak, with the kit slot that holds it and a mark while an upgrade is in progress.
class KillStreakItemViewV2 : public CCUpgradableItemViewV2 {
 public:
  using CCUpgradableItemViewV2::Fill;
  void Fill(CCItem& itemData) override;
  static void Describe(engine::ClassBuilder<KillStreakItemViewV2>& is);

 private:
  engine::Ref<engine::Image> _equippedSlot;
  engine::Ref<engine::SceneObject> _inProgressNotification;
};
