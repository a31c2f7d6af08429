/*
 * Checks small pieces of movement and animation code, from plain functions such as angle
 * interpolation to components on fresh scene objects. The interpolator tests set world.now
 * themselves and read the result from a MovedUnit that the interpolator writes to. Tests of things
 * that run with the frames use Step and Pass instead and compare positions afterwards. Callbacks
 * append to strings or add to counters, which shows how often and in which order they came.
 */
#include "engine/effects/ParticleSystem.h"
#include "engine/scene/FindBelow.h"
#include "game/animation/rig/Damping.h"
#include "game/animation/states/AnimatorEventBehavior.h"
#include "game/animation/states/OptionalAction.h"
#include "game/animation/states/TargetAnimationCurve.h"
#include "game/assets/effects/SurfaceEffectSampler.h"
#include "game/battle/control/motor/LocalSpeedFilterSmooth.h"
#include "game/battle/control/motor/SoldierControlSettings.h"
#include "game/battle/views/PersonModelLoader.h"
#include "game/battle/views/body/SpeedFilterSmooth.h"
#include "game/battle/views/items/WeaponViewKinds.h"
#include "game/battle/world/motion/NetworkThrowTrajectoryInterpolator.h"
#include "game/core/config/NetworkDev.h"
#include "tests/game/battle/remote/RemotePlayerTest.h"

using namespace engine;

namespace {

// Takes the place of the unit on screen. It counts the ends instead of keeping a flag, so that a
// second one would show.
struct MovedUnit : Object, IInterpolatedUnitThrowTrajectory {
  void ProcessInterpolationResults(const Vec3& to, const Vec3& degrees) override { position = to, rotation = degrees; }
  void OnHitObstacle(WallHitZone zone) override { bounces.push_back(zone); }
  void OnMovementHasBeenFinished() override { ++ends; }

  Vec3 position, rotation;
  std::vector<WallHitZone> bounces;
  int ends = 0;
};

class MotionHelpers : public RemotePlayerTest {
 protected:
  template <class T>
  T& Make() {
    return SceneObject::Create("Thing").AddComponent<T>();
  }
  MovedUnit unit;
};

TEST(Clerp, GoesTheShortWayRound) {
  // The result isn't wrapped: half of the 20 degrees from 350 to 10 gives 360, not 0.
  EXPECT_EQ(Clerp(350, 10, 0.5f), 360);
  EXPECT_EQ(Clerp(10, 350, 0.25f), 5);
  EXPECT_EQ(Clerp(90, 180, 0.5f), 135);
}

TEST(ReportBuffer, DropsTheOldestAndWhatWouldLieBeyondIt) {
  ReportBuffer<int> buffer(3);
  // The newest report comes first, so these four leave 5, 4, 2. Index 3 lies past the last of
  // three places, so 0 is refused, and 3 put at index 2 pushes 2 out.
  for (const int report : {1, 2, 4, 5}) buffer.Insert(report);
  buffer.Insert(0, 3);
  buffer.Insert(3, 2);
  EXPECT_EQ((std::array{buffer.Count(), buffer[0], buffer[1], buffer[2]}), (std::array{3, 5, 4, 3}));
}

TEST_F(MotionHelpers, AUnitIsShownBetweenItsReportsAndNeverBeyondThem) {
  for (INetworkInterpolator* kind : std::initializer_list<INetworkInterpolator*>{
           &Make<NetworkInterpolatorSimple>(), &Make<NetworkInterpolatorQuaternion>(),
           &Make<NetworkInterpolatorDoubleLerp>()}) {
    SCOPED_TRACE(kind->TypeName());
    // The mode is shared by all kinds and changed further down, so each round has to set it again.
    NetworkDev::InterpolationMode = NetworkInterpolationMode::SMOOTH_LINEAR_IN;
    kind->StartReceiving({}, {});
    EXPECT_EQ(Errors().size(), 1u);
    kind->Init(unit);
    kind->StartReceiving({}, {});
    kind->ReceiveTransform({Vec3{}, Vec3{0, 340, 0}, 1000});
    kind->ReceiveTransform({Vec3{10, 0, 0}, Vec3{0, 60, 0}, 2000});
    kind->ReceiveTransform({{}, {}, 9000});
    // The unit is shown 400 ms behind world.now, hence the addition. The many updates let a
    // gradual approach come to its end.
    const auto showAt = [&](int time) {
      world.now = time + 400;
      for (int frame = 0; frame < 100; ++frame) kind->UpdateInterpolator(false);
      return unit.position.x;
    };
    // 1500 is halfway between the reports, so x is 5. The yaw takes the short way of 80 degrees
    // from 340 to 60, and half of it leads to 380, which is 20.
    EXPECT_NEAR(showAt(1500), 5, 0.01f);
    EXPECT_NEAR(unit.rotation.y, 20, 0.1f);
    // 3000 lies past the last report that has a place. Here the unit stays where it was, while
    // SMOOTH_LINEAR_IN_EX takes it on to that report and holds it there.
    EXPECT_NEAR(showAt(3000), 5, 0.01f);
    NetworkDev::InterpolationMode = NetworkInterpolationMode::SMOOTH_LINEAR_IN_EX;
    kind->UpdateInterpolator(true);
    EXPECT_EQ(unit.position.x, 10);
    EXPECT_EQ(showAt(5000), 10);
  }
}

TEST_F(MotionHelpers, AThrownThingBouncesAndEndsOnce) {
  auto& flight = Make<NetworkThrowTrajectoryInterpolator>();
  const ThrowTrajectoryPoint way[] = {
      {{0, 2, 0}, {}, 1000}, {{4, 0, 0}, {}, 1100, WallHitZone::WOOD}, {{6, 1, 0}, {}, 1200}};
  flight.Init(unit, way);
  // The flight is shown 100 ms late. Outside its times the unit stays at the first or last point.
  // The updates for 1200 and 1300 both find the flight over, but only one end may be told.
  for (const auto& [time, x] : {std::pair{900, 0}, {1050, 2}, {1100, 4}, {1150, 5}, {1200, 6}, {1300, 6}}) {
    world.now = time + 100;
    flight.UpdateInterpolator();
    EXPECT_EQ(unit.position.x, x) << time;
  }
  EXPECT_EQ(unit.bounces, std::vector{WallHitZone::WOOD});
  EXPECT_EQ(unit.ends, 1);
}

TEST(SpeedFilter, KeepsItsGaitBetweenTwoSpeedsAndHisDirectionAtAny) {
  using enum SpeedFilterSmooth::SpeedMode;
  SpeedFilterSmooth filter;
  Vec3 place;
  // The filter gets places, not speeds, so place must run on between the calls. A jump back to the
  // start would count as movement.
  const auto go = [&](const Vec3& velocity) {
    for (int frame = 0; frame < 60; ++frame) filter.Update(place += velocity / 60, Quat::Euler(0, 90, 0), 1.0f / 60);
    return filter.Mode();
  };
  // He starts to run between 2.9 and 3.1 but walks again only between 1.9 and 2.1, so a speed
  // close to one limit doesn't make the gait flicker.
  EXPECT_EQ(go({2.9f, 0, 0}), Walk);
  EXPECT_EQ(go({3.1f, 0, 0}), Run);
  EXPECT_EQ(go({2.1f, 0, 0}), Run);
  EXPECT_EQ(go({1.9f, 0, 0}), Walk);
  // With a yaw of 90 he faces +X and has -Z on his right. This is 8 forward and 4 to the right,
  // which divided by the larger gives (0.5, 1).
  go({8, 0, -4});
  EXPECT_LT(Distance(filter.MoveVectorThreasholded(), Vec2{0.5f, 1}), 0.001f);
}

TEST_F(MotionHelpers, TheLegsOfTheOwnBodyAreToldOfAWalkLittleByLittle) {
  const SoldierControlSettings settings;
  LocalSpeedFilterSmooth filter(settings);
  Step();
  filter.Update({1, 0, 0}, 0.5f);
  EXPECT_NEAR(filter.targetMoveVectorThresholded().x, 0.05f, 1e-4f);
}

TEST_F(MotionHelpers, ALoopingCurveTellsOfItsMiddleAndItsEnd) {
  TargetAnimationCurve curve;
  curve.Curve = Curve::Linear(0, 0, 1, 1);
  curve.To = {10, 0, 0};
  curve.Loop = true;
  std::string heard;
  curve.OnHalfLoop = {&log, [&] { heard += 'h'; }};
  curve.OnLoop = {&log, [&] { heard += 'l'; }};
  Vec3 value;
  // The middles fall at 0.5 and 1.5 s and the end of the first round at 1 s, hence "hlh".
  Pass(1.69f, [&] { value = curve.ProcessCurve(); });
  EXPECT_EQ(heard, "hlh");
  EXPECT_NEAR(value.x, 7, 0.01f);
  EXPECT_FALSE(curve.Finished());
}

TEST_F(MotionHelpers, AOneShotActionIsCalledOnce) {
  int calls = 0;
  OptionalAction action({&log, [&] { ++calls; }}, true);
  // The amounts 1 and 10 tell the handlers apart: 11 means that both ran once, and 22 would mean
  // that the second call got through.
  action += {&log, [&] { calls += 10; }};
  action.Execute();
  action.Execute();
  EXPECT_EQ(calls, 11);
  EXPECT_EQ(Errors(), std::vector<std::string>{"cant execute this handler"});
}

TEST_F(MotionHelpers, AStateTakesEachMethodOnce) {
  struct Listener : Object {
    void OnOne(StateEventType) { heard += "one "; }
    void OnAny(int, StateEventType) { heard += "any "; }
    std::string heard;
  } first, second;
  AnimatorEventBehavior behaviour;
  behaviour.AddStateEvent("Shot", &first, &Listener::OnOne);
  // Methods are compared without regard to the listener, so this one is refused and second never
  // hears anything.
  behaviour.AddStateEvent("Shot", &second, &Listener::OnOne);
  behaviour.AddAnyStateListener(&first, &Listener::OnAny);
  behaviour.AddAnyStateListener(&first, &Listener::OnAny);
  EXPECT_EQ(Errors().size(), 1u);
  Animator& animator = Make<Animator>();
  behaviour.OnStateEnter(animator, {StringHash("Shot")}, 0);
  behaviour.RemoveStateEvent("Shot", &first, &Listener::OnOne);
  behaviour.OnStateExit(animator, {StringHash("Shot")}, 0);
  EXPECT_EQ(first.heard, "any one any ");
  EXPECT_EQ(second.heard, "");
}

TEST_F(MotionHelpers, AChainTrailsWithoutStretchingAndComesToRest) {
  Damping& chain = Make<Damping>();
  // The joints are added while the component is off, so that it starts with the whole chain.
  chain.SetEnabled(false);
  for (SceneObject* parent = &chain.Owner(); chain.joints.size() < 3; parent = chain.joints.back().Get()) {
    chain.joints.emplace_back(&SceneObject::Create("Link", parent))->SetLocalPosition({0, -0.2f, 0});
  }
  chain.SetEnabled(true);
  Pass(0.3f, [&] { chain.Owner().SetPosition(chain.Owner().Position() + Vec3{0.02f, 0, 0}); });
  Step();
  const Vec3 tip = chain.keys()[2].position;
  EXPECT_LT(tip.x, chain.Owner().Position().x - 0.05f);
  EXPECT_NEAR(Distance(tip, chain.keys()[1].position), 0.2f, 1e-4f);
  EXPECT_LT(Distance(tip, chain.joints[2]->Position()), 1e-3f);
  Pass(2);
  // At rest, three links of 0.2 hang straight down, which puts the tip 0.6 below the owner.
  EXPECT_LT(Distance(chain.keys()[2].position, chain.Owner().Position() - Vec3{0, 0.6f, 0}), 0.005f);
}

TEST_F(MotionHelpers, ABeltMovesUpByOneRoundForEachShot) {
  const auto loaded = PersonModelLoader::LoadWeaponFirstLook("GG_Mammoth", WeaponType::GATLING_GUN, nullptr, 0);
  const SceneObject &first = *FindBelow(*loaded.object, "Round1"), &second = *FindBelow(*loaded.object, "Round2");
  const Vec3 firstRest = first.LocalPosition(), secondRest = second.LocalPosition();
  Pass(1);
  EXPECT_LT(Distance(second.LocalPosition(), secondRest), 1e-4f);
  loaded.view->Shot();
  // Right after the shot the second round is in the place of the first, and then it slides back to
  // its own. The belt seems to advance though its rounds are reused.
  Step();
  EXPECT_LT(Distance(second.LocalPosition(), firstRest), 0.005f);
  Pass(0.2f);
  EXPECT_LT(Distance(second.LocalPosition(), secondRest), 1e-4f);
}

TEST_F(MotionHelpers, FlamesStandOnTheGroundOrAreLeftOut) {
  SceneObject& fire = SceneObject::Create("Fire");
  fire.SetPosition({199.5f, 0.4f, 0});
  SceneObject &near = SceneObject::Create("Near", &fire), &beyond = SceneObject::Create("Beyond the floor", &fire);
  // This flame is at x 200.4, past the edge of the floor, while the other at 199.5 still has
  // ground 0.4 below it.
  beyond.SetLocalPosition({0.9f, 0, 0});
  for (SceneObject* flame : {&near, &beyond}) flame->AddComponent<ParticleSystem>();
  fire.AddComponent<SurfaceEffectSampler>().Play({});
  EXPECT_NEAR(near.Position().y, 0, 1e-4f);
  EXPECT_TRUE(near.IsActive() && !beyond.IsActive());
}

}  // namespace
