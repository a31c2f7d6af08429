#pragma once

#include "engine/describe/ClassInfo.h"
#include "engine/scene/Component.h"

// Runs the timed routines of the battle's plain objects. It lies on the battle's root and ends with the battle.
class GameGlobalRoutineHost : public engine::Component {
 public:
  static void Describe(engine::ClassBuilder<GameGlobalRoutineHost>&);
};
