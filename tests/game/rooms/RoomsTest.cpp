/*
 * Checks which maps and modes a player's level opens, and how room settings travel between client
 * and server. Map tests load a few JSON entries into the one MapList and query it at a level set
 * in LocalUser. Room tests turn settings into wire dictionaries, and room properties or rows back
 * into client objects. MapList, LocalUser, AccessLimiter and Configuration are global and keep
 * their values, so a test has to set what it relies on.
 */
#include <gtest/gtest.h>

#include <set>

#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "engine/render/LineRenderer.h"
#include "engine/scene/Template.h"
#include "engine/storage/Preferences.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/NetworkDev.h"
#include "game/maps/settings/AccessLimiter.h"
#include "game/maps/settings/ControlPoint.h"
#include "game/maps/settings/MapList.h"
#include "game/maps/settings/MyRoomSettings.h"
#include "game/maps/settings/ResponseRoom.h"
#include "game/maps/settings/RoomSettings.h"
#include "game/profile/data/DataManager.h"
#include "game/profile/user/LocalUser.h"
#include "game/records/SettingRecords.h"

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
  // The field m is a bit mask of modes, and team deathmatch is 2: 10 is 8 + 2 and 3 is 2 + 1, so
  // a, b and c qualify. Level 5 is just enough for b. The others fail for one reason each: off is
  // not enabled, high needs level 6, and other has only the bit 1.
  MapList::Instance().InitBaseList(Document(
      R"({"n":"a","m":10,"ena":true},{"n":"b","m":2,"ena":true,"nlvl":5},{"n":"c","m":3,"ena":true},
         {"n":"off","m":2},{"n":"high","m":2,"ena":true,"nlvl":6},{"n":"other","m":1,"ena":true})"));
  const auto pick = [] { return MapList::GetRandomAllowedMap(GameModeType::TEAM_DEATHMATCH)->SystemName; };
  // Neither name is one of the three candidates. A stored history with a vanished map or one of
  // another mode must not use up a turn.
  Preferences::SetString("PlayedMaps", "gone;other;");
  for (int round = 0; round < 3; ++round) {
    // Three picks fill a set of three only if none repeats. The later rounds show that the history
    // starts again once the candidates are used up.
    EXPECT_EQ((std::set{pick(), pick(), pick()}), (std::set<std::string>{"a", "b", "c"}));
  }
  EXPECT_EQ(MapList::GetRandomAllowedMap(GameModeType::DEATHMATCH), nullptr);  // this mode is locked below level 10
  EXPECT_EQ(MapList::GetRandomAllowedMap(GameModeType::ZOMBIE), nullptr);

  EXPECT_THROW(MapList::Instance().InitBaseList(Document("")), std::runtime_error);
  // The refused list leaves the former one in place. Disabled and locked maps count here, because
  // they are filtered at the pick and not at loading.
  EXPECT_EQ(MapList::Maps().size(), 6u);
  EXPECT_TRUE(MapList::GetMap("Default")->IsDefault());
  EXPECT_EQ(MapList::GetMap("nowhere"), nullptr);
}

TEST(MapList, ShipsAMapForEveryModeThatIsPlayed) {
  MapList::Instance().InitBaseList(FromJson<JSON_MAPS>(DataManager::Instance().GetData(CRCType::MAP)));
  for (const auto& entry : EnumInfoOf(GameModeType()).Entries()) {
    const auto mode = static_cast<GameModeType>(entry.value);
    // Modes that are closed even at level 100 need no map. The loop takes its modes from the enum,
    // so opening one without shipping a map for it fails here.
    if (!AccessLimiter::IsGameModeAccessible(mode, 100)) continue;
    EXPECT_TRUE(std::ranges::any_of(MapList::Maps(), [&](const MapPtr& map) { return map->HaveMode(mode); }))
        << entry.name;
  }
}

TEST(Map, ListsShowThePlaceholderAndThenWhatIsOpen) {
  LocalUser::SetLevel(5);
  // With the placeholder appended, the maps stand in exactly the reverse of the expected order, so
  // a comparison that changes nothing cannot pass. At level 5, early and late are open, and locked
  // goes last.
  MapList::Instance().InitBaseList(Document(R"({"n":"locked","nlvl":6},{"n":"late","nlvl":5},{"n":"early","nlvl":1})"));
  std::vector<MapPtr> maps = MapList::Maps();
  maps.push_back(Map::GetDefaultMap());
  std::ranges::sort(maps, [](const MapPtr& a, const MapPtr& b) { return *a < *b; });
  std::string names;
  for (const MapPtr& map : maps) names += map->SystemName + " ";
  EXPECT_EQ(names, "Default early late locked ");
  EXPECT_EQ(MapList::GetMapName("late"), "Maps/map_late_name");
  EXPECT_EQ(MapList::GetMapName("nowhere"), "");
}

TEST(AccessLimiter, OpensModesAndWindowsByLevel) {
  using enum GameModeType;
  const struct {
    GameModeType mode;
    int level;
    bool isAccessible;
    // The two numbers differ for modes without a limit: at level 0, the access query reports the
    // player's own 0, while GetGameModeNeededLvl says 1.
    int reported, needed;
    bool isUnderDevelopment;
  } cases[] = {{DEATHMATCH, 9, false, 10, 10, false},
               {DEATHMATCH, 10, true, 10, 10, false},
               {CONTROL_POINTS, 2, false, 3, 3, false},
               {BOMB, 11, false, 12, 12, false},
               {SHORT_TEAM_DEATHMATCH, 0, true, 0, 1, false},
               {NONE, 0, true, 0, 1, false},
               {MONEY_BAG, 1, true, 1, 1, true},
               {ZOMBIE, 99, false, 0, 0, true},
               {TUTORIAL, 99, false, 0, 0, false},
               {GameModeType{3}, 99, false, 0, 0, true}};
  for (const auto& is : cases) {
    SCOPED_TRACE(EnumText(is.mode));
    int reported = -1;
    EXPECT_EQ(AccessLimiter::IsGameModeAccessible(is.mode, is.level, reported), is.isAccessible);
    EXPECT_EQ(reported, is.reported);
    EXPECT_EQ(AccessLimiter::GetGameModeNeededLvl(is.mode), is.needed);
    EXPECT_EQ(AccessLimiter::IsGameModeUnderDevelopment(is.mode), is.isUnderDevelopment);
  }

  // If all modes are open, no level is needed.
  AccessLimiter::areAllModesOpen = true;
  EXPECT_NE(AccessLimiter::GetGameModeNeededLvl(DEATHMATCH), 10);
  // The flag is static and would otherwise stay set for the tests that follow.
  AccessLimiter::areAllModesOpen = false;

  int needed = -1;
  EXPECT_TRUE(AccessLimiter::IsWindowAccessible(WindowType::Lobby, 0, needed));
  EXPECT_EQ(needed, -1);
  Configuration::MinLevelToEnterClan = 8;
  EXPECT_FALSE(AccessLimiter::IsWindowAccessible(WindowType::ClanMenu, 7, needed));
  EXPECT_EQ(needed, 8);
}

TEST(RoomSettings, ThePlayersChoicesFitEachOtherAndTravel) {
  using Key = battle::ParameterKey;
  LocalUser::SetLevel(12);
  // 1026 is 1024 + 2, which allows CS_BOMB and TEAM_DEATHMATCH but not DEATHMATCH_KNIVES. Choosing
  // that mode at the end therefore replaces the map with the placeholder.
  MapList::Instance().InitBaseList(Document(R"({"n":"a","m":1026,"ena":true})"));
  MyRoomSettings mine(RoomConnectionMode::Create);
  mine.SetMap(MapList::GetMap("a"));
  mine.SetGameMode(GameModeType::TEAM_DEATHMATCH);
  mine.SetSelectPlayerIndex(4);
  mine.SetSelectPlayerIndex(6);
  mine.SetTimeLimitIndex(1);
  EXPECT_EQ(RoomSettingsRequest::Of(mine).Serialize(), (Dictionary{{14, int16_t{5}},
                                                                   {4, int16_t{2000}},
                                                                   {5, false},
                                                                   {13, int16_t{12}},
                                                                   {8, uint8_t{2}},
                                                                   {9, "a"},
                                                                   {10, int16_t{10}},
                                                                   {2, uint8_t{0}},
                                                                   {230, 0}}));
  mine.SetGameMode(GameModeType::CS_BOMB);
  mine.DBG_TimeLimit = 0;
  const Dictionary bomb = RoomSettingsRequest::Of(mine).Serialize();
  // Mode 2 fits the byte used above, but 1024 does not, so the number must travel in a wider type.
  EXPECT_EQ(bomb.Get<int>(Key::GameMode), 1024);
  EXPECT_FALSE(bomb.Has(Key::DBG_TimeLimit));

  mine.SetGameMode(GameModeType::DEATHMATCH_KNIVES);
  EXPECT_TRUE(mine.Map()->IsDefault());
  EXPECT_EQ(mine.MaxPlayers(), 8);
  EXPECT_EQ(mine.FragLimit(), 15);
}

TEST(ControlPoint, ShowsItsLetterAndWhoseItIs) {
  SceneObject& object = *Templates::Instantiate("MapItems/ControlPoint");
  ControlPoint& point = *object.GetComponent<ControlPoint>();
  const TrailRenderer& trail = *object.GetComponentInChildren<TrailRenderer>();
  point.SetRadius(3);
  point.SetPosition(&SceneObject::Create("Mode"), {1, 2, 3});
  EXPECT_NEAR(Distance(trail.Owner().Position(), {1, 2, 3}), 3, 1e-4f);
  // The colour index is not the team number: with 1 as the second argument, team 1 gets colour 2
  // and team 2 gets colour 1.
  for (const auto& [team, color] : {std::pair{0, 0}, {1, 2}, {2, 1}}) {
    point.SetTeam(team, 1);
    EXPECT_EQ(trail.endColor, point.teamColors[color]) << team;
  }

  const ControlPointPill& pill = *object.GetComponentInChildren<ControlPointPill>();
  // Index 2 is the letter B. Index 4 has no letter: the text becomes UNKNOWN, but the material and
  // the visible part stay those of B.
  point.SetLeterOnPill(2);
  point.SetLeterOnPill(4);
  EXPECT_EQ(pill.letter, "UNKNOWN");
  ASSERT_TRUE(pill.Bletter);
  EXPECT_EQ(pill.GetComponent<Visual>()->SharedMaterial(), pill.Bletter.Get());
  EXPECT_TRUE(Templates::FindPart(object, "Pill/B")->IsActive());
  EXPECT_FALSE(Templates::FindPart(object, "Pill/A")->IsActive());
}

TEST(RoomSettings, ARoomsRulesBecomeTheClients) {
  battle::RoomProperties room = Room();
  Configuration::IsJumpingAllowed = true;
  RoomSettingsResponse plain(room, 7, 925, false);
  // The ID is the third argument times 10^16 plus the second. 922 is the largest factor whose
  // product fits a signed 64-bit number, so higher ones start again at 1: 925 - 922 = 3, and 1845
  // - 2 * 922 = 1.
  EXPECT_EQ(plain.AnalyticRoomID, 30'000'000'000'000'007);
  EXPECT_EQ(RoomSettingsResponse(room, 7, 922, false).AnalyticRoomID, 9'220'000'000'000'000'007);
  EXPECT_EQ(RoomSettingsResponse(room, 7, 1845, false).AnalyticRoomID, 10'000'000'000'000'007);
  EXPECT_EQ(plain.GameMode, GameModeType::CS_BOMB);
  EXPECT_TRUE(Configuration::IsJumpingAllowed);

  room.GameParam = {.TRANSFORM_PER_SECOND = 40,
                    .ENABLE_CROUCH = true,
                    .RESPAWN_SHIELD = 3,
                    .RESPAWN_SHIELD_DEATHMATCH = 9,
                    .ENABLE_SIM_TICK = true};
  // Constructing the response is what writes the room's rules to the global Configuration and
  // NetworkDev. The plain room above had no GameParam and left jumping on.
  const RoomSettingsResponse full(room, 7, 1, true);
  EXPECT_FALSE(Configuration::IsJumpingAllowed);
  EXPECT_TRUE(Configuration::IsCrouchingAllowed);
  EXPECT_EQ(Configuration::RespawnDelay, 3);
  EXPECT_EQ(NetworkDev::TPS, 40);
  EXPECT_TRUE(Configuration::ENABLE_SIM_TICK);

  Dictionary broken = WriteRecord(room);
  broken.Set(battle::ParameterKey::MaxUsers, 8);  // the value must be a short, not an int
  EXPECT_THROW(ReadRecord<battle::RoomProperties>(broken), WireError);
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

  // The last argument is the server's time in milliseconds. The battle began 10 s before it, so
  // the checks fall at 10 + 49 = 59 s, still open, and at 60.1 s, closed.
  room.UpdateRoomData(row(RoomState::Play, 90'000, GameModeType::DEATHMATCH), 100'000);
  Time::AdvanceReal(49);
  EXPECT_TRUE(room.IsRoomAvailToJoinByTime());
  Time::AdvanceReal(1.1);
  EXPECT_FALSE(room.IsRoomAvailToJoinByTime());
  // A BOMB room is already closed 30 s after its start, when a deathmatch would still be open.
  room.UpdateRoomData(row(RoomState::Play, 70'000, GameModeType::BOMB), 100'000);
  EXPECT_FALSE(room.IsRoomAvailToJoinByTime());
  room.UpdateRoomData(row(RoomState::Play, 0, GameModeType::DEATHMATCH), 100'000);
  EXPECT_FALSE(room.IsRoomAvailToJoinByTime());

  EXPECT_THROW(ResponseRoom(nullptr, 1, Row{"a", int16_t{1}}, 1), WireError);
}
