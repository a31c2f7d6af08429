#pragma once

#include <string>

#include "game/core/types/RewardType.h"

// Sounds that are in no bank, by their paths below assets/Sounds/. The path is empty for what has no sound.

ENGINE_ENUM(BattleEventTypes, int32_t, BattleAlert, BattleDominate, BattleEnter, BattleRevenge, BattleRoundEnd,
            BattleZombiBoss, Death, GetHit, ImpactBlood, ImpactFire, ImpactFreeze, ImpactPoison, KillGroin,
            KillHeadshot);
ENGINE_ENUM(ChestEventTypes, int32_t, Open_first, Open_second, Loot);

namespace BattleEventSounds {
std::string GetSoundByType(BattleEventTypes type);
std::string GetSoundByType(RewardType reward);  // of a kill
}  // namespace BattleEventSounds

namespace ChestEventSounds {
std::string GetSoundByType(ChestEventTypes type);
}

namespace TauntsSounds {
std::string GetSound(int tauntId);
}
