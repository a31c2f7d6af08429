/*
 * Collects the points on a fighter's body to which items are attached. The hands and the shield
 * use nodes of the model, while the other points are new child objects at fixed offsets.
 * InitContainers has to run before the getters can return the points it sets.
 */
#include "game/battle/players/remote/ThirdLookBattlePlayerHandsContainer.h"

#include "engine/model/ModelInstance.h"

using namespace engine;

void ThirdLookBattlePlayerHandsContainer::InitContainers() {
  const ModelInstance& model = *GetComponent<ModelInstance>();
  _rightHandContainer = model.FindNode("CATRigRWeapons");
  _leftHandContainer = model.FindNode("CATRigLWeapons");
  _shieldContainer = model.FindNode("ShieldContainer");
  // The offset is local to the fighter, so the socket moves and turns with him.
  const auto addSocket = [&](std::string_view name, const Vec3& position) {
    SceneObject& socket = SceneObject::Create(name, &Owner());
    socket.SetLocalPosition(position);
    return &socket;
  };
  _energyShieldContainer = addSocket("EnergyShieldContainer", {0, 1.15f, 0.15f});
  GrenadeTarget = addSocket("GrenadeTarget", {-0.2f, 1.7f, 0.5f});
  SatchelChargeOrigin = addSocket("SatchelChargeOrigin", {0, 1.2f, 0.5f});
}

// Lists all six references that InitContainers fills.
ENGINE_DESCRIBE(ThirdLookBattlePlayerHandsContainer) {
  using Self = ThirdLookBattlePlayerHandsContainer;
  is.Fields<&Self::_rightHandContainer, &Self::_leftHandContainer, &Self::_shieldContainer,
            &Self::_energyShieldContainer, &Self::GrenadeTarget, &Self::SatchelChargeOrigin>();
}
