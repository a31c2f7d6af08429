#include "game/progression/achievements/LeaderboardsHelper.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Resources.h"
#include "game/platform/SocialPlatforms.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/StatisticManager.h"

using namespace engine;

namespace {

struct Board {
  const char *name, *lastScoreKey;
  std::string socialID;  // the board's id on the platform; empty: the platform has no such board
};
Board kills{"kills", "LBH_KILL_SCORE", {}}, cups{"cups", "LBH_CUP_SCORE", {}};

void ReadBoards() {
  constexpr const char* SOCIAL_LEADERBOARDS_BINDING_FILE_RES_PATH = "SocialPlatformConfigs/social_leaderboards_ids";
  std::string text;
  if (!Resources::ReadText(SOCIAL_LEADERBOARDS_BINDING_FILE_RES_PATH, text)) {
    return Log::Error("[LeaderboardsHelper.Init] {0} is missing", SOCIAL_LEADERBOARDS_BINDING_FILE_RES_PATH);
  }
  const Json document = Json::ParseAuthored(text);
  for (Board* board : {&kills, &cups}) {
    board->socialID.clear();
    for (const Json& binding : document["GooglePlay"].Items()) {
      if (binding["boardName"].Text() == board->name) board->socialID = binding["socialID"].Text();
    }
    if (board->socialID.empty()) {
      Log::Error("[LeaderboardsHelper.Init] Can't find social leaderboard for '{0}'!", board->name);
    }
  }
}

// Submits the score unless it is the last one submitted.
void Submit(const Board& board, int score) {
  BaseSocialPlatform& platform = SocialPlatformFactory::Get();
  if (board.socialID.empty() || !platform.IsReady() || score == Preferences::GetInt(board.lastScoreKey)) return;
  Preferences::SetInt(board.lastScoreKey, score);
  platform.SubmitScore(board.socialID, score);
}

void OnUserTrophiesChanged() {
  LeaderboardsHelper::SubmitCupsScore(LocalUser::Trophies());
}

void OnUserHasBeenUpdated(const StatisticManager::Advanced& player) {
  if (player.UserID == LocalUser::UserID()) LeaderboardsHelper::SubmitKillsScore(static_cast<int>(player.Kill));
}

}  // namespace

void LeaderboardsHelper::Init() {
  if (!SocialPlatformFactory::IsAvailable()) return;
  Log::Guard("LeaderboardsHelper", &ReadBoards);
  LocalUser::OnTrophiesChangedEvent.Remove(&OnUserTrophiesChanged);
  LocalUser::OnTrophiesChangedEvent.Add(&OnUserTrophiesChanged);
  StatisticManager::OnUserHasBeenUpdatedEvent.Remove(&OnUserHasBeenUpdated);
  StatisticManager::OnUserHasBeenUpdatedEvent.Add(&OnUserHasBeenUpdated);
  OnUserTrophiesChanged();
  if (const auto* const own = StatisticManager::Instance().LocalUserAdvanced()) OnUserHasBeenUpdated(*own);
}

void LeaderboardsHelper::SubmitKillsScore(int score) {
  Submit(kills, score);
}

void LeaderboardsHelper::SubmitCupsScore(int score) {
  Submit(cups, score);
}
