#include <gtest/gtest.h>

#include "engine/input/Devices.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "game/battle/contracts/GameGlobalRoutineHost.h"
#include "game/battle/contracts/IBattlePlayersList.h"
#include "game/battle/control/cameras/BattleCameraManager.h"
#include "game/battle/control/cameras/SmoothFollow.h"
#include "game/battle/players/local/FirstLookBattlePlayerForSpectating.h"
#include "tests/game/battle/Fakes.h"

using namespace engine;

namespace {

struct Victim : FirstLookBattlePlayerForSpectating {
  using Combatant::_isDead;
  SceneObject* DeathView() const override { return corpse.Get(); }
  Ref<SceneObject> corpse;
};

// The dead player lies at the origin. Teammates and an enemy stand around.
class BattleCamera : public testing::Test, public Object, public IBattlePlayersList {
 protected:
  BattleCamera() { victim._isDead = true; }
  ~BattleCamera() override { FrameLoop::Shutdown(); }

  const std::vector<Ref<IBattlePlayer>>& BattlePlayers() const override { return players; }
  FakeFighter& Add(BattleTeam team, const Vec3& place) {
    FakeFighter& fighter = SceneObject::Create("Fighter").AddComponent<FakeFighter>();
    fighter.Owner().SetPosition(place);
    fighter.SetTeam(team);
    players.emplace_back(&fighter);
    return fighter;
  }
  BattleCameraManager ManagerOf(GameModeType mode) { return {camera, victim, mode, *this, host}; }
  SmoothFollow& Follower() const { return *camera.GetComponent<SmoothFollow>(); }
  bool Follows(const Combatant& fighter) const { return Follower().Target() == &fighter.Body(); }

  Victim& victim = SceneObject::Create("Victim").AddComponent<Victim>();
  std::vector<Ref<IBattlePlayer>> players{&victim};
  FakeFighter &first = Add(BattleTeam::Swat, {-10, 0, 0}), &enemy = Add(BattleTeam::Terror, {10, 0, 0}),
              &second = Add(BattleTeam::Swat, {0, 0, 10});
  Camera& camera = *Templates::Instantiate("Battle/BattleCamera")->GetComponent<Camera>();
  GameGlobalRoutineHost& host = SceneObject::Create("Host").AddComponent<GameGlobalRoutineHost>();
  BattleCameraManager manager = ManagerOf(GameModeType::TEAM_DEATHMATCH);
};

}  // namespace

TEST_F(BattleCamera, TheDeadWatchTheirLivingTeammatesInTurn) {
  manager.UpdatePlayerCount();
  manager.NextPlayer();
  EXPECT_TRUE(Follows(second) && manager.IsSpectatingPlayer(second));
  manager.NextPlayer();
  EXPECT_TRUE(Follows(first));
  manager.PrevPlayer();
  EXPECT_TRUE(Follows(second));

  second.Hide();
  manager.UpdatePlayerCount();
  manager.PrevPlayer();
  EXPECT_TRUE(Follows(first));

  first.Hide();
  manager.UpdatePlayerCount();
  FrameLoop::Run(1);
  manager.NextPlayer();
  EXPECT_FALSE(manager.canSpectate());
  EXPECT_EQ(camera.Owner().Position(), Vec3{});

  BattleCameraManager withoutTeams = ManagerOf(GameModeType::DEATHMATCH);
  withoutTeams.UpdatePlayerCount();
  withoutTeams.NextPlayer();
  EXPECT_TRUE(Follows(enemy));
  victim._isDead = false;
  withoutTeams.UpdatePlayerCount();
  EXPECT_FALSE(withoutTeams.canSpectate());
}

TEST_F(BattleCamera, TheKillerIsSeenPastTheVictimAtOnceAndThenFromBehind) {
  manager.KillCamProcess(enemy.Body());
  FrameLoop::Step();
  EXPECT_LT(Distance(camera.Owner().Position(), {-4, 2, 0}), 0.05f);
  EXPECT_GT(camera.Owner().Forward().x, 0.99f);
  FrameLoop::Run(5);
  EXPECT_LT(Distance(camera.Owner().Position(), {10, 2, -4}), 0.05f);
}

TEST_F(BattleCamera, ASequenceGoesFromTheCorpseOverTheKillerToATeammateUnlessHeSpawns) {
  victim.corpse = &SceneObject::Create("Corpse");
  manager.BombKillCamAfterScreenProcess(enemy.Body());
  FrameLoop::Run(2.9f);
  EXPECT_EQ(Follower().Target(), victim.corpse.Get());
  EXPECT_GT(camera.WorldToViewport({}).y, 0.3f);  // the corpse is visible above the popup
  FrameLoop::Run(1.9f);
  EXPECT_TRUE(Follows(enemy));
  FrameLoop::Run(0.3f);
  EXPECT_TRUE(Follows(first));

  manager.KillCamAfterScreenProcess(enemy.Body());
  manager.Deactivate();
  FrameLoop::Run(4);
  EXPECT_FALSE(camera.Owner().IsActive());
}

TEST_F(BattleCamera, TheArrowsContinueFromTheTeammateOfTheKillCam) {
  manager.UpdatePlayerCount();
  manager.NextPlayer();  // selects the second teammate; the kill cam below then switches to the first one
  manager.BombKillCamProcess(enemy.Body());
  FrameLoop::Run(3);
  ASSERT_TRUE(Follows(first) && manager.IsSpectatingPlayer(first));
  manager.NextPlayer();
  EXPECT_TRUE(Follows(second));
}

TEST_F(BattleCamera, ItStaysWithWhomeverTheDeadPlayerHasChosen) {
  manager.UpdatePlayerCount();
  manager.KillCamProcess(enemy.Body());
  EXPECT_FALSE(manager.IsSpectatingPlayer(first));  // no player is selected, so the kill cam continues if one leaves
  manager.NextPlayer();
  FrameLoop::Run(5);
  EXPECT_TRUE(Follows(second));
}

TEST_F(BattleCamera, ItStaysBeforeAWallAndTurnsEightDegreesAFrameAtMost) {
  SceneObject::Create("Wall").AddComponent<BoxCollider>().SetBox({10, 2, -2.5f}, {8, 6, 1});
  manager.AdjustToPlayerImmidiate(enemy.Body());
  FrameLoop::Step();
  EXPECT_NEAR(camera.Owner().Position().z, -1.75f, 0.01f);

  Devices::SimulateMouseButton(MouseButton::Left, true);
  FrameLoop::Step();
  for (const float pixels : {100.0f, 5.0f}) {
    Devices::SimulateMouse(Devices::MousePosition() + Vec2{pixels, 0});
    FrameLoop::Step();
  }
  EXPECT_FLOAT_EQ(Follower().Rotation(), 13);
}

TEST_F(BattleCamera, TheLabelsOfTheBestPlayersFollowTheFlightsLastTwoSeconds) {
  int told = 0;
  manager.StartMvpCameraMovement({.destination = {.Position = {0, 0, 8}},
                                  .time = 5,
                                  .curve = Curve::Linear(0, 0, 1, 2),
                                  .updateUiPositions = {this, [&](std::span<const Vec2>) { ++told; }}});
  FrameLoop::Run(2.9f);
  EXPECT_EQ(told, 0);
  EXPECT_EQ(camera.Owner().Position().z, 8);
  FrameLoop::Run(3);
  EXPECT_NEAR(told, 121, 1);
}
