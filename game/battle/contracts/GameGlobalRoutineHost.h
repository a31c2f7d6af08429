#pragma once

#include "engine/base/Callback.h"
#include "engine/describe/ClassInfo.h"
#include "engine/scene/Component.h"

// Runs timed routines for battle objects that are no components. It belongs to the battle's root object and is
// destroyed with it.
class GameGlobalRoutineHost : public engine::Component {
 public:
  // 0 frames: calls `handler` before returning
  engine::RoutineHandle WaitSomeFrames(int frameCount, engine::Callback<> handler);
  engine::RoutineHandle WaitSomeSeconds(float delay, engine::Callback<> handler);
  void StopAllBattleRoutines() { StopAllRoutines(); }

  static void Describe(engine::ClassBuilder<GameGlobalRoutineHost>&);
};
