/*
 * Ends the stay in a room and stores what a player needs to return to it. The LeaveRoom functions
 * choose options for the shared LeaveRoom, which reports and saves while the room still exists,
 * then cleans up, tells the server and goes back to the menu. Independently of leaving, the room's
 * server, id and deadline are written to Preferences at regular intervals, after a lost connection
 * and on quitting. TryGetLastDisconnectedRoomData reads them back. NoteInterruption blocks further
 * saving once the server has given the place away.
 */
#include "engine/base/Time.h"
#include "engine/storage/Preferences.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/battle/session/BattleManager.h"
#include "game/core/AccountKey.h"
#include "game/core/SceneNames.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/TimeUtils.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/core/services/BadWordFilter.h"
#include "game/core/utils/GameModeTypeUtils.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/platform/Analytic.h"
#include "game/profile/user/LocalUser.h"
#include "game/social/FriendsTempDateManager.h"

using namespace engine;

namespace {

// These names go through AccountKey::Of at each read, write and delete. New code must do the same,
// or it will not find the stored values.
constexpr const char* kServerID = "LastDisconnectedRoomServerID";
constexpr const char* kRoomID = "LastDisconnectedRoomID";
constexpr const char* kExpireTime = "LastDisconnectedRoomReconnectExpireTime";

// Save applies while the connection is up. With Save after a lost connection, LeaveRoom leaves the
// stored data as it is.
enum class ReconnectionData { Save, Clear };

}  // namespace

// --- Leaving

struct BattleServerConnectionController::LeaveOptions {
  BattleLeaveReasonType reason;
  // The defaults describe a plain departure, as in LeaveRoomBySearchingOrCreatingTimeout: save the
  // room, send no analytics, tell the server, close the connection and load the menu.
  ReconnectionData reconnectionData = ReconnectionData::Save;
  std::optional<int> analytic = {};  // reason code for analytics; empty: no event is sent
  bool sendsLeave = true;
  bool leadsToMenu = true;  // false: keeps the scene and the connection
};

void BattleServerConnectionController::LeaveRoom(const LeaveOptions& options) {
  LastFinishedBattleDataContainer::LastBattleLeaveReason = options.reason;
  FriendsTempDateManager::Instance().LastBattleFriendsManager.Store();
  if (options.analytic) BattleEndDataToAnalytic(*options.analytic);
  // If the connection was lost, the room has already been saved. Saving it again would restart the minute in which the
  // player may return.
  if (options.reconnectionData == ReconnectionData::Save && IsConnected()) SaveLastDisconnectedRoomData();
  if (options.reconnectionData == ReconnectionData::Clear) CleanLastDisconnectedRoomData();
  // Must follow the analytics and the saving, because both read the room or the battle that is
  // destroyed here.
  CleanBattleData();
  if (options.sendsLeave) {
    Log::Info("[BattleServerConnectionController.SendLeaveToBattleServer()]");
    // Sent before Disconnect, as the request needs the open connection.
    _battleListener.SendLeaveRoom();
  }
  if (!options.leadsToMenu) return;
  Disconnect();
  CustomSceneManager::LoadScene(SceneNames::UnloadBattle);
}

void BattleServerConnectionController::LeaveRoomByUser() {
  Log::Info("[BattleServerConnectionController.LeaveRoomByUser]");
  OnBattleLeftByUserEvent();
  // Clears the saved room, because a player who leaves on purpose should not be led back into it.
  LeaveRoom({.reason = BattleLeaveReasonType::LeaveByUser, .reconnectionData = ReconnectionData::Clear, .analytic = 2});
}

void BattleServerConnectionController::LeaveRoomByTimeout() {
  Log::Info("[BattleServerConnectionController.LeaveRoomByTimeout]");
  // Must happen before LeaveRoom, which cleans the battle up.
  if (Battle()) Battle()->KeepAsLastFinishedBattle();
  LeaveRoom({.reason = BattleLeaveReasonType::EndOfBattle, .reconnectionData = ReconnectionData::Clear, .analytic = 0});
}

void BattleServerConnectionController::LeaveRoomByError(const std::string& reason) {
  Log::Error("[BattleServerConnectionController.LeaveRoomByError] reason={0}", reason);
  // Sends no leave request and keeps the saved room, so that the way back stays open after an
  // error.
  LeaveRoom({.reason = BattleLeaveReasonType::Error, .sendsLeave = false});
}

void BattleServerConnectionController::LeaveRoomBySearchingOrCreatingTimeout() {
  Log::Error("[BattleServerConnectionController.LeaveRoomBySearchingOrCreatingTimeout]");
  LeaveRoom({.reason = BattleLeaveReasonType::RoomSearchingOrCreatingTimeout});
}

void BattleServerConnectionController::LeaveRoomFromWaitingForAnotherPlayersStucking() {
  Log::Error("[BattleServerConnectionController.LeaveRoomFromWaitingForAnotherPlayersStucking]");
  // Concerns the game-logic connection alone; the battle connection is closed by LeaveRoom.
  if (Configuration::AllowSwitchGameLogicServerOnStucking) GMNetworkManager::Instance().SwitchServer();
  LeaveRoom({.reason = BattleLeaveReasonType::WaitingForAnotherPlayersStucking, .analytic = 6});
}

void BattleServerConnectionController::LeaveRoomWithoutDisconnecting() {
  // The server still gets the leave request, but scene and connection stay, so the next room can
  // be requested over the same connection.
  LeaveRoom({.reason = BattleLeaveReasonType::LeaveRoomWithoutDisconnecting,
             .reconnectionData = ReconnectionData::Clear,
             .leadsToMenu = false});
}

void BattleServerConnectionController::CleanBattleData() {
  // Stopped first, so that a routine that is waiting does not wake up later and save a different
  // room.
  _roomSaving.Stop();
  _driver.Clean();
  BadWordFilter::ClearCache();
  // This also ends the special treatment of RoomConnectionMode::Fast: until the next squad
  // request, ProcessOperationError treats errors as fatal.
  _currentRequestedRoom.reset();
  _currentResponsedRoom.reset();
  LogLifecycle("(BattleServerConnectionController) All battle data has been cleaned!");
}

void BattleServerConnectionController::Dispose() {
  // OnQuit saves the room for the player's return, so it must run before the battle is cleaned up.
  if (FrameLoop::IsQuitting()) OnQuit();
  // Unsubscribes before disconnecting, so the end of this connection no longer reaches
  // OnDisconnected. Users of the controller hear of it through OnControllerDisposedEvent instead.
  _subscriptions.End();
  LogLifecycle("BattleServerConnectionController has been unsubscribed from BattleListener events");
  CleanBattleData();
  Disconnect();
  OnControllerDisposedEvent();
}

// --- Analytics at the end of a battle

void BattleServerConnectionController::BattleEndDataToAnalytic(int leave) const {
  // Tells how much was known about the battle. With a room, the status starts as NoBattle (100),
  // becomes NotInScore (101) if there is a score without this player, and Complete (0) if the
  // player is found. Without a room, NoRoom (103) is sent with no other battle data.
  enum Status { Complete = 0, NoBattle = 100, NotInScore = 101, NoRoom = 103 };
  const RoomSettingsResponse* room = _currentResponsedRoom.get();
  if (!room) return Analytic::BattleEnd({.status = NoRoom, .leave = leave});
  if (room->IsSpectator) {
    Log::Info("BattleEndDataToAnalytic: Disable analytic to spectator");
    return;
  }
  Analytic::Battle end{.map = room->MapSystemName,
                       .mode = EnumText(room->GameMode),
                       .analyticRoomId = room->AnalyticRoomID,
                       .status = NoBattle,
                       .leave = leave};
  if (Battle() && Battle()->GameMode().HasGameScore()) {
    const GameScore& score = Battle()->GameMode().GameScore();
    if (const ScorePlayer* player = score.GetPlayer(LocalUser::UserID())) {
      // Modes without teams have no winning team, so there `win` stays false even for the best
      // player, and the place has to tell the result. In a team mode with winner 1, a player of
      // team 1 gets true.
      end.win =
          !GameModeTypeUtils::IsAllAgainstAllMode(room->GameMode) && score.GetTeamModeWinnerTeam() == player->Team;
      end.placeInTeam = player->Position;
      end.kills = player->Kills;
      end.death = player->Deaths;
      end.status = Complete;
    } else {
      end.status = NotInScore;
    }
  }
  Analytic::BattleEnd(end);
}

// --- Reconnecting to a battle

// Detects that the computer was suspended. The client notices the lost connection only after that, when the server may
// have given the player's place away.
void BattleServerConnectionController::NoteInterruption() {
  constexpr int64_t kMaxInterruptionMSec = 75'000;  // the server keeps the place this long after the last message
  const int64_t now = Time::UtcMilliseconds();
  // Reads the old time and stores the new one in a single step. Examples: a gap of 60,000 ms
  // changes nothing, one of 120,000 ms sets the flag. The flag is not reset here, since a later
  // short gap does not bring the place back; EnterRoom clears it.
  if (now - std::exchange(_lastFrameMSec, now) > kMaxInterruptionMSec) _hasLostPlace = true;
}

void BattleServerConnectionController::SaveLastDisconnectedRoomData() {
  // After a suspension, the lost connection may be handled before the next OnFrame, so the gap is
  // measured here as well.
  NoteInterruption();
  // Older data needs no deletion: its deadline is 60 s after the last save and has passed after a
  // gap of more than 75 s.
  if (_hasLostPlace) return;
  // Spectators cannot return, nor can players of a room that has not started yet.
  if (!CurrentServerInfo || !_currentResponsedRoom || _currentResponsedRoom->IsSpectator) return;
  if (CurrentRoomState() == RoomState::WaitingPlayer) return;
  constexpr int64_t kMillisecondsToReturn = 60'000;
  const int server = CurrentServerInfo->ID, room = _currentResponsedRoom->RoomID;
  Log::Info("[BattleServerConnectionController.SaveLastDisconnectedRoomData] BattleServerID={0}, RoomID={1}", server,
            room);
  Preferences::SetInt(AccountKey::Of(kServerID), server);
  Preferences::SetInt(AccountKey::Of(kRoomID), room);
  // The deadline is stored as UTC text in the format of TimeUtils, which
  // TryGetLastDisconnectedRoomData must be able to parse. Each save moves it to a minute from now.
  Preferences::SetString(AccountKey::Of(kExpireTime), TimeUtils::CustomDateTimeToString(DateTime::FromUnixMilliseconds(
                                                          Time::UtcMilliseconds() + kMillisecondsToReturn)));
}

// Saves the room regularly, so that the player can also return after a crash.
Routine BattleServerConnectionController::SaveRoomRegularly() {
  // Must stay well below the 60 s in which the player may return. With 20 s, about 40 to 60 s are
  // left after a crash.
  constexpr float kSaveIntervalSec = 20;
  while (CurrentRoomState() == RoomState::WaitingPlayer) co_await WaitSeconds{1};
  // Ends when the room is gone or the connection is lost, so that the deadline no longer moves.
  // After a reconnection, EnterRoom starts a new routine.
  while (_currentResponsedRoom && IsConnected()) {
    SaveLastDisconnectedRoomData();
    co_await WaitSeconds{kSaveIntervalSec};
  }
}

std::optional<BattleServerConnectionController::LastDisconnectedRoom>
BattleServerConnectionController::TryGetLastDisconnectedRoomData() {
  // Without a deadline the other two values are useless, so remove them. This is the normal case
  // of nothing to return to and is not logged as an error.
  if (!Preferences::Has(AccountKey::Of(kExpireTime))) {
    CleanLastDisconnectedRoomData();
    return std::nullopt;
  }
  // Logs the reason and gives the empty result, so that each check below is one statement. The
  // stored data stays.
  const auto refuse = [](std::string_view why, const auto&... details) {
    Log::Error("[BattleServerConnectionController.TryGetLastDisconnectedRoomData] {0}", Format(why, details...));
    return std::nullopt;
  };
  const std::string text = Preferences::GetString(AccountKey::Of(kExpireTime));
  DateTime expireTime;
  if (text.empty()) return refuse("LastDisconnectedRoomReconnectExpireTime has returned empty string!");
  if (!TimeUtils::CustomTryParseDateTime(text, expireTime)) {
    return refuse("Can't parse LastDisconnectedRoomReconnectExpireTime string! expireTimeStr={0}", text);
  }
  // The deadline itself is already too late.
  if (Time::UtcMilliseconds() >= expireTime.ToUnixMilliseconds()) {
    return refuse("Reconnection has expired! Now={0}, expireTime={1}",
                  TimeUtils::CustomDateTimeToString(Time::UtcNow()), text);
  }
  for (const char* key : {kServerID, kRoomID}) {
    if (!Preferences::Has(AccountKey::Of(key))) return refuse("Can't get {0}. Has no key in prefs!", key);
  }
  // Converted to float before the division, so fractions survive: 45,500 ms become 45.5 s.
  const auto secondsLeft = static_cast<float>(expireTime.ToUnixMilliseconds() - Time::UtcMilliseconds()) / 1000;
  return LastDisconnectedRoom{Preferences::GetInt(AccountKey::Of(kServerID)),
                              Preferences::GetInt(AccountKey::Of(kRoomID)), secondsLeft};
}

void BattleServerConnectionController::CleanLastDisconnectedRoomData() {
  // Removes all three together, so that no deadline remains that belongs to a missing room.
  for (const char* key : {kServerID, kRoomID, kExpireTime}) Preferences::Delete(AccountKey::Of(key));
}

// Leaves data for a return only if the battle is being played. A room that still waits for
// players, or a battle in another state than Play, has its data deleted. Without a battle the
// stored data is not touched.
void BattleServerConnectionController::OnQuit() {
  SceneSingleton::OnQuit();
  if (CurrentRoomState() == RoomState::WaitingPlayer) return CleanLastDisconnectedRoomData();
  if (!Battle()) return;
  if (Battle()->WorldState() != WorldStateType::Play) return CleanLastDisconnectedRoomData();
  // After a lost connection the room has been saved already, and saving it again would extend the
  // deadline.
  if (IsConnected()) SaveLastDisconnectedRoomData();
}
