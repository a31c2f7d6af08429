#pragma once

#include <map>
#include <string>

#include "game/core/singletons/Singleton.h"

// Unlocks the achievements of the social platform that correspond to the game's own.
// assets/SocialPlatformConfigs/social_achievements_binding_file.json maps their ids.
class AchievementHelper : public Singleton<AchievementHelper> {
 public:
  AchievementHelper();

  // Loads the platform's achievements, and unlocks those that the player completed while the platform was not
  // available.
  void LoadAchievements();
  void UnlockPlatformAchievement(int serverAchievementID);

 private:
  std::map<int, std::string> _bindIDsDict;  // key: the game's achievement id; value: the platform's
};
