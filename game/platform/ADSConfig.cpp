#include "game/platform/ADSConfig.h"

#include <algorithm>

ENGINE_DESCRIBE(ADSConfig::ZoneData) {
  is.Fields<&ZoneData::Type, &ZoneData::PlacementName>();
}

ENGINE_DESCRIBE(ADSConfig) {
  is.Fields<&ADSConfig::appKey, &ADSConfig::rewardedADUnitID, &ADSConfig::zones>();
}

const std::string& ADSConfig::PlacementOf(ADSType type) const {
  static const std::string none;
  const auto zone = std::ranges::find(zones, type, &ZoneData::Type);
  return zone == zones.end() ? none : zone->PlacementName;
}
