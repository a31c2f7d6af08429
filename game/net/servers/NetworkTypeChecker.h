#pragma once

#include "engine/base/Event.h"

struct IPData;

// Finds out by which address family, and on which UDP ports, the listed servers can be reached: all of a sample at
// once. The first IPv4 answer settles the family; IPv6 is taken only when nothing answered over IPv4.
class NetworkTypeChecker : public engine::Object {
 public:
  void Run();
  bool IsChecking() const { return !_complete; }
  engine::Event<> OnComplete;

 private:
  void OnCheckDone(int run, const IPData& address, bool success);
  void OnCheckNetworkDone();

  int _run = 0;      // late answers of an earlier one only add their port
  int _running = 0;  // probes of this run
  bool _complete = true;
  bool _ipV4ok = false, _ipV6ok = false;  // kept from run to run
};
