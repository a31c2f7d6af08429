/*
 * Carries room settings to and from the battle server. For sending, Of copies the player's choices
 * into a request and Serialize turns that into a keyed dictionary. A response built from the
 * server's room properties resolves its map and writes the server's parameters into the global
 * NetworkDev and Configuration settings, while the tutorial's factory writes its own values there.
 * Creating a response therefore affects the whole game, and where two of them set the same value,
 * the later one wins.
 */
#include "game/maps/settings/RoomSettings.h"

#include "engine/base/Log.h"
#include "game/core/SceneNames.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/NetworkDev.h"
#include "game/core/utils/GameModeTypeUtils.h"
#include "game/maps/settings/MapList.h"
#include "game/maps/settings/MyRoomSettings.h"
#include "game/profile/user/LocalUser.h"

using namespace engine;
using Key = battle::ParameterKey;

// Takes a snapshot: the size and the frag limit are resolved to plain values here, so later
// changes to `data` do not reach the request.
RoomSettingsRequest RoomSettingsRequest::Of(const MyRoomSettings& data) {
  return {.RoomConnectionMode = data.RoomConnectionMode,
          .Map = data.Map(),
          .GameMode = data.GameMode(),
          .MaxPlayers = data.MaxPlayers(),
          .FragLimit = data.FragLimit(),
          .FriendlyFire = data.FriendlyFire,
          .AIMode = data.AIMode,
          .DBG_WorldType = data.DBG_WorldType,
          .DBG_HiddenRoom = data.DBG_HiddenRoom,
          .DBG_TimeLimit = data.DBG_TimeLimit};
}

std::string RoomSettingsRequest::ToString() const {
  return Format(
      "[RoomSettingsRequest]\nAIMode={0}\nGameMode={1}\nFragLimit={2}\nFriendlyFire={3}\nRoomConnectionMode={4}\n"
      "MaxPlayers={5}\nMap={6}\nDBG_WorldType={7}\nDBG_HiddenRoom={8}\nDBG_TimeLimit={9}",
      AIMode, GameMode, FragLimit, FriendlyFire, RoomConnectionMode, MaxPlayers, Map.get(), DBG_WorldType.value_or(0),
      DBG_HiddenRoom.value_or(false), DBG_TimeLimit.value_or(0));
}

Dictionary RoomSettingsRequest::Serialize() const {
  Log::Info("Room sent\n{0}", *this);
  // The first eight modes are sent as a byte, as older servers expect.
  const int mode = static_cast<int>(GameMode);
  // An unset limit compares as less than 1, so it goes out as nullopt, just like 0 or a negative
  // one. Further down, mode 128 still fits into a byte, whereas 256 is sent as an int.
  return {{Key::DBG_TimeLimit, DBG_TimeLimit >= 1 ? DBG_TimeLimit : std::nullopt},
          {Key::DBG_HiddenRoom, DBG_HiddenRoom},
          {Key::DBG_WorldType, DBG_WorldType},
          {Key::FragLimit, FragLimit},
          {Key::FriendlyFire, FriendlyFire},
          {Key::UserLevel, LocalUser::Level()},
          {Key::GameMode, mode < 256 ? Value(static_cast<uint8_t>(mode)) : Value(mode)},
          {Key::Map, Map->SystemName},
          {Key::MaxUsers, MaxPlayers},
          {Key::AIMode, static_cast<uint8_t>(AIMode)},
          {Key::GameId, 0}};
}

// The base is initialised before the members, so MapSystemName already holds the server's value
// when the map is looked up. Map is null if the catalogue lacks it.
RoomSettingsResponse::RoomSettingsResponse(const battle::RoomProperties& room, int64_t analyticRoomId, int serverId,
                                           bool isSpectator)
    : RoomProperties(room), IsSpectator(isSpectator), Map(MapList::GetMap(MapSystemName)) {
  // A 64-bit id has room for 922 servers; higher server ids start again from 1.
  constexpr uint64_t kIdsPerServer = 10'000'000'000'000'000;
  constexpr int kMaxServers = 922;
  // Puts the server's number in front of sixteen decimal digits for the room: server 1 and room 42
  // give 10000000000000042. Server 923 yields (922 % 922) + 1 = 1 and so shares the range of
  // server 1.
  AnalyticRoomID = static_cast<int64_t>(analyticRoomId + ((serverId - 1) % kMaxServers + 1) * kIdsPerServer);
  // Reads GameParam and GameMode of this object, so it has to run after the properties are copied.
  ApplyGameParameters();
  Log::Info("Room received{0}", *this);
}

RoomSettingsResponse RoomSettingsResponse::CreateRoomSettingsForTutorial() {
  RoomSettingsResponse room;
  room.GameMode = GameModeType::TUTORIAL;
  room.TimeLimit = room.FragLimit = std::numeric_limits<int16_t>::max();
  // The catalogue lacks the training map if no mode uses it, so set the name separately.
  room.MapSystemName = SceneNames::Training;
  room.Map = MapList::GetMap(SceneNames::Training);
  // Unlike a response from the server, the tutorial's room always has a map object. It may be the
  // placeholder, so its name can differ from MapSystemName.
  if (!room.Map) room.Map = ::Map::GetDefaultMap();
  // No server parameters are applied for the tutorial, so the settings are written directly. They
  // are global and stay in force after the tutorial until something else sets them.
  NetworkDev::TPS = 50;
  NetworkDev::InterpolationMode = NetworkInterpolationMode::SMOOTH_LINEAR_IN_EX;
  Configuration::MotorPrediction = -100;  // as in battles: the player moves without delay when he presses a key
  Configuration::MotorPredictionSmooth = 1;
  Configuration::RunOnDelay = 0;
  Configuration::CameraWalkShake = 0.5f;
  Configuration::IsJumpingAllowed = Configuration::IsCrouchingAllowed = false;
  Configuration::CanUserChangeAutoShot = true;
  Log::Info("Room created for tutorial\n{0}", room);
  return room;
}

// Const because it changes only global settings, not the response.
void RoomSettingsResponse::ApplyGameParameters() const {
  // Without parameters from the server only the rate and the interpolation are set; everything in
  // Configuration keeps its present value.
  if (!GameParam) {
    NetworkDev::TPS = 100;
    NetworkDev::InterpolationMode = NetworkInterpolationMode::SMOOTH_LINEAR_IN_EX;
    return;
  }
  const battle::GameParameterDataContract& room = *GameParam;
  NetworkDev::TPS = room.TRANSFORM_PER_SECOND;
  if (room.INTERPOLATION_MODE) NetworkDev::InterpolationMode = NetworkInterpolationMode{*room.INTERPOLATION_MODE};
  // A parameter the server leaves out keeps the setting's present value, which may come from an
  // earlier room or the tutorial. For example, a CameraWalkShake of 0.5 from the tutorial remains
  // if the room sends none.
  const auto apply = [](const auto& given, auto& setting) {
    if (given) setting = *given;
  };
  // This setting and the next three fall back to fixed values when absent, so nothing carries over
  // from an earlier room.
  Configuration::IsJumpingAllowed = room.ENABLE_JUMP.value_or(false);
  Configuration::IsCrouchingAllowed = room.ENABLE_CROUCH.value_or(false);
  Configuration::CanUserChangeWeaponAutoSwitch = room.ENABLE_WEAPON_AUTO_SWITCH.value_or(false);
  Configuration::MoveRotationDataSendKoef = room.MOVE_ROTATION_DATA_SEND_KOEF.value_or(10);
  apply(room.MOTOR_PREDICTION, Configuration::MotorPrediction);
  apply(room.MOTOR_PREDICTION_SMOOTH, Configuration::MotorPredictionSmooth);
  apply(room.ENABLE_AUTOSHOT, Configuration::CanUserChangeAutoShot);
  apply(room.Zoom_Sniper, Configuration::ZoomSniper);
  apply(room.Run_Delay, Configuration::RunOnDelay);
  apply(room.Camera_Walk_Shake, Configuration::CameraWalkShake);
  apply(room.DroppedWeaponPickRadiusInUnits, Configuration::DroppedWeaponPickRadiusInUnits);
  apply(room.ENABLE_SIM_TICK, Configuration::ENABLE_SIM_TICK);
  // Collisions are changed through functions rather than variables, so `apply` cannot be used for
  // them.
  if (room.ENABLE_TEAMMATE_COLLISION) Configuration::SetEnableTeammateCollision(*room.ENABLE_TEAMMATE_COLLISION);
  if (room.ENABLE_ENEMY_COLLISION) Configuration::SetEnableEnemyCollision(*room.ENABLE_ENEMY_COLLISION);
  // Both values must be present although only one is used, depending on whether everyone fights
  // everyone in this mode. If either is missing, RespawnDelay keeps the value it already has, and
  // that value is logged as an error.
  if (room.RESPAWN_SHIELD && room.RESPAWN_SHIELD_DEATHMATCH) {
    Configuration::RespawnDelay =
        GameModeTypeUtils::IsAllAgainstAllMode(GameMode) ? *room.RESPAWN_SHIELD_DEATHMATCH : *room.RESPAWN_SHIELD;
  } else {
    Log::Error("Configuration Respawn Delay DEFAULT: {0}", Configuration::RespawnDelay);
  }
  Log::Info("ENABLE_SIM_TICK={0}", Configuration::ENABLE_SIM_TICK);
}

std::string RoomSettingsResponse::ToString() const {
  // A missing rating prints as empty text, which tells it apart from a rating of 0.
  const auto rating = [](std::optional<float> mmr) { return mmr ? Format("{0}", *mmr) : ""; };
  return Format(
      "[RoomSettingsResponse] RoomID={0} AIMode={1} GameMode={2} TimeLimit={3} FragLimit={4} RoomState={5} "
      "MaxPlayers={6} MmrMin={7} MmrMax={8} Map={9}",
      RoomID, AIMode, GameMode, TimeLimit, FragLimit, RoomState, MaxPlayers, rating(MmrMin), rating(MmrMax), Map.get());
}
