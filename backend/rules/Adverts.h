#pragma once

#include "engine/base/Enum.h"
#include "game/core/types/ItemTypes.h"

namespace backend {

struct Account;

// The places where the game offers adverts, numbered as its ADSType. All but three pay for something.
ENGINE_ENUM(AdvertPlace, int32_t, None, VideoChest, VideoSupplyChest, ChangeQuest, LeaveBattle, FreeGold, BattleReward,
            Upgrade, Promotion, LevelUp, T10, T11, T12, T13, T14, QuestProgress);

AdvertPlace AdvertFor(ChestType type);  // None for a chest that needs no advert

// Counts an advert that the player is paid for. False beyond the limits of the settings, in all and at this place,
// until their time is over.
bool TakeAdvert(Account& account, AdvertPlace where);

}  // namespace backend
