#pragma once

// Submits the player's kills and trophies to the leaderboards of the social platform.
// assets/SocialPlatformConfigs/social_leaderboards_ids.json has the ids of the boards.
namespace LeaderboardsHelper {

// Submits both scores, and from then on every change. Called at each start after the profile was loaded.
void Init();
void SubmitKillsScore(int score);
void SubmitCupsScore(int score);

}  // namespace LeaderboardsHelper
