#include "game/battle/weapons/ColdWeapon.h"
#include "tests/game/battle/weapons/Range.h"

using namespace engine;

using WeaponStates = ShootingRange;

TEST_F(WeaponStates, ItemsChangeTheFigures) {
  using enum battle::ItemValueType;
  battle::WeaponDC record = RecordOf(WeaponType::MACHINE_GUN);
  record.MaxReservedAmmo = 20;
  record.MaxCrouch = 10;
  record.AVList = {{WeaponSpreadAll, -10}, {CharacterSpeed, -15}};
  record.WeaponParts = {{{}, WeaponPartType::MUZZLE, "Can", {{EffectAntiradar, 25}, {WeaponSpreadMax, -10}}},
                        {{}, WeaponPartType::MUZZLE, "Second", {{EffectAntiradar, 1}}}};
  const auto rifle = Make(record);
  EXPECT_EQ(std::pair(rifle->LoadedAmmo, rifle->AmmoReserve), std::pair(20, 0));
  EXPECT_FLOAT_EQ(rifle->Angle(), 8.1f);
  EXPECT_FLOAT_EQ(rifle->SpeedValue, 0.85f);
  EXPECT_EQ(rifle->RadarSqrDistance, 625);
  EXPECT_EQ(log.Take(LogLevel::Error).size(), 1u);
}

TEST_F(WeaponStates, EachUseHasItsKinds) {
  const battle::WeaponDC gatling = RecordOf(WeaponType::GATLING_GUN), sniper = RecordOf(WeaponType::SNIPER_RIFLE);
  const auto lent = BattleWeapon::CreateKillstreakBattleWeapon({3, "Test", gatling, shooter, world}, 7);
  EXPECT_TRUE(lent->IsAutoshotForbidden() && !lent->CanDrop());
  EXPECT_TRUE(lent->CanFire());  // a killstreak's weapon can fire at once, the player's own weapons cannot
  EXPECT_FALSE(Make(gatling)->CanFire());
  EXPECT_FALSE(Make(RecordOf(WeaponType::FLAMER))->IsKillstreakWeapon());
  EXPECT_FALSE(BattleWeapon::CreateKillstreakBattleWeapon({3, "Test", sniper, shooter, world}, 7));
  EXPECT_FALSE(Make(RecordOf(WeaponType::SNOW_GUN)));
  EXPECT_EQ(log.Take(LogLevel::Error).size(), 2u);
}

TEST_F(WeaponStates, AShotEndsAfterItsTimeAndItsBoltWithIt) {
  const auto rifle = Make(RecordOf(WeaponType::MACHINE_GUN));
  Fire(*rifle);
  EXPECT_EQ(UpdateAt(5100, *rifle), WeaponState::Shooting);
  EXPECT_EQ(UpdateAt(5101, *rifle), WeaponState::ReadyToShooting);
  EXPECT_EQ(rifle->LoadedAmmo, 30);  // the round is removed when the server confirms the shot

  for (const WeaponType type : {WeaponType::SNIPER_RIFLE, WeaponType::HAND_GUN, WeaponType::SHOT_GUN}) {
    battle::WeaponDC record = RecordOf(type);
    record.BoltAction = true;
    record.ShotInterval = 1000;
    const auto gun = Make(record);
    gun->BoltDurMSec = 600;
    world.now = 10000;
    Fire(*gun);
    gun->OnShot();
    EXPECT_EQ(UpdateAt(10400, *gun), WeaponState::Shooting);
    EXPECT_EQ(UpdateAt(10401, *gun), WeaponState::Bolt);
    EXPECT_FALSE(gun->CanReload());
    EXPECT_EQ(UpdateAt(11002, *gun), WeaponState::ReadyToShooting);
  }
}

TEST_F(WeaponStates, ABurstIsAsFastAtEveryFrameRate) {
  shooter.isLocal = false;
  for (const int frameRate : {30, 60, 144}) {
    const auto rifle = Make(RecordOf(WeaponType::MACHINE_GUN));
    FrameLoop::Step(1.0f / static_cast<float>(frameRate));
    for (int frame = 0; frame < 295 * frameRate / 100; ++frame) {
      UpdateAt(5000 + frame * 1000 / frameRate, *rifle);
      if (rifle->CanFire()) Fire(*rifle);
    }
    EXPECT_NEAR(rifle->ShotCount(), 30, 1) << frameRate;
  }
}

TEST_F(WeaponStates, AnEmptyRifleIsBoltedWithinItsReload) {
  const auto rifle = Make(RecordOf(WeaponType::MACHINE_GUN));
  rifle->LoadedAmmo = 0;
  rifle->ProcessReloadingData(9000, 30, 60);
  EXPECT_EQ(UpdateAt(7150, *rifle), WeaponState::Reloading);
  EXPECT_FLOAT_EQ(rifle->GetReloadTime(), 0.5f);
  EXPECT_EQ(UpdateAt(8150, *rifle), WeaponState::Reloading);
  EXPECT_EQ(UpdateAt(8151, *rifle), WeaponState::Bolt);
  EXPECT_TRUE(rifle->InterruptReloading(0, 90));
  EXPECT_EQ(std::pair(rifle->LoadedAmmo, rifle->AmmoReserve), std::pair(0, 90));
  EXPECT_FALSE(rifle->InterruptReloading(5, 5));

  const auto pistol = Make(RecordOf(WeaponType::HAND_GUN));
  pistol->LoadedAmmo = 0;
  pistol->ProcessReloadingData(9000, 30, 60);
  EXPECT_EQ(UpdateAt(9000, *pistol), WeaponState::Reloading);
  EXPECT_EQ(UpdateAt(9001, *pistol), WeaponState::ReadyToShooting);
}

TEST_F(WeaponStates, AShotgunMayFireBetweenTwoShells) {
  battle::WeaponDC record = RecordOf(WeaponType::SHOT_GUN);
  record.ReloadingType = 2;
  const auto shotgun = Make(record);
  shotgun->ProcessReloadingData(6000, 5, 10);
  EXPECT_FALSE(shotgun->CanFire());
  UpdateAt(6001, *shotgun);
  UpdateAt(6101, *shotgun);
  EXPECT_TRUE(shotgun->CanFire());
  EXPECT_EQ(UpdateAt(6102, *shotgun), WeaponState::WaitingForPartialReloadingContinuing);
  shotgun->ProcessReloadingData(7000, 6, 0);
  EXPECT_EQ(UpdateAt(7001, *shotgun), WeaponState::ReadyToShooting);

  record.ReloadingType = 0;
  const auto unknown = Make(record);
  unknown->ProcessReloadingData(8000, 30, 10);
  EXPECT_EQ(UpdateAt(8001, *unknown), WeaponState::ReadyToShooting);
}

TEST_F(WeaponStates, AutoShotWaitsOnTheTargetAndForgivesAShortLoss) {
  OptionsManager::EnableAutoshot.Set(true);
  const auto rifle = Make(RecordOf(WeaponType::MACHINE_GUN));  // its auto-shot delay is 0.2 s
  battle::WeaponDC record = RecordOf(WeaponType::SNIPER_RIFLE);
  record.BoltAction = true;
  const auto sniper = Make(record);
  FakeFighter& enemy = AddEnemy({0, 0, 10});
  const auto aim = [&](int milliseconds, BattleWeapon& weapon) {
    ScanResult scan;
    for (int passed = 0; passed < milliseconds; passed += 10) {
      FrameLoop::Step(0.01f);
      UpdateAt(world.now + 10, weapon);
      weapon.CheckIfCanHitTarget(eye, scan);
    }
    return weapon.CurrentState() == WeaponState::TargetReady;
  };
  EXPECT_FALSE(aim(1000, *sniper) || sniper->CanFire());
  sniper->SetZoom(true);
  EXPECT_TRUE(aim(500, *sniper));

  EXPECT_FALSE(aim(110, *rifle));
  EXPECT_NEAR(rifle->GetTargetTime(), 0.5f, 0.01f);
  enemy.Owner().SetPosition({5, 0, 10});
  EXPECT_TRUE(aim(120, *rifle));
  EXPECT_FALSE(aim(80, *rifle));
  EXPECT_EQ(rifle->GetTargetTime(), 0);
}

TEST_F(WeaponStates, AStrikeHitsWithinItsWindowOrIsStuck) {
  battle::WeaponDC record = RecordOf(WeaponType::ONE_HANDED_COLD_ARMS);
  record.ShotInterval = 500;
  record.MaxLoadedAmmo = record.MaxReservedAmmo = 0;
  const auto weapon = Make(record);
  auto& knife = dynamic_cast<ColdWeapon&>(*weapon);
  AddEnemy({0, 0, 1});
  EXPECT_TRUE(knife.CanFire() && knife.CanFireBot());

  knife.LaunchLogic();
  UpdateAt(5050, knife);
  EXPECT_FALSE(knife.Strike());
  UpdateAt(5051, knife);
  EXPECT_TRUE(knife.Strike());
  EXPECT_FALSE(knife.Strike());
  EXPECT_EQ(UpdateAt(5500, knife), WeaponState::ColdWeaponIsShooting);
  EXPECT_EQ(UpdateAt(5501, knife), WeaponState::ReadyToShooting);

  world.now = 6000;
  knife.LaunchQuickShotLogic();
  UpdateAt(6100, knife);
  EXPECT_EQ(UpdateAt(7000, knife), WeaponState::ColdWeaponIsWaitingForShooting);
  EXPECT_EQ(UpdateAt(7001, knife), WeaponState::ColdWeaponIsStuck);
}
