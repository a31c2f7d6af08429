#pragma once

namespace engine {
class SceneObject;
}

// Where a body holds things.
class ICharacterContainer {
 public:
  virtual ~ICharacterContainer() = default;
  virtual engine::SceneObject* LeftHandContainer() const = 0;
  virtual engine::SceneObject* RightHandContainer() const = 0;
  virtual engine::SceneObject* Root() const = 0;
  // Null for a body that bears none.
  virtual engine::SceneObject* ShieldContainer() const { return nullptr; }
  virtual engine::SceneObject* EnergyShieldContainer() const { return nullptr; }
};
