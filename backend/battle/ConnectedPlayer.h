#pragma once

#include <memory>

#include "backend/battle/kits/Dossier.h"
#include "engine/net/Server.h"

namespace backend {

class Room;

// Limits the requests of one account to the battle servers. Each function counts a request, and throws WireError if
// there were too many.
class RateLimits {
 public:
  // Counts an operation of any kind. The limit is enough for a client that runs all bots of a room.
  void LimitOperations() { _operations.Count(); }
  // Counts an operation that clients send rarely, or that causes many messages to other clients. Call LimitOperations
  // for it, too. Nobody can click fast enough to reach the limit.
  void LimitRareOperations() { _rareOperations.Count(); }
  // Counts how often the player enters a room. This is limited, because all clients in the room then create a fighter.
  void LimitArrivals() { _arrivals.Count(); }
  bool MayArrive() const { return _arrivals.IsRenewed() || _arrivals.used < _arrivals.maxCount; }
  bool AreRenewed() const { return _operations.IsRenewed() && _rareOperations.IsRenewed() && _arrivals.IsRenewed(); }

 private:
  struct RateLimit {
    void Count();
    bool IsRenewed() const;
    int maxCount;
    double seconds;
    int used = 0;
    double since = 0;
  };
  RateLimit _operations{10'000, 2}, _rareOperations{20, 2}, _arrivals{8, 20};
};

// A signed-in player's connection to a battle server. The object is destroyed with the connection, so a Ref to it shows
// whether the player is connected.
struct ConnectedPlayer : engine::Object {
  ConnectedPlayer(engine::ServerClient& client, Dossier player, bool runsBots, std::shared_ptr<RateLimits> rateLimits)
      : connection(&client), dossier(std::move(player)), runsBots(runsBots), rateLimits(std::move(rateLimits)) {}
  int UserID() const { return dossier.profile.AuthID; }

  const engine::Ref<engine::ServerClient> connection;
  const Dossier dossier;  // the player's account data when he connected
  const bool runsBots;    // whether the client can simulate bots; false for a simulated player, who has no game
  const std::shared_ptr<RateLimits> rateLimits;
  engine::Ref<Room> room;  // the room in which he plays or watches
  // Whether the client has received the room's game state; before that, the player does not take part in the battle.
  bool hasGameState = false;
};

}  // namespace backend
