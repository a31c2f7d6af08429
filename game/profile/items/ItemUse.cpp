// The functions of all item classes that depend on the local player. The other files of this folder do not use the
// profile.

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
#include "game/profile/kits/LocalWeaponPartSlot.h"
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

void Weapon::EquipToLocalUser(bool delayedRequest) {
  if (UserKit* kit = SelectedKit()) kit->WeaponSlot.Set(this, true, delayedRequest);
}

LocalWeaponPartSlot& Weapon::PartSlot() {
  if (!_partSlot) _partSlot = std::make_unique<LocalWeaponPartSlot>(*this);
  return static_cast<LocalWeaponPartSlot&>(*_partSlot);
}

bool WeaponPart::IsEquippedWithAnyWeapon() const {
  return std::ranges::any_of(AllowedWeapons, [this](const auto& weapon) { return weapon->FittedParts().IsSet(*this); });
}

bool Wear::IsUsedByLocalUser() const {
  return SelectedKit() && SelectedKit()->View.IsDressed(this);
}

void Wear::EquipToLocalUser(bool delayedRequest) {
  if (UserKit* kit = SelectedKit()) kit->View.Dress(this, delayedRequest);
}

bool Grenade::IsUsedByLocalUser() const {
  return SelectedKit() && SelectedKit()->GrenadeSlot.IsSet(this);
}

void Grenade::EquipToLocalUser(bool delayedRequest) {
  if (UserKit* kit = SelectedKit()) kit->GrenadeSlot.Set(this, true, delayedRequest);
}

bool Booster::IsUsedByLocalUser() const {
  return SelectedKit() && SelectedKit()->BoosterSlot.IsSet(this);
}

void Booster::EquipToLocalUser(bool delayedRequest) {
  if (UserKit* kit = SelectedKit()) kit->BoosterSlot.Set(this, delayedRequest);
}

bool KillStreak::IsUsedByLocalUser() const {
  return SelectedKit() && SelectedKit()->KillStreakSlot.IsSet(this) != KillStreakSlot::None;
}

bool Card::IsUsedByLocalUser() const {
  return LocalUser::CardID() == ItemID;
}

void Card::EquipToLocalUser(bool delayedRequest) {
  LocalUser::SetCardId(ItemID, delayedRequest);
}

bool Logo::IsUsedByLocalUser() const {
  return LocalUser::LogoID() == ItemID;
}

void Logo::EquipToLocalUser(bool delayedRequest) {
  LocalUser::SetLogoId(ItemID, delayedRequest);
}

bool Medal::IsUsedByLocalUser() const {
  return LocalUser::MedalSlot().IsSetToAnySlot(this);
}
