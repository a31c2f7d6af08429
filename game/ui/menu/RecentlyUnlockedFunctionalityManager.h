#pragma once

#include "engine/base/Event.h"

// Marks what the player's new level has opened, until he has looked at it. The marks last for one run; what he has
// seen is kept. Subscriptions are marked from the start.
namespace RecentlyUnlockedFunctionalityManager {

enum class Feature { Ratings, Clans, Friends, BattleModes, Subscription };

// From now on it follows the level, and a restart clears the marks.
void Init();
bool IsRecentlyUnlocked(Feature feature);
// For the feature's window.
void OnInspected(Feature feature);
inline engine::Event<Feature> OnUnlocked;

}  // namespace RecentlyUnlockedFunctionalityManager
