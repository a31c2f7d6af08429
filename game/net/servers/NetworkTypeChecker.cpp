/*
 * Probes the listed servers over both address families and stores the outcome in
 * ServerConfigManager. Run collects the addresses and starts one helper object for each of them. A
 * helper services its own connection in the physics steps until it connects, ends or times out,
 * and then calls OnCheckDone with the result. OnCheckDone records the ports and families that work
 * and counts down the pending probes; OnCheckNetworkDone then selects the family and raises
 * OnComplete.
 */
#include "game/net/servers/NetworkTypeChecker.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Network.h"
#include "engine/scene/SceneObject.h"
#include "game/net/realtime/Listener.h"
#include "game/net/servers/ServerConfigManager.h"

using namespace engine;

// An address to probe.
struct IPData {
  std::string IP;
  int Port = 0;
  IPType Type = IPType::None;
  PeerProtocol Protocol = PeerProtocol::Udp;
  std::string FullAddress() const { return Format("{0}:{1}", IP, Port); }
};

namespace {

// Tries to connect to one address for two seconds, reports the result once, and destroys itself.
class NetworkTypeCheckerLoadManagerHelper : public Component {
 public:
  static void Try(const IPData& address, Callback<const IPData&, bool> onCheckDone) {
    static int count = 0;
    // This failure is reported from inside of Try, so the caller's counters must be ready before
    // the call.
    if (address.Type == IPType::IPV6 && !Network::Get().HasIpv6()) {
      Log::Info("System does not support IPV6. Using IPV4 now.");
      return onCheckDone(address, false);
    }
    SceneObject& object = SceneObject::Create(Format("NetworkTypeCheckerLoadManagerHelper_({0})", count++));
    // A probe lost in a scene change would never report, and its run could keep waiting for it.
    SceneObject::KeepAcrossScenes(object);
    auto& probe = object.AddComponent<NetworkTypeCheckerLoadManagerHelper>();
    probe._address = address;
    probe._onCheckDone = std::move(onCheckDone);
    Log::Info("[NetworkTypeChecker.Connect()] IP={0}", address.FullAddress());
    // The client is built for UDP, so the protocol of the address has to be set before connecting.
    probe._client.Peer().SetProtocol(address.Protocol);
    probe._client.Connect(address.FullAddress(), "PING");
  }

  void OnPhysicsStep() override {
    constexpr float kTimeoutSeconds = 2.0f;
    if (_hasReported) return;
    _client.Service();
    _time += Time::PhysicsDelta();
    // A refused connection ends the probe at once, without waiting for the timeout.
    if (_client.IsPeerConnected() || _client.hasEnded) return Report();
    // With steps of 0.5 seconds, the fourth step reaches 2.0 and still waits; the fifth reports a
    // failure.
    if (_time <= kTimeoutSeconds) return;
    Log::Error("Cant connect via {0} because of timeout. Try to connect via IPV6.", _address.Type);
    Report();
  }

 private:
  struct Client : Listener {
    Client() : Listener(PeerProtocol::Udp) {}
    void OnStatusChanged(StatusCode status) override {
      Log::Info("[NetworkTypeChecker.OnStatusChanged(...)] statusCode={0}, PeerState={1}, Ping={2}", status,
                Peer().State(), Peer().RoundTripTime());
      hasEnded |= status == StatusCode::Disconnect || status == StatusCode::TimeoutDisconnect;
    }
    bool hasEnded = false;
  };

  void Report() {
    // Further steps return early from now on, so the callback runs once.
    _hasReported = true;
    SceneObject::Destroy(&Owner());
    _onCheckDone(_address, _client.IsPeerConnected());
  }

  IPData _address;
  Client _client;
  Callback<const IPData&, bool> _onCheckDone;
  float _time = 0;
  bool _hasReported = false;
};

}  // namespace

void NetworkTypeChecker::Run() {
  BaseServersConfig& servers = ServerConfigManager::Instance();
  std::vector<IPData> addresses;
  for (const IPType type : {IPType::IPV4, IPType::IPV6}) {
    for (const ServerConfigPtr& server : servers.GetServersByProtocol(type)) {
      const std::string& host = type == IPType::IPV6 ? server->HostV6 : server->HostV4();
      // A TCP server gets one probe, for its first port. A UDP server gets one per port, to learn
      // which of them work: ports 7001 and 7002 make two probes.
      if (server->FastProtocol(host) == PeerProtocol::Tcp) {
        addresses.push_back({host, server->GetTcpPort(), type, PeerProtocol::Tcp});
        continue;
      }
      for (const int port : server->UdpPorts) addresses.push_back({host, port, type});
    }
  }
  servers.ClearFavoriteUdpPorts();
  // This must come before OnCheckNetworkDone, which returns without raising OnComplete while the
  // flag is true.
  _isComplete = false;
  // The full number is set before the first probe starts, because Try can report immediately and
  // count down.
  _running = static_cast<int>(addresses.size());
  if (addresses.empty()) return OnCheckNetworkDone();
  const auto take = [this, run = ++_run](const IPData& tried, bool success) { OnCheckDone(run, tried, success); };
  for (const IPData& address : addresses) NetworkTypeCheckerLoadManagerHelper::Try(address, {this, take});
}

void NetworkTypeChecker::OnCheckDone(int run, const IPData& address, bool success) {
  Log::Info("{0}:{1} {2} Success: {3}", address.IP, address.Port, address.Type, success);
  if (success) {
    // Late replies of an earlier run also get here: they still tell which ports and families work.
    if (address.Protocol == PeerProtocol::Udp) ServerConfigManager::Instance().AddFavoriteUdpPort(address.Port);
    (address.Type == IPType::IPV4 ? _ipV4ok : _ipV6ok) = true;
  }
  if (run != _run) return;
  --_running;
  // A reply over IPv6 does not end the run early, since one over IPv4 may still come and takes
  // precedence.
  if (_running == 0 || (success && address.Type == IPType::IPV4)) OnCheckNetworkDone();
}

void NetworkTypeChecker::OnCheckNetworkDone() {
  // After an early end over IPv4, the last pending probe brings the count to 0 and calls this
  // again. That second call stops here.
  if (std::exchange(_isComplete, true)) return;
  // If neither family has replied, IPv4 is chosen.
  const IPType chosen = _ipV6ok && !_ipV4ok ? IPType::IPV6 : IPType::IPV4;
  ServerConfigManager::Instance().AvailableIPType = chosen;
  Log::Info("[NetworkTypeCheckerLoadManager] Chosen IP type={0}", chosen);
  OnComplete();
}
