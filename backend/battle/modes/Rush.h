#pragma once

#include "backend/battle/modes/ModeFlow.h"

namespace backend {

struct RushTuning {
  int rush = 0;     // milliseconds in which the next kill must follow
  float speed = 1;  // factor for the fighter's speed
  static void Describe(engine::ClassBuilder<RushTuning>& is);
};

// A kill starts a rush: the fighter is faster, and his kills earn his team twice the points. He dies if he does not
// kill again in time.
class Rush : public ModePart {
 public:
  explicit Rush(ModeFlow& flow) : _flow(flow), _tuning(ModeTuning::Read<RushTuning>(flow.Type())) {}

  void Tick() override;
  void OnDying(Fighter& fighter) override;
  void OnKill(Fighter& killer, Fighter& victim, const Cause& cause) override;
  void Greet(const Fighter& newcomer) override;

 private:
  ModeFlow& _flow;
  const RushTuning _tuning;
  std::map<uint8_t, int> _deadlines;  // by actor number: when the fighter dies if he does not kill again
};

}  // namespace backend
