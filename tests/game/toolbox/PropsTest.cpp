/*
 * Tests scene props and the timed helpers behind them: targets, fades, bars, sound volume, taunts,
 * step sequences and the blot shadow. Most props are built from a JSON template through Make,
 * changed by a call or an option, and then given frames in which to react. Taunts take their time
 * as an argument and need no frames. Options are global values, so a test sets those it depends on
 * before stepping.
 */
#include <gtest/gtest.h>

#include "engine/audio/AudioSource.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "game/core/config/OptionsManager.h"
#include "game/toolbox/code/MethodSequences.h"
#include "game/toolbox/effects/UnlitWithAlphaTween.h"
#include "game/toolbox/maps/SceneHelpers.h"
#include "game/toolbox/maps/TargetView.h"
#include "game/toolbox/servers/BattleTaunt.h"

using namespace engine;

namespace {

// As an Object the fixture can be named as the owner of callbacks. The frame loop is shut down
// with it, so routines and scene objects don't reach the next test.
class Props : public testing::Test, public Object {
 protected:
  ~Props() override { FrameLoop::Shutdown(); }
  template <class T>
  T& Make(std::string_view json) {
    // The template is cloned into the scene and the component taken from the clone's root, so T
    // has to be on the root object of the JSON.
    return *SceneObject::Clone(*Templates::Read(json, "Prop")).GetComponent<T>();
  }
};

}  // namespace

TEST_F(Props, ATargetFallsAtTheFifthHitOnly) {
  TargetView& target = Make<TargetView>(R"({ "TargetView": {}, "TweenRotationV2": {} })");
  target.Init();
  for (int hit = 1; hit <= 6; ++hit) {
    target.DamageTarget();
    // The target starts with 5 lives and drops when the fifth hit takes the last one.
    EXPECT_EQ(target.isDropped(), hit >= 5);
  }
  // Hits on a fallen target still count, so the sixth takes the lives to -1. Rising sets them back
  // to 5 whatever the count was.
  EXPECT_EQ(target.Lifes(), -1);
  target.RiseUpTarget();
  EXPECT_EQ(target.Lifes(), 5);
}

TEST_F(Props, AFadeTurnsRoundWhereItStands) {
  auto& fade = Make<UnlitWithAlphaTween>(R"({ "MeshRenderer": {}, "UnlitWithAlphaTween": { "r": "self" } })");
  std::string ends;
  fade.Show(true, {this, [&] { ends += "shown"; }});
  FrameLoop::Run(0.5f);
  EXPECT_NEAR(fade.GetComponent<Visual>()->OwnMaterial().GetFloat("_Alpha"), 0.5f, 0.02f);
  // Half a second brought alpha to about 0.5. Hiding goes on from there and needs just the other
  // half second, so 0.55 is enough; the callback of the interrupted Show must not come.
  fade.Hide(false, {this, [&] { ends += "hidden"; }});
  FrameLoop::Run(0.55f);
  EXPECT_EQ(ends, "hidden");
}

TEST_F(Props, ABarFillsFromItsLeftEnd) {
  auto& bar =
      Make<ProgressBar>(R"({ "ProgressBar": { "lifeMeterFill": "Fill", "leftTransform": "L", "rightTransform": "R" },
      "children": [{ "name": "Fill" }, { "name": "L" }, { "name": "R", "position": [1, 0, 0] }] })");
  bar.SetValue(0.5f);
  EXPECT_EQ(bar.lifeMeterFill->LocalPosition().x, 0.75f);
  bar.SetValue(1.5f);
  // Values above 1 are cut to a full bar.
  EXPECT_EQ(bar.lifeMeterFill->LocalScale(), Vec3::One());
}

TEST_F(Props, ASourceIsAsLoudAsThePlayerWants) {
  auto& source = Make<AudioSource>(R"({ "AudioSource": {}, "AudioSourceVC": { "volumePercent": 0.5 } })");
  OptionsManager::SoundVolumeEffect.Set(0.8f);
  FrameLoop::Step();
  // The player's volume of 0.8 times the source's share of 0.5. It is applied during a frame,
  // hence the step after each change.
  EXPECT_FLOAT_EQ(source.volume, 0.4f);
  OptionsManager::SoundIsMute.Set(true);
  FrameLoop::Step();
  EXPECT_EQ(source.volume, 0);
}

TEST_F(Props, ATauntMayStartAtOnceAndThenAfterItsCooldown) {
  Dictionary table;
  table.Set(PaktoTauntKeys::TauntID, int16_t{4});
  table.Set(PaktoTauntKeys::TauntType, uint8_t{1});
  table.Set(PaktoTauntKeys::TauntValue, int16_t{25});
  table.Set(PaktoTauntKeys::TauntDuration, 8000);
  BattleTaunt taunt = BattleTaunt::FromHashtable(table, 1000);
  EXPECT_EQ(taunt.ActiveDuration, 5000);
  EXPECT_TRUE(taunt.StartTaunt(1000));
  // Progress counts over the whole 8000 ms duration, not over ActiveDuration: (5000 - 1000) / 8000
  // = 0.5.
  EXPECT_EQ(taunt.GetTauntProgress(5000), 0.5f);
  // The start at 1000 blocks the next one until 1000 + 8000 = 9000, and that moment itself is
  // allowed.
  EXPECT_FALSE(taunt.StartTaunt(8999));
  EXPECT_TRUE(taunt.StartTaunt(9000));
}

TEST_F(Props, ASequenceOfLoopsGoesOnInTheFrameInWhichAStepEnds) {
  std::string steps;
  int frames = 0;
  MethodLoopsSequence sequence(SceneObject::Create("Holder").AddComponent<AudioSource>(),
                               {this, [&] { steps += "step "; }}, {this, [&] { steps += "end"; }},
                               {[] { return false; }, [&] { return ++frames < 3; }});
  sequence.PlaySequence(false);
  EXPECT_EQ(steps, "step ");
  FrameLoop::Run(0.1f);
  EXPECT_EQ(steps, "step step end");
  EXPECT_EQ(frames, 3);
}

TEST_F(Props, TheOtherSequencesWaitForEachStepAndOnlyConditionsTellOfIt) {
  std::string steps;
  Component& holder = SceneObject::Create("Holder").AddComponent<AudioSource>();
  const Callback<> onStep{this, [&] { steps += "step "; }}, onEnd{this, [&] { steps += "end "; }};
  std::vector<Routine> routines;
  routines.push_back([]() -> Routine { co_await WaitSeconds(1); }());
  MethodEnumeratorsSequence first(holder, onStep, onEnd, std::move(routines));
  // This wait is over once any text has been written. The first sequence tells no steps, so its
  // "end " is what releases the second, which tells both a step and its end.
  MethodYieldsSequence second(holder, onStep, onEnd, {WaitUntil([&] { return !steps.empty(); })});
  first.PlaySequence(false);
  second.PlaySequence(false);
  FrameLoop::Run(0.9f);
  EXPECT_EQ(steps, "");
  FrameLoop::Run(0.2f);
  EXPECT_EQ(steps, "end step end ");
}

TEST_F(Props, ABlotFollowsItsOwnerOnlyWhereThereAreNoShadows) {
  OptionsManager::QualityLevelIndex.Set(1);
  auto& mover =
      Make<ShadowMover>(R"({ "ShadowMover": { "shadowProjectorPrefab": "Blot" }, "children": [{ "name": "Blot" }] })");
  mover.Owner().SetPosition({3, 0, 1});
  FrameLoop::Step();
  // Ref notices when its object is destroyed, so it can be tested after quality level 2 has
  // removed the blot; a plain pointer would dangle.
  const Ref<SceneObject> blot = mover.ShadowProjector();
  ASSERT_TRUE(blot);
  EXPECT_EQ(blot->Position(), Vec3(3, 0, 1));
  OptionsManager::QualityLevelIndex.Set(2);
  FrameLoop::Step();
  EXPECT_FALSE(blot);
}
