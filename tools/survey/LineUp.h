#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

struct MapView;

// One fighter in each skin, with a rifle and the lighting of a battle.
class LineUp {
 public:
  LineUp();
  ~LineUp();

  // Places them side by side, 13 to 22 m ahead. One fighter of each team shows his back; the next call turns all of
  // them.
  void StandBefore(const MapView& view);

 private:
  std::vector<engine::Ref<engine::SceneObject>> _fighters;
  int _turns = 0;
};
