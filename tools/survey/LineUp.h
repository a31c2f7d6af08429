#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

struct MapView;

// A fighter in each skin, with a rifle and in the light that a battle gives him.
class LineUp {
 public:
  LineUp();
  ~LineUp();

  // Side by side, 13 to 22 m ahead. One of each team turns his back, and each call turns all round.
  void StandBefore(const MapView& view);

 private:
  std::vector<engine::Ref<engine::SceneObject>> _fighters;
  int _turns = 0;
};
