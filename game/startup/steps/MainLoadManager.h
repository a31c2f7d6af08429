#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "game/core/singletons/SceneSingleton.h"
#include "game/startup/steps/BaseLoadManager.h"

// This folder has the load steps and the class that runs them. LoadSteps.cpp lists the steps in their order.

// Runs the steps of the start-up one after another. If a step fails, or all steps together take too long, restarts the
// game.
class MainLoadManager : public SceneSingleton<MainLoadManager> {
 public:
  // Starts the steps. If they are already running, waits for the current step, then starts from the beginning.
  // `onProgressChanged` gets a percentage.
  void Load(engine::Callback<float> onProgressChanged, engine::Callback<> onLoadManagersCompleted);
  bool IsQueueActive() const { return _isQueueActive; }
  const BaseLoadManager* RunningStep() const { return _isQueueActive ? _loadManagers[_current].get() : nullptr; }
  // Stops waiting for the current step, and restarts the game.
  void GiveUp(const std::string& reason);

  // The number of failed start-ups since the last successful one, and the reason of the last failure.
  int FailuresInARow() const { return _failuresInARow; }
  const std::string& LastFailure() const { return _lastFailure; }

  // A step has completed; the second argument is its duration in real seconds.
  static inline engine::Event<const BaseLoadManager&, double> OnStepCompleted;

 private:
  static constexpr float WAITER_SEC_PER_STEP = 5, WAITER_WARNING_MSG_PERIOD_SEC = 5;

  void StartQueue();
  void StartLoadManager();
  void OnLoadComplete();
  void OnLoadError(const std::string& obj, LoadManagerType managerType);
  void EndQueue();
  engine::Routine WaiterCoroutine(float budget);
  void LogWithState(engine::LogLevel level,
                    const std::string& text) const;  // appends the steps' state and the time

  using Steps = std::vector<std::unique_ptr<BaseLoadManager>>;
  Steps _loadManagers;
  Steps _previousSteps;  // the steps of the previous run; one of them may still be on the call stack
  size_t _current = 0;   // index of the current step
  double _startedAt = 0;
  bool _isQueueActive = false;
  bool _abort = false;  // start again from the first step when the current one ends
  engine::Callback<float> _onProgressChangedCallback;
  engine::Callback<> _onLoadManagersCompletedCallback;
  engine::RoutineHandle _waiterCoroutine;
  int _failuresInARow = 0;
  std::string _lastFailure;
};
