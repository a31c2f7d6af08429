#pragma once

#include "game/battle/contracts/IBattlePlayer.h"

enum class WeaponType : uint8_t;

// A fighter as others see him: another player, or a bot. He is also a BaseThirdLookCombatUnit.
class IThirdLookBattlePlayer : public IBattlePlayer {
 public:
  bool IsLocalPlayer() const final { return false; }

  // Anew, after he or the local player has changed sides.
  virtual void SetupCapsuleCollider() = 0;

  // By whoever moves him, with the seconds since he last did. The yaw is in degrees; the other angle over its
  // coefficient is 0 straight up, 0.5 level and 1 straight down. The dead stay where they fall.
  virtual void TransformPlayer(const engine::Vec3& position, float orbitalRotationAngle, float upsideDownRotationAngle,
                               float coefficient, float seconds) = 0;
  // Takes the bits AIR, CROUCH, WALK and AIM of MotionStateType.
  virtual void SetPlayerMotionStates(uint8_t state, bool forceSet) = 0;

  virtual void PlayShotAnimation(WeaponType weaponType) = 0;
};
