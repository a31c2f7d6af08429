/*
 * While the object is inactive, Show only stores the flag; OnEnable reads it and starts the
 * particles then.
 */
#include "game/battle/world/effects/HealingIndicator.h"

#include "engine/effects/ParticleSystem.h"

void HealingIndicator::Show() {
  _isBoosterActive = true;
  if (IsActiveAndEnabled()) _ps->Play();
}

void HealingIndicator::Hide(bool hard) {
  _isBoosterActive = false;
  hard ? _ps->StopAndClear() : _ps->Stop();
}

ENGINE_DESCRIBE(HealingIndicator) {
  is.Fields<&HealingIndicator::_ps>();
}
