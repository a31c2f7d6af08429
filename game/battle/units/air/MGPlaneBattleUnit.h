#pragma once

#include "game/battle/units/core/BattleUnitBase.h"
#include "game/battle/units/core/UnitAbilities.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/net/battle/state/MapWaypoints.h"

class MGPlaneBattleUnitView;
namespace battle {
struct BattleUnitShotRequest;
}
namespace engine {
class Camera;
}

// The gunship. It flies along a fixed path, and its owner fires the gun.
class MGPlaneBattleUnitUncontrollable : public BattleUnitBase,
                                        public IWeaponBattleUnit,
                                        public IBattleUnitWithCustomControl {
 public:
  MGPlaneBattleUnitUncontrollable(const battle::BattleUnitDataContract& record, IBattle* battle);
  ~MGPlaneBattleUnitUncontrollable() override;

  const battle::MGPlaneWaypoints waypoints;
  const int durationMSec;
  const BattleWeapon& Weapon() const { return *_wpn; }
  float SecondsLeft() const;
  MGPlaneBattleUnitView* View() const;

  // --- For the local player as the gunner
  engine::Camera* PlaneCamera() const;  // null if it has no view
  engine::Event<const battle::BattleUnitShotRequest&> OnShotEvent;
  void OnKillstreaFireButtonPressed() override { _isFireButtonPressed = true; }
  void OnKillstreaFireButtonReleased() override { _isFireButtonPressed = false; }
  bool IsFireButtonPressed() const { return _isFireButtonPressed; }

  ::WeaponType WpnType() const override { return _wpn->Type; }
  bool CanVictimTrackThisUnitPosition() const override { return true; }
  void ProcessShootingData(const battle::BattleUnitShotEvent& shotData) override;
  // Shows and plays a shot. For the local player's own shots this does not wait for the server.
  void ShowShot(const engine::Vec3& hitPoint, const std::optional<engine::Vec3>& hitNormal,
                const battle::BattleUnitShotTarget* target);

 protected:
  LoadedBattleUnitInfo LoadView() const override;
  void PrepareView(BattleUnitViewBase& view) override;
  void ReleaseView(BattleUnitViewBase& view) override;
  std::unique_ptr<IBattleUnitControllable> CreateControl() override;

 private:
  const std::unique_ptr<BattleWeapon> _wpn;
  const float _startTime;  // when the flight began, in game time
  bool _isFireButtonPressed = false;
};
