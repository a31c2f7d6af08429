#pragma once

#include "engine/base/Math.h"

class IBattlePlayer;
class IThirdLookBattlePlayer;
enum class PlayerHitZone : uint8_t;

// What is seen, heard and felt of a blast by whoever it hurts.
namespace BlastEffects {

void ShakeLocalPlayer(const engine::Vec3& blast);
// On his body: the blast may lie metres away.
void ShowOn(IThirdLookBattlePlayer& victim, const IBattlePlayer* attacker, const engine::Vec3& blast, PlayerHitZone hz,
            int totalDamage, bool isHeard = true);

}  // namespace BlastEffects
