/*
 * Follows a tester from the lobby to a room of their own and into the room of another player, and
 * checks the sorting of the room list on its own. The first test uses the real windows: settings
 * chosen in one window have to reach the tab that creates the room, and a simulated second player
 * supplies a room to be listed and joined. The second test needs no menu and sorts rooms built by
 * hand.
 */
#include "backend/simulation/SimulatedPlayer.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/ui/menu/rooms/CreateRoomTabV2.h"
#include "game/ui/menu/rooms/RoomsTabV2.h"
#include "tests/game/ui/menu/MenuTest.h"

using namespace engine;

namespace {

using RoomsMenu = MenuTest;

// The first visible row with this text.
template <class Row>
Row& RowWith(SceneObject& list, std::string_view text) {
  for (Row* row : list.GetComponentsInChildren<Row>(false)) {
    for (Text* label : row->Owner().template GetComponentsInChildren<Text>(false)) {
      // Part of a label is enough, so "30" would also match "130". The first row in order wins.
      if (label->GetText().find(text) != std::string::npos) return *row;
    }
  }
  // Throwing ends the test with the missing text in its message, since there is no row to return a
  // reference to.
  throw std::runtime_error("No row says " + std::string(text));
}

}  // namespace

TEST_F(RoomsMenu, ATesterMakesARoomAndFindsItInTheList) {
  // Set before the start, so that the client loads the right together with the profile.
  player.rights.cm = 1;
  Start();
  Windows().ShowInstantly(WindowType::Lobby);
  Click("Lobby/Developer");
  AwaitFade();
  ASSERT_EQ(Active(), WindowType::BattleModes_DEV);

  // The settings window changes the settings of the new room.
  auto& create = *Part("Rooms").GetComponentInChildren<CreateRoomTabV2>(true);
  Click(RowWith<ChoiceView>(Part("Rooms/Modes"), "GUN_GAME").Owner());
  create.OnOpenRoomSettingsBtnClicked();
  AwaitFade();
  ASSERT_EQ(Active(), WindowType::BattleSettings_DEV);
  EXPECT_EQ(Part("RoomSettings/Minutes").GetComponentsInChildren<ChoiceView>(false).size(), 2u);
  Click(RowWith<ChoiceView>(Part("RoomSettings/Players"), "30").Owner());
  Press("escape");
  AwaitFade();
  ASSERT_EQ(Active(), WindowType::BattleModes_DEV);
  // The value was chosen in the settings window and is read from the tab that creates the room,
  // after the settings were closed.
  EXPECT_EQ(create.Settings().MaxPlayers(), 30);
  EXPECT_EQ(create.Settings().DBG_TimeLimit, 10);

  // The room of another player can be joined.
  backend::SimulatedPlayer other("http://web.inproc/", "phone");
  other.Search(GameModeType::TEAM_DEATHMATCH, 0);
  // The other player's room must exist before the list is opened and searched for it.
  ASSERT_TRUE(FrameLoop::RunUntil([&] { return other.GetState() == backend::SimulatedPlayer::State::InBattle; }, 10));
  Part<TabStripView>("Rooms/Tabs").ShowTab(1);
  ASSERT_TRUE(FrameLoop::RunUntil(
      [] { return !Part("Rooms/List").GetComponentsInChildren<RoomsTabItemV2>(false).empty(); }, 10));
  // Nothing is selected yet, so there is no room to join. Clicking the row is what enables the
  // buttons.
  EXPECT_FALSE(Part<Button>("Rooms/Join").IsInteractable());
  Click(RowWith<RoomsTabItemV2>(Part("Rooms/List"), ToText(other.Room().properties.RoomID)).Owner());
  EXPECT_TRUE(Part<Button>("Rooms/Spectate").IsInteractable());
  Click("Rooms/Join");
  ASSERT_TRUE(FrameLoop::RunUntil(
      [] { return BattleServerConnectionController::Instance().CurrentResponsedRoom() != nullptr; }, 10));
  // Compares the ids, so joining just any room is not enough.
  EXPECT_EQ(BattleServerConnectionController::Instance().CurrentResponsedRoom()->RoomID,
            other.Room().properties.RoomID);
}

TEST(RoomsTab, RoomsWithoutAServerComeFirst) {
  const auto room = [](int id, const char* host) {
    // Without a host the room gets no server at all, which the sorting has to cope with.
    const auto server = host ? std::make_shared<ServerConfig>(JSON_SrvItem{.i = id, .h = host}, "") : nullptr;
    return std::make_shared<ResponseRoom>(server, id,
                                          Array{"Harbor", int16_t(1), int16_t(9), GameModeType::BOMB, int16_t(1),
                                                int16_t(1), int16_t(1), int16_t(1), false, false, 0, RoomState::Play},
                                          0);
  };
  std::vector<ResponseRoomPtr> rooms = {room(1, "10.0.0.2"), room(2, nullptr), room(3, "10.0.0.1"), room(4, nullptr)};
  RoomsTabV2::SortRoomsList(rooms, RoomsTabV2::SortingType::Server);
  std::vector<int> ids;
  for (const auto& each : rooms) ids.push_back(each->RoomID);
  // Rooms 2 and 4 have no server and keep their order. Room 3 comes before room 1 because its host
  // sorts lower.
  EXPECT_THAT(ids, testing::ElementsAre(2, 4, 3, 1));
}
