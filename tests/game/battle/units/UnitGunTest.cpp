/*
 * Checks what a unit's gun hits, how fast it may fire and which parts of a target it can see. The
 * tests place players, units and walls in front of a muzzle and cast against their colliders. The
 * rate of fire follows world.now, which the test moves by hand, while visibility needs a step of
 * the frame loop between two calls of Process.
 */
#include "game/battle/units/core/BattleUnitShotCalculator.h"
#include "game/battle/units/core/BattleUnitVisibilityController.h"
#include "game/battle/weapons/BattleUnitHitCollider.h"
#include "game/net/battle/operations/UnitOperations.h"
#include "tests/game/battle/weapons/Range.h"

using namespace engine;

namespace {

struct UnitGun : ShootingRange {
  // The shooter and the muzzle both look along z from the origin.
  SceneObject& muzzle = SceneObject::Create("Muzzle");
  UnitGun() { muzzle.SetPosition({0, 0.9f, 0.5f}); }

  // The collider sits on a tagged child, as the gun has to find the unit from the body it hits.
  // The box reaches from the ground to a height of 1, so a level shot from the muzzle at 0.9 meets
  // it. All units share the id 77.
  BattleUnitViewBase& AddUnit(const Vec3& at, BattleTeam team, BattleUnitType type) {
    BattleUnitViewBase& unit = SceneObject::Create("Unit").AddComponent<BattleUnitViewBase>();
    unit.Owner().SetPosition(at);
    unit.SetTeam(team);
    unit.UnitType = type;
    unit.BattleUnitID = 77;
    SceneObject& body = SceneObject::Create("Body", &unit.Owner());
    body.SetTag(std::string(BattleUnitHitCollider::TAG));
    body.AddComponent<BoxCollider>().SetBox({0, 0.5f, 0}, Vec3::One());
    body.AddComponent<BattleUnitHitCollider>();
    return unit;
  }
};

TEST_F(UnitGun, HitsWhatStandsBeforeItAndKeepsItsRate) {
  const auto weapon = Make(RecordOf(WeaponType::MACHINE_GUN));
  BattleUnitShotCalculator gun(*weapon, shooter, world, muzzle);
  // The clock does not move between this call and the first case, so a call that finds no target
  // must not start the wait for the next shot.
  EXPECT_FALSE(gun.Fire()) << "there is nothing to hit";
  using enum ShotTargetType;
  // Each target stands nearer than the one before, from 8 metres down to 4, so the newest hides
  // the others and nothing has to be removed. A teammate counts as a wall and a friendly unit as
  // nothing.
  const struct {
    std::function<SceneObject*()> place;
    ShotTargetType type;
    int id;
    WallHitZone wall;
  } cases[] = {
      {[&] {
         return &AddEnemy({0, 0, 8}).Owner();
       },
       PLAYER, 2, WallHitZone::NONE},
      {[&] {
         return &AddFighter({0, 0, 7}, shooter.Team()).Owner();
       },
       WALLS, 0, WallHitZone::NONE},
      {[&] {
         return &AddUnit({0, 0, 6}, BattleTeam::Terror, BattleUnitType::Turret).Owner();
       },
       BATTLE_UNIT, 77, WallHitZone::METAL},
      {[&] {
         return &AddUnit({0, 0, 5}, BattleTeam::Terror, BattleUnitType::Dog).Owner();
       },
       BATTLE_UNIT, 77, WallHitZone::NONE},
      {[&] {
         return &AddUnit({0, 0, 4}, shooter.Team(), BattleUnitType::Turret).Owner();
       },
       NONE, 0, WallHitZone::NONE},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(&each - cases);
    each.place();
    const auto shot = gun.Fire();
    ASSERT_TRUE(shot);
    EXPECT_EQ(std::tuple(shot->ShotTarget.TargetType, shot->ShotTarget.TargetID, shot->ShotTarget.WallHitZone),
              std::tuple(each.type, each.id, each.wall));
    // One millisecond before the interval ends the gun must refuse. With an interval of 100 it
    // refuses at 99, and the next case fires at 100.
    world.now += weapon->ShotDurMSec - 1;
    EXPECT_FALSE(gun.Fire());
    ++world.now;
  }
}

TEST_F(UnitGun, SeesWhateverPartOfATargetIsNotHidden) {
  const auto addTarget = [&](float x) -> BattleUnitViewBase& {
    BattleUnitViewBase& unit = AddUnit({x, 0, 10}, BattleTeam::Terror, BattleUnitType::Turret);
    for (const float height : {1.7f, 0.9f, 0.1f}) {
      SceneObject& point = SceneObject::Create(ToText(height), &unit.Owner());
      point.SetLocalPosition({0, height, -1});
      point.AddComponent<AssistTarget>();
    }
    unit.CollectAssistTargets();
    return unit;
  };
  BattleUnitViewBase &hidden = addTarget(0), &seen = addTarget(6);
  SceneObject& wall = SceneObject::Create("Wall");
  // The wall covers heights from 1.35 to 1.95. The line from the muzzle to the point at 1.7
  // crosses it at about 1.6 and is blocked, while the line to the point at 0.9 runs level beneath
  // it.
  wall.AddComponent<BoxCollider>().SetBox({0, 1.65f, 8}, {2, 0.6f, 0.1f});
  BattleUnitVisibilityController eye(muzzle, Physics::kDefaultLayers);
  eye.SetTargetPointsToCheck(&hidden);
  EXPECT_FALSE(eye.Process()) << "it has only begun to look";
  FrameLoop::Step(0.02f);
  const auto visible = eye.Process();
  ASSERT_TRUE(visible);
  EXPECT_EQ(visible->point->Owner().Name(), ToText(0.9f));

  // The wall now hides all points of the first unit. The line to the second unit passes at x of
  // about 5.3, far outside it.
  wall.GetComponent<BoxCollider>()->SetBox({0, 0, 8}, {2, 9, 0.1f});
  BattleUnitVisibilityControllersPool eyes(muzzle, Physics::kDefaultLayers);
  // The hidden unit comes first, so the pool has to pass over it and cannot simply return the
  // first entry.
  BaseCombatUnit* const both[] = {&hidden, &seen};
  eyes.SetTargetPointsToCheck(both);
  eyes.Process();
  FrameLoop::Step(0.02f);
  EXPECT_EQ(eyes.Process(), &seen);
}

}  // namespace
