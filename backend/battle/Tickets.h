#pragma once

#include <optional>
#include <string>
#include <vector>

#include "backend/accounts/Signatures.h"
#include "game/core/types/GameModeType.h"
#include "game/net/battle/BattleProtocol.h"

namespace backend {

// The web server's permission for a player to use one operation of the battle servers, any number of times until it
// expires.
struct Ticket {
  static constexpr int kValiditySeconds = 300;

  int until = 0;  // seconds since 1970
  GameModeType mode = GameModeType::NONE;
  int map = 0;                    // map id; 0: the server chooses
  std::vector<int> team1, team2;  // user ids of a squad; the second team is for custom games
  static void Describe(engine::ClassBuilder<Ticket>& is);
};

// Signs and verifies tickets with the secret that the web server and the battle servers share.
class Tickets {
 public:
  explicit Tickets(std::string secret) : _signatures(std::move(secret)) {}

  std::string Sign(int user, battle::OperationCode operation, const Ticket& ticket);
  // Returns nothing for a text with a wrong signature, for another user or operation, or after its expiry.
  std::optional<Ticket> Read(std::string_view text, int user, battle::OperationCode operation) const;

 private:
  Signatures _signatures;
};

}  // namespace backend
