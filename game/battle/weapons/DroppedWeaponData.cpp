#include "game/battle/weapons/DroppedWeaponData.h"

#include "engine/base/Log.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"

using namespace engine;

DroppedWeaponData::DroppedWeaponData(battle::DroppedWeaponDC record) : DroppedWeaponDC(std::move(record)) {
  if (!WpnParts) return;
  for (const battle::DroppedWeaponPartDC& part : *WpnParts) {
    WeaponPartType type = part.PartType.value_or(WeaponPartType::NONE);
    std::string name = part.SystemName;
    if (part.PartID) {
      const WeaponPart* const item = FindItem(ShopManager::Instance().WeaponParts, *part.PartID);
      if (!item) {
        Log::Error(
            "[DroppedWeaponData.ctor] Can't find shop weapon part with ID '{0}'! DropID={1}, WpnType={2}, "
            "WpnSlotIndex={3}, WpnID={4}",
            *part.PartID, DropID, WpnType, WpnSlotIndex, WpnID);
        continue;
      }
      type = item->PartType;
      name = item->SystemName;
    }
    const auto [known, isNew] = Parts.try_emplace(type, name);
    if (isNew) continue;
    Log::Error(
        "[DroppedWeaponData.ctor] Dictionary already have weapon part with type {0}. Exist part={1}, new part={2}",
        type, known->second, name);
    known->second = name;
  }
}

std::string DroppedWeaponData::ToString() const {
  std::string text = Format(
      "[DroppedWeaponData] DropID={0}, WpnType={1}, WpnSlotIndex={2}, WpnID={3}, TimeWhenDropWillDisappear={4}, "
      "DropTrajectoryData={5}, OldDropIDToRemove={6}, DisableDropAcceleration={7}",
      DropID, WpnType, WpnSlotIndex, WpnID, TimeWhenDropWillDisappear.value_or(0), DropTrajectoryData,
      OldDropIDToRemove.value_or(0), DisableDropAcceleration);
  for (const auto& [type, name] : Parts) text += Format("\nWpnPart=({0} => {1})", type, name);
  return text;
}
