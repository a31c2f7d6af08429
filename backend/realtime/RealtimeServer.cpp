#include "backend/realtime/RealtimeServer.h"

#include "engine/base/Log.h"

using namespace engine;

namespace backend {

RealtimeServer::RealtimeServer(int id, ServerNetworkType type, int number)
    : isRunning(SwitchName(type, number), false), _item{.i = id, .t = static_cast<int>(type)} {
  _server.applications["PING"].isForAnonymousClients = true;  // clients measure the ping before they have a session
  isRunning.OnChanged.Add(this, &RealtimeServer::OnRunningChanged);
}

std::string RealtimeServer::SwitchName(ServerNetworkType type, int number) {
  return Format("Backend{0}{1}", type, number);
}

void RealtimeServer::ServeInProcess() {
  _isInProcess = true;
  // The address begins like an IPv4 address, because the client also stores it as an integer.
  _item.h = Format("10.0.0.{0}.inproc", _item.i);
  _item.tcp = 4530;
  _item.udp = 5055;
  isRunning.Set(true);
}

bool RealtimeServer::Listen(const std::string& address, int tcpPort, int udpPort) {
  _item.h = address;
  _item.tcp = tcpPort;
  _item.udp = udpPort;
  isRunning.Set(true);
  return _isOpen;
}

void RealtimeServer::OnRunningChanged(const bool& runs) {
  if (!runs) return _server.Stop();
  _isOpen = Open();
  if (!_isOpen) Log::Error("[RealtimeServer] {0} cannot listen at {1}:{2}", isRunning.Name(), _item.h, _item.udp);
}

bool RealtimeServer::Open() {
  if (_isInProcess) {
    return _server.ListenInProcess(Format("{0}:{1}", _item.h, _item.tcp)) &&
           _server.ListenInProcess(Format("{0}:{1}", _item.h, _item.udp));
  }
  // Stores the ports that the system has chosen, so that the server uses them again after a restart.
  const int tcp = _server.Listen(PeerProtocol::Tcp, _item.tcp, _item.h);
  const int udp = _server.Listen(PeerProtocol::Udp, _item.udp, _item.h);
  if (tcp == 0 || udp == 0) return false;
  _item.tcp = tcp;
  _item.udp = udp;
  return true;
}

void RealtimeServer::DropClients() {
  if (!isRunning.Get()) return;
  _server.Stop();
  Open();
}

}  // namespace backend
