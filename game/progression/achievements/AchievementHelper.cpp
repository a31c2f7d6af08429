#include "game/progression/achievements/AchievementHelper.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/storage/Resources.h"
#include "game/progression/achievements/AchievementManager.h"

using namespace engine;

namespace {
constexpr const char* SOCIAL_ACHIEVEMENTS_BINDING_FILE_RES_PATH =
    "SocialPlatformConfigs/social_achievements_binding_file";
}

AchievementHelper::AchievementHelper() {
  Log::Guard("AchievementHelper", [this] {
    std::string text;
    if (!Resources::ReadText(SOCIAL_ACHIEVEMENTS_BINDING_FILE_RES_PATH, text)) {
      return Log::Error("[AchievementHelper] {0} is missing", SOCIAL_ACHIEVEMENTS_BINDING_FILE_RES_PATH);
    }
    for (const Json& binding : Json::ParseAuthored(text)["GooglePlay"].Items()) {
      _bindIDsDict.emplace(binding["srv"].Int(), binding["social"].Text());
    }
  });
}

void AchievementHelper::LoadAchievements() {
  if (!GameService::Get().SignedInPlayer()) return;  // a guest, or a device without such a service
  GameService::Get().LoadAchievements({this, &AchievementHelper::OnAchievementsLoadedHandler});
}

void AchievementHelper::OnAchievementsLoadedHandler(const Outcome& outcome,
                                                    const std::vector<OnPlatform>& achievements) {
  if (!outcome) return Log::Error("[AchievementHelper.LoadAchievements] {0}", outcome.message);
  Log::Info("[AchievementHelper.LoadAchievements] achievements.Count={0}", achievements.size());
  _loadedAchievements = achievements;
  for (const Achievement& own : AchievementManager::Instance().Achievements()) {
    if (own.IsCompleted) UnlockPlatformAchievement(own.ID);
  }
}

void AchievementHelper::UnlockPlatformAchievement(int serverAchievementID) {
  constexpr double kWhole = 100;
  const auto bound = _bindIDsDict.find(serverAchievementID);
  if (bound == _bindIDsDict.end() || !GameService::Get().SignedInPlayer()) return;
  const std::string& socialID = bound->second;
  const auto known = std::ranges::find(_loadedAchievements, socialID, &OnPlatform::id);
  if (known == _loadedAchievements.end()) {
    return Log::Warning(
        "[AchievementHelper.UnlockPlatformAchievement(serverAchievementID={0})] socialID={1}. Cant find platform "
        "achievement!",
        serverAchievementID, socialID);
  }
  if (known->isCompleted) return;
  GameService::Get().ReportAchievement(
      socialID, kWhole, {this, [this, socialID](const Outcome& outcome) {
                           if (!outcome)
                             return Log::Error("[AchievementHelper] {0} stays locked: {1}", socialID, outcome.message);
                           const auto unlocked = std::ranges::find(_loadedAchievements, socialID, &OnPlatform::id);
                           if (unlocked == _loadedAchievements.end()) return;
                           unlocked->percentCompleted = kWhole;
                           unlocked->isCompleted = true;
                         }});
}
