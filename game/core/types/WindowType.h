#pragma once

#include "engine/base/Enum.h"

// The windows of the menu. A window's title is looked up by its name in this enum.
ENGINE_ENUM(WindowType, int32_t, None = -1, Lobby = 0, Settings = 1, BattleModes_DEV = 2, Equipment = 3, Weapons = 5,
            Quests = 6, PlayerInfo = 7, Leadersboard = 9, Shop = 10, WeaponUpgrades = 16, BattleSettings_DEV = 18,
            WeaponParts = 22, ClanSearch = 23, ClanTopList = 25, ClanMenu = 27, ClanInfo = 28, RatingSelection = 29,
            Grenades = 32, Boosters = 33, BlackMarket = 34, ChestOpening = 35, ChangeRegion = 36, KillStreaks = 37,
            ChangeFlag = 39, ChangeCard = 40, WearUpgradesWindow = 41, ClanSettings = 42, ClanRequestsHandling = 43,
            BattleModes = 44, WearsWindow = 45, SquadWindow = 46, Friends = 47, Subscription = 48,
            GrenadesAndBoostersWindow = 49, BattleRewards = 50, Medals = 51, SeasonPass = 52, SeasonPassesShop = 53,
            SellBlueprints = 54, Specialization = 55, WayToGlory = 56, AbilityWindow = 57, NewsWindow = 58,
            LevelInfoWindow = 59, GameEventsWindow = 60, GachimuchiWindow = 100, AbilityGachaWindow = 101);
