/*
 * Compares sampled Bezier points, fitted control points and curve lengths with values worked out
 * by hand.
 */
#include "game/toolbox/animation/BezierSampler.h"

#include <gtest/gtest.h>

#include "tests/ExpectNear.h"

using namespace engine;

TEST(BezierSampler, SamplesCurves) {
  const Vec3 a{0, 0, 0}, b{2, 8, 0}, c{6, 8, 0}, d{8, 0, 4};
  // The control point is the third argument here, after both ends, while GetBezier2Points takes it
  // between them. At t = 0.5 the weights are 1, 2 and 1 over 4.
  ExpectNear(BezierSampler::cubeBezier2(a, d, b, 0.5f), (a + b * 2 + d) / 4);
  ExpectNear(BezierSampler::cubeBezier2(a, d, b, 1), d);
  ExpectNear(BezierSampler::Evaluation(0.5f, a, b, c, d), (a + b * 3 + c * 3 + d) / 8);

  // Four points stand at t = 0, 0.25, 0.5 and 0.75; the end of the curve is left out.
  const std::vector<Vec3> quarters = BezierSampler::GetBezier2Points(a, b, d, 4);
  ASSERT_EQ(quarters.size(), 4u);
  for (int i = 0; i < 4; ++i) ExpectNear(quarters[i], BezierSampler::cubeBezier2(a, d, b, i * 0.25f));
  EXPECT_EQ(BezierSampler::GetBezier3Points(a, b, c, d, 3)[1], BezierSampler::Evaluation(1.0f / 3, a, b, c, d));
  // Unlike the two samplers above, this one leaves out the start as well: a single point lies at t
  // = 0.5. Counts of zero or less give an empty list.
  EXPECT_EQ(BezierSampler::MakeBezierPoints(a, b, c, d, 1),
            std::vector<Vec3>{BezierSampler::Evaluation(0.5f, a, b, c, d)});
  EXPECT_TRUE(BezierSampler::MakeBezierPoints(a, b, c, d, 0).empty());
  EXPECT_TRUE(BezierSampler::GetBezier2Points(a, b, c, -1).empty());
}

TEST(BezierSampler, BendsACurveTowardsThePointFarthestFromTheStraightWay) {
  const std::vector<Vec3> high{{0, 0, 0}, {5, 4, 0}, {10, 0, 0}}, low{{0, 0, 0}, {5, 2, 0}, {10, 0, 0}};
  ExpectNear(BezierSampler::PointsToBezier2(high)[1], {8.333f, 6, 0});
  ExpectNear(BezierSampler::PointsToBezier2(low)[1], {11.667f, -2, 0});
  EXPECT_EQ(BezierSampler::PointsToBezier2(low)[2], low[2]);
  // A middle point at height 4 is picked as the higher vector; at height 2 the last point is
  // picked instead, and the control point falls below the straight way.
  EXPECT_EQ(BezierSampler::GetHigherVector(high), high[1]);
  EXPECT_EQ(BezierSampler::GetHigherVector(low), low[2]);
  // Two points are too few for a fit, and the result then starts with a zero vector.
  EXPECT_EQ(BezierSampler::PointsToBezier2(std::span(high).first(2))[0], Vec3());
}

TEST(BezierSampler, MeasuresLongCurvesWell) {
  EXPECT_EQ(BezierSampler::BezierSingleLength({Vec3{0, 0, 0}, {100, 0, 0}, {200, 0, 0}, {300, 0, 0}}), 300);
  // A quarter of a circle.
  const float k = 0.5523f * 1000;
  // Handles of 0.5523 times the radius make a cubic curve follow a quarter circle closely, so the
  // length should be near 1000 * pi / 2, about 1570.8.
  EXPECT_NEAR(BezierSampler::BezierSingleLength({Vec3{1000, 0, 0}, {1000, k, 0}, {k, 1000, 0}, {0, 1000, 0}}),
              1000 * kPi / 2, 5);
}
