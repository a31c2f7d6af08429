// Restarts the game: after a failure, after a long pause, or for another region.

#include "engine/base/Time.h"
#include "engine/storage/Preferences.h"
#include "game/core/SceneNames.h"
#include "game/core/config/OptionsManager.h"
#include "game/core/config/UnixTime.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/core/services/NativeController.h"
#include "game/core/services/StaticAndConstItems.h"

using namespace engine;
using StaticAndConstItems::TimeOfPausePrefsKey;

// OnRestart is raised first, while the player's data still exists. If the process restart
// succeeds, the function returns before any manager is cleaned or scene loaded. If it fails, the
// type becomes Full, so OnCleanManagers can receive another type than OnRestart did.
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
  OnCleanManagers(restartType);
  LoadScene(restartType == RestartType::Full ? SceneNames::FirstLoadingPerfomance : SceneNames::FirstLoadingMain);
}

void CustomSceneManager::OnFrame() {
  _lastFrameTime = UnixTime::CurrentPHPTime();
}

void CustomSceneManager::OnPause(bool isPaused) {
  LogStep("[CustomSceneManager.OnApplicationPause] pause={0}, CurrentScene={1}", isPaused, CurrentScene().name);
  if (!isPaused) return CheckSessionTimeout();
  // Stores the time of the last frame, not of this call. The cast may overflow, which
  // CheckSessionTimeout allows for.
  Preferences::SetInt(TimeOfPausePrefsKey, static_cast<int>(_lastFrameTime));
  OptionsManager::Save();  // phones end paused apps without notice
  LogStep("[CustomSceneManager.CheckSessionTimeout] CurrentDateInSeconds={0}, Time.time={1}", _lastFrameTime,
          Time::Now());
}

void CustomSceneManager::CheckSessionTimeout() {
  constexpr const char* kLogPrefix = "[CustomSceneManager.CheckSessionTimeout]";
  const int64_t now = UnixTime::CurrentPHPTime();
  // Tested before the stored time is read, so a pause time left by an earlier run can't restart a
  // game that has just started.
  if (Time::Now() < CHECK_FIRST_START_GAME_SEC) {
    return LogStep("{0} This is FIRST_START_GAME_SEC. Time.time={1}", kLogPrefix, Time::Now());
  }
  if (!Preferences::Has(TimeOfPausePrefsKey)) {
    return LogStep("{0} Has no TimeOfPausePrefsKey key! CurrentDateInSeconds={1}, TIME_TO_RESTART={2}", kLogPrefix, now,
                   TIME_TO_RESTART);
  }
  // For example, 2147483648 is stored as -2147483648. Ten seconds later, the 64-bit difference is
  // 4294967306, and its low 32 bits are 10.
  const int timeOfPause = Preferences::GetInt(TimeOfPausePrefsKey);
  // Both are Unix seconds. The 32-bit difference is correct even if the stored time has overflowed.
  const auto duration = static_cast<int32_t>(now - timeOfPause);
  // Exactly 3600 seconds do not restart the game, but 3601 do. A negative duration, after the
  // clock has moved back, does not either.
  if (duration <= TIME_TO_RESTART) {
    return LogStep("{0} Don't restart! timeOfPause={1}, currentTime={2}, minimizeDuration={3}, TIME_TO_RESTART={4}",
                   kLogPrefix, timeOfPause, now, duration, TIME_TO_RESTART);
  }
  LogStep("{0} Restart game because of timeout! minimizeDuration={1}, CurrentScene={2}", kLogPrefix, duration,
          CurrentScene().name);
  RestartGame(RestartType::RestartProcess, "Too long pause duration!");
}

void CustomSceneManager::OnRegionChanged(const std::string& region) {
  LogStep("[CustomSceneManager.OnRegionChanged] CurrentScene={0}", CurrentScene().name);
  OnLeavingRegion();
  CustomSceneManager& manager = Instance();
  // A second choice within the waiting time cancels the first, so the game restarts once, for the
  // region chosen last.
  manager._waitChangeRegionCoroutine.Stop();
  manager._waitChangeRegionCoroutine = manager.StartRoutine(manager.WaitChangeRegion(region));
}

// `region` is passed by value because the routine continues after OnRegionChanged has returned,
// when a reference to the caller's string could be dangling.
Routine CustomSceneManager::WaitChangeRegion(std::string region) {
  co_await WaitRealSeconds{1};
  RestartGame(RestartType::RestartProcess, Format("Attempt to change region to {0}.", region));
}
