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

// What is seen of a fighter's life on his whole figure, whoever leads it: `body` is his object.
namespace FigureBody {

// The figure stands, dressed for its team and with nothing in its hands. Answers with the skin's system name.
std::string Rise(const engine::SceneObject& body, BattleTeam team, bool isEnemy, const PlayerMotionState& motion);
void Fall(const engine::SceneObject& body, const engine::Vec3& shotImpulse, PlayerHitZone hz);
void Vanish(const engine::SceneObject& body);
void ShowMotion(const engine::SceneObject& body, const PlayerMotionState& motion, MotionStateType changed);

}  // namespace FigureBody
