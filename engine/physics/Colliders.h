#pragma once

#include <vector>

#include "engine/physics/BoundsTree.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

namespace engine {

// All colliders that are active and enabled, brought in line with their objects when somebody looks.
class Colliders {
 public:
  static Colliders& Get();

  void Add(Collider& collider) { NoteMove(collider); }
  void Remove(Collider& collider);
  void NoteMove(Collider& collider);

  void Update();
  RaycastHit Cast(const Sweep& sweep, float maxDistance, int layerMask) const;

 private:
  btDbvt _tree;
  std::vector<Collider*> _moved;
  int _count = 0, _arrangedCount = 0;
};

}  // namespace engine
