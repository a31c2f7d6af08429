#include "game/battle/units/core/BattleUnitBase.h"
#include "tests/game/battle/ClientBattleTest.h"

using namespace engine;
using namespace battle;
using testing::SizeIs;

// If a record from the server lacks a field, or names an item that the catalogue lacks, no unit is created, and one
// line is logged.
TEST_F(ClientBattleTest, ABadRecordMakesNoUnitAndLeavesItsOwnerHisWeapon) {
  using enum BattleUnitType;
  constexpr int kDog = 170;  // catalogue id
  Begin();
  SpawnMe();
  const BattleUnitThrowOriginData origin{0, kHome + Vec3::Up(), Vec3::Forward()};
  std::vector<BattleUnitDataContract> records{
      {.Type = Grenade, .ThrowOriginData = origin, .GrenadeID = int16_t{9999}, .BlowRadius = 3.f},
      // The time of the explosion is missing.
      {.Type = ClusterExplosiveGrenadeChild, .ThrowOriginData = origin, .BlowRadius = 3.f}};
  for (const BattleUnitType type :
       {Turret, TurretMovable, WeaponPursuer, RadioCar, Dog, Copter, CopterFlamer, MGPlane, PlaneBombingLine,
        PlaneBombingLineProjectile, RocketArtilleryLauncher, RocketArtilleryProjectile, Rocket, RocketHoming, Grenade,
        ClusterExplosiveGrenadeChild, Helicopter, DeathArea, BattleUnitType{99}}) {
    records.push_back({.Type = type, .Position = kHome, .KillstreakID = kDog});
  }
  for (int16_t id = 1000; BattleUnitDataContract & record : records) {
    SCOPED_TRACE(Format("{0}", record.Type));
    record.UnitID = ++id;
    record.OwnerActorID = Me().ActorID();
    SendToClient(BattleUnitAddedEvent{record});
    EXPECT_FALSE(Battle().GetBattleUnit(id));
    EXPECT_THAT(Errors(), SizeIs(1));
  }
  const int loaded = MyWeapon().LoadedAmmo;
  FireOnce();
  EXPECT_EQ(MyWeapon().LoadedAmmo, loaded - 1);
}
