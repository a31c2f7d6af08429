/*
 * Tracks how long ago each running impact was last reported. UpdateEffect resets that age, and
 * CustomUpdate, which has to run once per frame, advances it and ends what has timed out.
 * `_activeEffects` lists what is running, while `_effects` keeps the objects for the next time.
 */
#include "game/battle/players/impacts/BaseImpactController.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "game/battle/contracts/Combatant.h"

BaseImpactController::BaseImpactController(Combatant& owner, float serverResponseCheckoutTime)
    : _owner(&owner), _serverResponseCheckoutTime(serverResponseCheckoutTime) {}

bool BaseImpactController::IsImpactEffectActive(ImpactType type) const {
  return std::ranges::count(_activeEffects, type) > 0;
}

void BaseImpactController::UpdateEffect(ImpactType type, uint8_t value) {
  std::unique_ptr<BaseImpactEffect>& effect = _effects[type];
  if (!effect) effect = CreateEffect(type);
  if (!effect) return;
  effect->effectUpdateTime = effect->StartValue();
  if (IsImpactEffectActive(type)) return _owner->OnEffectRefresh(*_owner, type);
  _activeEffects.push_back(type);
  effect->OnActivate();
  _owner->OnEffectStart(*_owner, type, value);
}

void BaseImpactController::CustomUpdate() {
  // An event handler may end other impacts, which shortens the list.
  for (size_t left = _activeEffects.size(); left > 0; left = std::min(left - 1, _activeEffects.size())) {
    const ImpactType type = _activeEffects[left - 1];
    float& age = _effects[type]->effectUpdateTime;
    // With a StartValue of -2 and a timeout of 1, an impact lasts a little over 3 seconds.
    if (age > _serverResponseCheckoutTime) {
      RemoveEffect(type);
    } else {
      age += engine::Time::Delta();
    }
  }
}

void BaseImpactController::RemoveEffect(ImpactType type) {
  // Leaves the list before the event, so a handler sees the impact as inactive and a nested call
  // for it does nothing.
  if (std::erase(_activeEffects, type) == 0) return;
  _owner->OnEffectEnd(*_owner, type);
  _effects[type]->OnDisable();
}

void BaseImpactController::DisableController() {
  while (!_activeEffects.empty()) RemoveEffect(_activeEffects.back());
}
