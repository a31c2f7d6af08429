#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/debug/Console.h"

namespace backend {

class Backend;
class SimulatedPlayer;
struct SearchNotice;

// Simulated players for a player who is alone on the server. When a real player searches for a battle, they join the
// same search. They are created by the first search, and disconnect some time after the last real player has left.
class SimulatedCrowd : public engine::Object {
 public:
  SimulatedCrowd(Backend& backend, std::string webServer, int players);
  ~SimulatedCrowd() override;
  bool IsEmpty() const { return _members.empty(); }  // true until the first search

  // Number of simulated players, "BackendPlayers"; a change applies to the next search.
  engine::ConsoleVariable<int> size;

 private:
  struct CrowdMember {
    std::unique_ptr<SimulatedPlayer> player;
    double lastNeeded = 0;  // when a real player was last in the same battle, in seconds on the real clock
  };
  void Follow(const SearchNotice& search);
  void RemoveUnneeded();
  bool IsSimulated(int user) const;
  // Whether the player's battle has a real player besides the user `other`.
  bool IsWithRealPlayer(const SimulatedPlayer& player, int other = 0) const;

  Backend& _backend;
  const std::string _webServer;
  std::vector<CrowdMember> _members;
};

}  // namespace backend
