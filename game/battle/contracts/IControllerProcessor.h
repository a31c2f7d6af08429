#pragma once

#include "engine/base/Callback.h"

// Whatever can have the local player's hands: his weapons, a booster, a bomb.
class IControllerProcessor {
 public:
  virtual ~IControllerProcessor() = default;

  // The processor has the hands now.
  virtual void OnSetProcessor() = 0;
  // The processor shall give the hands up, and call back when they are empty.
  virtual void OnChangeProcessor(engine::Callback<> completeChangeProcessor) = 0;
  virtual void Abort() = 0;
  // Once a frame. True while it keeps the hands busy.
  virtual bool Process() = 0;
};
