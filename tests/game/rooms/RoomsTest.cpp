#include <gtest/gtest.h>

#include <set>

#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "engine/storage/Preferences.h"
#include "game/core/config/Configuration.h"
#include "game/profile/data/DataManager.h"
#include "game/profile/records/SettingRecords.h"
#include "game/profile/user/LocalUser.h"
#include "game/rooms/AccessLimiter.h"
#include "game/rooms/MapList.h"
#include "game/rooms/ResponseRoom.h"
#include "game/rooms/RoomSettings.h"

using namespace engine;

namespace {

JSON_MAPS Document(std::string_view maps) {
  return FromJson<JSON_MAPS>(R"({"result":true,"d":[)" + std::string(maps) + "]}");
}

battle::RoomProperties Room() {
  battle::RoomProperties room;
  room.GameMode = GameModeType::CS_BOMB;
  room.MapSystemName = "a";
  room.MaxPlayers = 8;
  room.RoomID = 5;
  return room;
}

}  // namespace

TEST(MapList, ChanceLeadsToEveryMapBeforeOneComesAgain) {
  Preferences::Open(":memory:");
  LocalUser::SetLevel(5);
  MapList::Instance().InitBaseList(Document(
      R"({"n":"a","m":10,"ena":true},{"n":"b","m":2,"ena":true,"nlvl":5},{"n":"c","m":3,"ena":true},
         {"n":"off","m":2},{"n":"high","m":2,"ena":true,"nlvl":6},{"n":"other","m":1,"ena":true})"));
  const auto pick = [] { return MapList::GetRandomAllowedMap(GameModeType::TEAM_DEATHMATCH)->SystemName; };
  Preferences::SetString("PlayedMaps", "gone;other;");
  for (int round = 0; round < 3; ++round) {
    EXPECT_EQ((std::set{pick(), pick(), pick()}), (std::set<std::string>{"a", "b", "c"}));
  }
  EXPECT_EQ(MapList::GetRandomAllowedMap(GameModeType::DEATHMATCH), nullptr);  // opens at level 10
  EXPECT_EQ(MapList::GetRandomAllowedMap(GameModeType::ZOMBIE), nullptr);

  EXPECT_THROW(MapList::Instance().InitBaseList(Document("")), std::runtime_error);
  EXPECT_EQ(MapList::Maps().size(), 6u);
  EXPECT_TRUE(MapList::GetMap("Default")->IsDefault());
  EXPECT_EQ(MapList::GetMap("nowhere"), nullptr);
}

TEST(MapList, ShipsAMapForEveryModeThatIsPlayed) {
  MapList::Instance().InitBaseList(FromJson<JSON_MAPS>(DataManager::Instance().GetData(CRCType::MAP)));
  for (const auto& entry : EnumInfoOf(GameModeType()).Entries()) {
    const auto mode = static_cast<GameModeType>(entry.value);
    if (!AccessLimiter::IsGameModeAccessible(mode, 100)) continue;
    EXPECT_TRUE(std::ranges::any_of(MapList::Maps(), [&](const MapPtr& map) { return map->HaveMode(mode); }))
        << entry.name;
  }
}

TEST(RoomSettings, ARoomsRulesBecomeTheClients) {
  battle::RoomProperties room = Room();
  Configuration::IsJumpingAllowed = true;
  RoomSettingsResponse plain(WriteRecord(room), 7, 925, false);
  EXPECT_EQ(plain.AnalyticRoomID, 30'000'000'000'000'007);
  EXPECT_EQ(RoomSettingsResponse(WriteRecord(room), 7, 922, false).AnalyticRoomID, 9'220'000'000'000'000'007);
  EXPECT_EQ(plain.GameMode, GameModeType::CS_BOMB);
  EXPECT_TRUE(Configuration::IsJumpingAllowed);

  room.GameParam = {
      .ENABLE_CROUCH = true, .RESPAWN_SHIELD = 3, .RESPAWN_SHIELD_DEATHMATCH = 9, .ENABLE_SIM_TICK = true};
  const RoomSettingsResponse full(WriteRecord(room), 7, 1, true);
  EXPECT_FALSE(Configuration::IsJumpingAllowed);
  EXPECT_TRUE(Configuration::IsCrouchingAllowed);
  EXPECT_EQ(Configuration::RespawnDelay, 3);
  EXPECT_TRUE(Configuration::ENABLE_SIM_TICK);

  Dictionary broken = WriteRecord(room);
  broken.Set(battle::ParameterKey::MaxUsers, 8);  // an int where a short travels
  EXPECT_THROW(RoomSettingsResponse(broken, 7, 1, false), WireError);
}

TEST(ResponseRoom, IsOpenForSomeTimeAfterItsStart) {
  Time::UseManualClock();
  using Row = Array;
  const auto row = [](RoomState state, int start, GameModeType mode) {
    return Row{"a",        int16_t{1}, int16_t{9}, mode,  int16_t{5}, int16_t{0},
               int16_t{7}, int16_t{8}, true,       false, start,      state};
  };
  ResponseRoom room(nullptr, 1, row(RoomState::WaitingPlayer, 0, GameModeType::DEATHMATCH), 100'000);
  EXPECT_TRUE(room.IsRoomAvailToJoinByTime());
  EXPECT_FLOAT_EQ(room.CapacityPercent(), 0.875f);

  room.UpdateRoomData(row(RoomState::Play, 90'000, GameModeType::DEATHMATCH), 100'000);
  Time::AdvanceReal(49);
  EXPECT_TRUE(room.IsRoomAvailToJoinByTime());
  Time::AdvanceReal(1.1);
  EXPECT_FALSE(room.IsRoomAvailToJoinByTime());
  room.UpdateRoomData(row(RoomState::Play, 70'000, GameModeType::BOMB), 100'000);
  EXPECT_FALSE(room.IsRoomAvailToJoinByTime());
  room.UpdateRoomData(row(RoomState::Play, 0, GameModeType::DEATHMATCH), 100'000);
  EXPECT_FALSE(room.IsRoomAvailToJoinByTime());

  EXPECT_THROW(ResponseRoom(nullptr, 1, Row{"a", int16_t{1}}, 1), WireError);
}
