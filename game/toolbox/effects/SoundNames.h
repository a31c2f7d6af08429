#pragma once

#include <string>

#include "game/core/types/RewardType.h"

// Sounds that are not in a sound bank, as paths relative to assets/Sounds/. Empty if there is no sound.

ENGINE_ENUM(BattleEventTypes, int32_t, BattleAlert, BattleDominate, BattleEnter, BattleRevenge, BattleRoundEnd,
            BattleZombiBoss, Death, GetHit, ImpactBlood, ImpactFire, ImpactFreeze, ImpactPoison, KillGroin,
            KillHeadshot);
ENGINE_ENUM(ChestEventTypes, int32_t, Open_first, Open_second, Loot);

namespace BattleEventSounds {
std::string GetSoundByType(BattleEventTypes type);
std::string GetSoundByType(RewardType reward);  // the sound for a kill that gives this reward
}  // namespace BattleEventSounds

namespace ChestEventSounds {
std::string GetSoundByType(ChestEventTypes type);
}

namespace TauntsSounds {
std::string GetSound(int tauntId);
}
