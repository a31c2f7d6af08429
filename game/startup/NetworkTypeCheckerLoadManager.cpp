/*
 * Sends one UDP probe to each listed address and port, and derives from the answers which IP
 * family the game uses. Load starts the probes together; each lives on its own scene object, is
 * driven by the physics step, and reports back once through a callback. The manager counts the
 * reports, collects the ports that answered, and raises OnLoadComplete once per run.
 */
#include "game/startup/NetworkTypeCheckerLoadManager.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

std::string IPData::FullAddress() const {
  return Format("{0}:{1}", IP, UDPPort);
}

class NetworkTypeCheckerLoadManagerHelper::Client : public Listener {
 public:
  explicit Client(NetworkTypeCheckerLoadManagerHelper& probe) : Listener(PeerProtocol::Udp), _probe(probe) {}
  void OnStatusChanged(StatusCode status) override {
    Log::Info("[NetworkTypeChecker.OnStatusChanged(...)] statusCode={0}, ServerAddress={1}, PeerState={2}, Ping={3}",
              status, _probe._address.FullAddress(), Peer().State(), Peer().RoundTripTime());
    if (status == StatusCode::Disconnect || status == StatusCode::TimeoutDisconnect) _probe.Report(false);
  }

 private:
  NetworkTypeCheckerLoadManagerHelper& _probe;
};

void NetworkTypeCheckerLoadManagerHelper::Start(const IPData& address, Done done) {
  static int count = 0;
  SceneObject& object = SceneObject::Create(Format("NetworkTypeCheckerLoadManagerHelper_({0})", count++));
  // A scene change would otherwise remove the probe before it reports, and the count of running
  // probes could not reach zero.
  SceneObject::KeepAcrossScenes(object);
  NetworkTypeCheckerLoadManagerHelper& probe = object.AddComponent<NetworkTypeCheckerLoadManagerHelper>();
  // Set before Connect, because the client's status handler reads the address and reports through
  // the callback.
  probe._address = address;
  probe._done = std::move(done);
  probe._client = std::make_unique<Client>(probe);
  Log::Info("[NetworkTypeChecker.Connect()] IP={0}", address.FullAddress());
  probe._client->Connect(address.FullAddress(), "PING");
}

void NetworkTypeCheckerLoadManagerHelper::OnPhysicsStep() {
  constexpr float kTimeout = 2.0f;
  if (!_done) return;
  _client->Service();
  if (!_done) return;  // the service reported the end
  _time += Time::PhysicsDelta();
  // The connection is tested before the time, so an answer in the very step that passes two
  // seconds still counts.
  if (_client->IsPeerConnected()) {
    Report(true);
  } else if (_time > kTimeout) {
    Log::Error("Cant connect via {0} because of timeout. Try to connect via IPV6.", _address.Type);
    Report(false);
  }
}

void NetworkTypeCheckerLoadManagerHelper::Report(bool success) {
  if (!_done) return;
  // The callback is emptied before it is called, so a report that arrives during or after it finds
  // nothing to call.
  std::exchange(_done, nullptr)(_address, success);
  SceneObject::Destroy(&Owner());
}

bool NetworkTypeCheckerLoadManager::Load() {
  if (!_complete) return false;
  BaseServersConfig& servers = ServerConfigManager::Instance();
  std::vector<IPData> addresses;
  for (const IPType type : {IPType::IPV4, IPType::IPV6}) {
    for (const ServerConfigPtr& server : servers.GetServersByProtocol(type)) {
      const std::string& host = type == IPType::IPV6 ? server->HostV6 : server->HostV4();
      // A server with two UDP ports gives two probes in each family under which it is listed.
      for (const int port : server->UdpPorts) addresses.push_back({host, port, type});
    }
  }
  if (addresses.empty()) return false;
  // Comes after the check for an empty list, so that a call that starts nothing keeps the ports
  // found earlier.
  servers.ClearFavoriteUdpPorts();
  _complete = false;
  ++_run;
  _running = static_cast<int>(addresses.size());
  for (const IPData& address : addresses) {
    NetworkTypeCheckerLoadManagerHelper::Start(address,
                                               [self = Ref(this), run = _run](const IPData& tried, bool success) {
                                                 if (self) self->OnCheckDone(run, tried, success);
                                               });
  }
  return true;
}

void NetworkTypeCheckerLoadManager::OnCheckDone(int run, const IPData& address, bool success) {
  Log::Info("{0}:{1} {2} Success: {3}", address.IP, address.UDPPort, address.Type, success);
  if (success) {
    ServerConfigManager::Instance().AddFavoriteUdpPort(address.UDPPort);
    (address.Type == IPType::IPV4 ? _ipV4ok : _ipV6ok) = true;
  }
  if (run != _run) return;
  --_running;
  // With four probes, an IPv6 success first leaves three and the run goes on; an IPv4 success next
  // ends it. The last two still add their ports, but cannot complete the run again.
  if (_running == 0 || (success && address.Type == IPType::IPV4)) OnCheckNetworkDone();
}

void NetworkTypeCheckerLoadManager::OnCheckNetworkDone() {
  if (std::exchange(_complete, true)) return;
  // IPv4 is also the result when nothing answered. The choice is stored before the event, so that
  // its receivers already see it.
  const IPType chosen = _ipV6ok && !_ipV4ok ? IPType::IPV6 : IPType::IPV4;
  ServerConfigManager::Instance().AvailableIPType = chosen;
  Log::Info("[NetworkTypeCheckerLoadManager] Chosen IP type={0}", chosen);
  OnLoadComplete();
}
