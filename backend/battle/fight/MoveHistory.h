#pragma once

#include <array>

#include "backend/battle/fight/Verdict.h"
#include "engine/base/Math.h"

namespace backend {

// Records the positions of a fighter's feet during about one second, and limits how far he can move.
//
// Moves carry no time, and bunch up after a packet loss. So a fighter has a credit of metres that grows with time, and
// each step uses up some of it.
class MoveHistory {
 public:
  static constexpr float kRiseSpeed = 7;  // maximum speed at which a fighter can rise, in metres a second
  // Clears the history. Speeds are in metres a second.
  void Begin(const engine::Vec3& place, float topSpeed, int now, float topClimb = kRiseSpeed);
  // Clears the history and returns to its first position, whatever the client has reported since then.
  void Restart(int now) { Begin(_start, _topSpeed, now, _topClimb); }
  void MultiplySpeed(float times) { _topSpeed *= times; }
  void SetSpeedFactor(float share) { _speedFactor = share; }  // depends on the weapon in hand
  // The horizontal distance that the fighter can have covered by now if he uses all credit.
  float Reach(int now) const { return _levelCredit + Speed() * (now - LastStepAt()) * 0.001f; }
  // Returns how far the fighter can have been from the recorded positions since the time `since`, in metres. He may
  // have been elsewhere between them, because moves are sent at intervals, and some are lost.
  float Uncertainty(int since, int now) const;
  // Records a move to `place`, and returns Fair. If the fighter is too slow to be there already, records nothing, and
  // returns another verdict. The same move can succeed later, because the distance that he can have covered grows.
  Verdict StepTo(const engine::Vec3& place, int now);

  // Whether the head may have been lower than usual since `time`, because the fighter crouched or was in the air.
  bool WasHeadLowSince(int time) const { return _headLowAt >= time; }
  void NoteLowHead(int now) { _headLowAt = now; }

  const engine::Vec3& Place() const { return Back(0).place; }
  int BeganAt() const { return _beganAt; }
  int LastStepAt() const { return Back(0).time; }

  // Returns whether test(feet) is true for any position of the fighter since the time `since`. Starts with the latest
  // one, and also tests points between the recorded positions.
  template <class Test>
  bool Any(int since, const Test& test) const;

 private:
  struct Step {
    engine::Vec3 place;
    int time = 0;
  };
  const Step& Back(size_t steps) const { return _steps[(_count - 1 - steps) % _steps.size()]; }

  std::array<Step, 128> _steps;  // enough for the moves of one second
  size_t _count = 1;
  engine::Vec3 _start;
  int _beganAt = 0;
  int _headLowAt = std::numeric_limits<int>::min();
  int _catchesUpUntil = 0;  // after a time without moves: until when the credit has no upper limit
  float Speed() const { return _topSpeed * _speedFactor * kSpeedTolerance; }

  static constexpr float kSpeedTolerance = 1.15f;
  float _topSpeed = 0, _topClimb = 0, _speedFactor = 1;
  // Credit in metres after the last step: horizontal, upward and downward.
  float _levelCredit = 0, _upCredit = 0, _downCredit = 0;
};

template <class Test>
bool MoveHistory::Any(int since, const Test& test) const {
  constexpr float kStride = 0.3f;  // metres between two tested positions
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
