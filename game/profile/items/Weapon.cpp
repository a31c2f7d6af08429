/*
 * Builds a weapon from its catalogue record and answers questions about its upgrades and parts.
 * The constructor stores only the ids of the included parts; InitIncludedWeaponParts looks them up
 * later, when the parts exist. Possible parts arrive one by one through AddPossibleWeaponPart, and
 * MaxGiven derives the best possible bonuses from them. The parts that the player has fitted are
 * kept apart from both and count only in TotalPower.
 */
#include "game/profile/items/Weapon.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/base/Format.h"
#include "game/profile/items/BaseUpgrade.h"
#include "game/records/ItemRecords.h"

using namespace engine;

// ModelName is derived from SystemName, which the base class must have set before the members are
// initialized. Firerate is rounded to a whole number; in the default rounding mode halves go to
// the even neighbour, so 600.5 becomes 600.
Weapon::Weapon(const JSON_Weapon& json)
    : CCRentableItem(json),
      ModelName(GetModelNameBySystemName(SystemName)),
      WeaponType(static_cast<::WeaponType>(json.wt)),
      Slot(json.ws),
      Power(json.stPo),
      Damage(json.stDa),
      Firerate(std::nearbyint(json.stRa)),
      Accuracy(json.stDe),
      Range(json.stDi),
      MoveSpeed(json.stSp),
      Crit(json.krit),
      LoadedAmmo(static_cast<int>(json.am)),
      TotalAmmo(static_cast<int>(json.amt)),
      _includedPartIDs{json.bS1, json.bS2, json.bS3, json.bS4, json.bS5, json.bS6, json.bS7, json.bS8},
      _isPartFixed{json.bS1d != 0, json.bS2d != 0, json.bS3d != 0, json.bS4d != 0,
                   json.bS5d != 0, json.bS6d != 0, json.bS7d != 0, json.bS8d != 0} {
  ItemID = json.i;
  Order = json.ord;
  ArmoryExp = json.aXp;
  RentDurationLeft = ::Duration::UntilIfAny(json.eD);
  IcoFileName = "Items/Weapon/" + ModelName;
  // All upgrade levels of a weapon have the same name, but different descriptions.
  SetLocalization(Format("Weapons/w_{0}", ItemID));
  Name = Format("Weapons/w_{0}_name", SystemName);
}

std::string Weapon::GetModelNameBySystemName(std::string systemName) {
  constexpr std::string_view kVariantSuffix = "_Sup";
  // Removes the suffix wherever it occurs, not just at the end: "Rifle_Sup_Gold" becomes
  // "Rifle_Gold".
  for (size_t at = 0; (at = systemName.find(kVariantSuffix, at)) != std::string::npos;)
    systemName.erase(at, kVariantSuffix.size());
  return systemName;
}

float Weapon::TotalPower() const {
  return Power + FittedParts().TotalPowerPoints();
}

const Weapon& Weapon::FullyUpgraded() const {
  // The cast gives null if the last level's reward is missing or is not a weapon. The weapon then
  // counts as its own highest upgrade.
  const auto* top = Upgrade ? dynamic_cast<const Weapon*>(Upgrade->GetLastLevel().RewardShopItem.Get()) : nullptr;
  return top ? *top : *this;
}

const WeaponPartSlot& Weapon::FittedParts() const {
  // One shared empty object stands in until _partSlot exists, so callers get a valid reference and
  // this const method need not create anything.
  static const WeaponPartSlot kNone;
  return _partSlot ? *_partSlot : kNone;
}

bool Weapon::IsWeaponPartSuitable(const WeaponPart* part) const {
  return part && std::ranges::any_of(PossibleParts, [&](const Ref<WeaponPart>& possible) { return possible == part; });
}

bool Weapon::CanDetachWpnPart(WeaponPart::Type type) const {
  if (type == WeaponPart::Type::NONE) return false;
  // Flag 0 belongs to type value 1. Types above AMMO have no flag and can be detached; testing for
  // them first keeps the index inside the array.
  return type > WeaponPart::Type::AMMO || !_isPartFixed[static_cast<size_t>(type) - 1];
}

void Weapon::AddPossibleWeaponPart(WeaponPart& part) {
  if (!IsWeaponPartSuitable(&part)) PossibleParts.emplace_back(&part);
}

float Weapon::MaxGiven(float WeaponPart::*stat) const {
  std::map<WeaponPart::Type, float> best;
  for (const Ref<WeaponPart>& part : PossibleParts) {
    const float value = (*part).*stat;
    // Starting from the first value and not from 0 keeps negative maxima: -5 and -3 of one type
    // give -3.
    float& bestOfType = best.try_emplace(part->PartType, value).first->second;
    bestOfType = std::max(bestOfType, value);
  }
  float sum = 0;
  // Only one part of each type can count. If one type offers 5 and 8 and another offers 3, the sum
  // is 8 + 3 = 11.
  for (const auto& [type, value] : best) sum += value;
  return sum;
}

std::string Weapon::ToString() const {
  return Format("[Weapon] ItemID={0}, WeaponType={1}, IsBuyed={2}, State={3}, Upgrade={4}, PartSlot={5}", ItemID,
                WeaponType, IsBuyed, State, Upgrade.Get(), FittedParts());
}
