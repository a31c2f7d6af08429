#pragma once

#include "engine/base/Callback.h"

namespace engine {
class AnimatorController;
}

// A fighter's hands, for whoever swaps the controller that they play. Whoever stands behind it is an engine::Object.
class IThirdLookWeaponAnimator {
 public:
  virtual ~IThirdLookWeaponAnimator() = default;

  virtual engine::AnimatorController* currentAnimator() const = 0;
  // The controller plays from its beginning, also if it is the same one. What the hands were doing is interrupted.
  virtual void SetCurrentAnimator(engine::AnimatorController* controller) = 0;

  // Puts away what he holds, in so many seconds or at the clip's own pace, and calls back once when it is gone. False,
  // and no call, where the controller has no such movement.
  virtual bool HideWeapon(engine::Callback<> onHide, float duration) = 0;
  virtual bool HideWeapon(engine::Callback<> onHide) = 0;

  virtual void PauseAnimator() = 0;
  virtual void PlayAnimator() = 0;
};
