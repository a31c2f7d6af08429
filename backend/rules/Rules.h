#pragma once

#include <optional>
#include <string>
#include <vector>

#include "backend/rules/Adverts.h"
#include "game/core/diagnostics/ErrorInfo.h"
#include "game/net/protocol/GameLogicProtocol.h"
#include "game/net/protocol/UserSaveData.h"
#include "game/records/Reward.h"

namespace backend {

struct Account;
class Accounts;

// What a player gets from a chest. `type` is a number that the client reads in the chest's reply.
struct Drop {
  int type = 0, id = 0, count = 0;
  static void Describe(engine::ClassBuilder<Drop>& is);
};

// An operation that the web server has approved and the game-logic server carries out.
struct Approval {
  std::string name;                         // the player's new name
  std::optional<gamelogic::MainStat> gain;  // amounts that are added to the profile and sent to the client
  int subject = 0;                          // id of what the operation is about: a kit, item, upgrade chain or chest
  std::vector<int> items;                   // item ids for the slots, or the rank of an upgrade
  bool usesFreeChange = false;              // whether the player pays with one of his free name changes
  bool isBought = false;                    // whether the part or chest is bought; false: the player already owns it
  int gold = 0;                             // price for finishing an upgrade at once
  std::vector<Drop> drops;                  // what the player gets from the chest
  int number = 0;                           // how many chests of this type the player has opened before
  uint32_t nextTime = 0;                    // when the next free chest is available; 0 if this one is not free
  // For claiming the reward of a step of a season or an event. `source` says which of the two it is. `period` is the
  // time at which this season or event began, or at which the player claimed the daily bonus.
  RewardSource source = {};
  int64_t period = 0;
  AdvertPlace advert = {};  // the advert with which the player pays
  static void Describe(engine::ClassBuilder<Approval>& is);
};

struct Change {
  Account& account;  // a copy of the account; it is only stored if the operation succeeds
  const Approval& approval;
  Accounts& accounts;  // all accounts
};

// Checks whether an operation is allowed, and carries it out on the copy `change.account`. Does not add the approval's
// gain. The client subtracts the price itself. The web server calls this function to approve the operation, and the
// game-logic server to carry it out. If it returns an error, the copy must not be used.
ErrorInfo::CODE ApplyRules(gamelogic::OperationCode operation, const Change& change);

}  // namespace backend
