#pragma once

#include "engine/base/Event.h"

struct IPData;

// Finds out which address family and which UDP ports can reach the listed servers, by probing a sample of them in
// parallel. The first reply over IPv4 selects IPv4. IPv6 is used only if there is no reply over IPv4.
class NetworkTypeChecker : public engine::Object {
 public:
  void Run();
  bool IsChecking() const { return !_isComplete; }
  engine::Event<> OnComplete;

 private:
  void OnCheckDone(int run, const IPData& address, bool success);
  void OnCheckNetworkDone();

  int _run = 0;      // number of this run; late replies to earlier runs do not end it
  int _running = 0;  // pending probes of this run
  bool _isComplete = true;
  bool _ipV4ok = false, _ipV6ok = false;  // whether any server has replied, in this run or an earlier one
};
