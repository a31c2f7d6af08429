#pragma once

#include "game/battle/units/objects/TrajectoryPointsBattleUnit.h"

ENGINE_ENUM(ProvisionType, uint8_t, None, Ammo, HealthAndArmor, Grenade);
ENGINE_ENUM(SupplyCaseDropType, uint8_t, None, Weapon, Killstreak);

// Ammunition, health and armour, or a grenade. Any fighter who can use it may pick it up.
class ProvisionBattleUnit : public BattleUnitBase {
 public:
  ProvisionBattleUnit(const battle::BattleUnitDataContract& record, IBattle* battle);

  ProvisionType PType() const { return _type; }
  float MinSqrDistToTake() const { return _minSqrDistToTake; }
  int GrenadeID() const { return _grenadeID; }  // 0 if it is not a grenade

 protected:
  LoadedBattleUnitInfo LoadView() const override;

 private:
  const ProvisionType _type;
  const float _minSqrDistToTake;
  const int _grenadeID;
};

// A case that falls from the sky, and contains a weapon or a killstreak.
class SupplyCaseBattleUnit : public TrajectoryPointsBattleUnit {
 public:
  SupplyCaseBattleUnit(const battle::BattleUnitDataContract& record, IBattle* battle);

  float MinSqrDistanceToTakeDrop() const { return _minSqrDistanceToTakeDrop; }
  SupplyCaseDropType DropItemType() const { return _dropItemType; }
  int DropItemID() const { return _dropItemID; }
  bool IsOnTheGround() const { return _isOnTheGround; }
  engine::Event<SupplyCaseBattleUnit&> OnCaseDropped;  // the case has landed

  void CustomUpdateView() override;

 protected:
  LoadedBattleUnitInfo LoadView() const override;
  void PrepareView(BattleUnitViewBase& view) override;

 private:
  const float _minSqrDistanceToTakeDrop;
  const SupplyCaseDropType _dropItemType;
  const int _dropItemID;
  bool _isOnTheGround = false;
};

class SupplyCaseBattleUnitView : public BattleUnitViewBase {
 public:
  void ShowParachute(bool isOpen);
  static void Describe(engine::ClassBuilder<SupplyCaseBattleUnitView>& is);

 private:
  engine::Ref<engine::SceneObject> _parachute;
};
