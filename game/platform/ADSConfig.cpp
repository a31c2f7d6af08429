#include "game/platform/ADSConfig.h"

#include <algorithm>

ENGINE_DESCRIBE(ADSConfig::ZoneData) {
  is.Field("Type", &ZoneData::Type);
  is.Field("PlacementName", &ZoneData::PlacementName);
}

ENGINE_DESCRIBE(ADSConfig) {
  is.Field("appKey", &ADSConfig::appKey);
  is.Field("rewardedADUnitID", &ADSConfig::rewardedADUnitID);
  is.Field("zones", &ADSConfig::zones);
}

const std::string& ADSConfig::PlacementOf(ADSType type) const {
  static const std::string none;
  const auto zone = std::ranges::find(zones, type, &ZoneData::Type);
  return zone == zones.end() ? none : zone->PlacementName;
}
