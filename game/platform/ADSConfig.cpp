/*
 * Loads the advert ids from a JSON resource and finds the placement name for a type of advert.
 */
#include "game/platform/ADSConfig.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/storage/Resources.h"

ENGINE_DESCRIBE(ADSConfig::ZoneData) {
  is.Fields<&ZoneData::Type, &ZoneData::PlacementName>();
}

ENGINE_DESCRIBE(ADSConfig) {
  is.Fields<&ADSConfig::rewardedADUnitID, &ADSConfig::zones>();
}

ADSConfig ADSConfig::Load() {
  std::string config;
  if (engine::Resources::ReadText("ADS/ADSConfig", config)) return engine::FromJson<ADSConfig>(config);
  engine::Log::Error("[ADSConfig] ADSConfig is null!");
  return {};
}

const std::string& ADSConfig::PlacementOf(ADSType type) const {
  // Static, because the function returns a reference, which must stay valid after the call. If a
  // type is listed twice, its first zone is used.
  static const std::string none;
  const auto zone = std::ranges::find(zones, type, &ZoneData::Type);
  return zone == zones.end() ? none : zone->PlacementName;
}
