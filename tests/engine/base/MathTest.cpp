/*
 * Pins down the conventions that users of the maths, colour and curve code rely on: the order of
 * turns, the range of angles, clamping, rounding and the results for degenerate input. Vectors are
 * compared by distance, because turning them leaves small errors, while many scalar results are
 * compared exactly. The tests share no state.
 */
#include "engine/base/Math.h"

#include <gtest/gtest.h>

#include "engine/base/Curve.h"

using namespace engine;

namespace {

void ExpectNear(const Vec3& a, const Vec3& b) {
  EXPECT_LT(Distance(a, b), 1e-4f) << a.ToString() << " " << b.ToString();
}

}  // namespace

TEST(Math, TurnsAroundZThenXThenY) {
  // Up turns about X into forward, then about Y into right. With Y first, up would stay up and end
  // as forward.
  ExpectNear(Quat::Euler(90, 90, 0) * Vec3::Up(), Vec3::Right());
  ExpectNear(Quat::Euler(0, 90, 90) * Vec3::Right(), Vec3::Up());
  // At X = 90 the Y and Z turns share one axis, so the angles are not unique. The last triple
  // expects the whole turn in Y and none in Z.
  for (const Vec3& angles : {Vec3{10, 20, 30}, Vec3{350, 181, 270}, Vec3{90, 45, 0}}) {
    ExpectNear(Quat::Euler(angles).EulerAngles(), angles);
  }
  ExpectNear(Quat::Euler(-10, -20, 0).EulerAngles(), {350, 340, 0});
  ExpectNear(Quat::Look({1, 0, 0}) * Vec3::Forward(), {1, 0, 0});
  EXPECT_EQ(Quat::Look({}), Quat());
  EXPECT_NEAR(Angle(RotateTowards({}, Quat::Euler(0, 90, 0), 30), Quat::Euler(0, 30, 0)), 0, 0.1f);
}

TEST(Math, HasNoDirectionWithoutLength) {
  // The length below which a vector counts as zero lies between 1e-6 and 1e-4.
  EXPECT_EQ((Vec3{1e-6f, 0, 0}.Normalized()), Vec3());
  EXPECT_EQ((Vec3{1e-4f, 0, 0}.Normalized()), (Vec3{1, 0, 0}));
  EXPECT_EQ(Angle(Vec3(), Vec3::Up()), 0);
  EXPECT_NEAR(SignedAngle(Vec3::Forward(), Vec3::Right(), Vec3::Up()), 90, 1e-3f);
}

TEST(Math, TakesPlacesApartAgain) {
  const Mat4 place = Mat4::TRS({1, 2, 3}, Quat::Euler(20, 30, 40), {2, 3, 4});
  ExpectNear(place.Inverse().TransformPoint(place.TransformPoint({5, 6, 7})), {5, 6, 7});
  ExpectNear(place.LossyScale(), {2, 3, 4});
  ExpectNear(place.Rotation().EulerAngles(), {20, 30, 40});
  const Bounds turned =
      Bounds{{1, 0, 0}, {1, 2, 3}}.Transformed(Mat4::TRS({0, 0, 5}, Quat::Euler(0, 90, 0), {1, 1, 1}));
  // The centre (1, 0, 0) turns to (0, 0, -1) and moves by 5 to z = 4. The quarter turn swaps the X
  // and Z extents.
  ExpectNear(turned.center, {0, 0, 4});
  ExpectNear(turned.extents, {3, 2, 1});
}

TEST(Math, BlendsStopAtTheirEnds) {
  EXPECT_EQ(Lerp(2.0f, 4.0f, 1.5f), 4);
  EXPECT_EQ(LerpUnclamped(2, 4, 1.5f), 5);
  EXPECT_EQ(InverseLerp(2, 4, 1), 0);
  // An empty range gives 0 instead of dividing 0 by 0.
  EXPECT_EQ(InverseLerp(2, 2, 2), 0);
  EXPECT_EQ(MoveTowards(1, -4, 2), -1);
  EXPECT_EQ(Repeat(-1, 3), 2);
  EXPECT_EQ(PingPong(4, 3), 2);
  EXPECT_EQ(DeltaAngle(350, 10), 20);
  EXPECT_EQ(DeltaAngle(10, 350), -20);
  // The short way is +20, and half of it is added without wrapping: 350 + 10 = 360, not 0.
  EXPECT_EQ(LerpAngle(350, 10, 0.5f), 360);
  EXPECT_EQ(MoveTowardsAngle(350, 10, 5), 355);
}

TEST(Math, RoundsHalvesToTheEvenNeighbour) {
  EXPECT_EQ(RoundToInt(0.5f), 0);
  EXPECT_EQ(RoundToInt(1.5f), 2);
  EXPECT_EQ(RoundToInt(-2.5f), -2);
  EXPECT_EQ(FloorToInt(-0.1f), -1);
  // Values beyond the int range saturate, where a plain cast would be undefined.
  EXPECT_EQ(CeilToInt(1e20f), std::numeric_limits<int>::max());
  EXPECT_TRUE(Approximately(1e6f, 1e6f + 0.5f));
  EXPECT_FALSE(Approximately(0, 1e-30f));
}

TEST(Math, DampingArrivesAndDoesNotOvershoot) {
  float value = 0, velocity = 0;
  for (int i = 0; i < 30; ++i) {
    // The speed is carried over in `velocity`, so each step needs the same variable. Thirty steps
    // of 0.02 make 0.6 seconds, twice the smoothing time.
    const float next = SmoothDamp(value, 10, velocity, 0.3f, 1000, 0.02f);
    EXPECT_GT(next, value);
    EXPECT_LE(next, 10);
    value = next;
  }
  EXPECT_NEAR(value, 10, 1);
  float turning = 0;
  EXPECT_LT(SmoothDampAngle(10, 350, turning, 0.3f, 1000, 0.02f), 10);
}

TEST(Color, IsReadAndWrittenAsText) {
  Color color;
  EXPECT_TRUE(Color::Parse("#f80", color));
  EXPECT_EQ(color.ToHex(), "FF8800FF");
  EXPECT_TRUE(Color::Parse("01020304", color));
  // Red lies in the lowest byte.
  EXPECT_EQ(color.ToBytes(), 0x04030201u);
  EXPECT_TRUE(Color::Parse("orange", color));
  const Color before = color;
  for (const char* text : {"", "#", "#12345", "#gggggg", "orangish"}) EXPECT_FALSE(Color::Parse(text, color)) << text;
  EXPECT_EQ(color, before);
}

TEST(Curve, RunsThroughItsKeysAndKeepsItsEnds) {
  const Curve line = Curve::Linear(1, 10, 3, 20);
  EXPECT_EQ(line.Evaluate(0), 10);
  EXPECT_NEAR(line.Evaluate(1.5f), 12.5f, 1e-4f);
  EXPECT_EQ(line.Evaluate(9), 20);
  const Curve eased = Curve::EaseInOut(0, 0, 1, 1);
  // 3t² - 2t³ at 0.25 is 0.1875 - 0.03125.
  EXPECT_NEAR(eased.Evaluate(0.25f), 0.15625f, 1e-5f);
  EXPECT_EQ(Curve().Evaluate(1), 0);
  Curve made;
  made.AddKey({2, 5});
  made.AddKey({1, 3});
  EXPECT_EQ(made.Keys()[0].value, 3);
  // The duration is the time of the last key, not the distance 2 - 1 between the keys.
  EXPECT_EQ(made.Duration(), 2);
}
