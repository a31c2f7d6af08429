#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/device/Service.h"

namespace engine {

ENGINE_ENUM(AdvertEnd, int32_t, Failed = 0, Skipped = 1, Finished = 2);

// How an advert ended, and how much it earned.
struct AdvertResult {
  AdvertEnd end = AdvertEnd::Failed;
  std::string placement, unit, network, country;
  double revenue = 0;  // USD
};

// Video adverts that the player watches for a reward. They are loaded and shown one at a time.
class RewardedAdverts : public Service<RewardedAdverts> {
 public:
  struct Settings {
    std::string appKey, userId;
    bool hasConsent = false;  // the player has agreed to personalised adverts
    std::vector<std::pair<std::string, std::string>> metadata;
  };
  virtual void Start(const Settings& settings, Answer<> done);
  virtual void Load(const std::string& unit, Answer<> done);
  virtual bool IsReady() const { return false; }
  // Calls `done` exactly once for each call. The outcome is a failure if no advert could be shown, and a success if it
  // was skipped.
  virtual void Show(const std::string& placement, Answer<AdvertResult> done);
};

}  // namespace engine
