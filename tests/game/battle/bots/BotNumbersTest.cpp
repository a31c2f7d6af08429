#include <gmock/gmock.h>

#include "game/battle/bots/legs/AIPoints.h"
#include "game/battle/bots/skill/AIPlayersIndexation.h"
#include "game/battle/bots/skill/AISettings.h"
#include "game/battle/contracts/PlayerProfile.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/battle/world/navigation/MapWaypointsManager.h"
#include "game/maps/MapPlaces.h"
#include "game/toolbox/maps/BaseMapWaypoint.h"
#include "tests/game/Support.h"

using namespace engine;

TEST(BotSkill, FollowsHowWellHisTargetDoes) {
  GameScore score(GameModeType::TEAM_DEATHMATCH, BattleTeam::Swat);
  ScorePlayer& player = *score.AddPlayer({.ActorID = 2, .UserID = 7}, BattleTeam::Terror);
  const AIPlayersIndexation indexation(score, BattleTeam::Swat);
  for (const auto& [kills, deaths, ratio] : {std::tuple{0, 0, 0.55}, {10, 5, 0.75}, {40, 10, 3.55}, {5, 30, -0.283}}) {
    player.Kills = kills;
    player.Deaths = deaths;
    EXPECT_NEAR(indexation.GetPlayerProgressRation(7, 0.05f), ratio, 0.001);
  }

  AISettings settings({.ShotDelayMSec = {200, 900}, .Reaction = {3, 8}});
  EXPECT_EQ(std::pair(settings.ShotDelayMSec, settings.Reaction), std::pair(900, 3.f));
  settings.SetupValues(3.55f);
  EXPECT_EQ(std::pair(settings.ShotDelayMSec, settings.Reaction), std::pair(200, 8.f));
}

TEST(BotPoints, ComeFromTheOtherTeamWhereOneHasNoneAndOnlyFromAhead) {
  using enum BattlePlayerAIDestinationType;
  const battle::AIPointDataContract data[] = {{.Team = BattleTeam::Swat, .Weight = 20}, {.Team = BattleTeam::Swat}};
  const AIPoints points(data);
  for (int draw = 0; draw < 20; ++draw) {
    EXPECT_NE(points.GetRandomDMDestination(Sniper), nullptr);
    EXPECT_EQ(points.GetRandomWeightedPoint(Simple, 21, BattleTeam::Swat)->Weight, 100);
  }
  EXPECT_FALSE(points.IsContainForwardPoints(100, Simple, BattleTeam::Swat));
  EXPECT_EQ(AIPoints({}).GetRandomDestinationSimple(), nullptr);
}

TEST(FlightPath, RisesHalfAsHighAsItsMiddlePoint) {
  EXPECT_THAT(FlightPath::Arc({}, {10, 0, 0}, 8, 3).CalculateProjectileTrajectory(),
              testing::ElementsAre(Vec3{}, Vec3{5, 4, 0}, Vec3{10, 0, 0}));
}

TEST(MapWaypoints, AnswerByTeamAndComplainOfNone) {
  using enum BattleTeam;
  LoggedLines lines;
  MapWaypointsManager map;
  map.InitSplines(MapPlaces::Of("Harbor")->Waypoints());
  for (const BattleTeam team : {Swat, Terror}) {
    const battle::PlaneBombingLineWaypoints* const line = map.GetRandomPlaneBombingLineWaypoints(team);
    EXPECT_EQ(map.GetPlaneBombingLineWaypoints(team, line->WaypointsID), line);
    EXPECT_THAT(
        (std::array{line->Team, map.GetMGPlaneWaypoints(team)->Team, map.GetRocketArtilleryWaypoints(team)->Team,
                    map.GetDogBattleUnitSpawnPointsByTeam(team)[0].Team, map.GetCSPurchasingPointByTeam(team)->Team}),
        testing::Each(team));
  }
  EXPECT_THAT(ToText(*map.GetMGPlaneWaypoints(Swat)), testing::HasSubstr("MGPlaneWaypoints] StartPoint="));
  EXPECT_EQ(map.GetCSPurchasingPointByTeam(None), nullptr);
  EXPECT_THAT(lines.Take(LogLevel::Error), testing::ElementsAre(testing::HasSubstr("for team 'None'")));

  EXPECT_FALSE(BaseMapWaypoint::TryToParse({{0, Vec3{}}, {2, Vec3{}}}));
  EXPECT_EQ(BaseMapWaypoint::TryToParse({{0, Vec3{}}, {1, Vec3::Up()}, {2, Vec3{}}}).value().LeftTangent, Vec3::Up());
}
