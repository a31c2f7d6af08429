#include "game/battle/bots/behaviour/BotTask.h"

#include <utility>

#include "engine/base/Time.h"

using namespace engine;

void BaseAction::Start() {
  _lastUpdateTime = Time::Now();
  OnEnter();
}

TaskStatus BaseAction::Tick() {
  return OnProcess(Time::Now() - std::exchange(_lastUpdateTime, Time::Now()));
}
