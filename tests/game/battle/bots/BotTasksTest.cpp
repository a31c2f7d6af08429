#include <set>

#include "engine/behaviour/BehaviourGraph.h"
#include "engine/scene/Template.h"
#include "game/battle/bots/behaviour/MoveToPointAction_DEBUG.h"
#include "game/battle/bots/behaviour/PatrolActions.h"
#include "game/battle/world/navigation/BattlePlayerAIJumpController.h"
#include "game/battle/world/navigation/CastJobs.h"
#include "game/battle/world/navigation/NavMeshSurfacesController.h"
#include "tests/game/battle/bots/ClientBotBattleTest.h"

using namespace engine;
using testing::HasSubstr;
using testing::IsEmpty;

struct PatrolTheSquareAction : BaseZoneScaledRadiusPatrolAction {
  static constexpr Vec3 kCentre{0, 0, -6};
  std::optional<Vec3> PatrolPoint() const override { return kCentre; }
  float MaxRadius() const override { return 6; }
  std::string PatrolPointDescription() const override { return "the square"; }
  static void Describe(ClassBuilder<PatrolTheSquareAction>& is);
};
ENGINE_DESCRIBE(PatrolTheSquareAction) {
  is.Base<BaseZoneScaledRadiusPatrolAction>();
}

namespace {

// One bot at kAhead that runs the test's graph. The others stay dead.
class BotTasks : public ClientBotBattleTest {
 protected:
  void Begin(GameModeType mode = kTeams) {
    ClientBattleTest::Begin(0, mode);
    for (size_t other = 1; other < Bots().size(); ++other) Bots()[other]->Dispose();
    Place(Bot().BotPlayer().UserID(), kAhead, kHomeHeading + 180);
    ASSERT_TRUE(Await([] { return Bot().IsSpawned(); }));
    Bot().Dispose();
    _board.SetObject(std::string(BotContext::kVariable), &Bot().BotContext());
  }
  static BattlePlayerAIController& Bot() { return *Bots().front(); }

  std::unique_ptr<BehaviourGraph> Graph(std::string_view json) { return BehaviourGraph::Read(json, "test", _board); }
  bool Holds(std::string_view condition) {
    return Graph(Format(R"({{"if": {0}, "do": "ResetSelectedTargetAction"}})", condition))->Tick() ==
           TaskStatus::Success;
  }

 private:
  Blackboard _board;
};

}  // namespace

TEST_F(BotTasks, HeVaultsABarrierWalksInLegsAndKeepsToAZone) {
  Begin();
  bool hasLeapt = false;
  const auto walk = [&](const Vec3& goal, std::string_view json) {
    MoveToPointAction_DEBUG::UsersTargetPointData[Bot().BotPlayer().UserID()] = {true, goal};
    const auto graph = Graph(json);
    Await([&] {
      hasLeapt |= Bot().BotCalculator().IsInAir() && Bot().GetPosition().y > 1;
      return graph->Tick() != TaskStatus::Running;
    });
    EXPECT_LT(Distance(Bot().GetPosition(), goal), 0.6f) << Bot().GetPosition().ToString();
  };
  walk({1.2f, 0, -7.2f}, R"("MoveToPointAction_DEBUG")");
  walk({1.6f, 0, -10.6f}, R"("MoveToPointAction_DEBUG")");
  EXPECT_TRUE(hasLeapt);
  walk({-7.5f, 0, -10}, R"({"task": "MoveToPointAction_DEBUG", "maxDistToFinalDestToKeepFullPath": 4,
                           "sqrDistToPartlyDestToRecalcPath": 2})");

  const auto patrol = Graph(R"({"task": "PatrolTheSquareAction", "minRadius": 1, "maxRadiusScaler": 0.5})");
  EXPECT_FALSE(Await([&] { return patrol->Tick() != TaskStatus::Running; }, 6));
  EXPECT_LT(Distance(Bot().GetPosition(), PatrolTheSquareAction::kCentre), 4);
  EXPECT_THAT(patrol->ActiveBranch(), HasSubstr("curMaxRadius=3,"));
  EXPECT_EQ(ServersFight().Find(Bot().BotPlayer().ActorID())->conduct.Fouls(), 0);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(BotTasks, HeWalksAroundABarricade) {
  Begin();
  const Vec3 place = Lerp(kAhead, kHome, 0.5f);
  Templates::Instantiate("Prefabs/BattleUnits/Wall")->SetPosition(place);
  MoveToPointAction_DEBUG::UsersTargetPointData[Bot().BotPlayer().UserID()] = {true, kHome};
  const auto graph = Graph(R"("MoveToPointAction_DEBUG")");
  float nearest = 10;
  EXPECT_TRUE(Await([&] {
    nearest = std::min(nearest, Distance(Bot().GetPosition(), place));
    return graph->Tick() == TaskStatus::Success;
  }));
  EXPECT_GT(nearest, 1);
}

TEST_F(BotTasks, ConditionsAndCooldownsAnswerAndHeShootsWhereHeStands) {
  Settings().botSkill = backend::BotSkill::Hard;
  Begin(GameModeType::DEATHMATCH);
  const BattleTeam team = Bot().BotPlayer().Team();
  EXPECT_EQ(Bot().BattleAI().GetRandomBotInTeam(team)->BotPlayer().Team(), team);
  for (const BattleTeam asked : {BattleTeam::Swat, BattleTeam::Terror, BattleTeam::None}) {
    EXPECT_EQ(Holds(Format(R"({{"task": "CheckTeamCondition", "teamToCheck": "{0}"}})", asked)), asked == team);
  }
  EXPECT_FALSE(Holds(R"("CanReachSelectedTargetWithCurrentWeaponCondition")"));

  for (const char* decorator : {R"("GlobalCooldownDecorator", "cooldowMSec": 500)",
                                R"("RandomGlobalCooldownDecorator", "minMSec": 400, "maxMSec": 500)"}) {
    const auto graph = Graph(Format(R"({{"decorator": {0}, "do": "ResetSelectedTargetAction"}})", decorator));
    for (const TaskStatus status : {TaskStatus::Success, TaskStatus::Optional, TaskStatus::Success}) {
      EXPECT_EQ(graph->Tick(), status) << decorator;
      Run(0.3f);
    }
  }
  EXPECT_EQ(Graph(R"({"decorator": "ReturnRunningDecorator", "do": "ResetSelectedTargetAction"})")->Tick(),
            TaskStatus::Running);

  SpawnMe();
  EXPECT_TRUE(Holds(R"("CanReachSelectedTargetWithCurrentWeaponCondition")"));
  EXPECT_EQ(Me().Health(), Me().MaxHealth());
  const auto attack = Graph(R"("AttackWithoutMovingAction")");
  EXPECT_TRUE(Await([&] { return attack->Tick() == TaskStatus::Running && Me().Health() < Me().MaxHealth(); }));
  EXPECT_LT(Distance(Bot().GetPosition(), kAhead), 0.5f);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(ClientBattleTest, AUnitOnLegsClimbsLeapsAndDropsAndFindsItsGround) {
  Begin();
  SceneObject& unit = SceneObject::Create("Unit");
  unit.SetPosition({-6, 0, -14.6f});
  NavAgent& agent = unit.AddComponent<NavAgent>();
  std::set<BotState> states;
  unit.AddComponent<BattlePlayerAIJumpController>().OnBotStateChanged.Add(
      this, [&](BotState, BotState state) { states.insert(state); });
  for (const Vec3& goal : {Vec3{10, 2.5f, -14.6f}, Vec3{14, 0, -15.5f}}) {
    Run(0.1f);
    ASSERT_TRUE(agent.SetDestination(goal));
    EXPECT_TRUE(Await([&] { return Distance(unit.Position(), goal) < 0.3f; })) << unit.Position().ToString();
  }
  using enum BotState;
  EXPECT_THAT(states, testing::IsSupersetOf({BotClimbUp, JumpAcrossState, JumpDownState}));

  Vec3 above = kHome + Vec3::Up();
  Jobs_FromToDirRayCast rays(1);
  const auto ask = [&] { return rays.Process({&above, 1}, -Vec3::Up(), 1, 2); };
  EXPECT_FALSE(ask());
  Run(0.1f);
  ASSERT_TRUE(ask());
  EXPECT_NEAR(rays.JobRayCast(0).distance, 1, 0.05f);
  EXPECT_TRUE(NavMeshUtils::GetClosestPosOnNavMesh(above, 2));
  EXPECT_LT(above.y, 0.2f);
  EXPECT_EQ(NavMeshUtils::GetAgentName(NavMeshUtils::GetAgentID(NavMeshAgentType::Copter).value()), "Copter");
}
