#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "game/core/singletons/SceneSingleton.h"
#include "game/startup/steps/BaseLoadManager.h"

// This folder has the steps of loading and what runs them; LoadSteps.cpp lists them in their order.

// Runs the steps of the start-up (LoadSteps.cpp), strictly one after another. When one fails for good, or all of them
// together take too long, it restarts the game.
class MainLoadManager : public SceneSingleton<MainLoadManager> {
 public:
  // Starts the queue. One that runs lets its step end, and then starts over. The progress is in percent.
  void Load(engine::Callback<float> onProgressChanged, engine::Callback<> onLoadManagersCompleted);
  bool IsQueueActive() const { return _isQueueActive; }
  const BaseLoadManager* RunningStep() const { return _isQueueActive ? _loadManagers[_current].get() : nullptr; }
  // Stops waiting for the running step, and restarts the game.
  void GiveUp(const std::string& reason);

  // The queues that have failed since one last got through, and why the last one did.
  int FailuresInARow() const { return _failuresInARow; }
  const std::string& LastFailure() const { return _lastFailure; }

  // A step has completed, after so many real seconds.
  static inline engine::Event<const BaseLoadManager&, double> OnStepCompleted;

 private:
  static constexpr float WAITER_SEC_PER_STEP = 5, WAITER_WARNING_MSG_PERIOD_SEC = 5;

  void StartQueue();
  void StartLoadManager();
  void OnLoadComplete();
  void OnLoadError(const std::string& obj, LoadManagerType managerType);
  void EndQueue();
  engine::Routine WaiterCoroutine(float budget);
  void Note(engine::LogLevel level, const std::string& text) const;  // with the queue's state and the time

  using Steps = std::vector<std::unique_ptr<BaseLoadManager>>;
  Steps _loadManagers;
  Steps _retired;       // of the queue before; one may still be on the call stack
  size_t _current = 0;  // the running one
  double _startedAt = 0;
  bool _isQueueActive = false;
  bool _abort = false;  // the queue starts over when its step has completed
  engine::Callback<float> _onProgressChangedCallback;
  engine::Callback<> _onLoadManagersCompletedCallback;
  engine::RoutineHandle _waiterCoroutine;
  int _failuresInARow = 0;
  std::string _lastFailure;
};
