/*
 * Checks packing into few bits and the mathematics next to it with values at the edges: halves,
 * wrap-around, and bit numbers beyond a byte. Floats that are packed lose precision, so some cases
 * expect the nearest value that can be stored.
 */
#include "game/core/utils/BitUtils.h"

#include <gtest/gtest.h>

#include "game/core/utils/MathUtils.h"

using namespace engine;

TEST(BitUtils, PacksAnglesIntoBytes) {
  const struct {
    float angle;
    int packed;
  } cases[] = {{-90, 192}, {90, 64}, {720, 0}, {359.9f, 0}, {1.5f * 360 / 256, 2}, {2.5f * 360 / 256, 2}};
  // A byte divides the circle into 256 steps, so -90 degrees is 256 - 64 = 192. 359.9 rounds up to
  // 256 and wraps to 0. Steps 1.5 and 2.5 both round to the even 2.
  for (const auto& c : cases) EXPECT_EQ(BitUtils::FloatAngleToByte(c.angle), c.packed) << c.angle;
  EXPECT_EQ(BitUtils::ByteAngleToFloat(128), 180);
}

TEST(BitUtils, PacksRotationsAndPositions) {
  // Fractions are cut off and each angle takes nine bits, x lowest: 359 + 1 * 512 = 871.
  EXPECT_EQ(BitUtils::PackVector3({359.9f, 1.5f, 0}), 871);
  EXPECT_EQ(BitUtils::UnpackVector3(BitUtils::PackVector3({359, 1, 270.7f})), (Vec3{359, 1, 270}));
  EXPECT_EQ(BitUtils::FloatPosToShort(0.25f, 2), 0);
  EXPECT_EQ(BitUtils::FloatPosToShort(0.75f, 2), 2);
  // At 100 steps a unit, rounding is off by at most half a step, 0.005.
  EXPECT_NEAR(BitUtils::ShortPosToFloat(BitUtils::FloatPosToShort(-123.456f, 100), 0.01f), -123.456f, 0.005f);
}

TEST(BitUtils, HandlesTheBitsOfOneByte) {
  EXPECT_TRUE(BitUtils::IsBitSet(4, 2));
  EXPECT_FALSE(BitUtils::IsBitSet(255, 8));
  EXPECT_EQ(BitUtils::SetBit(0, 9), 0);
  // Bit 9 falls outside the byte and is lost, but the shift count wraps at 32, so bit 32 means bit
  // 0.
  EXPECT_EQ(BitUtils::SetBit(0, 32), 1);
  EXPECT_EQ(BitUtils::UnsetBit(7, 1), 5);
  EXPECT_EQ(BitUtils::ToBinary(5), "00000101");
}

TEST(MathUtils, ComparesSequenceNumbersAroundTheCircle) {
  EXPECT_TRUE(MathUtils::IsOlderThan(65535, 0));
  EXPECT_FALSE(MathUtils::IsOlderThan(0, 65535));
  EXPECT_FALSE(MathUtils::IsOlderThan(5, 5));
  // 32768 is half of the circle of 65536, so there each number counts as older than the other.
  EXPECT_TRUE(MathUtils::IsOlderThan(0, 32768));
  EXPECT_TRUE(MathUtils::IsOlderThan(32768, 0));
}

TEST(MathUtils, AveragesFromTheFirstSampleOn) {
  // An average of exactly 0 means no sample so far, and the new one is taken whole. Otherwise 10 *
  // 0.9 + 20 * 0.1 = 11. The tiny 1e-8 is not treated as 0.
  EXPECT_EQ(MathUtils::CalculateEWMA(0.0, 10.0, 0.1), 10);
  EXPECT_DOUBLE_EQ(MathUtils::CalculateEWMA(10.0, 20.0, 0.1), 11);
  EXPECT_FLOAT_EQ(MathUtils::CalculateEWMA(1e-8f, 10.0f, 0.5f), 5);
}

TEST(MathUtils, TransformsWithMatricesAndTheirInverses) {
  const Mat4 matrix = Mat4::TRS({1, 2, 3}, Quat::Euler(0, 90, 0), {3, 3, 3});
  // The rotation turns z into x. Directions come out with length 1 whatever their input length;
  // points undo the move and the scale, vectors only the scale: 3 / 3 = 1.
  EXPECT_NEAR(Distance(Matrix4x4Extension::TransformDirection(matrix, {0, 0, 2}), {1, 0, 0}), 0, 1e-5f);
  EXPECT_NEAR(Distance(Matrix4x4Extension::InverseTransformPoint(matrix, {4, 2, 3}), {0, 0, 1}), 0, 1e-5f);
  EXPECT_NEAR(Distance(Matrix4x4Extension::InverseTransformVector(matrix, {3, 0, 0}), {0, 0, 1}), 0, 1e-5f);
  EXPECT_NEAR(Distance(Matrix4x4Extension::InverseTransformDirection(matrix, {9, 0, 0}), {0, 0, 1}), 0, 1e-5f);
}
