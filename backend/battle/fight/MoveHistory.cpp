#include "backend/battle/fight/MoveHistory.h"

#include <algorithm>

using namespace engine;

namespace backend {

void MoveHistory::Begin(const Vec3& place, float topSpeed, int now, float topClimb) {
  constexpr float kFirstCreditMetres = 3;
  _steps[0] = {place, now};
  _count = 1;
  _start = place;
  _beganAt = now;
  _topSpeed = topSpeed;
  _topClimb = topClimb;
  _levelCredit = _upCredit = _downCredit = kFirstCreditMetres;
}

float MoveHistory::Uncertainty(int since, int now) const {
  // The fighter may have left the straight line between two recorded positions. He must then have returned to it, so he
  // had only half of the time to move away. After the latest position, he had all of the time.
  int asideMSec = std::max(now - LastStepAt(), 0);
  for (size_t back = 1; back < std::min(_count, _steps.size()) && Back(back - 1).time > since; ++back) {
    asideMSec = std::max(asideMSec, (Back(back - 1).time - Back(back).time) / 2);
  }
  return Speed() * static_cast<float>(asideMSec) * 0.001f;
}

Verdict MoveHistory::StepTo(const Vec3& place, int now) {
  constexpr float kFallSpeed = 30;  // metres a second
  constexpr float kMaxCreditSeconds = 1.5f, kSilenceSeconds = 1;
  constexpr int kCatchingUpMSec = 300;
  const Vec3 step = place - Place();
  const float seconds = (now - Back(0).time) * 0.001f;
  // If no move was accepted for more than kSilenceSeconds, the credit has no upper limit for kCatchingUpMSec, because
  // the fighter may have gone far in the meantime.
  const int catchesUpUntil = seconds > kSilenceSeconds ? now + kCatchingUpMSec : _catchesUpUntil;
  const auto left = [&](float credit, float speed, float spent) {
    const float rest = credit + speed * seconds - std::max(spent, 0.f);
    return now < catchesUpUntil ? rest : std::min(rest, speed * kMaxCreditSeconds);
  };
  const float level = left(_levelCredit, Speed(), Vec2{step.x, step.z}.Length());
  const float up = left(_upCredit, _topClimb, step.y),
              down = left(_downCredit, std::max(kFallSpeed, _topClimb), -step.y);
  // A step that is too long is usually a foul, but not directly after a spawn. It may then be a move of the previous
  // life, which has arrived after the spawn because both use different channels.
  if (std::min({level, up, down}) < 0) return _count == 1 ? Verdict::Void : Verdict::TooFast;
  _levelCredit = level, _upCredit = up, _downCredit = down;
  _catchesUpUntil = catchesUpUntil;
  // A new position replaces the latest one if both are very close in time and space. Otherwise frequent moves would
  // push out the older positions, where other players still see the fighter.
  constexpr int kBunchMSec = 32;
  constexpr float kBunchMetres = 1;
  if (_count > 1 && now - Back(1).time < kBunchMSec && Distance(place, Back(1).place) < kBunchMetres) --_count;
  _steps[_count++ % _steps.size()] = {place, now};
  return Verdict::Fair;
}

}  // namespace backend
