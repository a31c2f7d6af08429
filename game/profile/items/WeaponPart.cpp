/*
 * Builds a weapon part from its record and connects it to the weapons that it fits. The ids are
 * looked up during construction, so the list of weapons must be filled before the first part is
 * created. The resulting references choose the icon of a skin and pass the mark for new items on
 * to the player's weapons.
 */
#include "game/profile/items/WeaponPart.h"

#include <cmath>

#include "engine/base/Parse.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/profile/items/Weapon.h"
#include "game/records/ItemRecords.h"

using namespace engine;

namespace {

std::vector<Ref<Weapon>> FindAllowedWeapons(const JSON_WeaponPart& json, const ItemList<Weapon>& weapons) {
  std::vector<Ref<Weapon>> allowed;
  for (const std::string& text : json.wids) {
    // Spaces around an id are removed before parsing. Text that is still not a number is reported,
    // and the loop goes on with the next id.
    const std::optional<int> id = ParseNumber<int>(Trim(text));
    if (!id) {
      ExceptionAnalytic::Instance().AddException(
          "[WeaponPart.ctor(JSON_WeaponPart)] Can`t parse weapon id. id str={0} partId={1}", text, json.i);
    } else if (Weapon* weapon = FindItem(weapons, *id)) {
      allowed.emplace_back(weapon);
    } else {
      ExceptionAnalytic::Instance().AddException(
          "[WeaponPart.ctor(JSON_WeaponPart)] Can`t find weapon in shop. wpnID={0} partId={1}", *id, json.i);
    }
  }
  // The order of the document is kept, which matters for skins: their icon depends on the first
  // weapon found.
  return allowed;
}

}  // namespace

// AllowedWeapons is filled here in the initializer list, so the body can already use it for the
// icon. FireratePercent is rounded to a whole number, as is the weapon's own Firerate. Only the
// value 1 of stVi makes the part hide its user from the radar.
WeaponPart::WeaponPart(const JSON_WeaponPart& json, const ItemList<Weapon>& weapons)
    : CCItem(json),
      PartType(static_cast<Type>(json.wpt)),
      AllowedWeapons(FindAllowedWeapons(json, weapons)),
      Power(json.stPo),
      FireratePercent(std::nearbyint(json.stRa)),
      DamagePercent(json.stDa),
      DamageAtDistancePercent(json.stDaM),
      HeadDamage(json.stDaH),
      ArmorPenetration(json.stPe),
      RangePoint(json.stDi),
      AccuracyPoint(json.stDe),
      PrecisionInMotionPercent(json.stDeR),
      ZoomPoint(json.stOp),
      AimingTime(json.stDl),
      ReloadTimePercent(json.stRt),
      AmmoTotalPercent(json.stAm),
      AdditionalAmmo(json.stAmM),
      MovementSpeed(json.stSp),
      IsInvisibleForRadar(json.stVi == 1) {
  ItemID = json.i;
  Order = json.ord;
  // The image of a skin shows the first weapon that it fits.
  IcoFileName = PartType == Type::SKIN && !AllowedWeapons.empty()
                    ? Format("Items/WeaponSkin/{0}_{1}", AllowedWeapons.front()->ModelName, SystemName)
                    : "Items/WeaponPart/" + SystemName;
  SetLocalization("WeaponParts/wpnParts_" + SystemName);
}

void WeaponPart::ChangeNewAddedStatus(bool status) {
  CCItem::ChangeNewAddedStatus(status);
  // Removing the mark affects only the part. Weapons that were marked because of it are not
  // touched here.
  if (!status) return;
  for (const Ref<Weapon>& weapon : AllowedWeapons) {
    // Weapons that the player does not own or that are locked are skipped.
    if (weapon->IsBuyed && !weapon->IsLocked()) OnNewItemAdded(*weapon);
  }
}

std::string WeaponPart::ToString() const {
  std::string allowed;
  // The separator is added before every id but the first, so ids 3 and 7 give "3 7".
  for (const Ref<Weapon>& weapon : AllowedWeapons) allowed += (allowed.empty() ? "" : " ") + ToText(weapon->ItemID);
  return Format(
      "[WeaponPart] PartID={0}, PartType={1}, AllowedWeapons={2}, base={3}, Rapidity={4}, Distance={5}, Damage={6}, "
      "Deviation={7}, Power={8}, IsEquippedToAnyWeapon={9}",
      ItemID, PartType, allowed, CCItem::ToString(), FireratePercent, RangePoint, DamagePercent, AccuracyPoint, Power,
      IsEquippedWithAnyWeapon());
}
