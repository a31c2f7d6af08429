#include "game/debug/BattleConsole.h"

#include "engine/base/Log.h"
#include "engine/debug/Overlay.h"
#include "game/battle/bots/BattleAI.h"
#include "game/battle/bots/BattleManagerAI.h"
#include "game/battle/bots/brain/BattlePlayerAIController.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/battle/world/ServerNetworkSyncMonitor.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/rooms/RoomConnectorsFactory.h"
#include "game/rooms/discovery/BattleServersManager.h"
#include "game/rooms/discovery/RoomListManager.h"
#include "game/social/SquadController.h"
#include "game/startup/ConnectionManager.h"
#include "game/tutorial/battle/MainTutorialController.h"

using namespace engine;

namespace {

std::optional<GameModeType> FindMode(const std::string& name) {
  const auto mode = ParseEnum<GameModeType>(name);
  if (!mode) Log::Error("[BattleConsole] There is no mode {0}", name);
  return mode;
}

void ShowRooms() {
  std::string text = Format("{0} rooms", RoomListManager::Instance().GetTotalRoomsCount());
  for (const auto& [server, rooms] : RoomListManager::Instance().Rooms()) {
    for (const ResponseRoomPtr& room : rooms) {
      text += Format("\n{0}: {1} on {2}, {3} of {4}, {5}, server {6}", room->RoomID, room->GameMode,
                     room->MapSystemName, room->UserOnline, room->UserMax, room->RoomState, server->ID);
    }
  }
  Log::Info("[BattleConsole] {0}", text);
}

void Join(const ResponseRoom& room) {
  RoomConnectorsFactory::JoinRoom(room);
}

void Watch(const ResponseRoom& room) {
  RoomConnectorsFactory::JoinRoomAsSpectator(room.Server, room.RoomID);
}

}  // namespace

void BattleConsole::DrawBots() {
  if (!_showsBots.Get() || !BattleServerConnectionController::HasInstance()) return;
  const auto* const battle = dynamic_cast<BattleManagerAI*>(BattleServerConnectionController::Instance().Battle());
  if (!battle || !battle->AI()) return;
  Overlay::Begin({.topLeft = {0, Overlay::Height() / 3}});
  for (const auto& bot : battle->AI()->Bots()) {
    Overlay::Box(
        Format("{0}: {1}, {2}", bot->BotPlayer().UserName(), bot->ActiveBranch(), bot->BotShotController().BusyBy()));
  }
}

void BattleConsole::OnStart() {
  Overlay::OnDraw.Add(this, &BattleConsole::DrawBots);
  Console::AddAction(this, "Find a battle", [this] { FindBattle(); });
  Console::AddAction(this, "Make a room", [this] { MakeRoom(); });
  Console::AddAction(this, "Show rooms", [this] { AskForRooms(&ShowRooms); });
  Console::AddAction(this, "Join room", [this] { WithListedRoom(&Join); });
  Console::AddAction(this, "Watch room", [this] { WithListedRoom(&Watch); });
  Console::AddAction(this, "Watch user",
                     [this] { RoomConnectorsFactory::FindUsersRoomOnAnyServerAndJoinAsSpectator(_watchedUser.Get()); });
  Console::AddAction(this, "Start squad battle",
                     [] { RoomConnectorsFactory::FindSquadRoom(SquadController::Instance().CurrentSquad()); });
  Console::AddAction(this, "Start training", [] {
    if (!CustomSceneManager::IsCurrentSceneIsMenu()) return Log::Error("[BattleConsole] It starts only in the menu");
    MainTutorialController::Instance().StartTutorial(false);
  });
  Console::AddAction(this, "Toggle sync stats", [] { ServerNetworkSyncMonitor::ShowStats ^= true; });
  Console::AddAction(this, "Leave the battle",
                     [] { ConnectionManager::BattleServerConnectionController().LeaveRoomByUser(); });
}

void BattleConsole::FindBattle() const {
  if (const auto mode = FindMode(_mode.Get())) RoomConnectorsFactory::FastJoinRoom(*mode, _map.Get());
}

void BattleConsole::MakeRoom() const {
  const auto mode = FindMode(_mode.Get());
  if (!mode) return;
  const BattleAIMode bots = _hasBots.Get() ? BattleAIMode::MultiPlayerAI : BattleAIMode::None;
  RoomConnectorsFactory::MatchMakerDevCreateRoom({.GameMode = *mode,
                                                  .MaxPlayers = static_cast<int16_t>(_players.Get()),
                                                  .DBG_WorldType = static_cast<uint8_t>(bots),
                                                  .DBG_HiddenRoom = _isHidden.Get()});
}

void BattleConsole::AskForRooms(Callback<> then) {
  ConnectionManager::BattleServersManager().UpdateServerRooms(false).OnServersRefreshingStepDone.Add(
      this, [then](BaseBattleServersUpdater&, bool hasAnswer) {
        hasAnswer ? then() : Log::Error("[BattleConsole] No battle server tells its rooms");
      });
}

void BattleConsole::WithListedRoom(Callback<const ResponseRoom&> then) {
  const auto choose = [then, id = _roomID.Get()] {
    for (const auto& [server, rooms] : RoomListManager::Instance().Rooms()) {
      for (const ResponseRoomPtr& room : rooms) {
        if (id == 0 || room->RoomID == id) return then(*room);
      }
    }
    Log::Error("[BattleConsole] No such room is listed");
  };
  AskForRooms({this, choose});
}
