#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "game/net/realtime/Listener.h"
#include "game/net/servers/ServerConfigManager.h"

// One address that is tried.
struct IPData {
  std::string IP;
  int UDPPort = 0;
  IPType Type = IPType::None;
  std::string FullAddress() const;
};

// Tries for two seconds to reach one address, reports once, and goes.
class NetworkTypeCheckerLoadManagerHelper : public engine::Component {
 public:
  using Done = std::function<void(const IPData&, bool success)>;
  static void Start(const IPData& address, Done done);

  void OnPhysicsStep() override;

 private:
  class Client;
  void Report(bool success);

  IPData _address;
  std::unique_ptr<Listener> _client;
  Done _done;
  float _time = 0;
};

// Finds out by which address family, and on which UDP ports, the listed servers can be reached: all of a sample at
// once. The first IPv4 answer settles the family; IPv6 is taken only when nothing answered over IPv4.
class NetworkTypeCheckerLoadManager : public engine::Object {
 public:
  // False, and nothing starts, while a run is on its way or no server is listed.
  bool Load();
  engine::Event<> OnLoadComplete;

 private:
  void OnCheckDone(int run, const IPData& address, bool success);
  void OnCheckNetworkDone();

  int _run = 0;      // late answers of an earlier one only add their port
  int _running = 0;  // probes of this run
  bool _complete = true;
  bool _ipV4ok = false, _ipV6ok = false;  // kept from run to run
};
