#include "game/battle/control/aim/ShotAssistant.h"

#include <gtest/gtest.h>

#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IBattlePlayersList.h"
#include "game/battle/contracts/IPlayersRelationshipsController.h"
#include "game/battle/control/aim/AutoAimConfiguration.h"
#include "game/battle/control/aim/PlayerVisibilityManager.h"
#include "game/battle/units/core/BattleUnitBase.h"
#include "tests/game/battle/Fakes.h"

using namespace engine;

namespace {

struct Enemy : FakeFighter {
  bool isFriend = false;
  static void Describe(ClassBuilder<Enemy>& is);
};
ENGINE_DESCRIBE(Enemy) {
  is.Base<BaseThirdLookCombatUnit>();
}

struct UnitView : BattleUnitViewBase {
  bool isDamageable = true, mayBeAimedAt = true;
  bool IsDamageable() const override { return isDamageable; }
  bool MustTakePartInAutoAiming() const override { return mayBeAimedAt; }
  bool MustShowCombatUnitInfoPanel() const override { return true; }
  bool MustBeVisibleOnRadar() const override { return true; }
};

struct Unit : BattleUnitBase {
  explicit Unit(BattleUnitType type) : BattleUnitBase({.Type = type}, nullptr) {}
  UnitView& view = SceneObject::Create("Unit").AddComponent<UnitView>();
  BattleUnitViewBase* BattleUnitView() const override { return &view; }
  LoadedBattleUnitInfo LoadView() const override { return {}; }
};

// A battle in which all fighters are enemies.
struct Battle : Object, IBattlePlayersList, IPlayersRelationshipsController {
  std::vector<Ref<IBattlePlayer>> players;
  const std::vector<Ref<IBattlePlayer>>& BattlePlayers() const override { return players; }
  bool ArePlayersEnemies(const IBattlePlayer&, const IBattlePlayer&) const override { return true; }
  bool AreEnemies(const BaseCombatUnit&, const BaseCombatUnit&) const override { return true; }
  bool IsPlayerEnemyForCombatUnit(const IBattlePlayer&, const BaseCombatUnit&) const override { return true; }
  bool IsEnemyForLocalPlayer(const BaseCombatUnit&) const override { return true; }
  bool IsPlayerEnemyForLocalPlayer(const IBattlePlayer& player) const override {
    const auto* enemy = dynamic_cast<const Enemy*>(&player);
    return enemy && !enemy->isFriend;
  }
};

// An enemy two metres high, with one target point on the foot and one on the head.
Enemy& MakeEnemy(const Vec3& feet) {
  static SceneObject* const body = Templates::Read(R"({
    "name": "Enemy",
    "components": [{ "class": "CapsuleCollider", "center": [0, 1, 0], "radius": 0.3 },
                   { "class": "Enemy", "targetPoints": ["Foot", "Head"] }],
    "children": [{ "name": "Foot", "position": [0, 0.1, 0], "components": [{ "class": "AssistTarget" }] },
                 { "name": "Head", "position": [0, 1.9, 0], "components": [{ "class": "AssistTarget" }] }] })",
                                                   "Enemy");
  SceneObject& object = SceneObject::Clone(*body);
  object.SetPosition(feet);
  return *object.GetComponent<Enemy>();
}

class ShotAssistantTest : public testing::Test {
 protected:
  ShotAssistantTest() { camera.Owner().SetPosition({0, 1, 0}); }

  // Updates the enemy's stored screen position, as a battle does in every frame.
  void Look(Enemy& enemy) {
    enemy.VisibilityInfo.AngleComparableProjection = {enemy, enemy.Owner(), camera, std::nullopt, -1};
  }
  AngleComparableProjection Correct(const ShotAssistant::Targets& targets, bool atOnce = true,
                                    WeaponType weapon = WeaponType::MACHINE_GUN) {
    return ShotAssistant::FindAutoCorrectionPartViewportProject(turn, &configuration, targets, camera, weapon,
                                                                visibility, 0.5f, atOnce);
  }

  Camera& camera = SceneObject::Create("Camera").AddComponent<Camera>();
  AutoAimConfiguration configuration{
      .lowAngle = 0.5f,
      .clampedAngle = 10,
      .minSpeed = 1,
      .maxSpeed = 14,
      .maxSpeedInZoom = 25,
      .exceptionPredicate = [](const BaseThirdLookCombatUnit& unit) { return unit.MustTakePartInAutoAiming(); }};
  PlayerVisibilityManager visibility;
  Vec2 turn{7, 7};
};

}  // namespace

TEST_F(ShotAssistantTest, ListsLivingEnemiesAndUnitsWorthAShot) {
  Battle battle;
  Enemy &enemy = MakeEnemy({}), &dead = MakeEnemy({}), &comrade = MakeEnemy({});
  dead.Hide();
  comrade.isFriend = true;
  FakeFighter& me = SceneObject::Create("Me").AddComponent<FakeFighter>();
  me.isLocal = true;
  battle.players = {&me, &enemy, &dead, &comrade};
  Unit turret(BattleUnitType::Turret), grenade(BattleUnitType::Grenade), brokenCar(BattleUnitType::RadioCar),
      bomb(BattleUnitType::BombInBombGameMode), kit(BattleUnitType::CS_DefuseKit);
  grenade.view.isDamageable = bomb.view.isDamageable = kit.view.isDamageable = false;
  brokenCar.view.mayBeAimedAt = false;
  const ShotAssistant::BattleUnits units{&turret, &grenade, &brokenCar, &bomb, &kit};

  const ShotAssistant::Targets expected{&enemy, &turret.view, &bomb.view, &kit.view};
  EXPECT_EQ(ShotAssistant::GetTargets(battle, units, battle), expected);
  comrade.isFriend = false;
  EXPECT_EQ(ShotAssistant::GetTargets(battle, {}, battle), expected);
  ShotAssistant::UpdateTargets(battle, {}, battle);
  EXPECT_EQ(ShotAssistant::GetTargets(battle, units, battle), (ShotAssistant::Targets{&enemy, &comrade}));
  ShotAssistant::Reset();
  EXPECT_TRUE(ShotAssistant::GetTargets(battle, units, battle).empty());
}

TEST_F(ShotAssistantTest, TurnsToTheVisibleEnemyNearestToTheMiddle) {
  Enemy &left = MakeEnemy({-1.2f, 0, 20}), &right = MakeEnemy({2, 0, 20}), &far = MakeEnemy({6, 0, 20});
  const ShotAssistant::Targets targets{&far, &right, &left};
  const auto lookAndCorrect = [&] {
    for (Enemy* enemy : {&left, &right, &far}) Look(*enemy);
    return Correct(targets).TargetTranfrom;
  };
  EXPECT_EQ(lookAndCorrect(), &left.Owner());
  EXPECT_NEAR(turn.x, -std::atan2(1.2f, 20) * kRadToDeg, 0.01f);
  EXPECT_NEAR(turn.y, 0, 0.01f);

  left.mayBeAimedAt = false;
  EXPECT_EQ(lookAndCorrect(), &right.Owner());
  left.mayBeAimedAt = true;
  // A wall hides the left enemy.
  SceneObject& wall = SceneObject::Create("Wall");
  wall.SetPosition({-1, 1, 15});
  wall.AddComponent<BoxCollider>().SetBox({}, {2, 4, 0.2f});
  EXPECT_EQ(lookAndCorrect(), &right.Owner());

  // Behind a wall as high as a chest, only the head can be aimed at.
  wall.SetPosition({-1, -1, 15});
  camera.Owner().SetPosition({0, 0.5f, 0});
  EXPECT_EQ(lookAndCorrect(), &left.Owner());
  EXPECT_NEAR(turn.y, -std::atan2(1.4f, std::hypot(20, 1.2f)) * kRadToDeg, 0.01f);

  // The only remaining enemy is too far to the side for aim assistance, so the view does not turn.
  SceneObject::DestroyNow(&left.Owner());
  SceneObject::DestroyNow(&right.Owner());
  turn = {7, 7};
  Look(far);
  EXPECT_FALSE(Correct(targets).isContainTarget());
  EXPECT_EQ(turn, (Vec2{7, 7}));
  configuration.clampedAngle = far.VisibilityInfo.AngleComparableProjection.Angle;
  EXPECT_FALSE(Correct(targets).isContainTarget());
  configuration.clampedAngle += 0.001f;
  EXPECT_TRUE(Correct(targets).isContainTarget());
}

TEST_F(ShotAssistantTest, TurnsTheShortWayAtAFittingSpeed) {
  // The enemy is slightly to the left of north, and the camera looks slightly to the right of it.
  Enemy& enemy = MakeEnemy({-1, 0, 20});
  camera.Owner().SetEulerAngles({0, 2, 0});
  const float yaw = -2 - std::atan2(1.0f, 20) * kRadToDeg;
  Look(enemy);
  Correct({&enemy});
  EXPECT_NEAR(turn.x, yaw, 0.01f);

  FrameLoop::Step(0.02f);
  const float speed = 1 + 13 * (1 - (-yaw - 0.5f) / 9.5f);
  Correct({&enemy}, false);
  EXPECT_NEAR(configuration.clampedSpeed, speed, 0.01f);
  EXPECT_NEAR(turn.x, yaw * speed * 0.5f * 0.02f, 0.001f);
  // If an enemy has no stored projection, like turrets, FindAutoCorrectionProjectable calculates it.
  enemy.VisibilityInfo = {};
  ShotAssistant::FindAutoCorrectionProjectable(turn, &configuration, {&enemy}, camera);
  EXPECT_NEAR(turn.x, yaw * speed * 0.02f, 0.001f);

  configuration.zoom = true;
  EXPECT_EQ(configuration.CorrectSpeedByAngle(0.4f), 25);
  EXPECT_EQ(configuration.CorrectSpeedByAngle(10), 1);
  EXPECT_EQ(configuration.CorrectSpeedByAngle(50), 1);
}

TEST_F(ShotAssistantTest, TellsTheScreensWhetherThereIsATarget) {
  std::vector<bool> told;
  visibility.OnAutoAimTargetSetEvent.Add(&camera, [&](bool hasTarget) { told.push_back(hasTarget); });
  Enemy& enemy = MakeEnemy({0, 0, 20});
  Look(enemy);
  Correct({&enemy});
  Correct({&enemy});
  // Weapons without aim assistance change nothing.
  configuration.weaponsWithoutAutoAim = {WeaponType::SNIPER_RIFLE};
  EXPECT_FALSE(Correct({}, true, WeaponType::SNIPER_RIFLE).isContainTarget());
  EXPECT_EQ(told, std::vector<bool>{true});
  Correct({});
  EXPECT_EQ(told, (std::vector<bool>{true, false}));
}

TEST_F(ShotAssistantTest, SeesUpToFiveHundredMetres) {
  Enemy& enemy = MakeEnemy({0, 0, 499});
  const SceneObject& eye = camera.Owner();
  EXPECT_EQ(ShotAssistant::CheckVisibilityRay(eye, enemy, -1), enemy.Owner().Find("Foot"));
  // A low wall hides the foot, but not the head.
  SceneObject& wall = SceneObject::Create("Wall");
  wall.SetPosition({0, 0, 498});
  wall.AddComponent<BoxCollider>().SetBox({}, {2, 2.5f, 0.2f});
  EXPECT_EQ(ShotAssistant::CheckVisibilityRay(eye, enemy, -1), enemy.Owner().Find("Head"));
  EXPECT_EQ(ShotAssistant::CheckVisibilityRay(eye, enemy, 1 << 5), nullptr);
  enemy.Owner().SetPosition({0, 0, 501});
  EXPECT_EQ(ShotAssistant::CheckVisibilityRay(eye, enemy, -1), nullptr);
}
