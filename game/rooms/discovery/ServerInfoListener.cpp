/*
 * Asks one battle server for its state and turns whatever happens into a single outcome. Start
 * connects, OnConnected joins the lobby, and the lobby's response tells whether the server is
 * available. The subclass decides when the answer is complete and calls OnAnswered: the ping
 * listener at once, the room listener after the full room list. Success and failure both end in
 * FinishRequest, mostly by way of Disconnect and OnEnded, where `_state` tells them apart.
 */
#include "game/rooms/discovery/ServerInfoListener.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "game/core/config/Configuration.h"
#include "game/net/realtime/Authentication.h"
#include "game/rooms/discovery/RoomListManager.h"

using namespace engine;
using namespace battle;

BaseServerInfoListener::BaseServerInfoListener(ServerConfigPtr serverConfig)
    : BattleListener(PeerProtocol::Udp), ServerConfig(std::move(serverConfig)) {}

bool BaseServerInfoListener::Start(bool isInfiniteUpdate, const char* appName,
                                   const std::optional<Dictionary>& authData) {
  _isInfiniteUpdate = isInfiniteUpdate;
  // Everything from an earlier request is reset before connecting, so the same listener can be
  // started again.
  _isAvailable = _isRefreshed = _hasOutcome = false;
  _error.clear();
  _state = BattlePingState::Connecting;
  _timeToDisconnect = Configuration::TimoutSecForGetBattleServerInfoResponse;
  // The leading `::` is needed because the member ServerConfig hides the type of the same name.
  const ::ServerConfig::Route route = ServerConfig->FastRoute();
  Peer().SetProtocol(route.protocol);
  return Connect(route.address, appName, authData);
}

void BaseServerInfoListener::Update() {
  // Messages are handled before the time is counted, so a reply that arrives in the last step
  // still wins over the timeout.
  Service();
  if (_isRefreshed || _timeToDisconnect <= 0) return;
  // With 0.05 s left and steps of 0.02 s, the third step gives -0.01 and disconnects. The test
  // above then keeps later calls from disconnecting again. Once there is a reply the countdown
  // stops, so an infinite update stays open.
  _timeToDisconnect -= Time::PhysicsDelta();
  if (_timeToDisconnect > 0) return;
  Log::Error("[BaseServerInfoListener.ProcessCustomTimeout] Host={0}", ServerConfig->Host());
  Disconnect();
}

void BaseServerInfoListener::OnConnected() {
  _state = BattlePingState::Connected;
  SendJoinLobby();
}

void BaseServerInfoListener::OnEnded(StatusCode reason) {
  // Ready means that OnAnswered closed the connection itself, so this end is a success.
  if (_state == BattlePingState::Ready) return FinishRequest("");
  _state = BattlePingState::Disconected;
  // If an infinite update is lost after its reply, the last known availability is kept.
  if (!_isRefreshed) _isAvailable = false;
  if (reason == StatusCode::DisconnectByServerUserLimit) {
    Log::Error("[DisconnectByServerUserLimit] {0}", ServerConfig->Host());
  }
  if (IsConnectionError(reason)) {
    Log::Error("[BaseServerInfoListener.ProcessServerConnectionError()] Host={0}, statusCode={1}", ServerConfig->Host(),
               reason);
    _error = Format("[BaseServerInfoListener.ProcessServerConnectionError] SC={0}", reason);
  }
  // An error stored before Disconnect, such as a failed authentication, is kept because it says
  // more than the status code.
  FinishRequest(_error.empty() ? Format("[BaseServerInfoListener.ProcessDisconnected] SC={0}", reason) : _error);
}

void BaseServerInfoListener::FinishRequest(std::string error) {
  _isRefreshed = true;
  // `_isRefreshed` stays set until the next Start, while TakeOutcome clears this flag. A
  // connection lost after the reply can therefore be reported as a second outcome.
  _hasOutcome = true;
  _error = std::move(error);
}

void BaseServerInfoListener::OnOperationResponse(const OperationResponse& response) {
  ServerConfig->UpdateTavroPing(Ping());
  const auto returnCode = static_cast<ReturnCode>(response.returnCode);
  if (returnCode == ReturnCode::AuthNotExist || returnCode == ReturnCode::AuthInvalid) {
    _error = Format("[BaseServerInfoListener.OnOperationCodeError] BRC={0}", returnCode);
    Disconnect();
  } else if (static_cast<OperationCode>(response.code) == OperationCode::JoinLobby) {
    OnJoinedToLobby(ReadRecord<JoinLobbyResponse>(response.parameters), returnCode);
  }
}

void BaseServerInfoListener::OnJoinedToLobby(const JoinLobbyResponse& response, ReturnCode returnCode) {
  _isAvailable = response.Available;
  if (_isAvailable) return OnAvailable();
  Log::Error("[{0}.OnJoinedToLobby] Server {1} is not available! opResponse={2}, returcCode={3}", TypeName(),
             *ServerConfig, response, returnCode);
  // The state is not Ready here, so OnEnded reports this as a failure with an error text.
  Disconnect();
}

void BaseServerInfoListener::OnAnswered() {
  if (_isInfiniteUpdate) {
    // The full list can arrive again during an infinite update, but only the first one finishes
    // the request.
    if (!_isRefreshed) FinishRequest("");
    return;
  }
  // The state must be set before Disconnect, because OnEnded reads it to recognise a success.
  _state = BattlePingState::Ready;
  Disconnect();
}

std::string BaseServerInfoListener::ToString() const {
  return Format("[BaseServerInfoListener] ServerConfig={0}, IsActive={1}, IsRefreshed={2}, State={3}", *ServerConfig,
                _isAvailable, _isRefreshed, _state);
}

bool BattleServerPingListener::Start(bool isInfiniteUpdate) {
  return BaseServerInfoListener::Start(isInfiniteUpdate, "PING", {});
}

bool BattleServerInfoListener::Start(bool isInfiniteUpdate) {
  return BaseServerInfoListener::Start(isInfiniteUpdate, "ROOMS", AuthenticationTable());
}

void BattleServerInfoListener::OnEvent(const EventData& event) {
  const auto code = static_cast<EventCode>(event.code);
  if (code != EventCode::RoomList && code != EventCode::RoomListUpdate) return;
  // Apply each message when it arrives, because a RoomListUpdate only has the changes since the previous one.
  RoomListManager::Instance().UpdateRoomInfo(ServerConfig, event.parameters.Get<Dictionary>(ParameterKey::Data),
                                             GetServerTimestamp());
  // A RoomListUpdate changes the rooms but does not complete the request.
  if (code == EventCode::RoomList) OnAnswered();
}
