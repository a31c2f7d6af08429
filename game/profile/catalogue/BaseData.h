#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "game/core/singletons/Singleton.h"
#include "game/records/JsonAccount.h"

// What the bank, the achievements and the abilities need to know of the player. Each start-up fills it before them.
class BaseData : public Singleton<BaseData> {
 public:
  // std::runtime_error for a refusal, and for a pack's id that is no number.
  void Take(const JSON_BaseData& json);
  engine::Event<> OnBaseDataInited;

  std::vector<int> BoughtBankPacksIDs;
  decltype(JSON_BaseData::uach) UserAchievements;
  decltype(JSON_BaseData::abi) Abilities;
  decltype(JSON_BaseData::pig) Pig;
  int UserIapGroup = 0;          // which of the store's offers the player gets
  bool TakesTestOrders = false;  // of the development store
};
