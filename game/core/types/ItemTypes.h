#pragma once

#include "engine/base/Enum.h"

// This folder has enums and small tables that many folders share: items, weapons, currencies, modes and teams.

// The type of an item that players can own. Records, rewards and requests use these numbers.
ENGINE_ENUM(CCItemType, int32_t, NONE = 0, WEAPON = 1, WEAR = 3, BLUEPRINT = 5, GRENADE = 7, WEAPON_PART = 8,
            BOOSTER = 9, KILLSTREAK = 10, CARD = 11, MEDAL = 12, LOGO = 13, BANK_PACKAGE = 30, ABILITY = 40,
            PREMIUM = 98);

// This enum contains two scales. The servers' records use the values from Common to Ancient. The game's items use the
// values in capitals; ConvertOldToNew converts to them.
ENGINE_ENUM(ItemRarityType, int32_t, None = -1, Common = 0, Rare = 1, Legendary = 2, Supreme = 3, Ancient = 4,
            COMMON = 10, UNCOMMON = 20, RARE = 30, EPIC = 40, LEGENDARY = 50, MYTHIC = 60, SUPREME = 70);

namespace ItemRarityTypeHelper {

// Converts a rarity from a record to that of an item. Leaves names in capitals unchanged.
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

// Where the item can be obtained.
ENGINE_ENUM(ItemStateType, int32_t, Disable, Enable, Upgrade, OnlyInChest, OnlyInBank, OnlyInSeason, OnlyInAchievement,
            OnlyInEvent, OnlyInNewLevel, OnlyInWayToGlory, OnlyInDaily, OnlyInGacha);

ENGINE_ENUM(CCWearType, int32_t, None, Hats, Masks, Gloves, Shirts, Pants, Boots, Backpacks, Others, Heads);
ENGINE_ENUM(SkinWearType, int32_t, None, Hats, Masks, Gloves, Shirts, Pants, Boots, Backpacks, Others, Heads, Legs,
            Belts, Arms, Base);

ENGINE_ENUM(DurationType, int32_t, NONE, DAY, WEEK, MONTH, PERMANENT);

ENGINE_ENUM(GrenadeType, uint8_t, None, Explosive, Flashbang, Smoke, Fire, Toxic, Mine, RemoteExplosive,
            ClusterExplosive);
ENGINE_ENUM(KillStreakType, uint8_t, None, RocketLauncher, Radar, AntiRadar, Turret, RCBombCar, HelicopterTurret,
            Shield, Juggernaut, Flamer, Dog, MGPlane, PlaneBombingLine, RocketArtillery, Copter, RocketHomingLauncher,
            Wall, EnergyShield, Spy, SnowStorm, SnowGrenadeLauncher, BioStorm, FlameGrenadeLauncher, Cannon,
            WeaponPursuer, Samurai);
ENGINE_ENUM(BoosterType, uint8_t, None, First_AidKit, First_AidKit_Armor);
// The type of a weapon part, which is also the weapon's slot for it.
ENGINE_ENUM(WeaponPartType, uint8_t, NONE = 0, OPTIC = 1, MUZZLE = 2, UNDERBARREL = 3, MAGAZINE = 4, BUTT = 5, SKIN = 6,
            TRINKET = 7, AMMO = 8, OPTIC_EXTEND = 255);

ENGINE_ENUM(ChestType, int32_t, NONE = 0, VIDEO = 1, COMMON = 2, RARE = 3, LEGENDARY = 4, ELITE = 5, RANG = 6,
            CONTRACT_1 = 7, CONTRACT_2 = 8, CONTRACT_3 = 9, TUTORIAL = 10, SUPPLY = 11, SUPPLY_VIDEO = 12, LEVEL = 13,
            FREE_GOLD = 14, SUBSCRIBE_CREDIT = 15, SUBSCRIBE_BLUEPRINT = 16, SUBSCRIBE_SKINS = 17, SUBSCRIBE_LUCKY = 18,
            GOLD = 19, COMMON_X3 = 22, RARE_X3 = 23, LEGENDARY_X3 = 24, ELITE_X3 = 25, CHEST_TYPE_ADS_T10 = 26,
            CHEST_TYPE_ADS_T11 = 27, CHEST_TYPE_ADS_T12 = 28, CHEST_TYPE_ADS_T13 = 29, CHEST_TYPE_HOLLIDAY = 30,
            CHEST_TYPE_HOLLIDAY_X3 = 31, FREE_T11 = 32, KILLER = 40, WEEKLY_1 = 45, WEEKLY_2 = 46, WEEKLY_3 = 47);

// The label on an offer.
ENGINE_ENUM(PopularityType, int32_t, Simple, Hit, Best, Profitable, Novelty, LastChance, OnlyToday, BlackFriday,
            Christmas, ValentinesDay, SaintPatricksDay, Easter, Halloween, ThanksgivingDay, CyberMonday, MemorialDay,
            IndependenceDay, FlagDay, ChineseNewYear, SummerSale, AutumnSale, WinterSale, Anniversary, FlashSale,
            BattleReady, TacticalDeal, BackToSchool, BackInStock, EndsSoon, NowOrNever);
