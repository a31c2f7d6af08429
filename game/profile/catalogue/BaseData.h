#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "game/core/singletons/Singleton.h"
#include "game/records/JsonAccount.h"

// The player's data for the bank, the achievements and the abilities, such as the ids of the bought packs. It is loaded
// at each start-up before the bank's offers, and again at each refresh of the profile.
class BaseData : public Singleton<BaseData> {
 public:
  // Stores the data of the server's reply. Throws std::runtime_error if the server refused the request, or if a pack's
  // id is not a number.
  void Take(const JSON_BaseData& json);
  engine::Event<> OnBaseDataInited;

  std::vector<int> BoughtBankPacksIDs;
  decltype(JSON_BaseData::uach) UserAchievements;
  decltype(JSON_BaseData::abi) Abilities;
  decltype(JSON_BaseData::pig) Pig;
  int UserIapGroup = 0;          // the player's group; a set pack can be offered to one group only
  bool TakesTestOrders = false;  // whether the server accepts orders of the development store
};
