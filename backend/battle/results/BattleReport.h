#pragma once

#include "backend/progression/Counting.h"
#include "game/net/protocol/UserSaveData.h"

namespace backend {

class Accounts;
class GameLogic;

// A ledger sent from a battle server to the accounts. A closed ledger is sent until it is acknowledged, so it may
// arrive several times.
struct BattleReport {
  int64_t id = 0;  // random and unique
  int user = 0;
  gamelogic::UserSaveData changes;
  ActionCounts actions = {};

  static int64_t NewId();
  static BattleReport New(int user, gamelogic::UserSaveData changes);
  static void Describe(engine::ClassBuilder<BattleReport>& is);
};

// Applies the report to the account and notifies the player. Idempotent. Returns false if it cannot be stored: then
// nothing has changed, and the report must be sent again.
bool ApplyReport(const BattleReport& report, Accounts& accounts, GameLogic& gameLogic);

// Stores what a player has earned so far, in case the battle server dies before its final report.
void SaveInterimReport(const BattleReport& soFar, Accounts& accounts, GameLogic& gameLogic);
// Pays the stored interim reports. Call it only while no battle is running.
void ApplyInterimReports(Accounts& accounts, GameLogic& gameLogic);

}  // namespace backend
