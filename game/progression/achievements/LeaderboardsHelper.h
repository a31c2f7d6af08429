#pragma once

// Compares the player with others on the platform's two leaderboards: by his kills, and by his trophies.
// assets/SocialPlatformConfigs/social_leaderboards_ids.json has their ids there.
namespace LeaderboardsHelper {

// At each start, once the profile is there. From then on the boards follow it.
void Init();
void SubmitKillsScore(int score);
void SubmitCupsScore(int score);

}  // namespace LeaderboardsHelper
