#pragma once

#include "game/assets/effects/ParticleSystems.h"
#include "game/battle/units/core/DamageableBattleUnit.h"
#include "game/battle/units/core/UnitAbilities.h"

// This folder has the ground units of killstreaks. They fight for their owner until they are destroyed or their time is
// over.

class BattleWeapon;
struct BlowReach;
namespace engine {
class AudioSource;
}

// The view of a machine that can be damaged. It smokes when it is broken.
class MachineBattleUnitView : public BattleUnitViewBase {
 public:
  void ShowBroken(bool isBroken);
  void ShowGlint(bool isShown);

  bool IsDamageable() const override { return true; }
  bool MustTakePartInAutoAiming() const override { return !IsDead(); }
  bool MustBeVisibleOnRadar() const override { return true; }
  static void Describe(engine::ClassBuilder<MachineBattleUnitView>& is);

 private:
  engine::Ref<engine::SceneObject> _brokentEffectsParent, _lensFlareEffect;  // may be null
};

// The gun of a machine: effects and sounds of its shots.
class MachineGunView : public engine::Component {
 public:
  engine::SceneObject& ShotOrigin() const { return *_shotTarget; }
  void SetShotOrigin(engine::SceneObject& muzzle);  // also moves the muzzle flash there
  virtual void SingleShotEffect();
  static void Describe(engine::ClassBuilder<MachineGunView>& is);

 private:
  engine::Ref<engine::SceneObject> _shotTarget;
  engine::Ref<engine::AudioSource> _audioSource;
  ParticleSystems _shotSparkEffect;
};

// A machine can break, and then explodes once. If its time is over first, it disappears without an explosion.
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
  // Overrides must call the base implementations.
  void PrepareView(BattleUnitViewBase& view) override;
  void ShowEnd(battle::DestroyReason reason) override;

 private:
  void LaunchEffect(const char* name, const engine::Vec3& position) const;

  const Kind& _kind;
  bool _isBroken = false, _isBlown = false;
};

// Base class of the controls of machines. A machine explodes only once, at the latest when it breaks.
class MachineControl : public IBattleUnitControllable {
 public:
  void OnBroken() override { Blow(); }

 protected:
  MachineControl(const MachineBattleUnit& unit, const IBattle& battle) : _machine(unit), _battle(battle) {}
  virtual BlowReach Reach() const;  // by default 10 metres, without the owner's own units
  void Blow();
  bool HasBlown() const { return _hasSentBlow; }
  const IBattle& Battle() const { return _battle; }
  // Whether the machine may attack the shooter in return. False for projectiles and friends.
  bool IsAggressor(const BaseCombatUnit* shooter) const;

 private:
  const MachineBattleUnit& _machine;
  const IBattle& _battle;
  bool _hasSentBlow = false;
};

// A machine with a gun.
class GunBattleUnit : public MachineBattleUnit, public IWeaponBattleUnit {
 public:
  // Throws if the record has no gun.
  GunBattleUnit(const battle::BattleUnitDataContract& record, IBattle* battle, const Kind& kind);
  ~GunBattleUnit() override;

  const BattleWeapon& Weapon() const { return *_wpn; }
  ::WeaponType WpnType() const override;
  void ProcessShootingData(const battle::BattleUnitShotEvent& shotData) override;

 protected:
  virtual MachineGunView& Gun() const = 0;  // called only while it has a view

 private:
  const std::unique_ptr<BattleWeapon> _wpn;
};
