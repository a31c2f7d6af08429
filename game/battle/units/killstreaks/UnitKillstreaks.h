#pragma once

#include "game/battle/units/killstreaks/BattleKillstreakBase.h"

struct GroundPose;

// Killstreaks that bring a battle unit. The server makes it once they are active; they say where.

class BattleKillstreakBattleUnitBase : public BattleKillstreakBase {
 public:
  BattleKillstreakBattleUnitBase(const battle::KillstreakDC& ksData, IBattlePlayer& owner, IBattle& battle);
  bool HasLaunchAnimation() const override { return true; }

 protected:
  // The ground near the point, or near him; where there is none, his own place.
  KillstreakPlace GroundNear(engine::Vec3 point, float maxDistance) const;
};

class BattleKillstreakCopter : public BattleKillstreakBattleUnitBase {
 public:
  using BattleKillstreakBattleUnitBase::BattleKillstreakBattleUnitBase;

 private:
  std::optional<KillstreakPlace> ChoosePlace() override;
};

// The dog comes in where the map lets dogs in, as near to its owner as possible.
class BattleKillstreakDog : public BattleKillstreakBattleUnitBase {
 public:
  using BattleKillstreakBattleUnitBase::BattleKillstreakBattleUnitBase;

 private:
  bool HasPlace() const override;
  std::optional<KillstreakPlace> ChoosePlace() override;
};

// The two whose way is the map's, for each side.
class BattleKillstreakMGPlane : public BattleKillstreakBattleUnitBase {
 public:
  using BattleKillstreakBattleUnitBase::BattleKillstreakBattleUnitBase;

 private:
  bool HasPlace() const override;
  std::optional<KillstreakPlace> ChoosePlace() override;
};

class BattleKillstreakRocketArtillery : public BattleKillstreakBattleUnitBase {
 public:
  using BattleKillstreakBattleUnitBase::BattleKillstreakBattleUnitBase;

 private:
  bool HasPlace() const override;
  std::optional<KillstreakPlace> ChoosePlace() override;
};

// The plane bombs one of its side's lines, whichever chance chooses.
class BattleKillstreakPlaneBombingLine : public BattleKillstreakBattleUnitBase {
 public:
  using BattleKillstreakBattleUnitBase::BattleKillstreakBattleUnitBase;

 private:
  bool HasPlace() const override;
  std::optional<KillstreakPlace> ChoosePlace() override;
};

class BattleKillstreakRadioCar : public BattleKillstreakBattleUnitBase {
 public:
  using BattleKillstreakBattleUnitBase::BattleKillstreakBattleUnitBase;

 private:
  std::optional<KillstreakPlace> ChoosePlace() override;
};

class BattleKillstreakWeaponPursuer : public BattleKillstreakBattleUnitBase {
 public:
  using BattleKillstreakBattleUnitBase::BattleKillstreakBattleUnitBase;
  bool HasLaunchAnimation() const override { return false; }

 private:
  std::optional<KillstreakPlace> ChoosePlace() override;
};

class BattleKillstreakEnergyShield : public BattleKillstreakBattleUnitBase {
 public:
  using BattleKillstreakBattleUnitBase::BattleKillstreakBattleUnitBase;
  bool HasLaunchAnimation() const override { return false; }
};

// The player looks for its place himself; for a bot it is right before him. His weapon is down meanwhile.
class BattleKillstreakTurret : public BattleKillstreakBattleUnitBase {
 public:
  using BattleKillstreakBattleUnitBase::BattleKillstreakBattleUnitBase;
  bool HasLaunchAnimation() const override { return false; }

 protected:
  virtual std::string PlacerName() const;

 private:
  void StartLaunch() override;
  std::optional<KillstreakPlace> ChoosePlace() override;
  void OnActivated() override { TakeWeaponAgain(); }
  void OnLaunchBrokenOff() override;
  void StartPlacing();
  void OnPlaced(const GroundPose* pose);
  void TakeWeaponAgain();
};

// Another wall may be built while one stands.
class BattleKillstreakWall : public BattleKillstreakTurret {
 public:
  using BattleKillstreakTurret::BattleKillstreakTurret;

 private:
  std::string PlacerName() const override { return "WallPlacer"; }
  bool IsFree() const override;
};
