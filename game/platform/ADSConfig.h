#pragma once

#include <string>
#include <vector>

#include "engine/describe/ClassInfo.h"
#include "game/platform/ADSSource.h"

// How the mediation service knows the game and its places: assets/ADS/ADSConfig.json.
struct ADSConfig {
  struct ZoneData {
    ADSType Type = ADSType::None;
    std::string PlacementName;
    static void Describe(engine::ClassBuilder<ZoneData>& is);
  };

  std::string rewardedADUnitID;
  std::vector<ZoneData> zones;

  static ADSConfig Load();  // without a file, no place has adverts
  // Empty where no advert may be shown.
  const std::string& PlacementOf(ADSType type) const;
  static void Describe(engine::ClassBuilder<ADSConfig>& is);
};
