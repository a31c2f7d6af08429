#pragma once

#include <string>

#include "engine/base/Math.h"
#include "game/core/types/BattleTeam.h"

namespace engine {
class SceneObject;
}
struct PlayerMotionState;
enum class MotionStateType : uint8_t;
enum class PlayerHitZone : uint8_t;

// Shows the spawn, the death and the motion of a fighter on a whole figure. `body` is the fighter's object.
namespace FigureBody {

// Shows the figure, dressed for its team and with empty hands. Returns the system name of the skin.
std::string Rise(const engine::SceneObject& body, BattleTeam team, bool isEnemy, const PlayerMotionState& motion);
void Fall(const engine::SceneObject& body, const engine::Vec3& shotImpulse, PlayerHitZone hz);
void Vanish(const engine::SceneObject& body);
void ShowMotion(const engine::SceneObject& body, const PlayerMotionState& motion, MotionStateType changed);

}  // namespace FigureBody
