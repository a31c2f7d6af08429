#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/device/Service.h"

namespace engine {

ENGINE_ENUM(AdvertEnd, int32_t, Failed = 0, Skipped = 1, Finished = 2);

// How an advert ended, and what showing it earned.
struct AdvertResult {
  AdvertEnd end = AdvertEnd::Failed;
  std::string placement, unit, network, country;
  double revenue = 0;  // USD
};

// Films that the player watches for a reward. One is loaded, then shown, then the next is loaded.
class RewardedAdverts : public Service<RewardedAdverts> {
 public:
  struct Settings {
    std::string appKey, userId;
    bool hasConsent = false;  // to personal advertising
    std::vector<std::pair<std::string, std::string>> metadata;
  };
  virtual void Start(const Settings& settings, Answer<> done);
  virtual void Load(const std::string& unit, Answer<> done);
  virtual bool IsReady() const { return false; }
  // Exactly one answer a show: it fails when none could be shown, and is good for skipped ones too.
  virtual void Show(const std::string& placement, Answer<AdvertResult> done);
};

}  // namespace engine
