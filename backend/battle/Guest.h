#pragma once

#include "backend/battle/BattleTime.h"
#include "backend/battle/kits/Dossier.h"
#include "engine/net/Server.h"

namespace backend {

class Room;

// A signed-in player's connection to a battle server. It ends with the connection, so a Ref says whether he is there.
struct Guest : engine::Object {
  Guest(engine::ServerClient& client, Dossier player, bool runsBots)
      : connection(&client), dossier(std::move(player)), runsBots(runsBots) {}
  int UserID() const { return dossier.profile.AuthID; }
  // To be called for all that he sends. WireError when it is more than a room full of bots could need.
  void CountOperation(BattleTime now) { _operations.Count(now); }
  // And also for what a player does now and then, and what makes much for others to read: chat, coming and going.
  // WireError when he does it faster than any hand.
  void CountRareOperation(BattleTime now) { _rareOperations.Count(now); }

  const engine::Ref<engine::ServerClient> connection;
  const Dossier dossier;      // as the registry told it when he came
  const bool runsBots;        // a client without a game says that it cannot
  engine::Ref<Room> room;     // that he plays in or watches
  bool hasGameState = false;  // of that room: he follows its battle

 private:
  // So many in two seconds.
  struct Allowance {
    void Count(BattleTime now);
    int most, used = 0;
    BattleTime since = {};
  };
  Allowance _operations{10'000}, _rareOperations{20};
};

}  // namespace backend
