#include "engine/behaviour/Task.h"

#include "engine/base/Math.h"
#include "engine/base/Time.h"
#include "engine/behaviour/BehaviourNodes.h"

namespace engine {

void TimeLimitDecorator::Start() {
  _endsAt = Time::Now() + Random::Range(minSec, maxSec);
}

TaskStatus TimeLimitDecorator::Execute(BehaviourNode& child) {
  return Time::Now() < _endsAt ? child.Tick() : TaskStatus::Success;
}

ENGINE_DESCRIBE(TimeLimitDecorator) {
  is.Fields<&TimeLimitDecorator::minSec, &TimeLimitDecorator::maxSec>();
}

}  // namespace engine
