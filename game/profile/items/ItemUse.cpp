// What the items are to the signed-in player. The items' other files know nothing of the profile.

#include <algorithm>

#include "game/profile/items/BaseUpgrade.h"
#include "game/profile/items/Booster.h"
#include "game/profile/items/Card.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Logo.h"
#include "game/profile/items/Medal.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/Wear.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/LocalUser.h"

namespace {

UserKit* SelectedKit() {
  return LocalUser::KitsCtrl().SelectedKit();
}

}  // namespace

bool CCItem::IsLocked() const {
  return int64_t{LocalUser::Level()} < int64_t{NeedLvl};
}

bool BaseUpgrade::IsLocked() const {
  return LocalUser::Level() < NeedLvl;
}

bool Weapon::IsUsedByLocalUser() const {
  return IsBuyed && SelectedKit() && SelectedKit()->WeaponSlot.IsSet(this);
}

void Weapon::EquipToLocalUser(bool) {
  if (UserKit* kit = SelectedKit()) kit->WeaponSlot.SetSlot(Slot, this);
}

bool WeaponPart::IsEquippedWithAnyWeapon() const {
  return std::ranges::any_of(AllowedWeapons, [this](const auto& weapon) { return weapon->FittedParts().IsSet(*this); });
}

bool Wear::IsUsedByLocalUser() const {
  return SelectedKit() && Equals(SelectedKit()->View[WearType]);
}

void Wear::EquipToLocalUser(bool) {
  if (UserKit* kit = SelectedKit()) kit->View.Dress(*this);
}

bool Grenade::IsUsedByLocalUser() const {
  return SelectedKit() && SelectedKit()->GrenadeSlot.IsSet(this);
}

void Grenade::EquipToLocalUser(bool) {
  if (UserKit* kit = SelectedKit()) kit->GrenadeSlot.SetSlot(static_cast<int>(Slot), this);
}

bool Booster::IsUsedByLocalUser() const {
  return SelectedKit() && SelectedKit()->BoosterSlot.IsSet(this);
}

void Booster::EquipToLocalUser(bool) {
  if (UserKit* kit = SelectedKit()) kit->BoosterSlot.SetSlot(Slot, this);
}

bool KillStreak::IsUsedByLocalUser() const {
  return SelectedKit() && SelectedKit()->KillStreakSlot.IsSet(this);
}

// The profile does not hold its card, logo and medals yet.

bool Card::IsUsedByLocalUser() const {
  return CCItem::IsUsedByLocalUser();
}

void Card::EquipToLocalUser(bool delayedRequest) {
  CCItem::EquipToLocalUser(delayedRequest);
}

bool Logo::IsUsedByLocalUser() const {
  return CCItem::IsUsedByLocalUser();
}

void Logo::EquipToLocalUser(bool delayedRequest) {
  CCItem::EquipToLocalUser(delayedRequest);
}

bool Medal::IsUsedByLocalUser() const {
  return CCItem::IsUsedByLocalUser();
}
