#pragma once

#include "engine/base/Callback.h"

namespace engine {
class AnimatorController;
}

// The animation of a fighter's hands, for classes that change its controller. Implementations must derive from
// engine::Object.
class IThirdLookWeaponAnimator {
 public:
  virtual ~IThirdLookWeaponAnimator() = default;

  virtual engine::AnimatorController* currentAnimator() const = 0;
  // The new controller starts from its beginning, even if it is the same one. Interrupts the current action.
  virtual void SetCurrentAnimator(engine::AnimatorController* controller) = 0;

  // Puts the held item away, within `duration` seconds or at the clip's own speed, and calls `onHide` once when it has
  // disappeared. Returns false without calling `onHide` if the controller has no such animation.
  virtual bool HideWeapon(engine::Callback<> onHide, float duration) = 0;
  virtual bool HideWeapon(engine::Callback<> onHide) = 0;

  virtual void PauseAnimator() = 0;
  virtual void PlayAnimator() = 0;
};
