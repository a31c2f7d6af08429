#pragma once

#include "game/core/singletons/SceneSingleton.h"

// Tells the analytics how long newcomers play: at four points of a run, during the first three days.
class SessionDuration : public SceneSingleton<SessionDuration> {
 public:
  void StartSession();  // at the end of the start-up
  void OnLateFrame() override;

 private:
  void Post();

  double _startTime = -1, _postTime = -1;  // real seconds since the program began; -1: not yet, and no report is due
  int _currentPostIndex = 0;
  int retentionDay = 0;  // whole days since the first entrance
  bool needDestroy = false;
};
