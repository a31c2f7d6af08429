#pragma once

#include "engine/base/Callback.h"

// Something that can occupy the local player's hands: a weapon, a booster or the bomb.
class IControllerProcessor {
 public:
  virtual ~IControllerProcessor() = default;

  // Called when the processor takes over the hands.
  virtual void OnSetProcessor() = 0;
  // The processor must release the hands, and call `completeChangeProcessor` when they are empty.
  virtual void OnChangeProcessor(engine::Callback<> completeChangeProcessor) = 0;
  virtual void Abort() = 0;
  // Called once a frame. Returns true while the hands are busy.
  virtual bool Process() = 0;
};
