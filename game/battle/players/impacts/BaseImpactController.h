#pragma once

#include <map>
#include <memory>
#include <vector>

#include "engine/base/Object.h"

// This folder has the lasting effects on a fighter: burning, bleeding, poison, blindness.

class Combatant;
enum class ImpactType : int32_t;

// The visible or audible part of one kind of impact. Created once for each fighter and reused.
class BaseImpactEffect : public engine::Object {
 public:
  // Initial value of `effectUpdateTime`. A negative value makes the impact last longer.
  virtual float StartValue() const { return 0; }
  virtual void OnActivate() {}
  virtual void OnDisable() {}

  float effectUpdateTime = 0;  // seconds since the last update from the server
};

// The impacts on one fighter. The server repeats an impact while it lasts, but does not report its end, so it ends here
// after a timeout. Raises OnEffectStart, OnEffectRefresh and OnEffectEnd of the fighter.
class BaseImpactController : public engine::Object {
 public:
  BaseImpactController(Combatant& owner, float serverResponseCheckoutTime);

  // Starts or prolongs an impact. `value` only matters for the start.
  void UpdateEffect(ImpactType type, uint8_t value);
  void CustomUpdate();
  void RemoveEffect(ImpactType type);
  virtual void DisableController();  // ends all impacts
  bool IsImpactEffectActive(ImpactType type) const;

 protected:
  // Null if this fighter does not show this kind of impact. Then no events are raised either.
  virtual std::unique_ptr<BaseImpactEffect> CreateEffect(ImpactType type) = 0;

 private:
  engine::Ref<Combatant> _owner;
  const float _serverResponseCheckoutTime;  // seconds without an update after which an impact ends
  std::vector<ImpactType> _activeEffects;
  std::map<ImpactType, std::unique_ptr<BaseImpactEffect>> _effects;
};
