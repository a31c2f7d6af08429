#pragma once

#include "engine/scene/SceneObject.h"
#include "game/battle/contracts/ICharacterContainer.h"

// The attachment points on the body of a fighter seen from outside.
class ThirdLookBattlePlayerHandsContainer : public engine::Component, public ICharacterContainer {
 public:
  // Called when a template is created: finds the attachment points of the object's model.
  void InitContainers();

  engine::SceneObject* LeftHandContainer() const override { return _leftHandContainer.Get(); }
  engine::SceneObject* RightHandContainer() const override { return _rightHandContainer.Get(); }
  engine::SceneObject* Root() const override { return &Owner(); }
  engine::SceneObject* ShieldContainer() const override { return _shieldContainer.Get(); }
  engine::SceneObject* EnergyShieldContainer() const override { return _energyShieldContainer.Get(); }

  engine::Ref<engine::SceneObject> GrenadeTarget, SatchelChargeOrigin;

  static void Describe(engine::ClassBuilder<ThirdLookBattlePlayerHandsContainer>& is);

 private:
  engine::Ref<engine::SceneObject> _rightHandContainer, _leftHandContainer, _shieldContainer, _energyShieldContainer;
};
