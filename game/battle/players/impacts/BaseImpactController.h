#pragma once

#include <map>
#include <memory>
#include <vector>

#include "engine/base/Object.h"

// This folder has what lasts on a fighter for a while: burning, bleeding, poison, blindness.

class Combatant;
enum class ImpactType : int32_t;

// What is seen or heard of one kind of impact. It is made once for a fighter, and used each time.
class BaseImpactEffect : public engine::Object {
 public:
  virtual float StartValue() const { return 0; }  // of its age; below 0 it lasts longer
  virtual void OnActivate() {}
  virtual void OnDisable() {}

  float effectUpdateTime = 0;  // seconds since the server last told of it
};

// The impacts of one fighter. The server repeats each while it lasts and never ends one: that happens here, after a
// silence. It raises its owner's OnEffectStart, OnEffectRefresh and OnEffectEnd.
class BaseImpactController : public engine::Object {
 public:
  BaseImpactController(Combatant& owner, float serverResponseCheckoutTime);

  // Begins it, or lets it go on. Only the first value counts.
  void UpdateEffect(ImpactType type, uint8_t value);
  void CustomUpdate();
  void RemoveEffect(ImpactType type);
  virtual void DisableController();  // ends them all
  bool IsImpactEffectActive(ImpactType type) const;

 protected:
  // Null: this fighter does not show that kind, and nobody hears of it.
  virtual std::unique_ptr<BaseImpactEffect> CreateEffect(ImpactType type) = 0;

 private:
  engine::Ref<Combatant> _owner;
  const float _serverResponseCheckoutTime;  // seconds of silence that end an impact
  std::vector<ImpactType> _activeEffects;
  std::map<ImpactType, std::unique_ptr<BaseImpactEffect>> _effects;
};
