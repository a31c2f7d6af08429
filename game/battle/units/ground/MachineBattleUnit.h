#pragma once

#include "game/assets/effects/ParticleSystems.h"
#include "game/battle/units/core/DamageableBattleUnit.h"
#include "game/battle/units/core/UnitAbilities.h"

// This folder has what a killstreak leaves on the ground to fight for its owner, until it is shot or its time is over.

class BattleWeapon;
struct BlowReach;
namespace engine {
class AudioSource;
}

// A machine can be shot, and smokes once it is broken.
class MachineBattleUnitView : public BattleUnitViewBase {
 public:
  void ShowBroken(bool isBroken);
  void ShowGlint(bool isShown);

  bool IsDamageable() const override { return true; }
  bool MustTakePartInAutoAiming() const override { return !IsDead(); }
  bool MustBeVisibleOnRadar() const override { return true; }
  static void Describe(engine::ClassBuilder<MachineBattleUnitView>& is);

 private:
  engine::Ref<engine::SceneObject> _brokentEffectsParent, _lensFlareEffect;  // or none
};

// The gun of a machine: what is seen and heard of its shots.
class MachineGunView : public engine::Component {
 public:
  engine::SceneObject& ShotOrigin() const { return *_shotTarget; }
  void SetShotOrigin(engine::SceneObject& muzzle);  // the flash goes there, too
  virtual void SingleShotEffect();
  static void Describe(engine::ClassBuilder<MachineGunView>& is);

 private:
  engine::Ref<engine::SceneObject> _shotTarget;
  engine::Ref<engine::AudioSource> _audioSource;
  ParticleSystems _shotSparkEffect;
};

// A machine is whole, then broken, and blows once; or it goes quietly when its time is over.
class MachineBattleUnit : public DamageableBattleUnit, public IBlowableBattleUnit, public IRepairableBattleUnit {
 public:
  struct Kind {
    const char *modelName, *blowEffect, *hideEffect;
  };
  MachineBattleUnit(const battle::BattleUnitDataContract& record, IBattle* battle, const Kind& kind);

  bool IsBroken() const override { return _isBroken; }
  void Break() override;

  bool CanVictimTrackThisUnitPosition() const override { return true; }
  void ProcessBlowingData(const engine::Vec3& blowPos, std::optional<int> nextTimeToBlow) override;
  void PlayAdditionalInjuryEffectsOnLocalPlayer(IFirstLookBattlePlayer&, const engine::Vec3&, int) override {}

 protected:
  // A kind that adds to these calls them, too.
  void PrepareView(BattleUnitViewBase& view) override;
  void ShowEnd(battle::DestroyReason reason) override;

 private:
  void LaunchEffect(const char* name, const engine::Vec3& position) const;

  const Kind& _kind;
  bool _isBroken = false, _isBlown = false;
};

// What every control of a machine does: it blows up once, at the latest when it breaks.
class MachineControl : public IBattleUnitControllable {
 public:
  void OnBroken() override { Blow(); }

 protected:
  MachineControl(const MachineBattleUnit& unit, const IBattle& battle) : _machine(unit), _battle(battle) {}
  virtual BlowReach Reach() const;  // 10 metres around it, and none of its owner's
  void Blow();
  bool HasBlown() const { return _hasSentBlow; }
  const IBattle& Battle() const { return _battle; }
  // Somebody whom it may turn to when he has hurt it: no projectile, and no friend.
  bool IsAggressor(const BaseCombatUnit* shooter) const;

 private:
  const MachineBattleUnit& _machine;
  const IBattle& _battle;
  bool _hasSentBlow = false;
};

// A machine that shoots.
class GunBattleUnit : public MachineBattleUnit, public IWeaponBattleUnit {
 public:
  // Fails for a record without a gun.
  GunBattleUnit(const battle::BattleUnitDataContract& record, IBattle* battle, const Kind& kind);
  ~GunBattleUnit() override;

  const BattleWeapon& Weapon() const { return *_wpn; }
  ::WeaponType WpnType() const override;
  void ProcessShootingData(const battle::BattleUnitShotEvent& shotData) override;

 protected:
  virtual MachineGunView& Gun() const = 0;  // while it has its view

 private:
  const std::unique_ptr<BattleWeapon> _wpn;
};
