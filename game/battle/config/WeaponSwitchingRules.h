#pragma once

#include <string>
#include <vector>

#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"
#include "game/core/types/WeaponType.h"

// Decides which weapon a fighter switches to automatically. Used by weapons/WeaponSwitching.h.
class WeaponSwitchingRules : public engine::Asset {
 public:
  // `ToSlot` is the slot to try after `FromSlot`. Slots count from 1 here.
  struct SlotRule {
    int FromSlot = 0, ToSlot = 0;
    static void Describe(engine::ClassBuilder<SlotRule>& is);
  };

  std::vector<SlotRule> SlotRules;
  // Indices (from 0) of the slots whose weapon a player may hold at a spawn. Slot 0 is always allowed.
  std::vector<uint8_t> RespawnableSlots;
  // Weapons that are reloaded when empty, instead of switching to another one.
  std::vector<WeaponType> RetentionWeaponTypes{WeaponType::GRENADE_LAUNCHER};
  std::vector<std::string> RetentionWeaponNames;

  bool IsSlotRespawnable(uint8_t slotIndex) const;
  static void Describe(engine::ClassBuilder<WeaponSwitchingRules>& is);
};
