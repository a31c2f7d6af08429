#include "game/battle/weapons/BattleWeaponParts.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/net/battle/state/KitRecords.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/WeaponPart.h"

using namespace engine;

BattleWeaponPart::BattleWeaponPart(const battle::WeaponPartsDC& record)
    : BattleAdditionalValues(ToBattleValues(record.AVList)) {
  if (!record.PartID) {
    if (!record.PartType) Log::Error("[BattleWeaponPart] PartType has no value! {0}", record);
    if (record.SystemName.empty()) Log::Error("[BattleWeaponPart] SystemName is empty! {0}", record);
    PartType = record.PartType.value_or(WeaponPartType::NONE);
    SystemName = record.SystemName;
  } else if (const WeaponPart* const item = FindItem(ShopManager::Instance().WeaponParts, *record.PartID)) {
    PartType = item->PartType;
    SystemName = item->SystemName;
  } else {
    Log::Error("[BattleWeaponPart] Can't find weapon part with id '{0}'! {1}", *record.PartID, record);
  }
}

BattleWeaponParts::BattleWeaponParts(const battle::KitWeaponPartsDC& records) {
  for (const battle::WeaponPartsDC& record : records) {
    BattleWeaponPart part(record);
    if (Find(part.PartType)) {
      Log::Error("[BattleWeaponParts] Can't add part of type '{0}': already has the same key!", part.PartType);
    } else {
      _parts.push_back(std::move(part));
    }
  }
}

BattleWeaponPart* BattleWeaponParts::Find(WeaponPartType type) {
  const auto found = std::ranges::find(_parts, type, &BattleWeaponPart::PartType);
  return found != _parts.end() ? &*found : nullptr;
}

const BattleWeaponPart* BattleWeaponParts::Optics() const {
  const auto found = std::ranges::find(_parts, WeaponPartType::OPTIC, &BattleWeaponPart::PartType);
  return found != _parts.end() ? &*found : nullptr;
}
