/*
 * Maps chests to the places of their adverts and counts rewarded adverts in the account, where one
 * time window covers the counters of all places.
 */
#include "backend/rules/Adverts.h"

#include <algorithm>

#include "backend/accounts/Account.h"
#include "backend/rules/Documents.h"
#include "engine/base/Time.h"
#include "game/core/config/Configuration.h"

using namespace engine;

namespace backend {

AdvertPlace AdvertFor(ChestType type) {
  constexpr std::pair<ChestType, AdvertPlace> kPlaces[] = {
      {ChestType::VIDEO, AdvertPlace::VideoChest},       {ChestType::SUPPLY_VIDEO, AdvertPlace::VideoSupplyChest},
      {ChestType::FREE_GOLD, AdvertPlace::FreeGold},     {ChestType::CHEST_TYPE_ADS_T10, AdvertPlace::T10},
      {ChestType::CHEST_TYPE_ADS_T11, AdvertPlace::T11}, {ChestType::CHEST_TYPE_ADS_T12, AdvertPlace::T12},
      {ChestType::CHEST_TYPE_ADS_T13, AdvertPlace::T13}};
  const auto found = std::ranges::find(kPlaces, type, [](const auto& row) { return row.first; });
  return found == std::end(kPlaces) ? AdvertPlace::None : found->second;
}

bool TakeAdvert(Account& account, AdvertPlace where) {
  using Ads = JSON_LocalUserTotalInfo::JSON_UserAds;
  static constexpr int Ads::*kPlaces[] = {&Ads::t1,  &Ads::t2,  &Ads::t3,  &Ads::t4,  &Ads::t5,
                                          &Ads::t6,  &Ads::t7,  &Ads::t8,  &Ads::t9,  &Ads::t10,
                                          &Ads::t11, &Ads::t12, &Ads::t13, &Ads::t14, &Ads::t15};
  const int place = static_cast<int>(where);
  // Place 0 has no counter, so it is refused before it could become index -1.
  if (place < 1 || place > std::ssize(kPlaces)) return false;
  const int64_t now = Time::UtcMilliseconds() / 1000;
  // The window starts with the first advert after the old one has ended. At second 1000 with 60
  // minutes, `t` becomes 4600, and all counters start again from second 4601.
  if (account.adverts.t < now) {
    const int minutes = NumberSetting(Configuration::SETTING_ADS_TIMEOUT_REFRESH);
    account.adverts = {.t = static_cast<int>(now + minutes * 60)};
  }
  int& count = account.adverts.*kPlaces[place - 1];
  // The settings follow each other in the order of the places: place 5 uses the counter `t5` and
  // the first setting plus 4.
  if (count >= NumberSetting(Configuration::SETTING_ADS_CNT_VIDEO_CHEST + place - 1)) return false;
  if (account.adverts.iS >= NumberSetting(Configuration::SETTING_ADS_IRON_SOURCE_MAX_COUNT)) return false;
  // Both limits are tested before either counter rises, so a refused advert costs nothing.
  ++count;
  ++account.adverts.iS;
  return true;
}

}  // namespace backend
