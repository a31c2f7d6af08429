/*
 * Pins down how the moving parts of the interface behave over time: tweens, the screen fader,
 * groups of tweens, the side menu, the rarity fog, the blind effect and a move in physics steps.
 * Frames are stepped by fixed times, and the values shown are compared with those expected at that
 * moment. Callbacks made by Say append their word to one string, so the order, the number and the
 * absence of calls can be read from it. For the tweens, Make builds a subject from JSON and Play
 * runs it by a script of letters.
 */
#include "engine/render/SpriteRenderer.h"
#include "game/toolbox/animation/PhysicsTweens.h"
#include "game/uikit/GlobalUIFaderV2.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/motion/BaseSideActionMenuV2.h"
#include "game/uikit/motion/CustomTweenBase.h"
#include "game/uikit/motion/ItemRarityFogTextureV2.h"
#include "game/uikit/motion/Tweens.h"
#include "game/uikit/motion/UIAlphaScaleTweenerV2.h"
#include "tests/game/uikit/KitTest.h"

using namespace engine;

namespace {

class Motion : public KitTest {
 protected:
  Object owner;
  std::string heard;
  Callback<> Say(const char* word) {
    return {&owner, [this, word] { heard += word; }};
  }

  // A tween from 0 to 1 that lasts one second, and a function that returns its current value.
  struct Subject {
    Tween& tween;
    std::function<float()> value;
  };
  // The ends are written in the form that each type reads: a number, a colour, or a vector of
  // three or two. Only red or x changes, so one float from 0 to 1 describes them all. Text passed
  // as more must start with a comma, as it is put behind the ends.
  Subject Make(const std::string& type, const std::string& style = "Once", const std::string& more = "") {
    const std::string ends = type.starts_with("TweenAlpha") ? R"("from": 0, "to": 1)"
                             : type == "TweenColor"         ? R"("from": "#000000", "to": "#ff0000")"
                             : type == "TweenScaleV2" || type == "TweenRotationV2"
                                 ? R"("from": [0, 0, 0], "to": [1, 0, 0])"
                                 : R"("from": [0, 0], "to": [1, 0])";
    SceneObject& o = Show(R"({ "color": "white", "CanvasGroup": {}, ")" + type + R"(": { "duration": 1, "style": ")" +
                          style + "\", " + ends + more + "} }");
    const std::map<std::string, std::function<float()>> values = {
        {"TweenAlphaV2", [&] { return o.GetComponent<Image>()->GetColor().a; }},
        {"TweenAlphaV3", [&] { return o.GetComponent<CanvasGroup>()->Alpha(); }},
        {"TweenColor", [&] { return o.GetComponent<Image>()->GetColor().r; }},
        {"TweenPositionV2", [&] { return UiRect::Of(o).AnchoredPosition().x; }},
        {"TweenRotationV2", [&] { return o.LocalEulerAngles().x; }},
        {"TweenScaleV2", [&] { return o.LocalScale().x; }},
        {"TweenSize", [&] { return UiRect::Of(o).SizeDelta().x; }}};
    // An unknown type has no reader here, and at throws for it.
    return {*o.GetComponent<Tween>(), values.at(type)};
  }
  // Runs a script: "F" and "R" play forward and in reverse, "D" disables, "S" samples 0.5, and "." waits a quarter of a
  // second. "?" reads the displayed value in quarters.
  std::string Play(const Subject& subject, std::string_view script) {
    std::string seen;
    for (const char step : script) {
      if (step == 'F') subject.tween.PlayForward();
      if (step == 'R') subject.tween.PlayReverse();
      if (step == 'D') subject.tween.SetEnabled(false);
      if (step == 'S') subject.tween.Sample(0.5f);
      if (step == '.') FrameLoop::Step(0.25f);
      // A waiting step also records the value, the other letters act silently. A value of 0.5 is
      // written as 2 and the end value 1 as 4.
      if (step == '.' || step == '?') seen += std::to_string(RoundToInt(subject.value() * 4));
    }
    return seen;
  }
};

}  // namespace

TEST_F(Motion, TheSevenTweensDifferAtTheirEdges) {
  const char* const types[] = {"TweenAlphaV2",    "TweenAlphaV3", "TweenColor", "TweenPositionV2",
                               "TweenRotationV2", "TweenScaleV2", "TweenSize"};
  const struct {
    // The strings in seen follow the order of types. In "the start", a second F after a full run
    // sends most tweens back to 0, while TweenAlphaV3 and TweenColor stay at 4.
    const char *what, *style, *script, *seen[7];
  } cases[] = {
      {"the end", "Once", "F.F...", {"1233", "1234", "1234", "1234", "1234", "1234", "1234"}},
      {"the start", "Once", "F....F?", {"12330", "12344", "12344", "12340", "12340", "12340", "12340"}},
      {"turning round", "Once", "F.R.", {"12", "13", "11", "12", "12", "13", "12"}},
      {"reverse twice", "Once", "R....R.", {"32113", "32100", "12344", "32103", "32100", "32100", "32103"}},
      {"falling asleep", "Once", "F..D?", {"120", "122", "122", "120", "122", "120", "122"}},
      {"playing asleep", "Once", "DF.", {"0", "1", "1", "1", "1", "1", "1"}},
      {"reverse asleep", "Once", "DR.", {"4", "3", "1", "4", "3", "3", "4"}},
      {"a sample", "Once", "S?.", {"03", "23", "23", "03", "03", "03", "03"}},
      {"a loop", "Loop", "R.....", {"12301", "12341", "12331", "12301", "12301", "12301", "12301"}},
      {"a swing", "PingPong", "F......", {"123332", "123332", "123432", "123332", "123332", "123332", "123332"}},
  };
  for (const auto& c : cases) {
    for (int i = 0; i < 7; ++i)
      EXPECT_EQ(Play(Make(types[i], c.style), c.script), c.seen[i]) << c.what << " of " << types[i];
  }
}

TEST_F(Motion, ATweenWaitsAndCallsBackOnce) {
  const Subject fade = Make("TweenAlphaV3", "Once", R"(, "startDuration": 0.5, "manageRaycastByAlpha": true)");
  fade.tween.AddOnFinished(Say("replaced"));
  fade.tween.AddOnFinished(Say("done"));
  // Half a second of delay gives two samples of the old value before the movement, forward and in
  // reverse: 441234, then 443210.
  EXPECT_EQ(Play(fade, "F......R......"), "441234443210");
  // The second callback has replaced the first. It is used up by the first finish, so the reverse
  // run ends in silence.
  EXPECT_EQ(heard, "done");
  const CanvasGroup& group = *fade.tween.GetComponent<CanvasGroup>();
  EXPECT_FALSE(group.BlocksPointer());
  fade.tween.AddOnFinished(Say("dropped"));
  // Disabling the tween drops its waiting callback and lets the group catch the pointer again, so
  // the full run that follows calls nothing.
  Play(fade, "D");
  EXPECT_TRUE(group.BlocksPointer());
  Play(fade, "F.......");
  EXPECT_EQ(heard, "done");

  // The start on enabling wins over the call of reverse, so the values rise.
  EXPECT_EQ(Play(Make("TweenPositionV2", "Once", R"(, "startOnEnable": true)"), "R.."), "12");
  const Subject slow = Make("TweenPositionV2");
  slow.tween.SetDuration(3);
  // 0.5 + 0.25 seconds of 3 are a quarter, which reads 1. Half of the duration would have given
  // 1.75 of 3, which reads 2.
  EXPECT_EQ(Play(slow, "S."), "1");  // half a second, not half of the duration
}

TEST_F(Motion, FadesThatOverlapEndEachOther) {
  GlobalUIFaderV2& fader = GlobalUIFaderV2::Instance();
  fader.Fade(Say("lost "));
  // A fade replaced by another in the same direction loses its callback. One cut off by the
  // opposite movement is finished first: it calls back, and the new movement starts from its end
  // value.
  fader.Fade(Say("in "));
  FrameLoop::Run(0.2f);
  EXPECT_TRUE(fader.IsFaderActive());
  fader.Unfade(Say("out "));
  EXPECT_EQ(heard, "in ");
  EXPECT_GT(fader.Value(), 0.9f);
  FrameLoop::Run(0.2f);
  fader.Fade(Say("again "));
  EXPECT_EQ(heard, "in out ");
  EXPECT_LT(fader.Value(), 0.1f);
  FrameLoop::Run(0.5f);
  // The screen is already dark, so there is nothing to animate and the callback comes within the
  // call.
  fader.Fade(Say("at once"));
  EXPECT_EQ(heard, "in out again at once");
  EXPECT_FALSE(fader.IsFaderActive());
}

TEST_F(Motion, AFadeLiftsItselfUnlessItWasForced) {
  GlobalUIFaderV2& fader = GlobalUIFaderV2::Instance();
  fader.Fade();
  Scenes::Load("Elsewhere");
  FrameLoop::Run(4.9f);
  // The curtain outlives the change of scene and still catches the pointer. It lifts by itself
  // between 4.9 and 5.5 seconds.
  EXPECT_NE(Pointer::ObjectAt({10, 10}), nullptr);
  FrameLoop::Run(0.6f);
  EXPECT_EQ(Pointer::ObjectAt({10, 10}), nullptr);

  fader.Fade(Say("never"));
  // A forced value is limited to 1 and stops both the callback and the lifting, even after ten
  // seconds.
  fader.SetForceValue(1.7f);
  FrameLoop::Run(10);
  EXPECT_EQ(fader.Value(), 1);
  // The callback starts the opposite movement from inside the fader, which must not lose the new
  // callback.
  fader.Fade({&owner, [&] { fader.Unfade(Say("swapped")); }});
  FrameLoop::Run(0.5f);
  EXPECT_EQ(heard, "swapped");
}

TEST_F(Motion, AGroupTellsItsLongestTimeAndComesInWhenItWakes) {
  Templates::Define("Pop", [](SceneObject& o) {
    o.AddComponent<CanvasGroup>();
    o.AddComponent<UIAlphaScaleTweenerV2>();
  });
  auto& group =
      *Show(R"({ "UIAlphaScaleTweenersGroupV2": { "effectsTweeners": ["A", "B"], "playOnEnable": true }, "children": [
    { "name": "A", "template": "Pop", "TweenAlphaV3": { "from": 0, "to": 1, "style": "Once", "duration": 0.3 }, "TweenScaleV2": { "style": "Once", "duration": 0.5 } },
    { "name": "B", "template": "Pop", "TweenAlphaV3": { "duration": 0.4 }, "TweenScaleV2": { "duration": 0.2 } }] })")
           .GetComponent<UIAlphaScaleTweenersGroupV2>();
  EXPECT_FALSE(group.CanPlayReverse());
  FrameLoop::Run(0.4f);
  EXPECT_TRUE(group.CanPlayReverse());
  // The longest of the four tweens is the scale of A with 0.5 seconds, and a caller can wait that
  // long.
  EXPECT_EQ(group.PlayReverse(true), 0.5f);
  FrameLoop::Run(1);
  EXPECT_EQ(Part<CanvasGroup>(group, "A").Alpha(), 0);
}

TEST_F(Motion, ASideMenuThatIsClosedAtOnceIsGone) {
  auto& menu = Piece<BaseSideActionMenuV2>("Gallery/SideMenu");
  // The menu comes in from the right, so it is on the screen when its left edge lies left of the
  // screen's width.
  const auto isSeen = [&] { return Part<UiRect>(menu, "Slide").ScreenRect().x < UiRect::Of(root).ScreenRect().width; };
  menu.Show();
  FrameLoop::Run(0.1f);
  // Escape arrives while the menu is still sliding in. It must turn round and leave the screen,
  // not stop halfway.
  Key("escape");
  FrameLoop::Run(1);
  EXPECT_FALSE(menu.IsShown() || isSeen());
  menu.Show();
  FrameLoop::Run(1);
  EXPECT_TRUE(isSeen());
  Click(Part<Button>(menu, "Beside"));
  EXPECT_FALSE(menu.IsShown());
}

TEST_F(Motion, TheFogBlendsOnFromWhereItIs) {
  auto& fog =
      *Show(R"({ "ItemRarityFogTextureV2": { "tex": "Tex" }, "children": [{ "name": "Tex", "SpriteRenderer": {} }] })")
           .GetComponent<ItemRarityFogTextureV2>();
  const SpriteRenderer& tex = Part<SpriteRenderer>(fog, "Tex");
  fog.SetRarity(ItemRarityType::RARE);
  FrameLoop::Run(0.5f);
  fog.SetRarity(ItemRarityType::EPIC);
  // The second rarity comes halfway through the first blend. The opacity goes on from about 0.5
  // instead of starting at 0.
  EXPECT_NEAR(tex.GetColor().a, 0.5f, 0.05f);
  FrameLoop::Run(1.1f);
  EXPECT_EQ(tex.GetColor(), UIUtils::ParseColorFromHEX(0xE45B18FF));
}

TEST_F(Motion, BlindnessWaitsAndGoesBackFromWhereItStands) {
  auto& blind = *Show(R"({ "color": "white", "BlindEffectTweenV2": { "widget": "self", "delaySec": 0.5 } })")
                     .GetComponent<BlindEffectTweenV2>();
  blind.InitCallback(Say("over"));
  blind.Play(true);
  FrameLoop::Run(1.1f);
  // Of the 1.1 seconds 0.5 are delay, so 0.6 of the movement is done. The opacity runs from 0.3 to
  // 1, which gives 0.3 + 0.6 * 0.7 = 0.72.
  EXPECT_NEAR(blind.GetComponent<Image>()->GetColor().a, 0.3f + 0.6f * 0.7f, 0.03f);
  blind.StopSmoothly(CustomTweenBase::Direction::Backward);
  // The way back takes the 0.6 seconds that the way in had used, without a delay: not over after
  // 0.5, over after 0.7.
  FrameLoop::Run(0.5f);
  EXPECT_EQ(heard, "");
  FrameLoop::Run(0.2f);
  EXPECT_EQ(heard, "over");
  EXPECT_EQ(blind.Value(), 0);
}

TEST_F(Motion, AMoveInPhysicsStepsEndsExactly) {
  for (const bool tweenOut : {true, false}) {
    auto& move = SceneObject::Create("Thing").AddComponent<TransformTween>();
    move.Launch({}, {3, 0, 0.1f}, 1, tweenOut);
    FrameLoop::Run(0.2f);
    // With tweenOut the move is even, 0.2 of 3 being 0.6. The other way is already further on at
    // this time.
    EXPECT_NEAR(move.Owner().LocalPosition().x, tweenOut ? 0.6f : 0.79f, 0.08f);
    // The even move must finish about one second after its launch, the other one only has to
    // finish in the end. Both must land exactly on the target, without a remainder from the steps.
    EXPECT_TRUE(FrameLoop::RunUntil([&] { return move.Finished(); }, tweenOut ? 0.85f : 3));
    EXPECT_EQ(move.Owner().LocalPosition(), (Vec3{3, 0, 0.1f}));
  }
}
