#include "backend/RealtimeServer.h"

#include "engine/base/Log.h"

using namespace engine;

namespace backend {

RealtimeServer::RealtimeServer(int id, ServerNetworkType type, int number)
    : isRunning(Format("Backend{0}{1}", type, number), false), _item{.i = id, .t = static_cast<int>(type)} {
  _server.applications["PING"];  // lets everybody in who only looks for a way
  isRunning.OnChanged.Add(this, &RealtimeServer::OnRunningChanged);
}

void RealtimeServer::ServeInProcess() {
  _isInProcess = true;
  // The client also keeps addresses as numbers, so this one begins like one.
  _item.h = Format("10.0.0.{0}.inproc", _item.i);
  _item.tcp = 4530;
  _item.udp = 5055;
  isRunning.Set(true);
}

void RealtimeServer::Listen() {
  _item.h = "127.0.0.1";
  isRunning.Set(true);
}

void RealtimeServer::OnRunningChanged(const bool& runs) {
  if (!runs) return _server.Stop();
  if (!Open()) Log::Error("[RealtimeServer] {0} cannot listen", isRunning.Name());
}

bool RealtimeServer::Open() {
  if (_isInProcess) {
    return _server.ListenInProcess(Format("{0}:{1}", _item.h, _item.tcp)) &&
           _server.ListenInProcess(Format("{0}:{1}", _item.h, _item.udp));
  }
  // The system chooses the ports, and they stay.
  const int tcp = _server.Listen(PeerProtocol::Tcp, _item.tcp);
  const int udp = _server.Listen(PeerProtocol::Udp, _item.udp);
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
