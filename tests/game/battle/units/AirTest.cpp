#include "backend/battle/fight/Fight.h"
#include "game/battle/contracts/IShotController.h"
#include "game/battle/units/air/MGPlaneBattleUnit.h"
#include "game/battle/units/killstreaks/BattleKillstreaksController.h"
#include "game/battle/world/navigation/MapWaypointsManager.h"
#include "game/net/battle/operations/FightOperations.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/KillStreak.h"
#include "game/ui/battle/BattleUIManager.h"
#include "game/ui/battle/hud/HUDViewV2.h"
#include "game/ui/battle/widgets/aim/CrosshairViews.h"
#include "game/ui/battle/widgets/aim/HUDCrossHairsV2.h"
#include "tests/game/battle/ClientBattleTest.h"

using namespace engine;
using testing::IsEmpty;

namespace {

// Flying units of killstreaks, against the real server.
class AirUnits : public ClientBattleTest {
 protected:
  backend::Fight& ServersFight() const { return RoomOf(*others[0]).GetFight(); }
  static BattleUnitBase* Unit(BattleUnitType type) {
    for (const Ref<BattleUnitBase>& unit : Battle().BattleUnits()) {
      if (unit->Type() == type) return unit.Get();
    }
    return nullptr;
  }
  static float Strength(const IBattlePlayer& player) { return player.Health() + player.Armor(); }
  static bool SeesCrosshair() {
    return BattleUIManager::Instance()->HUD()->HUDViewComp().Crosshairs().CurrentView()->IsActiveAndEnabled();
  }

  void LaunchMine(const std::string& systemName, BattleUnitType type) const {
    const auto item = std::ranges::find(ShopManager::Instance().KillStreaks, systemName, &KillStreak::SystemName);
    backend::Fighter& me = *ServersFight().Find(Me().ActorID());
    ServersFight().GetKillstreaks().Give(me, (*item)->ItemID);
    Run(0.1f);
    Me().ShotController()->LaunchKillStreak(BattleKillstreaksController::TEMP_KILLSTREAK_SLOT_INDEX);
    ASSERT_TRUE(Await([&] { return Unit(type) != nullptr; }, 6));
  }
  battle::ShotRequest ShotAt(const BattleUnitBase& unit, const Vec3& feet) const {
    const Vec3 eye = feet + Vec3{0, 1.6f, 0}, point = unit.CurrentPosition();
    return {.Position = point,
            .Timestamp = Enemy().ServerTime(),
            .Rotation = eye - point,
            .WeaponSlotIndex = 0,
            .LookDir = (point - eye).Normalized(),
            .ShotOrigin = eye,
            .ShotNumber = 0,
            .PlayerMotionStateMask = 0,
            .Targets = {{unit.UnitID(), ShotTargetType::BATTLE_UNIT}}};
  }
  // Reduces the unit's health to 1 on the server, so that the next hit destroys it.
  void Weaken(const BattleUnitBase& unit) const {
    for (const backend::Unit& truth : ServersFight().GetUnits().All()) {
      if (truth.ID() == unit.UnitID()) const_cast<backend::Unit&>(truth).record.Health = int16_t{1};
    }
  }
  // Leaves only the bombing runs that start at `z`, and makes all rockets of the artillery hit the point {0, 0, z}.
  void AimAt(float z) const {
    battle::MapWaypointsDataContract map = Battle().MapWaypointsMngr().Data();
    for (auto* const lines : {&map.PlaneBombingLineSwatWaypoints, &map.PlaneBombingLineTerrorWaypoints}) {
      std::erase_if(*lines, [z](const auto& line) { return line.StartPoint.z != z; });
      ASSERT_FALSE(lines->empty());
    }
    for (auto* const artillery : {&map.RocketArtillerySwatWaypoints, &map.RocketArtilleryTerrorWaypoints}) {
      (*artillery)->TargetPoint = {0, 0, z};
      (*artillery)->Radius = 1;
    }
    const_cast<MapWaypointsManager&>(Battle().MapWaypointsMngr()).InitSplines(map);
  }
};

TEST_F(AirUnits, BombsAndRocketsComeDownOnEnemiesAlone) {
  Begin(2);
  AimAt(-3);
  SpawnMe({-2, 0, -4});
  Spawn(Ally(), {0, 0, -5});
  for (const auto& [name, sender, projectile] :
       {std::tuple{"PlaneBombingLine", BattleUnitType::PlaneBombingLine, BattleUnitType::PlaneBombingLineProjectile},
        std::tuple{"RocketArtillery", BattleUnitType::RocketArtilleryLauncher,
                   BattleUnitType::RocketArtilleryProjectile}}) {
    SCOPED_TRACE(name);
    Spawn(Enemy(), {0, 0, -3});
    LaunchMine(name, sender);
    ASSERT_TRUE(Await([&] { return Unit(projectile) != nullptr; }, 6));
    const float height = Unit(projectile)->CurrentPosition().y;
    Run(0.3f);
    EXPECT_NE(Unit(projectile)->CurrentPosition().y, height);
    EXPECT_TRUE(Await([&] { return BodyOf(Enemy()).IsDead(); }, 12));
    EXPECT_TRUE(Await([] { return Battle().BattleUnits().empty(); }, 15));
    EXPECT_FALSE(Me().BattleKillstreakCtrl()->IsBusyByKillstreak());
    EXPECT_EQ(Strength(BodyOf(Ally())), BodyOf(Ally()).MaxHealth() + BodyOf(Ally()).MaxArmor());
    EXPECT_EQ(Strength(Me()), Me().MaxHealth() + Me().MaxArmor());
  }
  EXPECT_THAT(Errors(), IsEmpty());
}

// Both kinds of copter find the enemy, fly there and attack until they are shot down.
TEST_F(AirUnits, CoptersHuntUntilTheyAreShotDown) {
  Begin(1);
  SpawnMe({-10, 0, -7});
  for (const auto& [name, type] :
       {std::pair{"HelicopterTurret", BattleUnitType::Copter}, std::pair{"Copter", BattleUnitType::CopterFlamer}}) {
    SCOPED_TRACE(name);
    Spawn(Enemy(), {6, 0, -7});
    LaunchMine(name, type);
    BattleUnitBase& copter = *Unit(type);
    EXPECT_TRUE(Await([&] { return BodyOf(Enemy()).IsDead(); }, 25)) << copter.CurrentPosition().ToString();
    EXPECT_GT(copter.CurrentPosition().y, 1.5f);
    EXPECT_GT(copter.CurrentPosition().x, -9);

    Weaken(copter);
    Spawn(Enemy(), copter.CurrentPosition() * Vec3{1, 0, 1} + Vec3{-1, 0, 0});
    Enemy().Send(ShotAt(copter, BodyOf(Enemy()).WorldPosition()));
    Run(0.3f);
    EXPECT_FALSE(Unit(type));
    EXPECT_FALSE(Me().BattleKillstreakCtrl()->IsBusyByKillstreak());
    ShootDown(BodyOf(Enemy()));  // kills the enemy if the copter has not done so
  }
  EXPECT_THAT(Errors(), IsEmpty());
}

// The player looks out of the plane and fires its gun. Afterwards the player controls the fighter again and sees the
// crosshair, even after a death during the flight.
TEST_F(AirUnits, ThePlayerFiresOutOfTheGunPlane) {
  Begin(1);
  for (const bool dies : {false, true}) {
    SCOPED_TRACE(dies);
    SpawnMe({-2, 0, -4});
    Spawn(Enemy(), {0, 0, -7});
    const Vec3 place = Me().WorldPosition();
    LaunchMine("MGPlane", BattleUnitType::MGPlane);
    auto& plane = dynamic_cast<MGPlaneBattleUnitUncontrollable&>(*Unit(BattleUnitType::MGPlane));
    EXPECT_TRUE(plane.PlaneCamera()->IsActiveAndEnabled());
    EXPECT_FALSE(SeesCrosshair());
    const Vec3 start = plane.CurrentPosition();
    Run(static_cast<float>(plane.durationMSec) * 0.0003f);
    EXPECT_GT(Distance(plane.CurrentPosition(), start), 20);

    const float health = Strength(BodyOf(Enemy()));
    Vec2 mouse{400, 300}, drift;
    HoldTrigger(true);
    for (int frames = 0; frames < 600 && Strength(BodyOf(Enemy())) == health; ++frames) {
      const SceneObject& eye = plane.PlaneCamera()->Owner();
      const Vec3 angles = eye.EulerAngles(),
                 wanted = Quat::Look(ChestOf(BodyOf(Enemy())) - eye.Position()).EulerAngles();
      const Vec2 error{DeltaAngle(angles.y, wanted.y), -DeltaAngle(angles.x, wanted.x)};
      drift += error * 0.05f;  // the integral term corrects for the plane's movement
      mouse += error * 2 + drift;
      Devices::SimulateMouse(mouse);
      FrameLoop::Step(1.0f / 60);
    }
    HoldTrigger(false);
    EXPECT_LT(Strength(BodyOf(Enemy())), health);
    EXPECT_EQ(Me().WorldPosition(), place);
    if (dies) LetKill(Enemy(), Me());
    EXPECT_TRUE(Await([] { return Battle().BattleUnits().empty(); }, 40));
    if (dies) SpawnMe({-2, 0, -4});
    EXPECT_TRUE(SeesCrosshair());
    if (dies) continue;
    Hold("w", 0.5f);
    EXPECT_NE(Me().WorldPosition(), place);
    EXPECT_TRUE(Me().Camera()->IsActiveAndEnabled());
  }
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(AirUnits, TheGunPlaneIsSilentAfterItsGunnersDeath) {
  Begin();
  SpawnMe();
  Spawn(Enemy());
  LaunchMine("MGPlane", BattleUnitType::MGPlane);
  const auto& plane = dynamic_cast<MGPlaneBattleUnitUncontrollable&>(*Unit(BattleUnitType::MGPlane));
  HoldTrigger(true);
  Run(0.5f);
  LetKill(Enemy(), Me());
  HoldTrigger(false);
  const int rounds = plane.Weapon().LoadedAmmo;
  SpawnMe();
  Run(1);
  EXPECT_EQ(plane.Weapon().LoadedAmmo, rounds);
}

}  // namespace
