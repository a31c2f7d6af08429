/*
 * Finds a battle by submitting a signature to one battle server after another. Search produces the
 * server list; the signature, ConnectToSelectedServer and SendRequest then follow for the chosen
 * server, and each retry requests a signature again before it connects. _serverIndex selects the
 * server, while _isServerSearching, _hasSpareServer and _isClosing decide whether a refusal, a
 * lost connection or a cancel leads to another server, an error or the menu. Entering the room is
 * left to the base class.
 */
#include "game/rooms/connectors/MatchMakerConnector.h"

#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/battle/connection/MatchmakerSignature.h"
#include "game/battle/connection/ServersErrorsHandler.h"
#include "game/rooms/discovery/ServerCheckerHelper.h"

using namespace engine;
using battle::ReturnCode;

MatchMakerConnector::MatchMakerConnector(const RoomSettingsRequest& roomSettings)
    : BaseRoomConnector("MMConnector"), _roomSettings(roomSettings) {
  _roomSettings.RoomConnectionMode = RoomConnectionMode::Fast;
  // RequestSignature reads the MapID, so there must be a map from here on.
  if (!_roomSettings.Map) _roomSettings.Map = Map::GetDefaultMap();
  Controller().OnMatchMakerResponse.Add(this, &MatchMakerConnector::OnMatchMakerServerResponse);
  Controller().OnMatchMakerCancelResponse.Add(this, &MatchMakerConnector::OnMatchMakerCancelResponse);
  Controller().OnDisconnectedFromServerEvent.Add(this, &MatchMakerConnector::OnDisconnectedWhileSearching);
  // Any reply to joining, a refusal included, ends the replacement of lost servers.
  Controller().OnJoinedToRoomEvent.Add(this, [this](ReturnCode, const std::string&) { DropSpareServer(); });
}

bool MatchMakerConnector::Start() {
  if (!CheckEquippedWeapons()) {
    Log::Error("[MMConnector.Connect] Weapon not equiped");
    return false;
  }
  OpenWindow();
  return true;
}

void MatchMakerConnector::OpenWindow() {
  OpenLoadingWindow(_roomSettings.RoomConnectionMode, _roomSettings.Map, _roomSettings.GameMode);
}

// --- selecting a server

void MatchMakerConnector::Search() {
  ServerCheckerHelper::Init().OnComplete.Add(this, &MatchMakerConnector::OnRefreshBattleServers);
}

void MatchMakerConnector::OnRefreshBattleServers(const std::vector<ServerConfigPtr>& servers) {
  Log::Info("[MMConnector.OnRefreshBattleServers] servers:{0}", servers.size());
  if (servers.empty()) return ShowErrorPopup("Battle servers is temporary unavailable");
  _availServers = servers;
  SelectListedServer();
}

void MatchMakerConnector::SelectListedServer() {
  Log::Info("[MMConnector.SelectBattleServer] serverIndex:{0}", _serverIndex);
  // The remainder keeps the index in range, since TryNextServer only counts up and a repeated
  // search may bring a shorter list.
  SelectBattleServer(ForcedServerOr(_availServers[_serverIndex % _availServers.size()]));
}

void MatchMakerConnector::SelectBattleServer(ServerConfigPtr server) {
  _selectedServer = std::move(server);
  MatchmakerSignature::Instance().OnReadySignature.Add(this, &MatchMakerConnector::OnReadyMMSignature);
  RequestSignature();
}

// --- the signature

void MatchMakerConnector::RequestSignature() {
  MatchmakerSignature::Instance().GetSignature(_roomSettings.GameMode, _roomSettings.Map->MapID);
}

void MatchMakerConnector::OnReadyMMSignature(int tms, const std::string& sig) {
  Log::Info("OnReadyMMSignature");
  MatchmakerSignature::Instance().OnReadySignature.RemoveReceiver(*this);
  if (sig.empty()) return ShowErrorPopup("Main server is temporary unavailable");
  _sigTms = tms;
  _sig = sig;
  WaitConnectionToGameLogicServer({this, &MatchMakerConnector::ConnectToSelectedServer});
}

void MatchMakerConnector::ConnectToSelectedServer() {
  if (!ConnectToServer(_selectedServer)) {
    return ShowErrorPopup(Format("Cant connect to battle server={0}", _selectedServer->ID));
  }
  // With two servers, the first loss moves on to the second. That leaves one in the list, so a
  // further connection error goes to the base class and its popup.
  _hasSpareServer = _availServers.size() > 1;
  // Keeps ServersErrorsHandler from reporting a loss that ReplaceLostServer handles.
  // DropSpareServer subscribes it again.
  if (_hasSpareServer) ServersErrorsHandler::Instance().IgnoreLossOfBattleConnection();
}

void MatchMakerConnector::SendRequest() {
  Log::Info("[MMConnector.SendSignature2Server]");
  _isServerSearching = SendSignature2Server();
}

bool MatchMakerConnector::SendSignature2Server() {
  return Controller().SendMatchMakerSignature(_sigTms, _sig);
}

void MatchMakerConnector::OnMatchMakerServerResponse(ReturnCode code) {
  Log::Info("[MMConnector.OnMatchMakerServerResponse] code={0}", code);
  if (code == ReturnCode::Ok || !_isServerSearching) return;  // after Ok, the server sends the room later
  // Cleared before Disconnect, so that OnDisconnectedWhileSearching does not take this
  // disconnection for a lost server.
  _isServerSearching = _hasSpareServer = false;
  Controller().Disconnect();
  // After a refusal, the server does not reply to a request to cancel, so do not wait for that reply.
  if (_isClosing) return ReturnToMenu();
  if (code == ReturnCode::ServerNotAvailable) return TryNextServer();
  StartFromBegin(code);
}

void MatchMakerConnector::TryNextServer() {
  Log::Info("OnMatchMakerServerResponse ServerNotAvailable try another server");
  // With three servers, the index goes from 0 to 1 and 2 without a pause; at 3 the remainder is 0,
  // which completes the round.
  if (++_serverIndex % _availServers.size() != 0) return SelectListedServer();
  // All servers are full. Pause before trying the first one again.
  constexpr float kPauseSeconds = 1;
  Wait(kPauseSeconds, {this, &MatchMakerConnector::SelectListedServer});
}

void MatchMakerConnector::StartFromBegin(ReturnCode code) {
  Log::Error("[MMConnector.OnMatchMakerServerResponse] signature not valid need start from begin");
  // Try again with a new signature, because a cached one may have expired on the server's clock. If the new one is
  // refused too, give up.
  MatchmakerSignature::Instance().Clear();
  // Nothing resets this flag, so an attempt starts over once at most.
  if (std::exchange(_wasSignatureRefused, true)) {
    return ShowErrorPopup(Format("Cant join room. ReturnCode={0}. ", code));
  }
  OpenWindow();
}

// --- replacing a server that was lost before there is a room

void MatchMakerConnector::OnConnectionErrorEvent(const std::string& reason) {
  _hasSpareServer ? ReplaceLostServer(reason) : BaseRoomConnector::OnConnectionErrorEvent(reason);
}

void MatchMakerConnector::OnDisconnectedWhileSearching(const std::string& reason, bool isManagedDisconnection) {
  if (_hasSpareServer && !isManagedDisconnection) ReplaceLostServer(reason);
}

void MatchMakerConnector::ReplaceLostServer(const std::string& reason) {
  Log::Info("[MMConnector.ReplaceLostServer] server={0}, reason={1}", _selectedServer->ID, reason);
  _isServerSearching = _hasSpareServer = false;
  // The lost server can no longer confirm the cancellation, so the player does not wait for it.
  if (_isClosing) return ReturnToMenu();
  // The next server moves into the erased place, so the index need not change. With servers A, B,
  // C and index 4, the remainder is 1, B is erased and C is next. If C is erased at index 2, then
  // 2 % 2 selects A. _hasSpareServer required at least two servers, so one is left.
  _serverIndex %= _availServers.size();
  _availServers.erase(_availServers.begin() + _serverIndex);
  SelectListedServer();
}

void MatchMakerConnector::DropSpareServer() {
  _hasSpareServer = false;
  ServersErrorsHandler::Instance().SubscribeToBattleServerConnectionCtrlEvents();
}

// --- cancelling

void MatchMakerConnector::OnCancelSearchingBtnClickedHandler() {
  Log::Info("[MMConnector.OnCancelSearchingBtnClickedHandler]");
  if (std::exchange(_isClosing, true)) return Log::Info("OnCancelSearchingBtnClickedHandler closing in progress");
  // Without a running search there is nothing to confirm, and if the request cannot be sent no
  // reply will come, so both cases lead straight to the menu. Otherwise OnMatchMakerCancelResponse
  // decides.
  if (!_isServerSearching || !Controller().SendMatchMakerCancel()) ReturnToMenu();
}

void MatchMakerConnector::OnMatchMakerCancelResponse(bool canCancel) {
  Log::Info("[MMConnector.OnMatchMakerCancelResponse] canCancel:{0}", canCancel);
  // Clears the flag even when the server refuses, so the attempt goes on and the player can press
  // cancel again.
  if (!std::exchange(_isClosing, false)) return;
  if (canCancel) return ReturnToMenu();
  Log::Info("[MMConnector.OnMatchMakerCancelResponse] Cannot cancel matchmaker");
}

// --- MatchMakerConnectorDev

MatchMakerConnectorDev::MatchMakerConnectorDev(int roomId, ServerConfigPtr srv)
    : MatchMakerConnector({}), _joinRoomId(roomId), _joinSrv(std::move(srv)) {}

void MatchMakerConnectorDev::OpenWindow() {
  OpenLoadingWindow(RoomConnectionMode::None);
}

void MatchMakerConnectorDev::Search() {
  // With a given server the list stays empty, so _hasSpareServer stays false and
  // ReplaceLostServer, which needs a list, is not reached.
  if (!_joinSrv) return MatchMakerConnector::Search();
  Log::Info("[MMConnector.SelectBattleServer] forceSrv:{0}", *_joinSrv);
  SelectBattleServer(_joinSrv);
}

void MatchMakerConnectorDev::RequestSignature() {
  MatchmakerSignature& signatures = MatchmakerSignature::Instance();
  if (_joinSrv) return signatures.GetSignatureDevJoinRoom(_joinRoomId, GameModeType::NONE, 0);
  signatures.GetSignatureDevCreateRoom(_roomSettings.GameMode, _roomSettings.Map->MapID);
}

bool MatchMakerConnectorDev::SendSignature2Server() {
  if (!_joinSrv) {
    return Controller().SendMatchMakerDevSignature(_sigTms, _sig, _roomSettings.MaxPlayers, _roomSettings.DBG_TimeLimit,
                                                   _roomSettings.DBG_WorldType, _roomSettings.DBG_HiddenRoom);
  }
  if (!Controller().JoinRoomDEV(_joinRoomId)) ShowErrorPopup(Format("Cant join to room={0}", _joinRoomId));
  // Joining by room id is not a search: the result comes through OnJoinedToRoomEvent, and a cancel
  // returns to the menu without asking the server.
  return false;
}
