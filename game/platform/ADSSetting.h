#pragma once

#include <array>
#include <cstdint>

#include "game/platform/ADSSource.h"
#include "game/records/JsonLocalUser.h"

// How many adverts the player has watched, as the server last told it or as they were reset since.
class ADSSetting {
 public:
  static inline int AdsTimeout = 0;  // server time at which the counters start anew
  static inline int CountIronSource = 0, CountHuawei = 0;
  static int CountPlace(ADSType place) { return _countPlaces[static_cast<int>(place)]; }

  static void UpdatePlayerSetting(const JSON_LocalUserTotalInfo::JSON_UserAds& ads);
  // The time has come: sets the next one, and all counters to 0.
  static void RefreshTimer();

 private:
  static inline std::array<int, 16> _countPlaces{};  // by ADSType
};
