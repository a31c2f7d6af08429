/*
 * Lets a third client join a running room as spectator and checks whom his view follows as he
 * presses keys. SetUp has a fixed order: the two players join first, because the spectator needs
 * the room id from Ann, and they spawn once his own battle has begun. The tests read the followed
 * player from Mover() or measure the distance to his shoulders.
 */
#include <gtest/gtest.h>

#include "game/battle/control/spectator/MoveControllerForSpectator.h"
#include "game/net/battle/events/PlayerEvents.h"
#include "game/net/servers/ServerConfigManager.h"
#include "tests/game/battle/ClientBattleTest.h"

using namespace engine;

namespace {

// The spectator watches Ann and Bob, who face each other.
class Spectating : public ClientBattleTest {
 protected:
  void SetUp() override {
    EnterMenu();
    ann = &Join();
    bob = &Join();
    AwaitBattles();
    RoomConnectorsFactory::JoinRoomAsSpectator(ServerConfigManager::Instance().GetAllBattleServers().at(0),
                                               ann->Room().properties.RoomID);
    AwaitBattle();
    Spawn(*ann, kHome, kHomeHeading);
    Spawn(*bob);
  }
  static MoveControllerForSpectator& Mover() { return *Me().Body().GetComponent<MoveControllerForSpectator>(); }
  static float DistanceToShouldersOf(const Other& other) {
    return Distance(Me().WorldPosition(), BodyOf(other).WorldPosition() + Vec3::Up() * 1.5f);
  }

  Other *ann = nullptr, *bob = nullptr;
};

}  // namespace

TEST_F(Spectating, HeFollowsZoomsLooksThroughEyesAndFlies) {
  // Set before Init, so that the mover starts with Bob.
  MoveControllerForSpectator::UsersIDToFollowFromStart = bob->UserID();
  Mover().Init(Battle());
  Run(0.5f);
  EXPECT_NEAR(DistanceToShouldersOf(*bob), 3, 0.01f);
  Devices::SimulateWheel({0, 100});
  Run(0.5f);
  EXPECT_NEAR(DistanceToShouldersOf(*bob), 1, 0.01f);

  Press("v");
  Run(1);
  EXPECT_LT(DistanceToShouldersOf(*bob), 0.5f);
  // Bob looks along -x towards Ann; -0.95 allows about 18 degrees off that axis.
  EXPECT_LT(Me().ViewDirection().x, -0.95f);

  Press("f");
  EXPECT_FALSE(MoveControllerForSpectator::IsFirstLookViewSimulationEnabled);
  // Taken before the idle half second, so a rise or fall without any key would count too.
  const Vec3 start = Me().WorldPosition();
  Run(0.5f);
  Hold("e", 0.5f);
  EXPECT_NEAR(Me().WorldPosition().y - start.y, 6, 0.3f);
}

TEST_F(Spectating, EmptySeatsKeepWhomHeHasAndALeaverSetsHimFree) {
  // Actor ids decide the order of stepping, so the test looks up who has id 1.
  const Other& first = ann->Room().actor == 1 ? *ann : *bob;
  Press("right");
  EXPECT_EQ(Mover().PlayerToFollow(), &BodyOf(first));
  // Called only to drop earlier errors from the next check.
  Errors();
  Press("left");
  // The spectator has stepped to actor id 0, which is his own, so the client logs no error.
  EXPECT_THAT(Errors(), testing::IsEmpty());
  // From 0 the step wraps round to 10, an empty seat: one error, and the followed player stays.
  Press("left");
  EXPECT_THAT(Errors(), testing::ElementsAre(testing::HasSubstr("actor id '10'")));
  EXPECT_EQ(Mover().PlayerToFollow(), &BodyOf(first));

  (&first == ann ? ann : bob)->Leave();
  Run(1);
  EXPECT_EQ(Mover().PlayerToFollow(), nullptr);
}

TEST_F(Spectating, WhoHasComeAfterManyOthersCanBeFollowedToo) {
  SendToClient(battle::PlayerDataReadyEvent{{.ActorInfo = battle::PlayerInfoDataContract{}, .AuthID = 900}, 14});
  Press("left");
  // ASSERT ends the test before the next line could use a null pointer.
  ASSERT_NE(Mover().PlayerToFollow(), nullptr);
  EXPECT_EQ(Mover().PlayerToFollow()->UserID(), 900);
}
