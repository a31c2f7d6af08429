// Starting over: after a failure, after a long pause, in another region.

#include "engine/base/Errors.h"
#include "engine/base/Time.h"
#include "engine/storage/Preferences.h"
#include "game/core/SceneNames.h"
#include "game/core/config/UnixTime.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/core/services/NativeController.h"
#include "game/core/services/StaticAndConstItems.h"
#include "game/net/battle/MatchmakerSignature.h"
#include "game/net/protocol/WebUrls.h"
#include "game/profile/items/DurationManager.h"
#include "game/profile/kits/UserKit.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/LocalUser.h"
#include "game/startup/ConnectionManager.h"
#include "game/ui/kit/NewlyAddedItemsManager.h"
#include "game/ui/kit/PopupManagerV2.h"

using namespace engine;
using StaticAndConstItems::TimeOfPausePrefsKey;

namespace {

// What outlives scenes forgets the player. The order matters: popups and countdowns go first, since their ends still
// read the managers; then progress and the menu's marks; then the connections; and the profile only when nobody is left
// to look at it.
void CleanManagers() {
  Log::SetEnabled(true);
  if (PopupManagerV2::HasInstance()) {
    for (const PopupPriority layer : {PopupPriority::Low, PopupPriority::Normal, PopupPriority::Critical}) {
      PopupManagerV2::Instance().DestroyAllPopupsInAllLayer(layer);
    }
  }
  if (DurationManager::HasInstance()) DurationManager::Instance().Clean();
  NewlyAddedItemsManager::Clean();
  if (ConnectionManager::HasInstance()) {
    ConnectionManager::Instance().Disponse();
    ConnectionManager::Instance().SetRestart();
  }
  LocalUser::Clean();
  MatchmakerSignature::Instance().Clear();
}

}  // namespace

void CustomSceneManager::RestartGame(RestartType restartType, const std::string& reason) {
  LogStep("_______[CustomSceneManager.RestartGame]_______\nreason={0}, restartType={1}, CurrentScene={2}", reason,
          restartType, CurrentScene().name);
  OnRestart(restartType, reason);
  if (restartType == RestartType::RestartProcess) {
    if (NativeController::TryRestartActivity()) {
      return LogStep("[CustomSceneManager.RestartGame] NativeController.Instance.TryRestartActivity returned true!");
    }
    Log::Error(
        "[CustomSceneManager.RestartGame] NativeController.Instance.TryRestartActivity returned false! "
        "RestartType.Full will done instead!");
    restartType = RestartType::Full;
  }
  Instance()._isRestarting = true;
  try {
    CleanManagers();
  } catch (const std::exception& error) {
    ExceptionAnalytic::Instance().AddException(
        "[CustomSceneManager.RestartGame] CurrentScene={0}, restartType={1}, Message={2}, StackTrace={3}",
        CurrentScene().name, restartType, error.what(), StackOfLastError());
  }
  LoadScene(restartType == RestartType::Full ? SceneNames::FirstLoadingPerfomance : SceneNames::FirstLoadingMain);
}

void CustomSceneManager::OnPause(bool isPaused) {
  LogStep("[CustomSceneManager.OnApplicationPause] pause={0}, CurrentScene={1}", isPaused, CurrentScene().name);
  if (!isPaused) return CheckSessionTimeout();
  const int64_t now = UnixTime::CurrentPHPTime();
  Preferences::SetInt(TimeOfPausePrefsKey, static_cast<int>(now));
  LogStep("[CustomSceneManager.CheckSessionTimeout] CurrentDateInSeconds={0}, Time.time={1}", now, Time::Now());
}

void CustomSceneManager::CheckSessionTimeout() {
  constexpr const char* kStart = "[CustomSceneManager.CheckSessionTimeout]";
  const int64_t now = UnixTime::CurrentPHPTime();
  if (Time::Now() < CHECK_FIRST_START_GAME_SEC) {
    return LogStep("{0} This is FIRST_START_GAME_SEC. Time.time={1}", kStart, Time::Now());
  }
  if (!Preferences::Has(TimeOfPausePrefsKey)) {
    return LogStep("{0} Has no TimeOfPausePrefsKey key! CurrentDateInSeconds={1}, TIME_TO_RESTART={2}", kStart, now,
                   TIME_TO_RESTART);
  }
  const int timeOfPause = Preferences::GetInt(TimeOfPausePrefsKey);
  const auto duration = static_cast<int32_t>(now - timeOfPause);  // right even when the stored time has wrapped
  if (duration <= TIME_TO_RESTART) {
    return LogStep("{0} Don't restart! timeOfPause={1}, currentTime={2}, minimizeDuration={3}, TIME_TO_RESTART={4}",
                   kStart, timeOfPause, now, duration, TIME_TO_RESTART);
  }
  LogStep("{0} Restart game because of timeout! minimizeDuration={1}, CurrentScene={2}", kStart, duration,
          CurrentScene().name);
  RestartGame(RestartType::RestartProcess, "Too long pause duration!");
}

void CustomSceneManager::OnRegionChanged() {
  LogStep("[CustomSceneManager.OnRegionChanged] CurrentScene={0}", CurrentScene().name);
  if (auto* const kit = LocalUser::KitsCtrl().SelectedKit()) kit->WeaponSlot.CleanPrefsData();
  CustomSceneManager& manager = Instance();
  manager._waitChangeRegionCoroutine.Stop();
  manager._waitChangeRegionCoroutine = manager.StartRoutine(manager.WaitChangeRegion());
}

Routine CustomSceneManager::WaitChangeRegion() {
  co_await WaitRealSeconds{1};
  RestartGame(RestartType::RestartProcess, Format("Attempt to change region to {0}.", WebUrls::CurrentRegion()));
}
