#pragma once

#include "engine/base/Event.h"

// Marks features that the player's new level has unlocked, until he opens their window. The marks are lost when the
// game ends, but the windows that he has opened are stored. Subscriptions are marked from the first start on.
namespace RecentlyUnlockedFunctionalityManager {

enum class Feature { Ratings, Clans, Friends, BattleModes, Subscription };

// Starts listening to changes of the level. A restart inside the process clears the marks.
void Init();
bool IsRecentlyUnlocked(Feature feature);
// To be called when the player opens the feature's window.
void OnInspected(Feature feature);
inline engine::Event<Feature> OnUnlocked;

}  // namespace RecentlyUnlockedFunctionalityManager
