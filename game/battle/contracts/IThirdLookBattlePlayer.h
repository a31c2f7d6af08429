#pragma once

#include "game/battle/contracts/IBattlePlayer.h"

enum class WeaponType : uint8_t;

// A fighter seen from outside: another player or a bot. Also a BaseThirdLookCombatUnit.
class IThirdLookBattlePlayer : public IBattlePlayer {
 public:
  bool IsLocalPlayer() const final { return false; }

  // Sets whether the local player collides with this fighter. Called again after either of them has changed teams.
  virtual void SetupCapsuleCollider() = 0;

  // Sets position, yaw (degrees) and pitch. `upsideDownRotationAngle / coefficient` is the normalised pitch: 0 is up,
  // 0.5 level, 1 down. `seconds` is the time since the last call. Ignored for dead players.
  virtual void TransformPlayer(const engine::Vec3& position, float orbitalRotationAngle, float upsideDownRotationAngle,
                               float coefficient, float seconds) = 0;
  // Applies the AIR, CROUCH, WALK and AIM bits of MotionStateType. `forceSet` updates the animation even for bits that
  // have not changed.
  virtual void SetPlayerMotionStates(uint8_t state, bool forceSet) = 0;

  virtual void PlayShotAnimation(WeaponType weaponType) = 0;
};
