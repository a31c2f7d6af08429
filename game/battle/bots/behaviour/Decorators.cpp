#include "engine/base/Math.h"
#include "engine/base/Time.h"
#include "engine/behaviour/BehaviourNodes.h"

using namespace engine;

// Runs its child task only if no cooldown is in progress. The cooldown begins when the child succeeds or fails. It
// continues when the graph changes its state, and when the bot dies.
class BaseCooldownDecorator : public DecoratorTask {
 public:
  TaskStatus coolingStatus = TaskStatus::Optional;

  TaskStatus Execute(BehaviourNode& child) override {
    if (Now() < _readyAt) return coolingStatus;
    const TaskStatus status = child.Tick();
    if (status == TaskStatus::Success || status == TaskStatus::Failure) _readyAt = Now() + CooldownSeconds();
    return status;
  }
  bool IsWatchful() const override { return true; }

  static void Describe(ClassBuilder<BaseCooldownDecorator>& is);

 private:
  virtual double Now() const { return Time::RealSinceStart(); }
  virtual double CooldownSeconds() const = 0;

  double _readyAt = 0;
};
ENGINE_DESCRIBE(BaseCooldownDecorator) {
  is.Fields<&BaseCooldownDecorator::coolingStatus>();
}

struct GlobalCooldownDecorator : BaseCooldownDecorator {
  int cooldowMSec = 0;

  double CooldownSeconds() const override { return cooldowMSec * 0.001; }
  static void Describe(ClassBuilder<GlobalCooldownDecorator>& is);
};
ENGINE_DESCRIBE(GlobalCooldownDecorator) {
  is.Base<BaseCooldownDecorator>();
  is.Fields<&GlobalCooldownDecorator::cooldowMSec>();
}

struct RandomGlobalCooldownDecorator : BaseCooldownDecorator {
  int minMSec = 0, maxMSec = 0;

  double CooldownSeconds() const override { return Random::Range(minMSec, maxMSec) * 0.001; }
  static void Describe(ClassBuilder<RandomGlobalCooldownDecorator>& is);
};
ENGINE_DESCRIBE(RandomGlobalCooldownDecorator) {
  is.Base<BaseCooldownDecorator>();
  is.Fields<&RandomGlobalCooldownDecorator::minMSec, &RandomGlobalCooldownDecorator::maxMSec>();
}

// Uses game time. The other cooldown decorators use real time.
struct RandomCooldownDecorator : BaseCooldownDecorator {
  float minSec = 0, maxSec = 0;

  double Now() const override { return Time::Now(); }
  double CooldownSeconds() const override { return Random::Range(minSec, maxSec); }
  static void Describe(ClassBuilder<RandomCooldownDecorator>& is);
};
ENGINE_DESCRIBE(RandomCooldownDecorator) {
  is.Base<BaseCooldownDecorator>();
  is.Fields<&RandomCooldownDecorator::minSec, &RandomCooldownDecorator::maxSec>();
}

// Always returns Running, so a sequence never gets past it.
struct ReturnRunningDecorator : DecoratorTask {
  TaskStatus Execute(BehaviourNode& child) override {
    child.Tick();
    return TaskStatus::Running;
  }
  static void Describe(ClassBuilder<ReturnRunningDecorator>& is);
};
ENGINE_DESCRIBE(ReturnRunningDecorator) {}
