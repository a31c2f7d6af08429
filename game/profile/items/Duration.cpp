#include "game/profile/items/Duration.h"

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "game/core/config/UnixTime.h"

using namespace engine;

Duration::Duration(float secLeft, bool delayedInit) : _secAtStart(secLeft) {
  if (!delayedInit) Calc();
}

Duration Duration::Until(int64_t serverTime) {
  return Duration(static_cast<float>(static_cast<double>(serverTime) - UnixTime::CurrentPHPTime() + 1));
}

std::optional<Duration> Duration::UntilIfAny(int64_t serverTime) {
  return serverTime == 0 ? std::nullopt : std::optional(Until(serverTime));
}

float Duration::TotalSecLeft() const {
  if (!_startTime) return _secAtStart;
  return _secAtStart - static_cast<float>(Time::UtcMilliseconds() - *_startTime) * 0.001f;
}

void Duration::Calc() {
  if (!_startTime) _startTime = Time::UtcMilliseconds();
}

std::string Duration::ToString() const {
  return Format("[Duration] TotalSec={0}, IsFinished={1}", TotalSecLeft(), IsFinished());
}
