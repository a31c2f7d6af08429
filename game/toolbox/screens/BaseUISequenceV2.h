#pragma once

#include "engine/base/Callback.h"
#include "engine/scene/Routine.h"
#include "game/battle/contracts/IBattle.h"

// Base class for sequences of steps in the screens of a battle, with pauses between the steps.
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
