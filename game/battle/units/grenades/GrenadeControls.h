#pragma once

#include "game/battle/units/core/BattleUnitBase.h"
#include "game/net/battle/CustomTypes.h"

class BaseThrowableBU;
class MineGBU_Uncontrollable;

// For a thrown thing, on its owner's client: when it blows, and whom that reaches. The server decides what it does to
// them, and may name a time for the next blow. Without one the unit is used up. Times are the server's.
class ThrownControl : public IBattleUnitControllable {
 public:
  ThrownControl(const BaseThrowableBU& unit, IBattle& battle, int timeToBlow)
      : _unit(unit), _battle(battle), _timeToBlow(timeToBlow) {}

  void CustomUpdateControllableUnit() override;
  void OnBlown(std::optional<int> nextTimeToBlow) override;
  bool IsReadyToBlow() const { return !_hasSentBlow && !_hasSentUtilize; }

 protected:
  using Targets = std::vector<battle::BattleUnitShotTarget>;
  virtual void Watch() {}  // in every frame until then
  virtual void OnTimeToBlow();
  // A blast's targets: enemies, the owner, and his own units, too.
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
  void Watch() override;  // one from a launcher bursts beside an enemy
};

class ClusterExploGBU_Controllable : public ThrownControl {
 public:
  ClusterExploGBU_Controllable(const BaseThrowableBU& unit, IBattle& battle, int blowCount);

 private:
  void OnTimeToBlow() override;  // one report for each bomblet

  const int _blowCount;
};

class ClusterExploGBUChild_Controllable : public ThrownControl {
 public:
  using ThrownControl::ThrownControl;
};

// Blinds whoever sees the flash, the more the straighter he looks at it.
class FlashbangGBU_Controllable : public ThrownControl {
 public:
  FlashbangGBU_Controllable(const BaseThrowableBU& unit, IBattle& battle);

 private:
  Targets GetBlowTargets(const engine::Vec3& blowPoint) const override;
  PlayerHitZone BlindToHitZone(float blindness) const;

  const float _minDotForFullBlind;
};

// Puts out fires, whoever has laid them.
class SmokeGBU_Controllable : public ThrownControl {
 public:
  SmokeGBU_Controllable(const BaseThrowableBU& unit, IBattle& battle);

 private:
  Targets GetBlowTargets(const engine::Vec3& blowPoint) const override;
};

// Gas puts out fires, too, and hurts fighters and dogs.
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

// Once it lies still it waits for an enemy, and asks the server to let it jump.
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

// The owner's hand sets it off, see FirstLookGrenadesBattleUnitController.
class RemoteExploGBU_Controllable : public ThrownControl {
 public:
  RemoteExploGBU_Controllable(const BaseThrowableBU& unit, IBattle& battle);
  void Explode();

 private:
  void OnTimeToBlow() override { Explode(); }
};
