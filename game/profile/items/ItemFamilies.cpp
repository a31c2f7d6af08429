#include "game/profile/items/ItemFamilies.h"

#include "game/profile/items/BaseUpgrade.h"

bool IUpgradableCCItem::CanBeUpgradedToNextLevel() const {
  return Upgrade && Upgrade->IsEnabled && Upgrade->RewardShopItem && !Upgrade->IsLocked();
}

void CCRentableItem::ExtendRentDuration(int sec) {
  const float secLeft = IsRentActive() ? RentDurationLeft->TotalSecLeft() : 0;
  RentDurationLeft.emplace(secLeft + sec + 1);
}

void CCRentableItem::RentIsOver() {
  RentDurationLeft.reset();
  IsBuyed = false;
}
