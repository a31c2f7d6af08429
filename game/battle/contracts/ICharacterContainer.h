#pragma once

namespace engine {
class SceneObject;
}

// The objects of a body to which held items and shields are attached.
class ICharacterContainer {
 public:
  virtual ~ICharacterContainer() = default;
  virtual engine::SceneObject* LeftHandContainer() const = 0;
  virtual engine::SceneObject* RightHandContainer() const = 0;
  virtual engine::SceneObject* Root() const = 0;
  // Null if the body cannot show shields.
  virtual engine::SceneObject* ShieldContainer() const { return nullptr; }
  virtual engine::SceneObject* EnergyShieldContainer() const { return nullptr; }
};
