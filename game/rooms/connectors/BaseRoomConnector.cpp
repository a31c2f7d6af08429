/*
 * Moves one attempt forward as a chain of callbacks, since each step waits for a scene, a timer or
 * the server. The loaded scene starts a routine that looks for the window and calls Search. Once a
 * subclass passes a server to ConnectToServer, the events of the shared connection controller lead
 * through the server's configuration to SendRequest, and from the join reply to FollowRoom and
 * ProcessRoomState. Cancelling the search, errors and foreign scene changes end in Dispose, which
 * does its work once per connector.
 */
#include "game/rooms/connectors/BaseRoomConnector.h"

#include "engine/base/Time.h"
#include "engine/text/Localisation.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/core/SceneNames.h"
#include "game/core/config/Configuration.h"
#include "game/core/diagnostics/GameError.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/core/utils/GameModeTypeUtils.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/servers/ServerConfigManager.h"
#include "game/profile/kits/UserKit.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/LocalUser.h"
#include "game/rooms/discovery/BattleServersManager.h"
#include "game/rooms/loading/LoadingBattleWindowV2.h"

using namespace engine;
using battle::ReturnCode;

namespace {

void LoadMenu() {
  CustomSceneManager::LoadScene(SceneNames::Menu);
}

}  // namespace

BaseRoomConnector::BaseRoomConnector(const char* name) : _name(name) {
  CustomSceneManager::OnSceneChange.Add(this, &BaseRoomConnector::OnSceneChange);
}

BattleServerConnectionController& BaseRoomConnector::Controller() {
  return BattleServerConnectionController::Instance();
}

bool BaseRoomConnector::CheckEquippedWeapons() {
  if (!Configuration::CheckEquippedWeaponsAndWearsOnStartBattle) return true;
  const UserKitsController& kits = LocalUser::KitsCtrl();
  // Kits are numbered from 1, and the first one that is not empty decides. For example, if kit 1
  // is empty and kit 2 has no main weapon, the popup names slot 2 and kit 3 is not looked at. If
  // all kits are empty, or the loop meets a number without a kit, the result is true.
  for (int slot = 1; slot <= kits.KitsCount(); ++slot) {
    const UserKit* kit = kits[slot];
    if (!kit) break;
    if (kit->IsEmpty) continue;
    if (kit->WeaponSlot[WeaponSlot::SlotType::Main]) break;
    ShowGameError({.title = "Popups/txtHaveNoEquippedWpnMsgTitle",
                   .text = Localisation::Translate("Popups/txtHaveNoEquippedWpnMsgDesc", {{"SLOT", ToText(slot)}})});
    return false;
  }
  return true;
}

// --- the window

void BaseRoomConnector::OpenLoadingWindow(RoomConnectionMode connectionMode, MapPtr map, GameModeType mode) {
  const auto onLoaded = [=, this](const Scene& scene) {
    Log::Info("[{0}.OnLoadingBattleSceneLoaded] loadedScene={1}", _name, scene.name);
    BattleServerConnectionController::Instance().StartRoutine(InitFirstLoadingWindow(scene, connectionMode, map, mode));
  };
  CustomSceneManager::LoadScene(SceneNames::LoadingBattle, {this, onLoaded});
}

Routine BaseRoomConnector::InitFirstLoadingWindow(Scene scene, RoomConnectionMode connectionMode, MapPtr map,
                                                  GameModeType mode) {
  constexpr double kTimeoutSeconds = 5;
  const double deadline = Time::RealSinceStart() + kTimeoutSeconds;
  // The window is looked up before the clock is compared, so a window that is already there costs
  // no extra frame, and one last lookup is made after the deadline has passed.
  while (!(_ui = Scenes::FindComponent<LoadingBattleWindowV2>()) && Time::RealSinceStart() < deadline) {
    co_await NextFrame();
  }
  if (_ui) {
    _ui->Init(connectionMode, {this, &BaseRoomConnector::OnCancelSearchingBtnClickedHandler},
              {this, &BaseRoomConnector::OnCancelWaitingPlayersBtnClickedHandler});
    // MatchMakerConnector puts in the default map when none was chosen, so there is no map to show
    // yet. ProcessRoomState fills in the room's own map later.
    if (map && !map->IsDefault()) FillMapInfo(*map, mode);
    _ui->OnSearchingForRoom();
  } else {
    Log::Error("[BaseRoomConnector] InitFirstLoadingWindow _ui is null. loadedScene={0}", scene.name);
  }
  Search();
}

void BaseRoomConnector::FillMapInfo(const Map& map, GameModeType mode) const {
  if (_ui) _ui->FillMapInfo(map.SystemName, map.NameLocTerm(), GameModeTypeUtils::GameModeLocaliaztionTerm(mode));
}

// --- waiting

void BaseRoomConnector::WaitConnectionToGameLogicServer(Callback<> onConnected) {
  BattleServerConnectionController::Instance().StartRoutine(WaitForGameLogic(std::move(onConnected)));
}

// Checks before it waits, so an existing connection leads to the handler without a pause.
// Otherwise the handler can run up to about a second after the connection is made.
Routine BaseRoomConnector::WaitForGameLogic(Callback<> onConnected) {
  while (!GMNetworkManager::Instance().Connected()) co_await WaitSeconds{1};
  onConnected();
}

void BaseRoomConnector::Wait(float seconds, Callback<> then) {
  BattleServerConnectionController::Instance().StartRoutine(WaitAndCall(seconds, std::move(then)));
}

Routine BaseRoomConnector::WaitAndCall(float seconds, Callback<> then) {
  co_await WaitSeconds{seconds};
  then();
}

// --- from the server to the room

ServerConfigPtr BaseRoomConnector::ForcedServerOr(ServerConfigPtr chosen) {
  const ServerConfigPtr& forced = ServerConfigManager::Instance().BattleServerForTest;
  if (forced) Log::Error("[MMConnector] Force set battle server: {0}", *forced);
  return forced ? forced : chosen;
}

bool BaseRoomConnector::ConnectToServer(ServerConfigPtr server) {
  // An empty _battleServer marks the first call. A later call, such as for the next server in
  // MatchMakerConnector's list, keeps the subscriptions and only changes the server.
  if (!_battleServer) {
    Controller().OnConnectedToServerEvent.Add(this, &BaseRoomConnector::OnConnectedToServerEvent);
    Controller().OnConnectionErrorEvent.Add(this, &BaseRoomConnector::OnConnectionErrorEvent);
    Controller().OnJoinedToRoomEvent.Add(this, &BaseRoomConnector::OnJoinedToRoomEvent);
  }
  _battleServer = std::move(server);
  Controller().Disconnect();
  return Controller().Connect(_battleServer);
}

void BaseRoomConnector::OnConnectedToServerEvent() {
  Log::Info("[{0}.OnConnectedToServerEvent]", _name);
  // A previous server may have been lost before it sent its configuration, which leaves this
  // handler subscribed.
  Controller().OnServerConfigReceived.RemoveReceiver(*this);
  if (BattleServerConfigsController::Switch(_battleServer->HostV4())) return SendRequest();
  // Subscribed before the request, so that the reply is not missed. SendRequest then waits for it.
  Controller().OnServerConfigReceived.Add(this, &BaseRoomConnector::OnServerConfigReceived);
  Controller().RequestServerConfig();
}

void BaseRoomConnector::OnServerConfigReceived() {
  Controller().OnServerConfigReceived.RemoveReceiver(*this);
  SendRequest();
}

void BaseRoomConnector::OnConnectionErrorEvent(const std::string&) {
  ShowErrorPopup(Format("Can`t connect to battle server={0}", *_battleServer));
}

void BaseRoomConnector::OnJoinedToRoomEvent(ReturnCode rc, const std::string& debugMsg) {
  Log::Info("[{0}.OnJoinedToRoomEvent(...)] rc={1}, debugMsg={2}", _name, rc, debugMsg);
  Controller().OnJoinedToRoomEvent.RemoveReceiver(*this);
  if (rc != ReturnCode::Ok) return ShowErrorPopup(Format("Cant join room. ReturnCode={0}. {1}", rc, debugMsg));
  FollowRoom();
}

void BaseRoomConnector::FollowRoom() {
  if (_ui) _ui->OnBattleFound();
  Controller().OnRoomStateChangedEvent.Add(this, &BaseRoomConnector::ProcessRoomState);
  Controller().OnDisconnectedFromServerEvent.Add(this, &BaseRoomConnector::OnDisconnectedFromServerEvent);
  // The event tells of changes, but the room may have reached its state before the player came in.
  // If it is already Play, this call goes straight on to loading the battle.
  ProcessRoomState(Controller().CurrentRoomState());
}

void BaseRoomConnector::ProcessRoomState(RoomState rs) {
  Log::Info("[{0}.ProcessRoomState(...)] rs={1}", _name, rs);
  const RoomSettingsResponse& room = *Controller().CurrentResponsedRoom();
  FillMapInfo(*room.Map, room.GameMode);
  if (rs == RoomState::WaitingPlayer && _ui) _ui->OnWaitingForPlayers();
  if (rs != RoomState::Play) return;
  // From here on the battle owns the connection, so the attempt drops all its subscriptions.
  ExpireRefs();
  if (_ui) _ui->OnBattleMapLoading();
  // Must follow ExpireRefs: this loads another scene, and OnSceneChange would answer with Dispose,
  // which leaves the room and disconnects.
  Controller().LoadRoomAppropriateScene();
}

void BaseRoomConnector::OnDisconnectedFromServerEvent(const std::string& reason, bool isManagedDisconnection) {
  Log::Info("[{0}.OnDisconnectedFromServerEvent(...)] reason={1}, isManagedDisconnection={2}", _name, reason,
            isManagedDisconnection);
  ShowErrorPopup(Format("Disconnected! isManagedDisconnection={0}", isManagedDisconnection));
}

// --- ending the attempt

void BaseRoomConnector::OnCancelSearchingBtnClickedHandler() {
  Log::Info("[{0}.OnCancelSearchingBtnClickedHandler()]", _name);
  ReturnToMenu();
}

void BaseRoomConnector::ReturnToMenu() {
  Dispose();
  LoadMenu();
}

void BaseRoomConnector::ShowErrorPopup(const std::string& msg) {
  Dispose();
  // The callback is a free function, because the connector's own callbacks have expired by the
  // time the popup is closed.
  ShowGameError({.title = "Error!", .text = msg, .onClosed = &LoadMenu});
}

void BaseRoomConnector::OnSceneChange(const std::string& scene) {
  // The attempt loads LoadingBattle itself, and again when MatchMakerConnector starts over, so
  // that scene must not end it.
  if (scene != SceneNames::LoadingBattle) Dispose();
}

void BaseRoomConnector::Dispose() {
  // Set before the work below, so a call that comes back here from within it does nothing.
  // ProcessRoomState leaves the flag unset when the battle starts, so a later Dispose still leaves
  // the room and disconnects.
  if (std::exchange(_isDisposed, true)) return;
  Log::Info("[{0}.Dispose]", _name);
  // Goes first, so that the disconnection below does not return as an event and open an error
  // popup.
  ExpireRefs();
  if (!BattleServerConnectionController::HasInstance()) return;
  BattleServersManager::Instance().DisposePingUpdaterIfNeeded();  // does not affect the updater of an open room list
  if (Controller().IsUserNowInBattle()) Controller().LeaveRoomWithoutDisconnecting();
  Controller().Disconnect();
}
