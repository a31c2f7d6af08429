#include "game/battle/config/WeaponSwitchingRules.h"

#include <algorithm>

ENGINE_DESCRIBE(WeaponSwitchingRules::SlotRule) {
  is.Fields<&SlotRule::FromSlot, &SlotRule::ToSlot>();
}

ENGINE_DESCRIBE(WeaponSwitchingRules) {
  is.Fields<&WeaponSwitchingRules::SlotRules, &WeaponSwitchingRules::RespawnableSlots,
            &WeaponSwitchingRules::RetentionWeaponTypes, &WeaponSwitchingRules::RetentionWeaponNames>();
}

bool WeaponSwitchingRules::IsSlotRespawnable(uint8_t slotIndex) const {
  return slotIndex == 0 || std::ranges::count(RespawnableSlots, slotIndex) > 0;
}
