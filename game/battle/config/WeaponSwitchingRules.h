#pragma once

#include <string>
#include <vector>

#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"
#include "game/core/types/WeaponType.h"

// Which weapon a fighter changes to by himself; weapons/WeaponSwitching.h goes by them.
class WeaponSwitchingRules : public engine::Asset {
 public:
  // One step of the ring. Here slots count from 1.
  struct SlotRule {
    int FromSlot = 0, ToSlot = 0;
    static void Describe(engine::ClassBuilder<SlotRule>& is);
  };

  std::vector<SlotRule> SlotRules;
  std::vector<uint8_t> RespawnableSlots;  // from 0; he may begin a life with these in hand, and always with the first
  // These are reloaded rather than left.
  std::vector<WeaponType> RetentionWeaponTypes{WeaponType::GRENADE_LAUNCHER};
  std::vector<std::string> RetentionWeaponNames;

  bool IsSlotRespawnable(uint8_t slotIndex) const;
  static void Describe(engine::ClassBuilder<WeaponSwitchingRules>& is);
};
