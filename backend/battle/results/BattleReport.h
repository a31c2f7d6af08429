#pragma once

#include "backend/progression/Counting.h"
#include "game/net/protocol/UserSaveData.h"

namespace backend {

class Accounts;
class GameLogic;

// A ledger on its way from a battle server to the accounts. Once it is closed it is sent until it is acknowledged, so
// it may come any number of times.
struct BattleReport {
  int64_t id = 0;  // by chance; no other ledger has it
  int user = 0;
  gamelogic::UserSaveData changes;
  ActionCounts actions = {};

  static int64_t NewId();
  static BattleReport New(int user, gamelogic::UserSaveData changes);
  static void Describe(engine::ClassBuilder<BattleReport>& is);
};

// Changes the account unless this report has done so before, and tells its player. False when that cannot be stored:
// nothing has changed then, and the report must come again.
bool ApplyReport(const BattleReport& report, Accounts& accounts, GameLogic& gameLogic);

// Notes what a player has earned so far, in case that his battle's server dies and the report never comes.
void SaveInterimReport(const BattleReport& soFar, Accounts& accounts, GameLogic& gameLogic);
// Pays what is noted: no battle is under way any more.
void ApplyInterimReports(Accounts& accounts, GameLogic& gameLogic);

}  // namespace backend
