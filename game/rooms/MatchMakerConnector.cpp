/*
 * Runs the search for a battle as a chain of event handlers on one object. The server check starts
 * it; then come the signature for the chosen mode and map, the connection, the server's config,
 * the sending of the signature and the wait for the room. Fields carry the server and the
 * signature from one step to the later ones. The search ends by destroying the object, either when
 * the room plays or through ShowErrorPopup when a step fails.
 */
#include "game/rooms/MatchMakerConnector.h"

#include "game/battle/modes/BattleServerConfigsController.h"
#include "game/net/battle/MatchmakerSignature.h"
#include "game/net/battle/ServersErrorsHandler.h"
#include "game/net/discovery/ServerCheckerHelper.h"
#include "game/net/realtime/ConnectionManager.h"

using namespace engine;

void MatchMakerConnector::ConnectToRoom(const RoomSettingsRequest& roomSettings) {
  // The new connector is constructed and subscribed before reset destroys the previous one.
  _currentConnector.reset(new MatchMakerConnector(roomSettings));
}

MatchMakerConnector::MatchMakerConnector(const RoomSettingsRequest& roomSettings)
    : _battle(ConnectionManager::BattleServerConnectionController()), _roomSettings(roomSettings) {
  MatchmakerSignature::Instance().OnReadySignature.Add(this, &MatchMakerConnector::OnReadyMMSignature);
  _battle.OnConnectedToServerEvent.Add(this, &MatchMakerConnector::OnConnectedToServerEvent);
  _battle.OnServerConfigReceived.Add(this, &MatchMakerConnector::SendSignature2Server);
  _battle.OnMatchMakerResponse.Add(this, &MatchMakerConnector::OnMatchMakerServerResponse);
  _battle.OnJoinedToRoomEvent.Add(this, &MatchMakerConnector::OnJoinedToRoomEvent);
  _battle.OnRoomStateChangedEvent.Add(this, &MatchMakerConnector::ProcessRoomState);
  _battle.OnBattleLeftByUserEvent.Add(this, [] { Dispose(); });
  // Comes last because the result of this check sets off the steps that the handlers above
  // continue.
  ServerCheckerHelper::Init().OnComplete.Add(this, &MatchMakerConnector::OnRefreshBattleServers);
}

void MatchMakerConnector::OnRefreshBattleServers(const std::vector<ServerConfigPtr>& servers) {
  Log::Info("[MMConnector.OnRefreshBattleServers] servers:{0}", servers.size());
  if (servers.empty()) return ShowErrorPopup("Battle servers is temporary unavailable");
  // Must be set before the signature is requested, because OnReadyMMSignature connects to this
  // server.
  _battleServer = servers.front();
  MatchmakerSignature::Instance().GetSignature(_roomSettings.GameMode, _roomSettings.Map->MapID);
}

void MatchMakerConnector::OnReadyMMSignature(int tms, const std::string& sig) {
  if (sig.empty()) return ShowErrorPopup("Main server is temporary unavailable");
  // Kept in fields because they are sent only once the connection and the server's config are
  // there.
  _sigTms = tms;
  _sig = sig;
  if (!_battle.Connect(_battleServer)) {
    ShowErrorPopup(Format("Cant connect to battle server={0}", _battleServer->ID));
  }
}

void MatchMakerConnector::OnConnectedToServerEvent() {
  // If the switch succeeds, the signature goes out at once. Otherwise the config is requested
  // first, and its arrival calls the same SendSignature2Server.
  if (BattleServerConfigsController::Switch(_battleServer->HostV4())) {
    SendSignature2Server();
  } else {
    _battle.RequestServerConfig();
  }
}

void MatchMakerConnector::SendSignature2Server() {
  _battle.SendMatchMakerSignature(_sigTms, _sig);
}

void MatchMakerConnector::OnMatchMakerServerResponse(battle::ReturnCode code) {
  Log::Info("[MMConnector.OnMatchMakerServerResponse] code={0}", code);
  if (code == battle::ReturnCode::Ok) return;  // the room follows
  // Disconnects first, because _battle is a member and ShowErrorPopup destroys this object.
  _battle.Disconnect();
  ShowErrorPopup(Format("Cant join room. ReturnCode={0}. ", code));
}

void MatchMakerConnector::OnJoinedToRoomEvent(battle::ReturnCode rc, const std::string& debugMsg) {
  Log::Info("[MMConnector.OnJoinedToRoomEvent(...)] rc={0}, debugMsg={1}", rc, debugMsg);
  if (rc != battle::ReturnCode::Ok) return ShowErrorPopup(Format("Cant join room. ReturnCode={0}. {1}", rc, debugMsg));
  // Checks the present state at once, so that a room which already plays need not change state to
  // begin the battle.
  ProcessRoomState(_battle.CurrentRoomState());
}

void MatchMakerConnector::ProcessRoomState(RoomState rs) {
  Log::Info("[MMConnector.ProcessRoomState(...)] rs={0}", rs);
  if (rs != RoomState::Play) return;
  _battle.LoadRoomAppropriateScene();
  // Deletes this connector, so it has to follow the last use of _battle.
  Dispose();
}

void MatchMakerConnector::ShowErrorPopup(const std::string& msg) {
  ConnectionManager::ErrorsHandler().ShowErrorPopup("Error!", msg, false, nullptr);
  // Deletes this object, so callers must return without touching a member afterwards.
  Dispose();
}
