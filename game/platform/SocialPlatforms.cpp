#include "game/platform/SocialPlatforms.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/device/PlatformAccounts.h"
#include "game/platform/IOSAccounts.h"

using namespace engine;

namespace {

constexpr float kPercentComplete = 100;  // percent

auto LogScoreResult(const std::string& leaderboardID, int64_t score) {
  return [=](const Outcome& outcome) {
    if (!outcome)
      return Log::Error("[SocialPlatform.SubmitScore] Error! leaderboardID={0}, score={1}", leaderboardID, score);
    Log::Info("[SocialPlatform.SubmitScore] Success! leaderboardID={0}, score={1}", leaderboardID, score);
  };
}

class GooglePlayManagerSocialPlatform : public BaseSocialPlatform {
 public:
  bool IsReady() const override { return GameService::Get().SignedInPlayer(); }

  void LoadAchievements(const std::vector<std::string>&, Callback<> done) override {
    const auto take = [this, done](const Outcome& outcome, const std::vector<GameService::Achievement>& achievements) {
      if (!outcome) return Log::Error("[GooglePlayManagerSocialPlatform.LoadAchievements] {0}", outcome.message);
      Log::Info("[GooglePlayManagerSocialPlatform.LoadAchievements] achievements.Count={0}", achievements.size());
      _loadedAchievements = achievements;
      done();
    };
    GameService::Get().LoadAchievements({this, take});
  }

  std::optional<bool> IsUnlocked(const std::string& id) const override {
    const auto known = std::ranges::find(_loadedAchievements, id, &GameService::Achievement::id);
    return known == _loadedAchievements.end() ? std::nullopt : std::optional(known->isCompleted);
  }

  void UnlockAchievement(const std::string& id) override {
    GameService::Get().ReportAchievement(
        id, kPercentComplete,
        {this, [this, id](const Outcome& outcome) {
           if (!outcome)
             return Log::Error("[GooglePlayManagerSocialPlatform] {0} stays locked: {1}", id, outcome.message);
           const auto unlocked = std::ranges::find(_loadedAchievements, id, &GameService::Achievement::id);
           if (unlocked != _loadedAchievements.end()) *unlocked = {id, true, kPercentComplete};
         }});
  }

  void ResetAchievements() override {
    Log::Error("[GooglePlayManagerSocialPlatform.ResetAchievements] Method isn't implemented!");
  }
  void SubmitScore(const std::string& id, int64_t score) override {
    GameService::Get().ReportScore(id, score, {this, LogScoreResult(id, score)});
  }
  void ShowAchievementsUI() override { GameService::Get().ShowAchievements(); }

 private:
  std::vector<GameService::Achievement> _loadedAchievements;
};

class GameCenterSocialPlatform : public BaseSocialPlatform {
 public:
  bool IsReady() const override { return GameCenter::Get().Authenticated(); }

  void LoadAchievements(const std::vector<std::string>& ids, Callback<> done) override {
    GameCenter::Get().LoadAchievements(
        ids, {this, [done](const Outcome& outcome) {
                if (!outcome) return Log::Error("[GameCenterSocialPlatform.OnAchievementsLoadedHandler] Fail!");
                Log::Info("[GameCenterSocialPlatform.OnAchievementsLoadedHandler] Success! Achievements count={0}",
                          GameCenter::Get().Achievements().size());
                done();
              }});
  }

  std::optional<bool> IsUnlocked(const std::string& id) const override {
    const GameCenter::GCAchievement* const known = GameCenter::Get().GetAchievement(id);
    return known ? std::optional(known->IsCompleted) : std::nullopt;
  }

  void UnlockAchievement(const std::string& id) override { GameCenter::Get().SubmitAchievement(kPercentComplete, id); }
  void ResetAchievements() override { GameCenter::Get().ResetAchievements(); }
  void SubmitScore(const std::string& id, int64_t score) override {
    GameCenter::Get().ReportScore(score, id, {this, LogScoreResult(id, score)});
  }
  void ShowAchievementsUI() override { GameCenter::Get().ShowAchievementsUI(); }
};

}  // namespace

bool SocialPlatformFactory::IsAvailable() {
  return GameService::IsAvailable() || GameCenter::IsAvailable();
}

BaseSocialPlatform& SocialPlatformFactory::Get() {
  static GooglePlayManagerSocialPlatform googlePlay;
  static GameCenterSocialPlatform gameCenter;
  if (GameCenter::IsAvailable()) return gameCenter;
  return googlePlay;
}
