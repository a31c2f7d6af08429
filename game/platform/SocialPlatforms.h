#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/Callback.h"

// Achievements and leaderboards, stored by the game service of the device.
class BaseSocialPlatform : public engine::Object {
 public:
  virtual bool IsReady() const = 0;  // whether the player is logged in to the service
  // Call this before the functions below. `done` is not called on failure.
  virtual void LoadAchievements(const std::vector<std::string>& achievementIDs, engine::Callback<> done) = 0;
  virtual std::optional<bool> IsUnlocked(const std::string& achievementID) const = 0;  // nullopt: no such achievement
  virtual void UnlockAchievement(const std::string& achievementID) = 0;
  virtual void ResetAchievements() = 0;
  virtual void SubmitScore(const std::string& leaderboardID, int64_t score) = 0;
  virtual void ShowAchievementsUI() = 0;
};

struct SocialPlatformFactory {
  static bool IsAvailable();  // whether the device has a game service
  static BaseSocialPlatform& Get();
};
