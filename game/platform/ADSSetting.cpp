/*
 * Replaces the shared advert counters with the server's values, and zeroes them once their reset
 * time has passed.
 */
#include "game/platform/ADSSetting.h"

#include "game/core/config/Configuration.h"
#include "game/core/config/UnixTime.h"

void ADSSetting::UpdatePlayerSetting(const JSON_LocalUserTotalInfo::JSON_UserAds& ads) {
  AdsTimeout = ads.t;
  CountIronSource = ads.iS;
  CountHuawei = ads.h;
  // Index 0 is ADSType::None and is always 0 here, so t1 lands on VideoChest.
  _countPlaces = {0,      ads.t1, ads.t2,  ads.t3,  ads.t4,  ads.t5,  ads.t6,  ads.t7,
                  ads.t8, ads.t9, ads.t10, ads.t11, ads.t12, ads.t13, ads.t14, ads.t15};
}

void ADSSetting::RefreshTimer() {
  const int64_t now = UnixTime::CurrentPHPTime();
  if (AdsTimeout >= now) return;
  AdsTimeout = static_cast<int>(now + Configuration::AdsTimeoutRefresh * 60);
  CountIronSource = CountHuawei = 0;
  _countPlaces = {};
}
