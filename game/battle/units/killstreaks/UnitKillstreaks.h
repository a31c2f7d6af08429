#pragma once

#include "game/battle/units/killstreaks/BattleKillstreakBase.h"

struct GroundPose;

// Killstreaks that create a battle unit. The client chooses the position, and the server creates the unit after the
// activation.

class BattleKillstreakBattleUnitBase : public BattleKillstreakBase {
 public:
  BattleKillstreakBattleUnitBase(const battle::KillstreakDC& ksData, IBattlePlayer& owner, IBattle& battle);
  bool HasLaunchAnimation() const override { return true; }

 protected:
  // The nearest position on the ground within `maxDistance` of the point, or else the owner's position.
  KillstreakPlace GroundNear(engine::Vec3 point, float maxDistance) const;
};

class BattleKillstreakCopter : public BattleKillstreakBattleUnitBase {
 public:
  using BattleKillstreakBattleUnitBase::BattleKillstreakBattleUnitBase;

 private:
  std::optional<KillstreakPlace> ChoosePlace() override;
};

// Creates a dog at the map's spawn point for dogs that is nearest to the owner.
class BattleKillstreakDog : public BattleKillstreakBattleUnitBase {
 public:
  using BattleKillstreakBattleUnitBase::BattleKillstreakBattleUnitBase;

 private:
  bool HasPlace() const override;
  std::optional<KillstreakPlace> ChoosePlace() override;
};

// BattleKillstreakMGPlane and BattleKillstreakRocketArtillery use a path that the map has for each team.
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

// Creates a plane that drops bombs along a line. The map has several lines for each team, and one of them is chosen at
// random.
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

// Creates a turret. The local player chooses its position; for a bot, it is directly in front of the bot. The owner's
// weapon is put away meanwhile.
class BattleKillstreakTurret : public BattleKillstreakBattleUnitBase {
 public:
  using BattleKillstreakBattleUnitBase::BattleKillstreakBattleUnitBase;
  bool HasLaunchAnimation() const override { return false; }

 protected:
  virtual std::string PlacerName() const;

 private:
  void StartLaunch() override;
  std::optional<KillstreakPlace> ChoosePlace() override;
  void OnActivated() override { ShowWeaponAgain(); }
  void OnLaunchBrokenOff() override;
  void StartPlacing();
  void OnPlaced(const GroundPose* pose);
  void ShowWeaponAgain();
};

// Creates a wall. The owner may build the next wall while the previous one still exists, unless the killstreak was a
// gift for a single use.
class BattleKillstreakWall : public BattleKillstreakTurret {
 public:
  using BattleKillstreakTurret::BattleKillstreakTurret;

 private:
  std::string PlacerName() const override { return "WallPlacer"; }
  bool IsFree() const override;
};
