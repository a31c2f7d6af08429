#pragma once

#include "backend/progression/Counting.h"
#include "game/net/protocol/UserSaveData.h"

namespace backend {

class Accounts;
class GameLogic;

// The results of one player in a battle. Battle servers send them to the accounts. An interim report is sent while the
// battle is running. The final report is repeated until it is confirmed, so it may arrive several times.
struct BattleReport {
  int64_t id = 0;  // random and unique
  int user = 0;
  gamelogic::UserSaveData changes;
  ActionCounts actions = {};

  static int64_t NewId();
  static BattleReport New(int user, gamelogic::UserSaveData changes);
  static void Describe(engine::ClassBuilder<BattleReport>& is);
};

// Applies the report to the account and notifies the player. Idempotent. Returns false if the account cannot be stored.
// In this case, nothing has changed, and the report must be sent again.
bool ApplyReport(const BattleReport& report, Accounts& accounts, GameLogic& gameLogic);

// Stores an interim report. It will be used if the battle server crashes before it can send the final one.
void SaveInterimReport(const BattleReport& soFar, Accounts& accounts, GameLogic& gameLogic);
// Applies the stored interim reports as if they were final. Call it only while no battle is running.
void ApplyInterimReports(Accounts& accounts, GameLogic& gameLogic);

}  // namespace backend
