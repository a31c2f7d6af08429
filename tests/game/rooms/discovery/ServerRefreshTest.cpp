/*
 * Checks how the client learns which battle server is fastest and which rooms the servers have.
 * BattleServersManager starts an updater, which asks the servers and reports the end of its step,
 * and also when all servers have failed. The rooms it receives go to the shared RoomListManager.
 * The fixture logs the events in order, and the tests compare the log after running frames on a
 * manual clock. Listen must be called on a new updater before frames run, or events are missed.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/Time.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/SceneObject.h"
#include "game/maps/settings/MapList.h"
#include "game/profile/user/LocalUser.h"
#include "game/records/SettingRecords.h"
#include "game/rooms/discovery/BattleServersManager.h"
#include "game/rooms/discovery/RoomListManager.h"
#include "tests/game/battle/BattleServers.h"

using namespace engine;
using testing::ElementsAre;
using Access = RoomListManager::RoomAccessibilityType;

namespace {

// By default a room that is easy to join, with 4 of 8 players and levels 1 to 99, so tests name
// only the fields that matter to them. The conversion must keep the twelve columns in wire order.
struct RoomRow {
  std::string map = "a";
  int16_t levelMin = 1, levelMax = 99;
  GameModeType mode = GameModeType::TEAM_DEATHMATCH;
  int16_t online = 4, max = 8;
  operator Value() const {
    return Array{map,    levelMin, levelMax, mode,  int16_t{5}, int16_t{0},
                 online, max,      false,    false, 0,          RoomState::WaitingPlayer};
  }
};

std::vector<int> Ids(const std::vector<ResponseRoomPtr>& rooms) {
  std::vector<int> ids;
  for (const ResponseRoomPtr& room : rooms) ids.push_back(room->RoomID);
  return ids;
}

class ServerRefresh : public testing::Test {
 protected:
  ServerRefresh() { Time::UseManualClock(); }

  void Listen(BaseBattleServersUpdater& updater) {
    updater.OnServersRefreshingStepDone.Add(&listener, [this](BaseBattleServersUpdater&, bool isDone) {
      heard.push_back(isDone ? "done" : "failed");
      if (then) then();
    });
    updater.OnAllServersFailedToRefresh.Add(&listener, [this](BaseBattleServersUpdater&) { heard.push_back("all"); });
  }

  const Object listener;
  std::vector<std::string> heard;
  std::function<void()> then;
  BattleServersManager& manager = SceneObject::Create("Servers").AddComponent<BattleServersManager>();
  RoomListManager& rooms = RoomListManager::Instance();
};

}  // namespace

TEST_F(ServerRefresh, FindsTheFastestServer) {
  const auto servers = ListBattleServers(4);
  servers[0]->Faults().delay = 0.08;
  servers[1]->Faults().delay = 0.035;
  servers[2]->isAvailable = false;
  servers[3]->isSilent = true;
  BattleServersPingUpdater& updater = manager.UpdateServersPing();
  Listen(updater);
  FrameLoop::Run(3.5f);
  EXPECT_THAT(heard, ElementsAre());  // the silent server still has time to reply
  FrameLoop::Run(1);
  EXPECT_THAT(heard, ElementsAre("done"));
  EXPECT_EQ(updater.GetBestServer()->ID, 2);
  EXPECT_GE(updater.GetBestServer()->TavroPing, 70);  // milliseconds for both ways, with a delay of 35 each
}

TEST_F(ServerRefresh, AlwaysEnds) {
  const struct {
    const char* name;
    std::function<void(TestBattleServer&)> break_;
    // How often the server is asked before the client gives up: three times if the connection
    // stands, even when the answer is a refusal, and not at all if no connection is made.
    int questions;
  } faults[] = {
      {"nobody listens", [](TestBattleServer& server) { server.Stop(); }, 0},
      {"refuses the player",
       [](TestBattleServer& server) { server.returnCode = static_cast<int16_t>(battle::ReturnCode::AuthInvalid); }, 3},
      {"is silent", [](TestBattleServer& server) { server.isSilent = true; }, 3},
      {"never tells its rooms", [](TestBattleServer& server) { server.sendsRooms = false; }, 3},
      {"is full",
       [](TestBattleServer& server) {
         server.applications["ROOMS"].onConnect = [](auto&) { return StatusCode::DisconnectByServerUserLimit; };
       },
       0},
  };
  for (const auto& fault : faults) {
    const auto servers = ListBattleServers(1);
    fault.break_(*servers[0]);
    // The fixture is the same for all faults, so entries of the previous one would spoil the
    // comparison.
    heard.clear();
    Listen(manager.UpdateServerRooms(false));
    FrameLoop::Run(14);
    EXPECT_THAT(heard, ElementsAre("failed", "all")) << fault.name;
    EXPECT_EQ(servers[0]->questions, fault.questions) << fault.name;
  }

  ListBattleServers(0);
  heard.clear();
  Listen(manager.UpdateServerRooms(false));
  FrameLoop::Run(4);
  EXPECT_THAT(heard, ElementsAre("failed", "all"));
}

TEST_F(ServerRefresh, KeepsTheRoomListCurrent) {
  const auto servers = ListBattleServers(2);
  servers[0]->Faults().delay = 0.05;
  // The row of room 3 is too short, so this room is left out without harm to the other two. These
  // are listed with the fuller one first: room 2 with 6 players, then room 1 with 2.
  servers[0]->rooms = {{Value(1), RoomRow{.online = 2}}, {Value(2), RoomRow{.online = 6}}, {Value(3), Array{"short"}}};
  servers[1]->rooms = {{Value(1), RoomRow{}}};
  int changes = 0;
  rooms.OnRoomsListChanged.Add(&listener, [&] { ++changes; });
  Listen(manager.UpdateServerRooms(true));
  FrameLoop::Run(2);
  EXPECT_THAT(heard, ElementsAre("done"));
  ASSERT_EQ(rooms.Rooms().size(), 2u);
  // Server 1 is delayed by 0.05 s and so ranks behind server 2.
  EXPECT_EQ(rooms.Rooms()[0].Server->ID, 2);
  EXPECT_THAT(Ids(rooms.Rooms()[1].Rooms), ElementsAre(2, 1));
  EXPECT_EQ(changes, 2);

  // This is room 1, held from before the update. The update must change this same object, so that
  // whoever holds it sees the new number of players.
  const ResponseRoomPtr kept = rooms.Rooms()[1].Rooms[1];

  // The client also accepts an update whose dictionary has the value type Any.
  Dictionary update(ValueType::Int32, ValueType::Any);
  // An update names only what changed: a row for a known ID replaces its data, an empty value
  // removes the room, and a new ID adds one. Server 1 keeps room 1 and gains room 7, which makes 3
  // rooms with the one of server 2.
  update.Set(1, RoomRow{.online = 8});
  update.Set(2, Value());
  update.Set(7, RoomRow{.online = 1});
  servers[0]->SendRooms(battle::EventCode::RoomListUpdate, update);
  FrameLoop::Run(0.2f);
  EXPECT_THAT(Ids(rooms.Rooms()[1].Rooms), ElementsAre(1, 7));
  EXPECT_EQ(rooms.GetTotalRoomsCount(), 3);
  EXPECT_EQ(kept->RoomID, 1);
  EXPECT_TRUE(kept->IsRoomFull());
  EXPECT_EQ(rooms.GetRoomsCountForServer(nullptr), -1);

  // A lost connection raises the event, but the rooms stay listed.
  servers[1]->Stop();
  FrameLoop::Run(0.2f);
  EXPECT_THAT(heard, ElementsAre("done", "done"));
  EXPECT_EQ(rooms.GetTotalRoomsCount(), 3);

  manager.DisposeRoomsUpdaterIfNeeded();
  FrameLoop::Run(0.2f);
  servers[0]->Service();
  EXPECT_TRUE(servers[0]->Clients("ROOMS").empty());
}

TEST_F(ServerRefresh, ARoomThatClosesRightBehindTheListIsGone) {
  const auto servers = ListBattleServers(1);
  TestBattleServer& server = *servers[0];
  server.rooms = {{Value(1), RoomRow{}}, {Value(2), RoomRow{}}};
  auto& onOperation = server.applications["ROOMS"].onOperation;
  // The capture copies the present handler before the assignment replaces it. Calling it through
  // the reference instead would make the new handler call itself without end. The removal of room
  // 1 is sent directly behind the list, so the client must not lose it or apply it first.
  onOperation = [&, list = onOperation](ServerClient& client, const OperationRequest& request) {
    list(client, request);
    server.SendRooms(battle::EventCode::RoomListUpdate, Table{{Value(1), Value()}});
  };
  manager.UpdateServerRooms(true);
  FrameLoop::Run(2);
  EXPECT_THAT(Ids(rooms.Rooms().at(0).Rooms), ElementsAre(2));
}

TEST_F(ServerRefresh, MayBeEndedOrRepeatedFromItsOwnEvents) {
  const auto servers = ListBattleServers(2);
  servers[0]->rooms = servers[1]->rooms = {{Value(1), RoomRow{}}};
  // Ends the updater from inside an event that it causes, at the first list to arrive. So no step
  // is reported, and only one of the two rooms is stored.
  rooms.OnRoomsListChanged.Add(&listener, [&] { manager.DisposeRoomsUpdaterIfNeeded(); });
  Listen(manager.UpdateServerRooms(true));
  FrameLoop::Run(2);
  EXPECT_THAT(heard, ElementsAre());
  EXPECT_EQ(rooms.GetTotalRoomsCount(), 1);

  then = [&] {
    // Starts the next ping from within the event of the last one. The log already has the new
    // entry here, so this happens after the first and second and stops at the third.
    if (heard.size() < 3) Listen(manager.UpdateServersPing());
  };
  Listen(manager.UpdateServersPing());
  FrameLoop::Run(5);
  EXPECT_THAT(heard, ElementsAre("done", "done", "done"));
}

TEST_F(ServerRefresh, TheFirstObstacleSaysWhyARoomIsClosed) {
  // One level below the 10 that deathmatch, the map high and the rooms with a levelMin of 10 ask
  // for.
  LocalUser::SetLevel(9);
  MapList::Instance().InitBaseList(
      {{{}, {{.n = "a", .m = 3, .ena = true}, {.n = "off", .m = 3}, {.n = "high", .m = 3, .ena = true, .nlvl = 10}}}});
  // Several rows break more than one rule and so fix the order of the checks. A full room on the
  // wrong map reports the map, a full room above the player's level reports that it is full, and a
  // locked mode on a missing map reports the mode.
  const struct {
    RoomRow room;
    GameModeType mode = GameModeType::NONE;
    const char* map = "";
    Access access = Access::Accessible;
  } cases[] = {
      {{}},
      {{}, GameModeType::TEAM_DEATHMATCH, "a"},
      {{.online = 8}, GameModeType::NONE, "b", Access::MapIsNotMatched},
      {{.online = 8}, GameModeType::BOMB, "Default", Access::GameModeIsNotMatched},
      {{.mode = GameModeType::DEATHMATCH_KNIVES}, GameModeType::NONE, "", Access::GameModeIsNotMatched},
      {{.mode = GameModeType::DEATHMATCH_KNIVES}, GameModeType::DEATHMATCH_KNIVES, ""},
      {{.levelMin = 10, .online = 8}, GameModeType::NONE, "", Access::RoomIsFull},
      {{.levelMin = 10}, GameModeType::NONE, "", Access::InaccessibleByRoomLevel},
      {{.map = "gone", .mode = GameModeType::DEATHMATCH}, GameModeType::NONE, "", Access::InaccessibleByGameModeLevel},
      {{.map = "gone"}, GameModeType::NONE, "", Access::MapIsNotFound},
      {{.map = "off"}, GameModeType::NONE, "", Access::MapIsDisabled},
      {{.map = "high"}, GameModeType::NONE, "", Access::InaccessibleByMapLevel},
  };
  const auto servers = ListBattleServers(1);
  const ServerConfigPtr server = ServerConfigManager::Instance().GetAllBattleServers()[0];
  Table listed;
  for (const auto& [row, mode, map, access] : cases) {
    const int id = static_cast<int>(listed.Size());
    listed.Set(Value(id), row);
    EXPECT_EQ(RoomListManager::IsRoomAccessible({server, id, Value(row).As<Array>(), 1000}, mode, map), access) << id;
  }

  rooms.Clear();
  rooms.UpdateRoomInfo(server, listed, 1000);
  server->TavroPing = 999;
  // Rooms 0 and 1 are accessible without a filter, while room 5 is so only if its mode is asked
  // for. The last argument is an exclusive limit for the ping: 999 passes, and at 1000 the whole
  // server drops out of the result.
  EXPECT_THAT(Ids(rooms.GetAvailToJoinRooms(GameModeType::NONE, "", 1000).at(0).Rooms), ElementsAre(0, 1));
  server->TavroPing = 1000;
  EXPECT_TRUE(rooms.GetAvailToJoinRooms(GameModeType::NONE, "", 1000).empty());
}
