/*
 * Carries completed achievements over to the social platform. The constructor reads a table that
 * binds the game's achievement ids to those of the platform. LoadAchievements asks the platform
 * for the bound ones and then unlocks those that the player has already completed, while single
 * achievements can be unlocked directly.
 */
#include "game/progression/achievements/AchievementHelper.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/storage/Resources.h"
#include "game/platform/SocialPlatforms.h"
#include "game/progression/achievements/AchievementManager.h"

using namespace engine;

namespace {
constexpr const char* SOCIAL_ACHIEVEMENTS_BINDING_FILE_RES_PATH =
    "SocialPlatformConfigs/social_achievements_binding_file";
}

AchievementHelper::AchievementHelper() {
  Log::Guard("AchievementHelper", [this] {
    std::string text;
    // If the file is missing the table stays empty, and no achievement is ever unlocked on the
    // platform.
    if (!Resources::ReadText(SOCIAL_ACHIEVEMENTS_BINDING_FILE_RES_PATH, text)) {
      return Log::Error("[AchievementHelper] {0} is missing", SOCIAL_ACHIEVEMENTS_BINDING_FILE_RES_PATH);
    }
    for (const Json& binding : Json::ParseAuthored(text)["GooglePlay"].Items()) {
      _bindIDsDict.emplace(binding["srv"].Int(), binding["social"].Text());
    }
  });
}

void AchievementHelper::LoadAchievements() {
  if (!SocialPlatformFactory::Get().IsReady()) return;  // false for guests, and on devices without a platform
  std::vector<std::string> ids;
  for (const auto& [id, socialID] : _bindIDsDict) ids.push_back(socialID);
  // The unlocking waits for this callback, because IsUnlocked may have no answer for achievements
  // that are not loaded.
  SocialPlatformFactory::Get().LoadAchievements(
      ids, {this, [this] {
              for (const Achievement& own : AchievementManager::Instance().Achievements()) {
                if (own.IsCompleted) UnlockPlatformAchievement(own.ID);
              }
            }});
}

void AchievementHelper::UnlockPlatformAchievement(int serverAchievementID) {
  BaseSocialPlatform& platform = SocialPlatformFactory::Get();
  const auto bound = _bindIDsDict.find(serverAchievementID);
  // Achievements without a binding are skipped silently.
  if (bound == _bindIDsDict.end() || !platform.IsReady()) return;
  const std::optional<bool> isUnlocked = platform.IsUnlocked(bound->second);
  // The comparison is true only if the optional holds false. Writing !isUnlocked would test for a
  // missing answer instead.
  if (isUnlocked == false) return platform.UnlockAchievement(bound->second);
  // Tests only whether there is an answer, which can only be true at this point. The warning is
  // left for achievements that the platform does not know.
  if (isUnlocked) return;
  Log::Warning(
      "[AchievementHelper.UnlockPlatformAchievement(serverAchievementID={0})] socialID={1}. Cant find platform "
      "achievement!",
      serverAchievementID, bound->second);
}
