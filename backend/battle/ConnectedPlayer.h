#pragma once

#include <memory>

#include "backend/battle/kits/Dossier.h"
#include "engine/net/Server.h"

namespace backend {

class Room;

// How much an account may ask of the battle servers. Each count throws WireError when it is too much.
class RateLimits {
 public:
  // All that he sends: no more than a room full of bots could need.
  void LimitOperations() { _operations.Count(); }
  // And also what a player does now and then, and what makes much for others to read: no faster than any hand.
  void LimitRareOperations() { _rareOperations.Count(); }
  // Every client of a room builds a fighter for one who comes.
  void LimitArrivals() { _arrivals.Count(); }
  bool MayArrive() const { return _arrivals.IsRenewed() || _arrivals.used < _arrivals.most; }
  bool AreRenewed() const { return _operations.IsRenewed() && _rareOperations.IsRenewed() && _arrivals.IsRenewed(); }

 private:
  struct RateLimit {
    void Count();
    bool IsRenewed() const;
    int most;
    double seconds;
    int used = 0;
    double since = 0;
  };
  RateLimit _operations{10'000, 2}, _rareOperations{20, 2}, _arrivals{8, 20};
};

// A signed-in player's connection to a battle server. It ends with the connection, so a Ref says whether he is there.
struct ConnectedPlayer : engine::Object {
  ConnectedPlayer(engine::ServerClient& client, Dossier player, bool runsBots, std::shared_ptr<RateLimits> rateLimits)
      : connection(&client), dossier(std::move(player)), runsBots(runsBots), rateLimits(std::move(rateLimits)) {}
  int UserID() const { return dossier.profile.AuthID; }

  const engine::Ref<engine::ServerClient> connection;
  const Dossier dossier;  // as the account service told it when he came
  const bool runsBots;    // a client without a game says that it cannot
  const std::shared_ptr<RateLimits> rateLimits;
  engine::Ref<Room> room;     // that he plays in or watches
  bool hasGameState = false;  // of that room: he follows its battle
};

}  // namespace backend
