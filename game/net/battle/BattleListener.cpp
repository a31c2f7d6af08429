/*
 * Runs the client's connection to a battle server and sorts what comes back from it. Connect
 * starts an attempt on the peer, and once the peer has accepted it, Update services the peer on
 * each call. OnStatusChanged remembers why a connection fails and reports it when the connection
 * has ended. Events and responses are offered to the fight handlers first, then to the room
 * handlers, and are logged as unknown if neither group takes them. A response with GameLogicError
 * raises a further event with the game-logic server's own code.
 */
#include "game/net/battle/BattleListener.h"

#include "engine/base/Log.h"
#include "game/net/battle/Messages.h"
#include "game/net/realtime/Authentication.h"

using namespace engine;
using namespace battle;

namespace {

// Logs why a connection has ended. This is an error unless the client closed the connection.
void LogConnectionEnd(StatusCode reason, const char* kind) {
  const std::string line = Format("[BattleListener.OnStatusChanged(StatusCode)] {0} peer.state={1}, statusCode={2}",
                                  kind, PeerState::Disconnected, reason);
  if (reason == StatusCode::Disconnect) return Log::Info("{0}", line);
  Log::Error("{0}", line);
}

}  // namespace

// --- the connection

bool BattleListener::Connect(const std::string& host) {
  return Connect(host, "BATTTLE", AuthenticationTable());
}

bool BattleListener::Connect(const std::string& host, const std::string& appName,
                             const std::optional<Dictionary>& authData) {
  // A peer that is still disconnecting passes this check, so a caller can switch servers with
  // Disconnect followed directly by Connect.
  if (Peer().State() != PeerState::Disconnected && Peer().State() != PeerState::Disconnecting) {
    Log::Error(
        "[BattleListener.Connect(string, string)] Already connected to server {0}. Trying to connect to server {1}. "
        "Peer.PeerState={2}",
        _host, host, Peer().State());
    return false;
  }
  // Stored only after the check, so the error above still names the server that the peer is
  // connected to.
  _host = host;
  _appName = appName;
  if (!Peer().Connect(host, appName, authData)) {
    Log::Error("[BattleListener] Not connected. Should generated ServerConnectionError from peerStatus");
    return false;
  }
  // Opens the gate in Update. An attempt that the peer refuses leaves the flag as it was.
  _gameRuns = true;
  return true;
}

void BattleListener::Disconnect() {
  // The state only decides whether to log. The base class is called in every state.
  const PeerState state = Peer().State();
  if (state != PeerState::Disconnected && state != PeerState::Disconnecting) {
    Log::Info("DISCONNECT! [BattleListener] Host={0}, AppName={1}, Type={2}", _host, _appName, TypeName());
  }
  Listener::Disconnect();
}

void BattleListener::Update() {
  if (_gameRuns) Service();
}

void BattleListener::OnStatusChanged(StatusCode statusCode) {
  switch (statusCode) {
    case StatusCode::Connect:
      // Drops a reason left by an earlier attempt, which would otherwise be reported as the end of
      // this connection.
      _endReason = StatusCode::Disconnect;
      return OnConnected();
    case StatusCode::SecurityExceptionOnConnect:
    case StatusCode::ExceptionOnConnect:
    case StatusCode::Exception:
    case StatusCode::TimeoutDisconnect:
    case StatusCode::DisconnectByServer:
    case StatusCode::DisconnectByServerUserLimit:
    case StatusCode::DisconnectByServerLogic:
      // Only remembered here, because the status Disconnect still follows. Raising an event now as
      // well would report the same end twice.
      _endReason = statusCode;
      return;
    case StatusCode::Disconnect:
      // The reason is reset before OnEnded runs. For example, TimeoutDisconnect followed by
      // Disconnect calls OnEnded(TimeoutDisconnect), while _endReason is already Disconnect again.
      return OnEnded(std::exchange(_endReason, StatusCode::Disconnect));
    case StatusCode::SendFailed:
      return Log::Error("[BattleListener.OnStatusChanged(StatusCode)] SendError. peer.state={0}, statusCode={1}",
                        Peer().State(), statusCode);
    default:
      Log::Error("[BattleListener.OnStatusChanged(StatusCode)] Unknown StatusCode. peer.state={0}, statusCode={1}",
                 Peer().State(), statusCode);
  }
}

// Raises one of two events. A TimeoutDisconnect is logged as an error but is not a connection
// error, so it raises OnDisconnectedEvent.
void BattleListener::OnEnded(StatusCode reason) {
  LogConnectionEnd(reason, IsConnectionError(reason) ? "Exception." : "Disconnect...");
  (IsConnectionError(reason) ? OnConnectionErrorEvent
                             : OnDisconnectedEvent)(Format("[BL.OnStatusChanged] {0}", reason));
}

bool BattleListener::IsConnectionError(StatusCode reason) {
  return reason == StatusCode::SecurityExceptionOnConnect || reason == StatusCode::ExceptionOnConnect ||
         reason == StatusCode::Exception;
}

// --- messages

bool BattleListener::OperationRequest(OperationCode operationCode, const Dictionary& data2send, Delivery delivery) {
  return Peer().OpCustom(operationCode, data2send, delivery.isReliable, delivery.channel);
}

void BattleListener::OnEvent(const EventData& event) {
  if (RaiseFightEvent(event) || RaiseRoomEvent(event)) return;
  Log::Error("[BattleListener.OnEvent] Unknown event from server {0}", event.code);
}

void BattleListener::OnOperationResponse(const OperationResponse& response) {
  const ReturnCode returnCode{response.returnCode};
  const Ref<BattleListener> self = this;  // becomes null if a handler destroys the listener
  if (!RaiseFightResponse(response) && !RaiseRoomResponse(response)) {
    Log::Error("[BattleListener.OnOperationResponse(...)] Unknown OperationCode = {0}, returnCode={1}! opResponse={2}",
               OperationCode{response.code}, returnCode, WithoutSecrets(response));
  }
  // Stands outside the branch above, so an unknown operation with this return code is reported
  // too.
  if (self && returnCode == ReturnCode::GameLogicError) HandleGameLogicServerError(WithoutSecrets(response));
}

void BattleListener::HandleGameLogicServerError(const OperationResponse& response) {
  using gamelogic::GameLogicOperationReturnCode;
  constexpr int kGameLogicCode = 14;
  auto gameLogicCode = GameLogicOperationReturnCode::None;
  // An empty table still raises the event, with the code None. A table that has entries but lacks
  // the key is only logged.
  if (!response.parameters.Empty()) {
    if (!response.parameters.Has(kGameLogicCode)) {
      Log::Error("[BattleListener.HandleGameLogicServerError(...)] Game logic server error! opResponse={0}", response);
      return;
    }
    // The value is sent with 16 bits, but only its low byte is the code.
    gameLogicCode = static_cast<GameLogicOperationReturnCode>(response.parameters.Get<int16_t>(kGameLogicCode));
  }
  const auto code = static_cast<OperationCode>(response.code);
  Log::Error(
      "[BattleListener.HandleGameLogicServerError(...)] Game logic server error! GameLogicOperationReturnCode={0}, "
      "OperationCode={1}, returnCode={2}, opResponse={3}",
      gameLogicCode, code, ReturnCode::GameLogicError, response);
  OnGameLogicServerErrorEvent(code, ReturnCode::GameLogicError, gameLogicCode);
}
