#pragma once

#include "engine/base/Callback.h"
#include "engine/scene/Routine.h"
#include "game/battle/contracts/IBattle.h"

// Base of steps that a battle's screens take one after another, with pauses between them.
class BaseUISequenceV2 : public engine::Object {
 public:
  explicit BaseUISequenceV2(IBattle& battle) : _battleMngr(&battle) {}
  virtual void Init() = 0;
  virtual void Clean() = 0;

 protected:
  static engine::Routine WaitSomeSecondsCoroutine(float delay, engine::Callback<> handler) {
    co_await engine::WaitSeconds(delay);
    handler();
  }

  engine::Ref<IBattle> _battleMngr;
};
