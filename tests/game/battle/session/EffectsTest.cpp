/*
 * Checks what a shot makes the client show and play: tracers, sparks, bullet holes, blood, light,
 * sound and damage numbers. Four tests pass a made-up Shot or tracer directly to
 * BattleEffectsManager and look at the effects in the active scene, while the last two fire real
 * shots that the server answers. Begin comes first, since the effects need a loaded battle. Many
 * checks follow the call without a Run between them, because the effects have to appear in the
 * same frame.
 */
#include "engine/audio/Audio.h"
#include "engine/render/PointLight.h"
#include "game/battle/contracts/Shot.h"
#include "game/battle/world/BattleEffectsManager.h"
#include "game/battle/world/effects/DecalManager.h"
#include "game/battle/world/effects/TracerManager.h"
#include "game/core/config/OptionsManager.h"
#include "tests/game/battle/ClientBattleTest.h"

using namespace engine;

namespace {

struct BattleEffects : ClientBattleTest {
  // Counts active effects. Ignores those below the map, which were created there only to load their textures.
  template <class Effect>
  static int Shown() {
    int count = 0;
    for (const SceneObject* root : Scenes::Active().RootObjects()) {
      for (const Effect* effect : root->GetComponentsInChildren<Effect>()) count += effect->Owner().Position().y > -50;
    }
    return count;
  }
};

TEST_F(BattleEffects, AShotShowsWhatItsWeaponAndItsTargetAskFor) {
  Begin();
  SpawnMe();
  Spawn(Enemy());
  using enum WeaponType;
  constexpr auto WALLS = ShotTargetType::WALLS, PLAYER = ShotTargetType::PLAYER,
                 BATTLE_UNIT = ShotTargetType::BATTLE_UNIT;
  // Each row gives the shot and then what it must show. Every shot has three targets, so the local
  // player's shotgun makes 3 tracers and 3 holes, and his machine gun 1 of each. Another player's
  // shotgun shows 8 tracers whatever the number of targets, and his shots leave no holes.
  const struct {
    bool isMine;
    WeaponType weapon;
    ShotTargetType target;
    int tracers;
    bool sparks;
    int holes;
  } cases[] = {
      {true, MACHINE_GUN, WALLS, 1, true, 1},       {true, HAND_GUN, PLAYER, 1, false, 0},
      {true, SHOT_GUN, WALLS, 3, true, 3},          {true, SNIPER_RIFLE, BATTLE_UNIT, 1, true, 0},
      {true, FLAMER, WALLS, 0, false, 0},           {false, MACHINE_GUN, WALLS, 1, true, 0},
      {false, SHOT_GUN, PLAYER, 8, false, 0},       {false, ONE_HANDED_COLD_ARMS, WALLS, 0, false, 0},
      {false, ROCKET_LAUNCHER, WALLS, 0, false, 0}, {true, TWO_HANDED_COLD_ARMS, BATTLE_UNIT, 0, true, 0},
  };
  BattleEffectsManager& effects = BattleEffectsManager::Instance();
  for (const auto& each : cases) {
    SCOPED_TRACE(&each - cases);
    const Vec3 end{0, 0, -4};
    const Shot shot{
        .HitPoint = end, .Rotation = Vec3::Up(), .Targets = {3, {.TargetType = each.target, .HitPoint = end}}};
    // Holes outlast the shot, unlike sparks and tracers, which the end of the loop waits for. They
    // are therefore counted as a difference.
    const int holes = Shown<ShotDecal>();
    each.isMine ? effects.FirstLookShotEffect(shot, Me(), each.weapon, nullptr)
                : effects.ThirdLookShotEffect(shot, BodyOf(Enemy()), each.weapon, nullptr);
    EXPECT_EQ(Shown<BulletTracerEffect>(), each.tracers);
    EXPECT_EQ(Shown<SparkEffect>() > 0, each.sparks) << "in the shot's own frame";
    EXPECT_EQ(Shown<ShotDecal>() - holes, each.holes);
    // All effects return to their pools.
    EXPECT_TRUE(Await([] { return Shown<SparkEffect>() + Shown<BulletTracerEffect>() == 0; }, 5));
  }
  const ShotTarget wall{.TargetType = WALLS};
  // The shot ends half a unit from where it starts, which is too short for a tracer, but the wall
  // must still give a spark.
  effects.FirstLookTracerEffect(MACHINE_GUN, {kHome, kHome - Vec3{0.5f, 0, 0}, Vec3::Up(), &wall});
  EXPECT_EQ(Shown<BulletTracerEffect>(), 0) << "the muzzle is within the wall";
  EXPECT_EQ(Shown<SparkEffect>(), 1);

  // The radius is 8: a distance of 8.01 lies just outside and has no effect, while 7.9 lies
  // inside.
  EXPECT_FALSE(effects.ExplosionCameraEffect(Me().WorldPosition() + Vec3{0, 0, 8.01f}, 1, 8));
  EXPECT_TRUE(effects.ExplosionCameraEffect(Me().WorldPosition() + Vec3{0, 0, 7.9f}, 1, 8));
  EXPECT_THAT(Errors(), testing::IsEmpty());
}

TEST_F(BattleEffects, PelletsInACornerLeaveHolesOnBothWalls) {
  Begin();
  SpawnMe();
  const Vec3 corner{0, 1, -4}, walls[] = {Vec3::Right(), Vec3::Forward()};
  // Both pellets hit the same point but have their own normals. The shot's rotation equals the
  // first wall, so holes turned by the rotation alone would give two on that wall and none on the
  // other.
  const Shot shot{.HitPoint = corner,
                  .Rotation = walls[0],
                  .Targets = {2, {.TargetType = ShotTargetType::WALLS, .HitPoint = corner}},
                  .Normals = {walls[0], walls[1]}};
  BattleEffectsManager::Instance().FirstLookShotEffect(shot, Me(), WeaponType::SHOT_GUN, nullptr);
  for (const Vec3& wall : walls) {
    int holes = 0;
    for (const SceneObject* root : Scenes::Active().RootObjects()) {
      const auto* const hole = root->GetComponent<ShotDecal>();
      // A hole faces into its wall, against the normal. The limit of -0.99 allows about 8 degrees
      // of deviation, and the height leaves out the objects kept below the map.
      holes += hole && root->IsActive() && root->Position().y > 0 && Dot(root->Forward(), wall) < -0.99f;
    }
    EXPECT_EQ(holes, 1) << wall.ToString();
  }
}

TEST_F(BattleEffects, EightPelletsOnANearWallDoNotDistortTheSound) {
  Begin();
  SpawnMe();
  // Opened before the shot, so that the recording holds the sound from its beginning.
  ASSERT_TRUE(Audio::OpenRecorder());
  const Vec3 wall = Me().WorldPosition() + Vec3{0, 1, 2};
  const Shot shot{.HitPoint = wall,
                  .Rotation = Vec3::Up(),
                  .Targets = {8, {.TargetType = ShotTargetType::WALLS, .HitPoint = wall}}};
  BattleEffectsManager::Instance().FirstLookShotEffect(shot, Me(), WeaponType::SHOT_GUN, nullptr);
  FrameLoop::Run(0.3f);
  const int peak = std::ranges::max(Audio::TakeRecording());
  // The lower limit shows that the shot was heard at all, the upper one that eight impacts at one
  // point did not simply add up.
  EXPECT_GT(peak, 3000);
  EXPECT_LT(peak, 30000);
  Audio::Close();
}

TEST_F(BattleEffects, SparksOfAUnitsGunFlyOutOfTheWall) {
  Begin();
  const ShotTarget wall{.TargetType = ShotTargetType::WALLS};
  BattleEffectsManager::Instance().BattleUnitGunTracerEffect({}, {0, 1, -4}, Vec3::Forward(), &wall);
  const auto* const spark = Scenes::FindComponent<SparkEffect>();
  ASSERT_TRUE(spark);
  // The spark must point along the wall's normal, away from the surface, to within about 8
  // degrees.
  EXPECT_GT(Dot(spark->Owner().Forward(), Vec3::Forward()), 0.99f);
}

TEST_F(BattleEffects, AShotLightsUpAndDrawsBloodInItsOwnFrameAndOnlyOnce) {
  Begin();
  SpawnMe();
  Spawn(Enemy());
  // The server's answer now takes longer than the single frame of 1/60 second stepped below, which
  // is about 0.017. Whatever shows in that frame is the client's own doing.
  Server().Server().Faults().delay = 0.075;
  LookAt(ChestOf(BodyOf(Enemy())));
  const auto wounds = [&] {
    int count = 0;
    for (const SceneObject& child : BodyOf(Enemy()).Body().Children()) {
      count += child.IsActive() && child.Name().starts_with("HealthHit");
    }
    return count;
  };
  std::array<PointLight::Lamp, 4> lamps;
  HoldTrigger(true);
  // Exactly one frame with the trigger down, so that one shot is fired and its first frame can be
  // examined.
  FrameLoop::Step(1.0f / 60);
  HoldTrigger(false);
  EXPECT_EQ(PointLight::Choose(kHome, lamps), 1);
  EXPECT_EQ(wounds(), 1);

  const float health = BodyOf(Enemy()).Health();
  // Health falls only when the server confirms the hit. The wound was drawn in advance, so this
  // confirmation must not draw a second one.
  ASSERT_TRUE(Await([&] { return BodyOf(Enemy()).Health() < health; }));
  EXPECT_EQ(wounds(), 1);
  EXPECT_EQ(PointLight::Choose(kHome, lamps), 1) << "the next shot of a burst finds it still up: it does not flicker";
  Run(0.5f);
  EXPECT_EQ(PointLight::Choose(kHome, lamps), 0);
}

TEST_F(BattleEffects, OnlyThePlayersOwnHitsAreNumberedAndOnlyIfHeWantsIt) {
  Begin(3);
  SpawnMe();
  Spawn(Enemy());
  Spawn(Ally(), kHome + Vec3{0, 0, 2});
  int numbers = 0, kills = 0;
  BattleEffectsManager::OnShowDamageText.Add(this, [&](auto&&...) { ++numbers; });
  BattleEffectsManager::OnShowKill.Add(this, [&](IBattlePlayer&) { ++kills; });
  OptionsManager::ShowGameplayDamageText.Set(true);
  // The ally hits while numbers are switched on, so a number for somebody else's hit would raise
  // the count above 1.
  Ally().Shoot(Enemy().Room().actor);
  LookAt(ChestOf(BodyOf(Enemy())));
  FireOnce();
  // From here the player's own hits must stay without numbers. The kill is still announced, as it
  // does not depend on this option.
  OptionsManager::ShowGameplayDamageText.Set(false);
  ShootDown(BodyOf(Enemy()));
  EXPECT_EQ(numbers, 1);
  EXPECT_EQ(kills, 1);
}

}  // namespace
