#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/debug/Console.h"

namespace backend {

class Backend;
class SimulatedPlayer;
struct SearchNotice;

// Simulated players, who play with a real player when nobody else is on the server. They are created when a real player
// first searches for a battle, and join his search. They disconnect some time after the last real player has left.
class SimulatedCrowd : public engine::Object {
 public:
  SimulatedCrowd(Backend& backend, std::string webServer, int players);
  ~SimulatedCrowd() override;
  bool IsOffline() const;  // whether no simulated player is connected; then the crowd needs no frames

  // Number of simulated players, "BackendPlayers"; a change applies to the next search.
  engine::ConsoleVariable<int> size;

 private:
  struct CrowdMember {
    std::unique_ptr<SimulatedPlayer> player;
    double lastNeeded = 0;  // when the player last had a real player in his battle, in seconds on the real clock
  };
  void Follow(const SearchNotice& search);
  void RemoveUnneeded();
  bool IsSimulated(int user) const;
  // Whether a real player is in the same battle as `player`. The user `other` does not count.
  bool IsWithRealPlayer(const SimulatedPlayer& player, int other = 0) const;

  Backend& _backend;
  const std::string _webServer;
  std::vector<CrowdMember> _members;
};

}  // namespace backend
