#pragma once

#include "engine/base/Math.h"

class IBattlePlayer;
class IThirdLookBattlePlayer;
enum class PlayerHitZone : uint8_t;

// Effects on the victims of an explosion.
namespace BlastEffects {

void ShakeLocalPlayer(const engine::Vec3& blast);
// Shows the effect on the victim's body, because `blast` may be metres away.
void ShowOn(IThirdLookBattlePlayer& victim, const IBattlePlayer* attacker, const engine::Vec3& blast, PlayerHitZone hz,
            int totalDamage, bool isHeard = true);

}  // namespace BlastEffects
