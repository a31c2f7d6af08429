#pragma once

#include <optional>
#include <string>
#include <vector>

#include "backend/accounts/Signatures.h"
#include "game/core/types/GameModeType.h"
#include "game/net/battle/BattleProtocol.h"

namespace backend {

// The web server's word to the battle servers that a player may do one operation there, as often as he likes until it
// runs out.
struct Ticket {
  static constexpr int kValiditySeconds = 300;

  int until = 0;  // seconds since 1970
  GameModeType mode = GameModeType::NONE;
  int map = 0;                    // its id; 0 leaves the choice to the server
  std::vector<int> team1, team2;  // a squad's users; the second is for battles of their own
  static void Describe(engine::ClassBuilder<Ticket>& is);
};

// Signs tickets and reads them, with the secret that the web server and the battle servers share.
class Tickets {
 public:
  explicit Tickets(std::string secret) : _signatures(std::move(secret)) {}

  std::string Sign(int user, battle::OperationCode operation, const Ticket& ticket);
  // Nothing for a text that is not ours, is for another user or operation, or has run out.
  std::optional<Ticket> Read(std::string_view text, int user, battle::OperationCode operation) const;

 private:
  Signatures _signatures;
};

}  // namespace backend
