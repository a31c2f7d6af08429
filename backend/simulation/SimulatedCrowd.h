#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/debug/Console.h"

namespace backend {

class SimulatedPlayer;

// Company for a tester: after "BackendPlayers = 9", nine simulated players look for a team battle, and for the next one
// when theirs is over.
class SimulatedCrowd : public engine::Object {
 public:
  explicit SimulatedCrowd(std::string webServer);
  ~SimulatedCrowd() override;

  engine::ConsoleVariable<int> size{"BackendPlayers", 0};

 private:
  void KeepSearching();

  const std::string _webServer;
  std::vector<std::unique_ptr<SimulatedPlayer>> _players;
  double _nextLook = 0;  // seconds on the real clock
};

}  // namespace backend
