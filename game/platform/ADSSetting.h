#pragma once

#include <array>
#include <cstdint>

#include "game/platform/ADSSource.h"
#include "game/records/JsonLocalUser.h"

// How many adverts the player has watched since the last reset: the server's counts, plus those watched later.
class ADSSetting {
 public:
  static inline int AdsTimeout = 0;  // server time of the next reset
  static inline int CountIronSource = 0, CountHuawei = 0;
  static int CountPlace(ADSType place) { return _countPlaces[static_cast<int>(place)]; }

  static void UpdatePlayerSetting(const JSON_LocalUserTotalInfo::JSON_UserAds& ads);
  // Resets all counters to 0 and sets the time of the next reset. Call it when `AdsTimeout` has passed.
  static void RefreshTimer();

 private:
  static inline std::array<int, 16> _countPlaces{};  // number of watched adverts, by ADSType
};
