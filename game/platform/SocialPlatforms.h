#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/Callback.h"

// The achievements and leaderboards that the device's own game service keeps, whichever it is.
class BaseSocialPlatform : public engine::Object {
 public:
  virtual bool IsReady() const = 0;  // the player is signed in there
  // Afterwards the others know what he has. Nobody hears of a failure.
  virtual void LoadAchievements(const std::vector<std::string>& achievementIDs, engine::Callback<> done) = 0;
  virtual std::optional<bool> IsUnlocked(const std::string& achievementID) const = 0;  // none: there is no such one
  virtual void UnlockAchievement(const std::string& achievementID) = 0;
  virtual void ResetAchievements() = 0;
  virtual void SubmitScore(const std::string& leaderboardID, int64_t score) = 0;
  virtual void ShowAchievementsUI() = 0;
};

struct SocialPlatformFactory {
  static bool IsAvailable();  // the device has one
  static BaseSocialPlatform& Get();
};
