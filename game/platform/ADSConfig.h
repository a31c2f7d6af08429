#pragma once

#include <string>
#include <vector>

#include "engine/describe/ClassInfo.h"
#include "game/platform/ADSSource.h"

// The mediation service's ids for the game and for its advert placements: assets/ADS/ADSConfig.json.
struct ADSConfig {
  struct ZoneData {
    ADSType Type = ADSType::None;
    std::string PlacementName;
    static void Describe(engine::ClassBuilder<ZoneData>& is);
  };

  std::string rewardedADUnitID;
  std::vector<ZoneData> zones;

  static ADSConfig Load();  // without a file, there are no adverts
  // Returns an empty string if the place must not show adverts.
  const std::string& PlacementOf(ADSType type) const;
  static void Describe(engine::ClassBuilder<ADSConfig>& is);
};
