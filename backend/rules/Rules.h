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

// An item in a chest, with the type numbers of the chest's reply.
struct Drop {
  int type = 0, id = 0, count = 0;
  static void Describe(engine::ClassBuilder<Drop>& is);
};

// An operation that the web server has approved and the game-logic server carries out.
struct Approval {
  std::string name;                         // the player's new name
  std::optional<gamelogic::MainStat> gain;  // added to the profile, and sent to the client
  int subject = 0;                          // id of the kit, item, upgrade chain or chest
  std::vector<int> items;                   // item ids for the slots, or the rank of an upgrade
  bool usesFreeChange = false;              // uses one of the player's free name changes
  bool isBought = false;                    // whether the part or chest is bought; false: the player already owns it
  int gold = 0;                             // price for finishing an upgrade at once
  std::vector<Drop> drops;                  // what the chest holds
  int number = 0;                           // how many chests of this type were opened before
  uint32_t nextTime = 0;                    // when the next free chest is available; 0 if this one is not free
  // For a claimed step: what kind of reward it belongs to, because seasons and events share an operation, and when the
  // current run of that season or event began.
  RewardSource source = {};
  int64_t period = 0;
  AdvertPlace advert = {};  // the advert that pays for the operation
  static void Describe(engine::ClassBuilder<Approval>& is);
};

struct Change {
  Account& account;  // a copy that is stored only on success
  const Approval& approval;
  Accounts& accounts;  // all accounts
};

// Checks the requirements of an operation and applies its effects to the draft, except the gain. The client subtracts
// the price itself. The web server calls this to approve the operation, and the game-logic server to carry it out.
// Returns the reason if it is refused; the draft must then be discarded.
ErrorInfo::CODE ApplyRules(gamelogic::OperationCode operation, const Change& change);

}  // namespace backend
