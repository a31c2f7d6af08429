#pragma once

#include "engine/base/Enum.h"

// The kind of a thing that a player can own, as records, rewards and requests number it.
ENGINE_ENUM(CCItemType, int32_t, NONE = 0, WEAPON = 1, WEAR = 3, BLUEPRINT = 5, GRENADE = 7, WEAPON_PART = 8,
            BOOSTER = 9, KILLSTREAK = 10, CARD = 11, MEDAL = 12, LOGO = 13, BANK_PACKAGE = 30, ABILITY = 40,
            PREMIUM = 98);

// Records carry the first five; items hold one of the capital ones.
ENGINE_ENUM(ItemRarityType, int32_t, None = -1, Common = 0, Rare = 1, Legendary = 2, Supreme = 3, Ancient = 4,
            COMMON = 10, UNCOMMON = 20, RARE = 30, EPIC = 40, LEGENDARY = 50, MYTHIC = 60, SUPREME = 70);

namespace ItemRarityTypeHelper {

// What an item holds for a record's rarity. Capital ones stay.
constexpr ItemRarityType ConvertOldToNew(ItemRarityType oldValue) {
  switch (oldValue) {
    case ItemRarityType::Common:
      return ItemRarityType::COMMON;
    case ItemRarityType::Rare:
      return ItemRarityType::RARE;
    case ItemRarityType::Legendary:
      return ItemRarityType::EPIC;
    case ItemRarityType::Supreme:
      return ItemRarityType::LEGENDARY;
    case ItemRarityType::Ancient:
      return ItemRarityType::SUPREME;
    default:
      return oldValue;
  }
}

}  // namespace ItemRarityTypeHelper

// Where an item is offered.
ENGINE_ENUM(ItemStateType, int32_t, Disable, Enable, Upgrade, OnlyInChest, OnlyInBank, OnlyInSeason, OnlyInAchievement,
            OnlyInEvent, OnlyInNewLevel, OnlyInWayToGlory, OnlyInDaily, OnlyInGacha);

ENGINE_ENUM(CCWearType, int32_t, None, Hats, Masks, Gloves, Shirts, Pants, Boots, Backpacks, Others, Heads);
ENGINE_ENUM(SkinWearType, int32_t, None, Hats, Masks, Gloves, Shirts, Pants, Boots, Backpacks, Others, Heads, Legs,
            Belts, Arms, Base);

ENGINE_ENUM(DurationType, int32_t, NONE, DAY, WEEK, MONTH, PERMANENT);
