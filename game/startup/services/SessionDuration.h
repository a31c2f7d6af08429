#pragma once

#include "game/core/singletons/SceneSingleton.h"

// Reports to the analytics service how long new players play: at four points of each session, during the first three
// days.
class SessionDuration : public SceneSingleton<SessionDuration> {
 public:
  void StartSession();  // call this at the end of the start-up
  void OnLateFrame() override;

 private:
  void Post();

  // When the session started, and when the next report is due, in real seconds since the program's start. -1: not
  // started, or no report is due.
  double _startTime = -1, _postTime = -1;
  int _currentPostIndex = 0;
  int retentionDay = 0;  // whole days since the first start
  bool needDestroy = false;
};
