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

// The gun of a battle unit, on the client that acts for its owner: it keeps the weapon's rate of fire, and finds what
// each shot hits. The control that owns it reports the shots:
//
//   if (const auto shot = _gun.Fire()) _unit.Report(*shot);
class BattleUnitShotCalculator {
 public:
  static constexpr float CAST_CYLINDER = 0.05f;  // metres around the line of a shot
  // As those of the other players and the bots.
  static constexpr int LAYER_MASK_TO_HIT = LayersHelper::Mask(
      LayersHelper::DEFAULT, LayersHelper::BROKEN_ITEM, LayersHelper::IGNORE_PHYSICS, LayersHelper::AI_RESERVE_1,
      LayersHelper::FOR_LOCAL_BOTS_HIT_COLLIDER, LayersHelper::BATTLE_UNIT);

  // Shots leave the muzzle along its forward axis.
  BattleUnitShotCalculator(const BattleWeapon& weapon, const IBattlePlayer& owner, const IBattle& battle,
                           const engine::SceneObject& muzzle);

  // Nothing before the next shot is due, and nothing where it would hit nothing at all: then the unit tries again in
  // the next frame.
  std::optional<battle::BattleUnitShotRequest> Fire();

  static float CalculateSpreadAngle(int shotCount, const BattleWeapon& weapon);  // the most, in degrees

 private:
  std::optional<battle::BattleUnitShotRequest> StraightShot(const engine::Ray& ray) const;
  battle::BattleUnitShotTarget TargetOf(const engine::RaycastHit& hit) const;

  const BattleWeapon& _weapon;
  const engine::Ref<const IBattlePlayer> _owner;
  const IBattle& _battle;
  const engine::Ref<const engine::SceneObject> _muzzle;
  int _shotCount = 0;  // the gun never cools: its spread only grows
  int _nextShootWillBeAllowedTime = 0;
};
