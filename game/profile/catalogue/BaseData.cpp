/*
 * Copies an accepted reply into the fields and raises OnBaseDataInited last, so that its listeners
 * find all the new values in place.
 */
#include "game/profile/catalogue/BaseData.h"

#include <stdexcept>

#include "game/records/BankGoods.h"

void BaseData::Take(const JSON_BaseData& json) {
  if (!json.result) throw std::runtime_error("[BaseDataJsonLoadManager] OnLoadItems result is false");
  BoughtBankPacksIDs = ReadIdList(json.bpa);
  UserAchievements = json.uach;
  Abilities = json.abi;
  Pig = json.pig;
  UserIapGroup = json.uig;
  TakesTestOrders = json.ts;
  OnBaseDataInited();
}
