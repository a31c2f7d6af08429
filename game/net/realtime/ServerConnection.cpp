#include "game/net/realtime/ServerConnection.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/core/LocalAccount.h"
#include "game/core/config/Configuration.h"
#include "game/net/realtime/Authentication.h"
#include "game/net/servers/NetworkTypeCheckerHelper.h"

using namespace engine;

BaseServersConfig::List ServerConnection::Servers() const {
  return ServerConfigManager::Instance().GetServers(_kind.type);
}

bool ServerConnection::Connect() {
  // A second attempt would be refused, and would change the protocol of the pending one.
  if (Listener* listener = GetListener(); listener && listener->Peer().State() == PeerState::Connecting) return false;
  const BaseServersConfig::List servers = Servers();
  if (servers.empty()) {
    Log::Error(_kind.emptyListLog);
    return false;
  }
  const size_t own = LocalAccount::UserID < 0 ? 0 : LocalAccount::UserID % servers.size();
  for (size_t i = 0; i < servers.size(); ++i) {
    if (Connect(servers[(own + i) % servers.size()])) return true;
  }
  return false;
}

bool ServerConnection::Connect(const ServerConfigPtr& server) {
  Listener* listener = GetListener();
  if (!listener) return false;
  Log::Info("[{0}] Connecting server={1}", _kind.logName, *server);
  const auto tryWith = [&](PeerProtocol protocol, int port) {
    if (port == 0) return false;
    listener->Peer().SetProtocol(protocol);
    if (!listener->Connect(Format("{0}:{1}", server->Host(), port), _kind.application, AuthenticationTable()))
      return false;
    CurrentServerInfo = server;
    return true;
  };
  return tryWith(PeerProtocol::Tcp, server->GetTcpPort()) || tryWith(PeerProtocol::Udp, server->GetUdpPort());
}

void ServerConnection::Disconnect() {
  Listener* listener = GetListener();
  Log::Warning("[{0}] Disconnect listener is {1}", _kind.logName, listener ? listener->TypeName() : "");
  if (listener) listener->Disconnect();
}

bool ServerConnection::Connected() const {
  const Listener* listener = GetListener();
  return listener && listener->IsPeerConnected();
}

int ServerConnection::Ping() const {
  const Listener* listener = GetListener();
  return listener ? listener->Peer().RoundTripTime() : 0;
}

std::string ServerConnection::GetPeerState() const {
  const Listener* listener = GetListener();
  if (!listener) return "Listener is null";
  return Format("{0} ct:{1}", listener->Peer().State(), listener->Peer().ConnectionTime());
}

std::string ServerConnection::GetOverallStateDescription() const {
  return Format("{0}, [{1}:{2}]:{3}", GetPeerState(), CurrentServerInfo ? CurrentServerInfo->Host() : "0.0.0.0",
                CurrentServerInfo ? CurrentServerInfo->ID : 0, Ping());
}

void ServerConnection::OnPhysicsStep() {
  if (Listener* listener = GetListener()) listener->Service();
}

void ServerConnection::CountConnection() {
  Log::Info("[{0}] OnConnected. {1}", _kind.logName, CurrentServerInfo.get());
  _disconnectCounter = 0;
}

void ServerConnection::CountDisconnection(const std::string& reason) {
  ++_disconnectCounter;
  ServerConfigPtr next = CurrentServerInfo;
  const bool isPinned =
      _kind.type == ServerNetworkType::GameLogic && ServerConfigManager::Instance().GameLogicServerForTest;
  if (_disconnectCounter >= _kind.disconnectionsBeforeSwitch || isPinned) {
    Log::Error(_kind.switchLog, reason);
    if (_disconnectCounter > 3 * static_cast<int>(Servers().size())) {
      Log::Error(_kind.allFailedLog, _disconnectCounter);
      NetworkTypeCheckerHelper::Instance().Refresh();
      _disconnectCounter = 0;
      OnAllServersFailed();
    }
    next = NextServer(Servers());
  }
  StopReconnecting();
  if (next) _reconnecting = StartRoutine(Reconnect(next));
}

ServerConfigPtr ServerConnection::NextServer(const BaseServersConfig::List& servers) const {
  if (servers.empty()) return CurrentServerInfo;
  const auto current = std::ranges::find_if(
      servers, [this](const ServerConfigPtr& server) { return CurrentServerInfo && *server == *CurrentServerInfo; });
  return current == servers.end() || std::next(current) == servers.end() ? servers.front() : *std::next(current);
}

Routine ServerConnection::Reconnect(ServerConfigPtr server) {
  co_await WaitSeconds{CONNECT_TIMEOUT};
  // A server that cannot even be tried, for example because it has no ports, counts as failed.
  while (!Connect(server) && GetListener()->Peer().State() == PeerState::Disconnected) {
    CurrentServerInfo = server;
    server = NextServer(Servers());
    co_await WaitSeconds{CONNECT_TIMEOUT};
  }
}

void ServerConnection::StopReconnecting() {
  StopRoutine(_reconnecting);
}
