#pragma once

#include "engine/base/Enum.h"
#include "game/core/types/ItemTypes.h"

namespace backend {

struct Account;

// The places in the game where adverts are offered. The values are those of the client's ADSType. At three places, the
// player gets no reward.
ENGINE_ENUM(AdvertPlace, int32_t, None, VideoChest, VideoSupplyChest, ChangeQuest, LeaveBattle, FreeGold, BattleReward,
            Upgrade, Promotion, LevelUp, T10, T11, T12, T13, T14, QuestProgress);

AdvertPlace AdvertFor(ChestType type);  // None if the chest needs no advert

// Counts an advert for which the player gets a reward. Returns false if the limit for this place, or for all places, is
// reached. The settings define both limits and when they are reset.
bool TakeAdvert(Account& account, AdvertPlace where);

}  // namespace backend
