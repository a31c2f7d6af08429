#include "game/battle/views/items/ThirdLookWeaponViewController.h"
#include "game/battle/weapons/ColdWeapon.h"
#include "game/battle/weapons/LauncherWeapons.h"
#include "game/battle/weapons/calculators/WeaponSpreadCalculator.h"
#include "game/core/types/LayersHelper.h"
#include "game/net/battle/operations/FightOperations.h"
#include "tests/game/battle/weapons/Range.h"

using namespace engine;

using WeaponShots = ShootingRange;
using Actors = std::vector<int>;

TEST_F(WeaponShots, StrayByTheSharedListAndTheStance) {
  battle::WeaponDC record = RecordOf(WeaponType::MACHINE_GUN);
  record.MinStand = 1, record.MinMovingStand = 2, record.MaxStand = 2.5f, record.IncreaseStand = 1;
  record.MinMovingCrouchOptics = 0.4f, record.MaxCrouchOptics = 9;
  const auto rifle = Make(record);
  world.spreads = {0.5f, 1, 0.8f, 0};
  const auto strayed = [&](const PlayerMotionState& motion) {
    const Vec3 end = Fire(*rifle, motion).HitPoint;
    return std::atan2(std::hypot(end.x, end.y - 1.35f), end.z) * kRadToDeg;
  };
  for (const float degrees : {0.5f, 2.0f, 2.0f, 0.0f, 2.5f}) EXPECT_NEAR(strayed({}), degrees, 0.01f);

  Configuration::JumpSpread = 4;
  const std::pair<PlayerMotionState, float> firstShots[] = {
      {{.Move = true}, 1}, {{.Crouch = true, .Aim = true, .Move = true}, 0.2f}, {{.InAir = true}, 2}};
  for (const auto& [motion, degrees] : firstShots) {
    rifle->StopFire();
    EXPECT_NEAR(strayed(motion), degrees, 0.01f);
  }
}

TEST(WeaponSpreadList, WrapsAsTheServerDoes) {
  std::vector<float> list;
  for (int i = 0; i < 30; ++i) list.push_back(static_cast<float>(i));
  using WeaponSpreadCalculator::SpreadFraction;
  EXPECT_EQ(SpreadFraction(29, list), 29);
  EXPECT_EQ(SpreadFraction(30, list), 1);
  EXPECT_EQ(SpreadFraction(58, list), 0);
  EXPECT_EQ(SpreadFraction(7, std::vector{0.25f}), 0.25f);
  EXPECT_EQ(SpreadFraction(7, {}), 0);
}

TEST_F(WeaponShots, HitOnlyLivingUnshieldedEnemies) {
  const auto rifle = Make(RecordOf(WeaponType::MACHINE_GUN), 2);
  EXPECT_NEAR(Fire(*rifle).HitPoint.z, 500, 0.01f);

  FakeFighter& other = AddEnemy({0, 0, 10});
  const Shot hit = Fire(*rifle);
  ASSERT_EQ(FightersHitBy(hit), Actors{2});
  EXPECT_EQ(hit.Targets[0].HitZone, PlayerHitZone::NUTS);
  EXPECT_EQ(hit.WpnSlotIndex, 2);
  EXPECT_NEAR(hit.Rotation.z, -1, 0.001f);

  other.mayBeAimedAt = false;  // aim assistance ignores a spy, but shots hit him
  EXPECT_TRUE(Fire(*rifle).HasTargets());
  other.isShielded = true;
  EXPECT_FALSE(Fire(*rifle).HasTargets());
  other.isShielded = false;
  other.SetTeam(BattleTeam::Swat);
  EXPECT_FALSE(Fire(*rifle).HasTargets());
  other.SetTeam(BattleTeam::Terror);
  other.Hide();
  EXPECT_FALSE(Fire(*rifle).HasTargets());

  AddWall(5, "HitZoneMetal");
  const Shot stopped = Fire(*rifle);
  EXPECT_EQ(stopped.GetFirstTarget()->WallHitZone, WallHitZone::METAL);
  EXPECT_TRUE(battle::Decode<battle::ShotRequest>(battle::Encode(stopped.ToRequest(0))).Targets.empty());
}

TEST_F(WeaponShots, PassHisOwnArmButNotTheWallThatItLeansOn) {
  const auto rifle = Make(RecordOf(WeaponType::MACHINE_GUN));
  AddEnemy({0, 0, 10});
  shooter.Owner().SetPosition({0, 0, 0.55f});  // the shooter's own body is in the line of fire, 0.3 m before his eye
  EXPECT_EQ(FightersHitBy(Fire(*rifle)), Actors{2});
  AddWall(0.355f, "HitZoneMetal");
  EXPECT_EQ(Fire(*rifle).GetFirstTarget()->WallHitZone, WallHitZone::METAL);
}

TEST_F(WeaponShots, ARocketHitsTheWallThatItsMuzzleReachesThrough) {
  struct Model : ThirdLookWeaponViewController {
    SceneObject* ShotTarget() const override { return &Owner(); }
  };
  battle::WeaponDC record = RecordOf(WeaponType::ROCKET_LAUNCHER);
  record.Velocity = 50;
  const auto weapon = BattleWeapon::CreateKillstreakBattleWeapon({0, "Test", record, shooter, world}, 120);
  Model& model = SceneObject::Create("Launcher").AddComponent<Model>();
  model.Owner().SetPosition({0.2f, 1.2f, 1});
  weapon->SetWeaponView(&model);
  const auto flight = [&] { return dynamic_cast<LauncherWeapon&>(*weapon).MakeSpecialShot(eye).Trajectory.value(); };
  AddWall(20).SetLayer(LayersHelper::BROKEN_ITEM);  // scenery out of reach, such as a ship
  EXPECT_EQ(flight()[0].Position, model.Owner().Position());
  EXPECT_NEAR(flight()[1].Position.z, 19.95f, 0.01f);
  AddWall(0.6f);
  EXPECT_NEAR(flight()[0].Position.z, 0.49f, 0.01f);
  EXPECT_NEAR(flight()[1].Position.z, 0.55f, 0.01f);
}

TEST_F(WeaponShots, PelletsAreTargetsOfTheirOwn) {
  battle::WeaponDC record = RecordOf(WeaponType::SHOT_GUN);
  record.MinStand = record.MaxStand = 30;
  const auto shotgun = Make(record);
  world.spreads = {1, 1, 1, 0, 1, 0, 1, 1, 0};
  AddEnemy({0, 0, 10});
  for (int shots = 0; shots < 2; ++shots) {
    const Shot shot = Fire(*shotgun);
    EXPECT_EQ(FightersHitBy(shot), (Actors{2, 2}));
    EXPECT_NEAR(Distance(shot.HitPoint, eye.Position()), 500, 0.1f);  // the first pellet has missed the enemy
    EXPECT_EQ(shot.Normals, std::vector(2, -Vec3::Forward()));
  }
}

TEST_F(WeaponShots, AShotgunTellsOfAnEnemyBeyondItsReach) {
  const auto shotgun = Make(RecordOf(WeaponType::SHOT_GUN));
  FakeFighter& enemy = AddEnemy({0, 0, 49});
  ScanResult scan;
  EXPECT_TRUE(shotgun->CheckIfCanHitTarget(eye, scan));
  enemy.Owner().SetPosition({0, 0, 51});
  world.now += 149;
  EXPECT_TRUE(shotgun->CheckIfCanHitTarget(eye, scan));
  world.now += 1;
  EXPECT_FALSE(shotgun->CheckIfCanHitTarget(eye, scan));
  EXPECT_TRUE(scan.HasTarget && shotgun->HasInvalidTarget());
}

TEST_F(WeaponShots, ASprayTakesTheEnemiesInItsCone) {
  battle::WeaponDC record = RecordOf(WeaponType::FLAMER);
  record.MaxStand = 0.35f;
  record.LongRange = 20;
  const auto flamer = Make(record);
  AddEnemy({0, 0, 15});
  AddEnemy({2, 0, 15});
  AddFighter({-2, 0, 15}, BattleTeam::Swat);
  AddEnemy({7, 0, 15});
  AddEnemy({1, 0, 21});
  EXPECT_EQ(FightersHitBy(Fire(*flamer)), Actors{2});  // before the first scan, only the enemy in the centre is hit
  ScanResult scan;
  flamer->CheckIfCanHitTarget(eye, scan);
  const Shot shot = Fire(*flamer);
  EXPECT_EQ(FightersHitBy(shot), (Actors{2, 3}));
  // The hit is reported where the shooter sees it.
  EXPECT_LT(Distance(shot.Targets.back().HitPoint, {2, 1, 15}), 1);
}

TEST_F(WeaponShots, ABladeReachesAllWhoStandNearAndInFront) {
  const auto weapon = Make(RecordOf(WeaponType::TWO_HANDED_COLD_ARMS));
  auto& axe = dynamic_cast<ColdWeapon&>(*weapon);
  for (const Vec3& feet : {Vec3{0, 0, 1.5f}, {1.5f, 0, 0}, {0, 0, -1}, {-2, 0, 0}}) AddEnemy(feet);
  AddFighter({-1, 0, 1}, BattleTeam::Swat);
  const auto strike = [&] {
    axe.LaunchLogic();
    world.now += 51;
    return axe.Strike();
  };
  EXPECT_EQ(FightersHitBy(strike().value()), (Actors{2, 3}));
  AddWall(0.7f);
  EXPECT_EQ(FightersHitBy(strike().value()), Actors{3});
}
