#pragma once

#include <array>

#include "backend/battle/fight/Verdict.h"
#include "engine/base/Math.h"

namespace backend {

// Where a fighter's feet have been for the last second or so, and how far they may go next.
//
// Moves carry no time, and bunch after a loss. So he has a credit of metres that grows with the clock, and each step
// spends from it.
class MoveHistory {
 public:
  // Nothing is remembered from before. The speeds are in metres a second.
  static constexpr float kRiseSpeed = 7;  // of a body
  void Begin(const engine::Vec3& place, float topSpeed, int now, float topClimb = kRiseSpeed);
  // The fighter has stood where the history began, whatever his client has said since.
  void Restart(int now) { Begin(_start, _topSpeed, now, _topClimb); }
  void Hasten(float times) { _topSpeed *= times; }
  void SetSpeedFactor(float share) { _speedFactor = share; }  // of the top speed, for what is in his hands
  // So far over the ground he can have come by now.
  float Reach(int now) const { return _levelCredit + Speed() * (now - LastStepAt()) * 0.001f; }
  // The distance that he can have covered since his last step.
  float DistanceSinceLastStep(int now) const { return Speed() * static_cast<float>(now - LastStepAt()) * 0.001f; }
  // A step that is not fair changes nothing; the same step is fair once there has been time for it.
  Verdict StepTo(const engine::Vec3& place, int now);

  // Whether he has shown himself crouched or in the air since then: his head is lower.
  bool WasLowSince(int time) const { return _lowAt >= time; }
  void NoteLow(int now) { _lowAt = now; }

  const engine::Vec3& Place() const { return Back(0).place; }
  int BeganAt() const { return _beganAt; }
  int LastStepAt() const { return Back(0).time; }

  // Whether test(feet) holds anywhere on his way since then. The latest places are tried first.
  template <class Test>
  bool Any(int since, const Test& test) const;

 private:
  struct Step {
    engine::Vec3 place;
    int time = 0;
  };
  const Step& Back(size_t steps) const { return _steps[(_count - 1 - steps) % _steps.size()]; }

  std::array<Step, 128> _steps;  // a second's worth, however he moves
  size_t _count = 1;
  engine::Vec3 _start;
  int _beganAt = 0;
  int _lowAt = std::numeric_limits<int>::min();
  int _catchesUpUntil = 0;  // after a silence, the moves that were held up may spend all that it has saved
  float Speed() const { return _topSpeed * _speedFactor * kLeeway; }

  static constexpr float kLeeway = 1.15f;
  float _topSpeed = 0, _topClimb = 0, _speedFactor = 1;
  float _levelCredit = 0, _upCredit = 0, _downCredit = 0;  // as they were after the last step
};

template <class Test>
bool MoveHistory::Any(int since, const Test& test) const {
  constexpr float kStride = 0.3f;  // metres between two places that are tried
  constexpr int kMaxStrides = 16;
  if (test(Place())) return true;
  for (size_t back = 1; back < std::min(_count, _steps.size()) && Back(back - 1).time > since; ++back) {
    const engine::Vec3 &later = Back(back - 1).place, &earlier = Back(back).place;
    const int strides = std::min(engine::CeilToInt(engine::Distance(later, earlier) / kStride), kMaxStrides);
    for (int stride = 1; stride <= strides; ++stride) {
      if (test(engine::Lerp(later, earlier, static_cast<float>(stride) / strides))) return true;
    }
  }
  return false;
}

}  // namespace backend
