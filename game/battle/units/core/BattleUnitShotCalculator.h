#pragma once

#include <optional>

#include "engine/base/Math.h"
#include "engine/base/Object.h"
#include "game/core/types/LayersHelper.h"

class BattleWeapon;
class IBattle;
class IBattlePlayer;
namespace battle {
struct BattleUnitShotRequest;
struct BattleUnitShotTarget;
}  // namespace battle
namespace engine {
class SceneObject;
struct RaycastHit;
}  // namespace engine

// The gun of a battle unit, on the client that controls it. It limits the rate of fire, and determines what each shot
// hits. The control that owns it reports the shots:
//
//   if (const auto shot = _gun.Fire()) _unit.Report(*shot);
class BattleUnitShotCalculator {
 public:
  static constexpr float CAST_CYLINDER = 0.05f;  // metres; radius of the sphere that is cast for a shot
  // The layers that a shot can hit. They are the same as for shots of other players and of bots.
  static constexpr int LAYER_MASK_TO_HIT = LayersHelper::Mask(
      LayersHelper::DEFAULT, LayersHelper::BROKEN_ITEM, LayersHelper::IGNORE_PHYSICS, LayersHelper::AI_RESERVE_1,
      LayersHelper::FOR_LOCAL_BOTS_HIT_COLLIDER, LayersHelper::BATTLE_UNIT);

  // Shots start at `muzzle`, and follow its forward axis.
  BattleUnitShotCalculator(const BattleWeapon& weapon, const IBattlePlayer& owner, const IBattle& battle,
                           const engine::SceneObject& muzzle);

  // Returns nothing until the next shot is due. Also returns nothing if the shot would not hit anything; call it again
  // in the next frame then.
  std::optional<battle::BattleUnitShotRequest> Fire();

  // The maximum deviation of a shot after `shotCount` shots, in degrees.
  static float CalculateSpreadAngle(int shotCount, const BattleWeapon& weapon);

 private:
  std::optional<battle::BattleUnitShotRequest> StraightShot(const engine::Ray& ray) const;
  battle::BattleUnitShotTarget TargetOf(const engine::RaycastHit& hit) const;

  const BattleWeapon& _weapon;
  const engine::Ref<const IBattlePlayer> _owner;
  const IBattle& _battle;
  const engine::Ref<const engine::SceneObject> _muzzle;
  int _shotCount = 0;  // never reset, so the spread only increases
  int _nextShootWillBeAllowedTime = 0;
};
