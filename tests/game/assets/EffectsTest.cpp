/*
 * Plays pooled weapon effects, battle unit effects, movers, scaling and the colour filter against
 * a manual clock, and checks when they end and what they leave behind. The Effects fixture
 * supplies the pool, a counter of completions and helpers that build effects from JSON text or
 * templates. Pooled effects are taken with Take and are finished when their object turns inactive
 * or can be taken again; unit effects are started with Play and report through a callback that
 * raises the counter. Time moves only when a test runs FrameLoop, so the seconds in the JSON can
 * be set against the seconds run.
 */
#include <gtest/gtest.h>

#include "engine/base/Time.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "engine/storage/Resources.h"
#include "game/assets/effects/BattleUnitEffects.h"
#include "game/assets/effects/CameraColorBlindFilterController.h"
#include "game/assets/effects/EffectBanks.h"
#include "game/assets/effects/WeaponsImpactEffectManager.h"
#include "game/core/config/OptionsManager.h"
#include "game/core/types/IBombGameMode.h"
#include "game/toolbox/effects/ParticleScaler.h"

using namespace engine;
using namespace WeaponsEffectsPool;

namespace {

// A game mode reduced to its round event, which a test fires by hand.
struct BombMode : Object, IBombGameMode {
  Event<int>& NewRounds() override { return newRounds; }
  Event<int> newRounds;
};

struct Effects : testing::Test {
  Effects() { Time::UseManualClock(); }  // the duration of sounds depends on the clock
  // The scene is shut down before the renderer closes, so objects do not outlast what they draw
  // with. This runs after every test of the fixture, including those that opened no renderer.
  void TearDown() override {
    FrameLoop::Shutdown();
    Renderer::Close();
  }

  // Builds a pool for the single name "Effect". maxSize limits how many returned objects are kept,
  // not how many can be out at the same time.
  void MakePool(std::string_view json, int maxSize = 1) {
    WeaponImpactAssetData data;
    data.impacts = {{Templates::Read(json, "Effect"), 1, maxSize}};
    pools.CreatePool(data);
  }
  template <class T = BasePoolObject>
  T& Take() {
    // The cast is to a reference, so an effect of another type throws std::bad_cast instead of
    // handing back a bad object.
    return dynamic_cast<T&>(*pools.GetImpact("Effect"));
  }
  static SceneObject& Make(std::string_view json) { return SceneObject::Clone(*Templates::Read(json, "Effect")); }
  BaseBattleUnitParticleEffect& Play(std::string_view name) {
    return Play(*Templates::Instantiate("Effects/" + std::string(name))->GetComponent<BaseBattleUnitParticleEffect>());
  }
  // Also used to start an effect again. The effect is named as the owner of its own callback, and
  // all callbacks raise the same counter.
  BaseBattleUnitParticleEffect& Play(BaseBattleUnitParticleEffect& effect) {
    effect.Play({&effect, [this](BaseBattleUnitParticleEffect&) { ++completions; }});
    return effect;
  }
  // Looks at the first particle system found on the effect or below it, so the effect must have
  // one.
  static bool HasParticles(const Component& effect) {
    return effect.Owner().GetComponentInChildren<ParticleSystem>()->IsAlive();
  }

  WeaponsImpactEffectManager pools;
  int completions = 0;
};

// The trail sits one unit behind the rocket and lasts 3 s; the run times in the rocket tests are
// chosen around that length.
constexpr char kRocket[] = R"({ "PooledRocketEffect": { "trailParticleEffect": "Trail" },
  "children": [{ "name": "Trail", "position": [0, 0, -1], "ParticleSystem": { "duration": 3, "rate": 5 } }] })";

}  // namespace

TEST_F(Effects, ATimedOneLastsTwoFramesAtLeastAndForgetsWhomItFollowed) {
  MakePool(R"({ "FollowingWeaponEffect": { "returnToPoolDelay": 0 } })");
  SceneObject& gun = SceneObject::Create("Gun");
  gun.SetPosition({1, 2, 3});
  auto& effect = Take<FollowingWeaponEffect>();
  effect.Init(gun);
  EXPECT_EQ(effect.Owner().Position(), gun.Position());
  // The delay is 0, yet the effect has to survive this first frame and go in the second.
  FrameLoop::Step();
  EXPECT_TRUE(effect.Owner().IsActive());
  FrameLoop::Step();
  EXPECT_FALSE(effect.Owner().IsActive());

  gun.SetPosition({});
  // The pool hands out the same object, this time without Init. It must stay at 1, 2, 3 although
  // the gun has moved to the origin.
  ASSERT_EQ(&Take(), &effect);
  FrameLoop::Step();
  EXPECT_TRUE(effect.Owner().IsActive());
  EXPECT_EQ(effect.Owner().Position(), (Vec3{1, 2, 3}));
}

TEST_F(Effects, ParticlesReturnWithTheirLastChildAndAFullPoolDestroysThem) {
  // The list holds an empty entry, which must be tolerated, and the root's own system. The child
  // is not listed and does not play by itself, yet its particle of 1 s decides when the effect
  // returns.
  MakePool(R"({ "PooledParticlesEffect": { "particleSystems": [null, "self"] }, "ParticleSystem": {},
    "children": [{ "ParticleSystem": { "burst": 1, "lifetime": 1, "playsOnWake": false } }] })");
  const Ref<BasePoolObject> first = &Take(), second = &Take();
  FrameLoop::Run(0.9f);
  EXPECT_TRUE(first->Owner().IsActive());
  FrameLoop::Run(0.2f);
  // Both effects end between 0.9 and 1.1 s, but the pool keeps one. The other is destroyed, which
  // empties its Ref, so exactly one of the two is still set.
  ASSERT_NE(bool(first), bool(second));
  EXPECT_EQ(&Take(), first ? first.Get() : second.Get());
}

TEST_F(Effects, ARocketLeavesItsTrailInTheAir) {
  MakePool(kRocket);
  auto& rocket = Take<PooledRocketEffect>();
  // Looked up before the hit, because the trail leaves the rocket's hierarchy while it fades.
  SceneObject& trail = *rocket.Owner().Find("Trail");
  FrameLoop::Run(1);
  rocket.OnHit();
  EXPECT_FALSE(rocket.Owner().IsActive());
  EXPECT_NE(&Take(), &rocket) << "it is not back yet";
  // With the first second of flight this makes 2.9 s, just short of the trail's 3 s; the 0.2 s
  // below carry it past the end.
  FrameLoop::Run(1.9f);
  EXPECT_TRUE(trail.IsActive());
  FrameLoop::Run(0.2f);
  EXPECT_EQ(trail.Parent(), &rocket.Owner());
  EXPECT_EQ(&Take(), &rocket);
}

TEST_F(Effects, ARocketThatFliesAgainAtOnceHasItsTrailAndOneThatEndsLeavesNone) {
  MakePool(kRocket);
  auto& rocket = Take<PooledRocketEffect>();
  const Ref<SceneObject> trail = rocket.Owner().Find("Trail");
  rocket.OnHit();
  // Long enough for the rocket to be back in the pool, but not for its trail to have faded.
  FrameLoop::Run(0.4f);
  rocket.Owner().SetPosition({9, 0, 0});
  ASSERT_EQ(&Take(), &rocket);
  // The trail is back at its place behind the rocket: 9, 0, 0 plus the offset 0, 0, -1. Its play
  // time of 0 shows that it has started afresh.
  EXPECT_EQ(trail->Position(), (Vec3{9, 0, -1}));
  EXPECT_EQ(trail->GetComponent<ParticleSystem>()->PlayTime(), 0);

  rocket.OnHit();
  // The rocket goes while its trail is detached, so the trail has to remove itself or it would
  // stay in the scene.
  SceneObject::Destroy(&rocket.Owner());
  FrameLoop::Run(3.1f);
  EXPECT_FALSE(trail);
}

TEST_F(Effects, SmokeGrowsItsVeilAndCompletesOnceWhenItHasThinnedOut) {
  auto& smoke = Play("Smoke");
  const SceneObject& veil = *smoke.Owner().Find("Veil");
  FrameLoop::Run(2);
  EXPECT_NEAR(veil.LocalScale().x, 0.8f, 0.02f);
  smoke.StopParticlesSmoothly();
  FrameLoop::Run(1);
  // A smooth stop lets the smoke thin out first, so completion is not reported within the first
  // second.
  EXPECT_EQ(completions, 0);
  FrameLoop::Run(5);
  EXPECT_EQ(completions, 1);
  // Stopping an effect that has already completed must not report it a second time.
  smoke.StopParticlesForcely();
  EXPECT_EQ(completions, 1);
}

TEST_F(Effects, ANewRoundEndsThemAtOnceUnlessTheySleep) {
  BombMode mode;
  auto &cloud = Play("Smoke"), &asleep = Play("Smoke");
  // The cloud is introduced to the mode twice on purpose; a new round must still complete it once.
  for (auto* effect : {&cloud, &cloud, &asleep}) effect->Init(mode);
  asleep.Owner().SetActive(false);
  FrameLoop::Step();
  mode.newRounds(2);
  EXPECT_EQ(completions, 1);
  EXPECT_FALSE(HasParticles(cloud));
  // Once awake again, this effect hears the next round and brings the count to 2, while the
  // finished cloud adds nothing.
  asleep.Owner().SetActive(true);
  mode.newRounds(3);
  EXPECT_EQ(completions, 2);
}

TEST_F(Effects, GasLastsWhileItHissesAlsoTheSecondTime) {
  auto& gas = dynamic_cast<ToxicSmokeParticleEffect&>(Play("ToxicSmoke"));
  // The second pass replays the same object. The loop value is the number of completions so far: 0
  // before the first, 1 before the second.
  for (const int before : {0, 1}) {
    FrameLoop::Run(20, 0.1f);
    EXPECT_FALSE(HasParticles(gas));
    EXPECT_EQ(completions, before);
    // The particles are long gone, and completion has been waiting for this sound to stop.
    gas.StopActionAudioSource();
    FrameLoop::Run(1.3f, 0.1f);
    EXPECT_EQ(completions, before + 1);
    gas.Owner().SetActive(false);
    gas.Owner().SetActive(true);
    Play(gas);
  }
}

TEST_F(Effects, AnArtilleryBlastHasOneOfTwoPitchesAndWaitsForItsSound) {
  auto& blast = Play("RocketArtilleryProjectileExplosion");
  const AudioSource& sound = *blast.Owner().GetComponentInChildren<AudioSource>();
  std::set<int> pitches;
  // The pitch is drawn anew at each Play. Rounding to hundredths turns 0.9 and 1.1 into 90 and
  // 110, which a set can compare exactly. Forty samples make it very unlikely that one of two even
  // choices is missed.
  for (int i = 0; i < 40; ++i, Play(blast)) pitches.insert(RoundToInt(sound.pitch * 100));
  EXPECT_EQ(pitches, (std::set{90, 110}));
  // With the particles cleared, the sound alone holds back the completion.
  blast.Owner().GetComponentInChildren<ParticleSystem>()->StopAndClear();
  FrameLoop::Run(0.5f);
  EXPECT_EQ(completions, 0);
  blast.StopParticlesSmoothly();
  FrameLoop::Step();
  EXPECT_EQ(completions, 1);
}

TEST_F(Effects, OneWithoutAPoolIsOverAfterItsDuration) {
  // The particles live 9 s but the system lasts 1 s, so the effect must go by the duration and not
  // wait for the particles.
  auto& effect = *Make(R"({ "ParticleSystem": { "duration": 1, "rate": 9, "lifetime": 9 },
    "BaseParticleEffect": { "systems": ["self"] } })")
                      .GetComponent<BaseParticleEffect>();
  effect.Play({&effect, [this](BaseParticleEffect&) { ++completions; }});
  // Four quarters reach 1 s exactly, which is not yet over; the fifth step passes it.
  for (int i = 0; i < 4; ++i) FrameLoop::Step(0.25f);
  EXPECT_EQ(completions, 0);
  FrameLoop::Step(0.25f);
  EXPECT_EQ(completions, 1);
  effect.ForceStop();
  EXPECT_EQ(completions, 1);
}

TEST_F(Effects, AMoverWaitsOnlyInALoop) {
  const auto make = [](const char* loops) -> SceneObject& {
    return Make(std::string(R"({ "MapEffectMoverAlongLine": { "delaySec": 1, "delayBeforeLoopSec": 3, "durationSec": 2,
      "toPosition": [8, 0, 0], "loop": )") +
                loops + "} }");
  };
  const SceneObject &once = make("false"), &again = make("true");
  // Positions after each 1.5 s. The way of 8 units takes 2 s, so 4 units per second. Without a
  // loop the 1 s delay is ignored: 1.5 s give 6. In a loop it counts: 0.5 s of motion give 2. The
  // looping one rests at 8 for the readings at 3 and 4.5 s and is under way again by 6 s.
  for (const auto& [first, second] : {std::pair(6, 2), std::pair(8, 8), std::pair(8, 8), std::pair(8, 4)}) {
    FrameLoop::Run(1.5f);
    EXPECT_NEAR(once.Position().x, first, 0.3f);
    EXPECT_NEAR(again.Position().x, second, 0.3f);
  }
}

TEST_F(Effects, EveryEffectOfTheBanksPlaysAndEnds) {
  Make(R"({ "position": [0, -0.5, 0], "BoxCollider": { "size": [20, 1, 20] } })");  // fire needs ground
  auto& units = *Resources::Load<BattleUnitsEffectAssetData>("EffectsAssets/BattleUnitsEffectAsset");
  units.PrepareData();
  EXPECT_TRUE(units.BattleUnitsViewsDictionary().contains("rocket_BATTLEUNIT"));
  EXPECT_EQ(units.GetEffectPoolSize("Explosion_airbomb_BATTLEUNIT"), 6);
  // An unknown name still gets a pool size, here 2, although there is no effect for it.
  EXPECT_EQ(units.GetEffectPoolSize("Nothing"), 2);
  EXPECT_FALSE(units.GetEffect("Nothing"));
  SceneObject::Create("Ground").AddComponent<BoxCollider>().SetBox({0, -0.5f, 0}, {20, 1, 20});  // fire needs ground
  for (const auto& [name, source] : units.BattleUnitsEffectsDictionary()) {
    auto& effect = Play(SceneObject::Clone(*source));
    EXPECT_TRUE(HasParticles(effect)) << name;
    // Gas completes only after its sound has been stopped, so without this the count of
    // completions below would fall short.
    if (auto* const gas = dynamic_cast<ToxicSmokeParticleEffect*>(&effect)) gas->StopActionAudioSource();
  }
  const auto& impacts = *Resources::Load<WeaponImpactAssetData>("EffectsAssets/WeaponsImpactEffectAsset");
  pools.CreatePool(impacts);
  std::vector<BasePoolObject*> taken;
  for (const auto& entry : impacts.impacts) {
    taken.push_back(pools.GetImpact(entry.prefab->Name()));
    ASSERT_TRUE(taken.back()) << entry.prefab->Name();
    const bool isOnlyHeard = entry.prefab->Name() == "ShellschokAudio";
    // The name is tested first, so that the particle lookup is skipped for the prefab that has no
    // particles to find.
    EXPECT_TRUE(isOnlyHeard || HasParticles(*taken.back())) << entry.prefab->Name();
    if (auto* const rocket = dynamic_cast<PooledRocketEffect*>(taken.back())) rocket->OnHit();
  }
  FrameLoop::Run(20, 0.1f);
  EXPECT_EQ(completions, std::ssize(units.BattleUnitsEffectsDictionary()));
  for (const BasePoolObject* effect : taken) {
    // Effects that are attached to a fighter remain until the fighter returns them.
    const bool lasts = dynamic_cast<const WeaponsEffectsPool::MockPoolObject*>(effect) != nullptr;
    EXPECT_EQ(effect->Owner().IsActive(), lasts) << effect->Owner().Name();
  }
}

TEST_F(Effects, AWeaponsBankGoesByTheFirstEntryOfAnEvent) {
  WeaponEffectAssetData bank;
  // "Shot" occurs twice, and the first entry, the one with a prefab for bullets, answers for it.
  // "Bolt" is a known event without such a prefab. No two entries agree in both number and event,
  // so they do not count as duplicates.
  bank.EffectsBank = {{1, "Shot", {}, Templates::Load("Effects/Cases")}, {2, "Shot"}, {2, "Bolt"}};
  EXPECT_EQ(bank.GetBulletEffects("Shot"), "Cases");
  EXPECT_FALSE(bank.GetBulletEffects("Bolt"));
  EXPECT_TRUE(bank.GetEffects("Bolt"));
  EXPECT_FALSE(bank.GetEffects("shot"));
  EXPECT_FALSE(bank.IsDuplicatesPresent());
}

TEST_F(Effects, ScalingMovesChildrenAndFromDefaultsDoesNotAddUp) {
  SceneObject& object = Make(R"({ "position": [1, 0, 0], "ParticleScaleSynchronizer": {},
    "ParticleSystem": { "size": [1, 2], "radius": 1 },
    "children": [{ "position": [0, 1, 0], "ParticleSystem": { "speed": 3, "gravity": 1 } }] })");
  ParticleSystem &root = *object.GetComponent<ParticleSystem>(),
                 &child = *object.Child(0).GetComponent<ParticleSystem>();
  // Doubles sizes, gravity and the child's offset, from 0, 1, 0 to 0, 2, 0 below a root at x = 1.
  // The radius stays 1 because shape is switched off.
  ParticleScaler::Scale(root, 2, true, {.shape = false});
  EXPECT_EQ(child.Owner().Position(), (Vec3{1, 2, 0}));
  EXPECT_EQ(root.size, (FloatRange{2, 4}));
  EXPECT_EQ(root.radius, 1);
  EXPECT_EQ(child.gravity, 2);

  // The synchronizer now applies a factor of 3 to the default values, not to the doubled ones:
  // radius 1 becomes 3 and speed 3 becomes 9.
  object.SetLocalScale({2, 3, 4});
  FrameLoop::Run(0.1f);
  EXPECT_EQ(root.radius, 3);
  EXPECT_EQ(child.speed, FloatRange{9});
}

TEST_F(Effects, TheColourFilterPullsApartWhatLooksAlikeAndLeavesGrey) {
  ASSERT_TRUE(Renderer::Open({.width = 16, .height = 16, .isOffscreen = true}));
  Camera& camera = SceneObject::Create("Camera").AddComponent<Camera>();
  camera.Owner().AddComponent<CameraColorBlindFilterController>();
  camera.clear = CameraClear::Color;
  // Fills the background with one colour, renders a frame and returns the middle pixel of the 16
  // by 16 image. Red is in the lowest byte, then green, then blue, so x, y and z are the channels
  // from 0 to 255.
  const auto shown = [&](const Color& color) {
    camera.background = color;
    FrameLoop::Step();
    const uint32_t pixel = Renderer::Capture()->Pixels()[8 * 16 + 8];
    return Vec3{float(pixel & 255), float(pixel >> 8 & 255), float(pixel >> 16 & 255)};
  };
  constexpr Color kGrey{0.6f, 0.6f, 0.6f}, kRed{0.8f, 0.3f, 0.2f}, kGreen{0.35f, 0.6f, 0.3f}, kBlue{0.2f, 0.3f, 0.8f};
  // Taken before the filter is switched on, as the reference for all comparisons below.
  const Vec3 grey = shown(kGrey), red = shown(kRed), green = shown(kGreen), blue = shown(kBlue);

  OptionsManager::UseColorBlindFilter.Set(true);
  for (const int missed : {0, 1}) {
    OptionsManager::ColorBlindFilterIndex.Set(missed);
    EXPECT_LE(Distance(shown(kGrey), grey), 2);
    EXPECT_GT(shown(kRed).z, red.z + 40) << "red gains blue";
    EXPECT_LT(shown(kGreen).z, green.z - 20) << "and green loses it";
  }
  OptionsManager::ColorBlindFilterIndex.Set(2);
  EXPECT_LE(Distance(shown(kGrey), grey), 2);
  EXPECT_GT(shown(kBlue).x, blue.x + 40);

  // An index without a filter of its own must leave the picture exactly as it was.
  OptionsManager::ColorBlindFilterIndex.Set(7);
  EXPECT_EQ(shown(kBlue), blue);
  // The options are static and would carry over into later tests, so they are put back here.
  OptionsManager::ColorBlindFilterIndex.Set(0);
  OptionsManager::UseColorBlindFilter.Set(false);
  EXPECT_EQ(shown(kRed), red);
}
