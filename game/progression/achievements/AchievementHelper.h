#pragma once

#include <map>
#include <string>

#include "game/core/singletons/Singleton.h"

// Unlocks the platform's achievements along with the game's own.
// assets/SocialPlatformConfigs/social_achievements_binding_file.json says which are the same.
class AchievementHelper : public Singleton<AchievementHelper> {
 public:
  AchievementHelper();

  // What the player has achieved while the platform could not hear of it is unlocked, too.
  void LoadAchievements();
  void UnlockPlatformAchievement(int serverAchievementID);

 private:
  std::map<int, std::string> _bindIDsDict;  // the platform's, by the game's
};
