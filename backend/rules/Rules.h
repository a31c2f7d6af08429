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

// What a chest gives, as its reply numbers it.
struct Drop {
  int type = 0, id = 0, count = 0;
  static void Describe(engine::ClassBuilder<Drop>& is);
};

// What the web server approves and the game-logic server carries out.
struct Approval {
  std::string name;                         // the player's new one
  std::optional<gamelogic::MainStat> gain;  // added to the profile; the client hears of it
  int subject = 0;                          // the kit, item, upgrade chain or chest that it is about
  std::vector<int> items;                   // ids for its slots; the rank of an upgrade
  bool usesFreeChange = false;              // of the name
  bool isBought = false;                    // a part or a chest; else it belongs to the player already
  int gold = 0;                             // for not waiting until an upgrade is done
  std::vector<Drop> drops;                  // what the chest holds
  int number = 0;                           // how many of its type were opened before it
  uint32_t nextTime = 0;                    // when the next free one opens; 0 for one that is not free
  // Of a step that is claimed: who gives it, as an operation may serve several, and since when its round runs.
  RewardSource source = {};
  int64_t period = 0;
  AdvertPlace advert = {};  // that pays for it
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
