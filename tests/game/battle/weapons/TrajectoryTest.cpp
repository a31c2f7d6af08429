#include <gtest/gtest.h>

#include "engine/physics/Collider.h"
#include "game/battle/weapons/TrajectoryUtils.h"
#include "game/toolbox/code/TrajectoryCalculator.h"

using namespace engine;

namespace {

constexpr ThrowTrajectoryConfig kThrow{.SimulationDurationMSec = 3000,
                                       .Velocity = 1.5f,
                                       .MoveSpeedScale = 1,
                                       .Gravity = 0.1f,
                                       .ReflectVectorGravityPercent = 0.5f};

BattleUnitThrowTrajectory Throw(const ThrowTrajectoryConfig& tc, const Vec3& direction = Vec3::Forward()) {
  return TrajectoryUtils::CalculateLikeOldGrenades({1000, {0, 2, 0}, direction}, tc);
}

void MakeFloor() {
  SceneObject::Create("Floor").AddComponent<BoxCollider>().SetBox({0, -0.5f, 0}, {100, 1, 100});
}

TEST(Trajectory, AFreeFlightFallsFasterWithEachStep) {
  const BattleUnitThrowTrajectory way = Throw(kThrow);
  ASSERT_EQ(way.PointsData.size(), 30u);
  EXPECT_EQ(way.PointsData[1].Timestamp, 1100);
  EXPECT_FALSE(way.LastHitNormal);
  for (size_t i = 1; i < way.PointsData.size(); ++i) {
    const Vec3 step = way.PointsData[i].Position - way.PointsData[i - 1].Position;
    EXPECT_NEAR(step.y, -0.1f * static_cast<float>(i - 1), 1e-3f);
    EXPECT_NEAR(step.z, 1.5f, 1e-3f);
  }
  ThrowTrajectoryConfig other = kThrow;
  other.MoveSpeedScale = 2;
  EXPECT_EQ(Throw(other).PointsData[1].Timestamp, 1050);
  other.SimulationDurationMSec = 250;
  EXPECT_EQ(Throw(other).PointsData.size(), 2u);
  other.SimulationDurationMSec = 199;
  EXPECT_EQ(Throw(other).PointsData.size(), 1u);
}

TEST(Trajectory, ItBouncesUntilItRestsOrIsCaught) {
  MakeFloor();
  const BattleUnitThrowTrajectory way = Throw(kThrow);
  EXPECT_LT(way.PointsData.size(), 30u);
  EXPECT_NEAR(way.PointsData.back().Position.y, 0, 0.02f);
  ASSERT_TRUE(way.LastHitNormal);
  for (const ThrowTrajectoryPoint& point : way.PointsData) EXPECT_GT(point.Position.y, -0.01f);

  ThrowTrajectoryConfig caught = kThrow;
  caught.StopOnHitWithHorizontalSurface = true;
  caught.RotationType = ThrowRotationType::OneTurnToSpecificRot;
  const BattleUnitThrowTrajectory flat = Throw(caught);
  const auto isHit = [](const ThrowTrajectoryPoint& point) { return point.HitZoneType != WallHitZone::NONE; };
  EXPECT_EQ(std::ranges::count_if(flat.PointsData, isHit), 1);
  EXPECT_GT((flat.PointsData.back().Rotation * Vec3::Up()).y, 0.999f);

  // The preview line ends at the first surface.
  const auto line = TrajectoryUtils::CalculateLikeOldGrenadesSimplified({0, {0, 2, 0}, Vec3::Forward()}, kThrow);
  EXPECT_EQ(line.PointsData.back().Position, flat.PointsData.back().Position);
  EXPECT_TRUE(line.LastHitNormal);
}

TEST(Trajectory, HoweverLowItBouncesItStaysAboveTheFloor) {
  MakeFloor();
  ThrowTrajectoryConfig grenade = kThrow;
  grenade.Velocity = 1.8f;
  grenade.ReflectVectorGravityPercent = 0.4f;
  for (int degrees = -60; degrees <= 60; ++degrees) {
    const Vec3 direction = Quat::Euler(static_cast<float>(degrees), 0, 0) * Vec3::Forward();
    for (const ThrowTrajectoryPoint& point : Throw(grenade, direction).PointsData) {
      EXPECT_GT(point.Position.y, -0.01f) << degrees;
    }
  }
}

TEST(Trajectory, KeysAreReadByTheShareOfTheWay) {
  const std::vector<TrajectoryKeyInfo> keys{{{0, 0, 0}}, {{1, 0, 0}}, {{2, 0, 0}}, {{4, 0, 0}}};
  for (const auto& [progress, x] : {std::pair(0.5f, 2.f), {0.625f, 3.f}, {0.8f, 4.f}, {1.f, 4.f}}) {
    EXPECT_EQ(TrajectoryInfo::SampleKeys(progress, keys).x, x) << progress;
  }
  const TrajectoryInfo info{keys, {}};
  EXPECT_EQ(TrajectoryInfo::FromHashtable({{uint8_t{15}, info.ToHashtable()}}).final(), info.final());

  MakeFloor();
  const TrajectoryInfo dropped = TrajectoryCalculator::BuildTrajectory({0, 0, 1}, {0, 2, 0}, 200, 0.3f, 0.05f, false);
  EXPECT_FALSE(dropped.rebounds.empty());
  EXPECT_EQ(dropped.trajectoryKeys.size(), 200u);
  EXPECT_GT(dropped.final().y, -0.01f);
}

}  // namespace
