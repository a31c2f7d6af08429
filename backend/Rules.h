#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/core/diagnostics/ErrorInfo.h"
#include "game/net/protocol/GameLogicProtocol.h"
#include "game/net/protocol/UserSaveData.h"

namespace backend {

struct Account;
class Accounts;

// What the web server approves and the game-logic server carries out.
struct Approval {
  std::string name;                         // the player's new one
  std::optional<gamelogic::MainStat> gain;  // added to the profile; the client hears of it
  int subject = 0;                          // the kit, weapon, blueprint, card or logo that it is about
  std::vector<int> items;                   // ids for its slots
  bool usesFreeChange = false;              // of the name
  static void Describe(engine::ClassBuilder<Approval>& is);
};

struct Change {
  Account& account;  // a draft
  const Approval& approval;
  Accounts& accounts;  // everybody
};

// What an operation needs, and what it does to a profile but for its gain; the client takes the price off by itself.
// Both servers go by it: the web server when it approves, the game-logic server when it carries out. Answers why it may
// not be done, and the draft is spoilt then.
ErrorInfo::CODE ApplyRules(gamelogic::OperationCode operation, const Change& change);

}  // namespace backend
