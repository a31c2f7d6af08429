/*
 * Makes a client process obey text lines from standard input and answer with report lines. Each
 * frame runs the waiting orders first, then reports the place if it has changed, then lets the
 * automatic player act. Scores and logged errors do not wait for this: handlers registered in the
 * constructor send them as they occur.
 */
#include "tools/soak/MeetingPlayer.h"

#include <sys/socket.h>
#include <unistd.h>

#include "engine/base/Parse.h"
#include "engine/json/Json.h"
#include "engine/scene/FrameLoop.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/battle/session/BattleManager.h"
#include "game/battle/session/LastFinishedBattleDataContainer.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/maps/settings/RoomSettings.h"
#include "game/profile/user/LocalUser.h"
#include "game/rooms/RoomConnectorsFactory.h"
#include "game/startup/ConnectionManager.h"
#include "tools/soak/AccountDiff.h"
#include "tools/soak/Client.h"

using namespace engine;

namespace soak {

namespace {

// Replaces the UDP sockets, as if a router had forgotten the connection: the server receives messages from an unknown
// port, and the client receives none.
void CutConnection() {
  constexpr int kMaxFiles = 256;
  for (int file = 0; file < kMaxFiles; ++file) {
    int type = 0;
    socklen_t size = sizeof type;
    // The call fails for unused numbers and for files that are not sockets, and the type check
    // spares TCP, so only datagram sockets are replaced.
    if (getsockopt(file, SOL_SOCKET, SO_TYPE, &type, &size) != 0 || type != SOCK_DGRAM) continue;
    // Non-blocking, because the old number takes over this socket's flags; with a blocking one, a
    // read could halt the client when nothing arrives.
    const int stranger = socket(AF_INET, SOCK_DGRAM | SOCK_NONBLOCK, 0);
    // Closes the old socket and puts the new one under the same number, so code that holds the
    // number keeps using it.
    dup2(stranger, file);
    close(stranger);
  }
}

std::string CurrentPlace() {
  if (IsInLobby() && ConnectionManager::IsOnline()) return Format("lobby {0}", LocalUser::UserID());
  const BattleManager* const battle = ReadyBattle();
  if (!battle || !battle->IsPlayed()) return IsInLobby() ? "connecting" : Place();
  return Format("room {0} {1}", battle->RoomSettings().RoomID, static_cast<int>(battle->LocalPlayer()->ActorID()));
}

// "USER:KILLS/DEATHS/POINTS" for each player, in the same order on all clients.
std::string TextOf(const GameScore& score) {
  std::vector<std::string> lines;
  for (const ScoreTeam& team : score.Teams()) {
    if (score.Teams().size() > 1) lines.push_back(Format("{0}:{1}", team.Team, team.Point));
    for (const auto& player : team.Players()) {
      lines.push_back(Format("{0}:{1}/{2}/{3}", player->UserID, player->Kills, player->Deaths, player->Points));
    }
  }
  // Sorts by text, not by rank or number, so that the order of teams and players in memory does
  // not matter; "9:1/0/5" comes before "12:3/1/40".
  std::ranges::sort(lines, std::greater());
  std::string text;
  for (const std::string& line : lines) text += line + " ";
  return text;
}

}  // namespace

int MeetingPlayer::Run(std::vector<std::string> arguments) {
  std::optional<MeetingPlayer> player;
  return RunClient(std::move(arguments), [&](const ClientOptions&) { player.emplace(); });
}

MeetingPlayer::MeetingPlayer() : _orders(STDIN_FILENO) {
  FrameLoop::OnInput.Add(this, &MeetingPlayer::OnFrame);
  Log::OnLine.Add(this, [](const LogLine& line) {
    if (line.level == LogLevel::Error) Say("error", line.text);
    if (line.level == LogLevel::Exception) Say("threw", line.text);
  });
  using Last = LastFinishedBattleDataContainer;
  Last::OnShowResults.Add(this, [] { Say("scores", TextOf(Last::GameMode->GameScore())); });
}

void MeetingPlayer::OnFrame() {
  while (const auto order = _orders.Read(0)) ExecuteOrder(*order);
  if (std::string place = CurrentPlace(); place != _lastPlace) Say("at", _lastPlace = std::move(place));
  _autoPlayer.OnFrame();
}

void MeetingPlayer::ExecuteOrder(const std::string& order) {
  // Without a space, find returns npos and adding 1 wraps to 0, so `rest` is the whole order;
  // "watch 12" gives "12".
  const std::string rest = order.substr(order.find(' ') + 1);
  if (order.starts_with("search ")) RoomConnectorsFactory::FastJoinRoom(ParseEnum<GameModeType>(rest).value());
  if (order.starts_with("watch ")) RoomConnectorsFactory::FindUsersRoomOnAnyServerAndJoinAsSpectator(std::stoi(rest));
  if (order == "cut") CutConnection();
  if (order == "quit") {
    Say("account", ToJson(AccountOfLocalUser()));
    CustomSceneManager::CloseTheGame("The player goes home");
  }
}

}  // namespace soak
