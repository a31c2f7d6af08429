#include "game/ui/menu/armory/WeaponPartInfoPanelV2.h"

#include "engine/base/Format.h"
#include "engine/ui/Text.h"
#include "game/profile/items/Weapon.h"

using namespace engine;

namespace {

struct PartStat {
  float WeaponPart::*value;
  std::string_view term;
  TextFormat format = TextFormat::Percent;
  ItemCharacteristic::Change change = ItemCharacteristic::Change::MoreIsBetter;
};

using enum TextFormat;
using enum ItemCharacteristic::Change;
constexpr PartStat kPartStats[] = {
    {&WeaponPart::DamagePercent, "Items/txtDamage"},
    {&WeaponPart::AccuracyPoint, "Items/txtAccuracy"},
    {&WeaponPart::FireratePercent, "Items/txtFirerate"},
    {&WeaponPart::ReloadTimePercent, "Items/txtReloadTime", Percent, LessIsBetter},
    {&WeaponPart::RangePoint, "Items/txtRange", Meters},
    {&WeaponPart::DamageAtDistancePercent, "Items/txtDamageAtDistance"},
    {&WeaponPart::PrecisionInMotionPercent, "Items/txtPrecisionInMotion"},
    {&WeaponPart::AdditionalAmmo, "Items/txtMagazine", Number},
    {&WeaponPart::ArmorPenetration, "Items/txtArmorPenetration"},
    {&WeaponPart::AimingTime, "Items/txtAimingTime", Percent, LessIsBetter},
    {&WeaponPart::HeadDamage, "Items/txtHeadDamage"},
    {&WeaponPart::MovementSpeed, "Items/txtMovementSpeed"},
    {&WeaponPart::AmmoTotalPercent, "Items/txtMagazine"},
    {&WeaponPart::AmmoTotalPercent, "Items/txtReserve"},
};

}  // namespace

ENGINE_DESCRIBE(WeaponPartInfoPanelV2) {
  is.Base<EquipmentBaseInfoViewV2>();
  is.Fields<&WeaponPartInfoPanelV2::_withoutWeapon, &WeaponPartInfoPanelV2::_sniperEmptyNotification>();
}

void WeaponPartInfoPanelV2::Init(const Weapon& weapon) {
  _currentWeapon = &weapon;
}

std::vector<ItemCharacteristic> WeaponPartInfoPanelV2::Characteristics(CCItem& item) const {
  const auto& part = dynamic_cast<const WeaponPart&>(item);
  if (part.PartType == WeaponPartType::SKIN || part.PartType == WeaponPartType::TRINKET) return {};
  float best = part.Power;
  for (const auto& other : _currentWeapon->PossibleParts) {
    if (other->PartType == part.PartType && other->IsEnabled) best = std::max(best, other->Power);
  }
  std::vector<ItemCharacteristic> rows = {{.term = "Items/txtPower", .value = part.Power, .maximum = best}};
  if (part.ZoomPoint != 0) {
    rows.push_back({.term = "Items/txtZoom",
                    .text = ItemCharacteristics::TextOf(part.ZoomPoint, MultiplyingFactor),
                    .change = MoreIsBetter});
  }
  if (part.IsInvisibleForRadar) rows.push_back({.term = "Items/txtSilent", .text = " ", .change = MoreIsBetter});
  for (const PartStat& stat : kPartStats) {
    rows.push_back({.term = stat.term, .value = part.*stat.value, .format = stat.format, .change = stat.change});
  }
  return rows;
}

void WeaponPartInfoPanelV2::ShowState(CCItem& item) {
  EquipmentBaseInfoViewV2::ShowState(item);
  _sniperEmptyNotification->SetActive(false);
  _withoutWeapon->Owner().SetActive(false);
  if (_currentWeapon->IsBuyed) return;
  // Included parts come with the weapon, so they are shown as equipped.
  const bool isIncluded = IsEquipped(item), isLocked = !isIncluded && !item.IsBuyed && item.IsLocked();
  SetStatesActive(isLocked, false, isIncluded, false);
  _withoutWeapon->Owner().SetActive(!isIncluded && !isLocked);
  _withoutWeapon->SetTerm(item.IsBuyed ? "Items/txtPartOwned" : "Items/txtWeaponFirst");
}

void WeaponPartInfoPanelV2::FillWithoutPart(WeaponPartType type, const std::function<bool()>& isAnyFitted) {
  FillWithoutItem(Format("Gui/txtWithoutItem_{0}", type), isAnyFitted);
  _withoutWeapon->Owner().SetActive(false);
  _sniperEmptyNotification->SetActive(type == WeaponPartType::OPTIC &&
                                      _currentWeapon->WeaponType == WeaponType::SNIPER_RIFLE);
}
