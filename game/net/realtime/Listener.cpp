#include "game/net/realtime/Listener.h"

#include "engine/base/Log.h"

using namespace engine;

Listener::Listener(PeerProtocol protocol) : _peer(this, protocol) {}

bool Listener::Connect(const std::string& host, const std::string& appid, const std::optional<Dictionary>& custom) {
  const PeerState state = _peer.State();
  if (state == PeerState::Connected || state == PeerState::Connecting) return false;
  try {
    return _peer.Connect(host, appid, custom);
  } catch (const std::exception& error) {
    Log::Error("[{0}]{1} :{2}", "Listener", "Connect Exception", error.what());
    return false;
  }
}

void Listener::Disconnect() {
  Log::Warning("[Listener] Disconnect type:{0}", TypeName());
  _peer.Disconnect();
}

void Listener::DebugReturn(PeerDebugLevel level, const std::string& message) {
  switch (level) {
    case PeerDebugLevel::ERROR:
      Log::Error("{0}", message);
      break;
    case PeerDebugLevel::WARNING:
      Log::Warning("{0}", message);
      break;
    case PeerDebugLevel::INFO:
    case PeerDebugLevel::ALL:
      Log::Info("{0}", message);
      break;
    case PeerDebugLevel::OFF:
      break;
  }
}

void Listener::OnStatusChanged(StatusCode statusCode) {
  switch (statusCode) {
    case StatusCode::Connect:
      return OnConnectedEvent();
    case StatusCode::Disconnect:
      return OnDisconnectedEvent(EnumText(statusCode));
    // These statuses only give the reason. The Disconnect status follows.
    case StatusCode::TimeoutDisconnect:
      return;
    case StatusCode::DisconnectByServer:
    case StatusCode::DisconnectByServerUserLimit:
    case StatusCode::DisconnectByServerLogic:
      return Log::Error("[{0}] StatusCode: {1}", TypeName(), statusCode);
    default:
      return Log::Error("[{0}.OnStatusChanged(...)] Unprocessed status={1}", TypeName(), statusCode);
  }
}
