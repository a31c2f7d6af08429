#pragma once

#include "engine/physics/Collider.h"

// Creates a box between two corners.
inline engine::BoxCollider& MakeBlock(const engine::Vec3& min, const engine::Vec3& max,
                                      engine::SceneObject* parent = nullptr) {
  engine::SceneObject& object = engine::SceneObject::Create("Block", parent);
  object.SetPosition((min + max) / 2);
  engine::BoxCollider& box = object.AddComponent<engine::BoxCollider>();
  box.SetBox({}, max - min);
  return box;
}

// A floor at height 0.
inline engine::BoxCollider& MakeFloor(engine::SceneObject* parent = nullptr) {
  engine::BoxCollider& floor = MakeBlock({-20, -1, -20}, {20, 0, 20}, parent);
  floor.Owner().SetName("Floor");
  return floor;
}
