#pragma once

#include "engine/base/Callback.h"
#include "engine/describe/ClassInfo.h"
#include "engine/scene/Component.h"

// Runs the timed routines of the battle's plain objects. It lies on the battle's root and ends with the battle.
class GameGlobalRoutineHost : public engine::Component {
 public:
  engine::RoutineHandle WaitSomeFrames(int frameCount, engine::Callback<> handler);  // 0: before it returns
  engine::RoutineHandle WaitSomeSeconds(float delay, engine::Callback<> handler);
  void StopAllBattleRoutines() { StopAllRoutines(); }

  static void Describe(engine::ClassBuilder<GameGlobalRoutineHost>&);
};
