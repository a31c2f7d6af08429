#pragma once

#include "game/battle/units/core/BattleUnitBase.h"
#include "game/net/battle/CustomTypes.h"

class BaseThrowableBU;
class MineGBU_Uncontrollable;

// The control of a thrown object, on its owner's client. It decides when the object explodes and which targets are
// within reach. The server decides on the damage, and may set a time for another explosion. If it sets none, the
// control reports that the unit is used up. All times are server time.
class ThrownControl : public IBattleUnitControllable {
 public:
  ThrownControl(const BaseThrowableBU& unit, IBattle& battle, int timeToBlow)
      : _unit(unit), _battle(battle), _timeToBlow(timeToBlow) {}

  void CustomUpdateControllableUnit() override;
  void OnBlown(std::optional<int> nextTimeToBlow) override;
  bool IsReadyToBlow() const { return !_hasSentBlow && !_hasSentUtilize; }

 protected:
  using Targets = std::vector<battle::BattleUnitShotTarget>;
  virtual void Watch() {}  // called in every frame before the explosion
  virtual void OnTimeToBlow();
  // Finds the targets of the explosion. By default, these are enemies, the owner, and the owner's units.
  virtual Targets GetBlowTargets(const engine::Vec3& blowPoint) const;
  void Blow(const engine::Vec3& blowPoint);

  const BaseThrowableBU& _unit;
  IBattle& _battle;
  int _timeToBlow;
  bool _hasSentBlow = false, _hasSentUtilize = false;
};

class ExplosiveGBU_Controllable : public ThrownControl {
 public:
  ExplosiveGBU_Controllable(const BaseThrowableBU& unit, IBattle& battle);

 private:
  void Watch() override;  // launched grenades explode next to an enemy
};

class ClusterExploGBU_Controllable : public ThrownControl {
 public:
  ClusterExploGBU_Controllable(const BaseThrowableBU& unit, IBattle& battle, int blowCount);

 private:
  void OnTimeToBlow() override;  // sends one request per bomblet

  const int _blowCount;
};

class ClusterExploGBUChild_Controllable : public ThrownControl {
 public:
  using ThrownControl::ThrownControl;
};

// Blinds fighters who see the flash. The effect is strongest for those who look straight at it.
class FlashbangGBU_Controllable : public ThrownControl {
 public:
  FlashbangGBU_Controllable(const BaseThrowableBU& unit, IBattle& battle);

 private:
  Targets GetBlowTargets(const engine::Vec3& blowPoint) const override;
  PlayerHitZone BlindToHitZone(float blindness) const;

  const float _minDotForFullBlind;
};

// Extinguishes all fires within reach.
class SmokeGBU_Controllable : public ThrownControl {
 public:
  SmokeGBU_Controllable(const BaseThrowableBU& unit, IBattle& battle);

 private:
  Targets GetBlowTargets(const engine::Vec3& blowPoint) const override;
};

// Extinguishes fires, like smoke. Also hurts fighters and dogs.
class ToxicGBU_Controllable : public ThrownControl {
 public:
  ToxicGBU_Controllable(const BaseThrowableBU& unit, IBattle& battle);

 private:
  Targets GetBlowTargets(const engine::Vec3& blowPoint) const override;
};

class FireGBU_Controllable : public ThrownControl {
 public:
  FireGBU_Controllable(const BaseThrowableBU& unit, IBattle& battle);

 private:
  Targets GetBlowTargets(const engine::Vec3& blowPoint) const override;
};

// When the mine has come to rest, it waits for an enemy, and then asks the server for permission to jump.
class MineGBU_Controllable : public ThrownControl {
 public:
  MineGBU_Controllable(const MineGBU_Uncontrollable& unit, IBattle& battle);
  void OnActivated(bool success) override;

 private:
  void Watch() override;
  void OnTimeToBlow() override;
  bool IsAnyEnemyNear() const;
  void TryActivate();

  const MineGBU_Uncontrollable& _mine;
  const int _timeWhenThrowingWillFinishMSec;
  bool _hasSentActivation = false;
};

// A remote charge, which the owner detonates by hand; see FirstLookGrenadesBattleUnitController.
class RemoteExploGBU_Controllable : public ThrownControl {
 public:
  RemoteExploGBU_Controllable(const BaseThrowableBU& unit, IBattle& battle);
  void Explode();

 private:
  void OnTimeToBlow() override { Explode(); }
};
