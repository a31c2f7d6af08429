#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/debug/Console.h"

namespace backend {

class Backend;
class SimulatedPlayer;
struct SearchNotice;

// Company for a lone player: when somebody looks for a battle, simulated players look for the same one. They go home a
// while after the last real player, and until the first search they do not exist.
class SimulatedCrowd : public engine::Object {
 public:
  SimulatedCrowd(Backend& backend, std::string webServer, int players);
  ~SimulatedCrowd() override;
  bool IsEmpty() const { return _extras.empty(); }  // until somebody searches

  engine::ConsoleVariable<int> size;  // "BackendPlayers"; it holds from the next search on

 private:
  struct Extra {
    std::unique_ptr<SimulatedPlayer> player;
    double lastNeeded = 0;  // seconds on the real clock
  };
  void Follow(const SearchNotice& search);
  void SendLonelyHome();
  bool IsSimulated(int user) const;
  bool IsWithRealPlayer(const SimulatedPlayer& player, int other = 0) const;  // than this one

  Backend& _backend;
  const std::string _webServer;
  std::vector<Extra> _extras;
};

}  // namespace backend
