#include "game/ui/menu/RecentlyUnlockedFunctionalityManager.h"

#include <set>

#include "engine/storage/Preferences.h"
#include "game/core/AccountKey.h"
#include "game/core/config/Configuration.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/maps/settings/AccessLimiter.h"
#include "game/maps/settings/MapList.h"
#include "game/profile/user/LocalUser.h"

using namespace engine;

namespace RecentlyUnlockedFunctionalityManager {

namespace {

std::set<Feature> marked;
int levelSeen = 0;

bool IsStoredAsLevel(Feature feature) {
  return feature == Feature::BattleModes || feature == Feature::Subscription;
}

// Returns the preferences key that tells whether the player has opened the feature's window. Game modes and
// subscriptions have one key per account. Its value is the player's level when he opened the window. The other features
// have one key for each level.
std::string KeyOf(Feature feature) {
  constexpr const char* kNames[] = {"Ratings", "Clans", "Friends"};
  if (feature == Feature::BattleModes)
    return AccountKey::Of(Format("RecentlyUnlockedBattleModes_{0}", LocalUser::UserID()));
  if (feature == Feature::Subscription)
    return AccountKey::Of(Format("RecentlyUnlockedFunctionality_Subscription_{0}", LocalUser::UserID()));
  return AccountKey::Of(
      Format("RecentlyUnlockedFunctionality_{0}_{1}", kNames[static_cast<int>(feature)], LocalUser::Level()));
}

bool HasNewModes() {
  using enum GameModeType;
  constexpr GameModeType kCounted[] = {DEATHMATCH,         CONTROL_POINTS,    BOMB,
                                       CS_TEAM_DEATHMATCH, CS_BOMB,           CS_BOMB_FAST,
                                       CS_DEATHMATCH,      DEATHMATCH_KNIVES, GUN_GAME};
  return std::ranges::any_of(kCounted, [](GameModeType mode) {
    return !AccessLimiter::IsGameModeUnderDevelopment(mode) && MapList::HaveAnySuitableMap(mode) &&
           AccessLimiter::GetGameModeNeededLvl(mode) == LocalUser::Level();
  });
}

void Mark(Feature feature) {
  marked.insert(feature);
  OnUnlocked(feature);
}

// Marks the features that a new level has unlocked. Does nothing without a new level, because the event is also raised
// when the profile is loaded again.
void LocalUser_UserLevelChanged() {
  if (std::exchange(levelSeen, LocalUser::Level()) == LocalUser::Level()) return;
  for (const auto& [feature, level] : {std::pair(Feature::Ratings, Configuration::MinLevelToUseLeagerboards),
                                       std::pair(Feature::Clans, Configuration::MinLevelToEnterClan),
                                       std::pair(Feature::Friends, Configuration::MinLevelToUseFriends)}) {
    if (LocalUser::Level() == level && !Preferences::Has(KeyOf(feature))) Mark(feature);
  }
  if (Preferences::GetInt(KeyOf(Feature::BattleModes)) < LocalUser::Level() && HasNewModes())
    Mark(Feature::BattleModes);
}

}  // namespace

void Init() {
  static bool isInited = false;
  if (std::exchange(isInited, true)) return;
  levelSeen = LocalUser::Level();
  LocalUser::OnLevelChangedEvent.Add(&LocalUser_UserLevelChanged);
  CustomSceneManager::OnRestart.Add([](CustomSceneManager::RestartType, const std::string&) {
    marked.clear();
    levelSeen = 0;
  });
}

bool IsRecentlyUnlocked(Feature feature) {
  if (feature == Feature::Subscription) return !Preferences::Has(KeyOf(feature));
  return marked.contains(feature);
}

void OnInspected(Feature feature) {
  if (!IsRecentlyUnlocked(feature)) return;
  marked.erase(feature);
  Preferences::SetInt(KeyOf(feature), IsStoredAsLevel(feature) ? LocalUser::Level() : 1);
}

}  // namespace RecentlyUnlockedFunctionalityManager
