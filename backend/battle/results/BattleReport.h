#pragma once

#include "game/net/protocol/UserSaveData.h"

namespace backend {

class Accounts;
class GameLogic;

// A closed ledger on its way from a battle server to the accounts. It is sent until it is acknowledged, so it may come
// any number of times.
struct BattleReport {
  int64_t id = 0;  // by chance; no other report has it
  int user = 0;
  gamelogic::UserSaveData changes;

  static BattleReport New(int user, gamelogic::UserSaveData changes);
  static void Describe(engine::ClassBuilder<BattleReport>& is);
};

// Changes the account unless this report has done so before, and tells its player. False when that cannot be stored:
// nothing has changed then, and the report must come again.
bool Pay(const BattleReport& report, Accounts& accounts, GameLogic& gameLogic);

}  // namespace backend
