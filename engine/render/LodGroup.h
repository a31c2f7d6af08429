#pragma once

#include "engine/render/Visual.h"

namespace engine {

// Shows a thing in one of several levels of detail, by how much of the main camera's picture it takes up: the fine one
// near by, coarse ones from afar, and in the end nothing. While the group is disabled, all levels are drawn.
class LodGroup : public Component {
 public:
  struct Level {
    float height = 0;  // shows while the thing is at least this high: 1 fills the picture
    std::vector<Ref<Visual>> visuals;

    static void Describe(ClassBuilder<Level>& is);
  };
  std::vector<Level> levels;  // the finest and highest first
  int forcedLevel = -1;       // shows whatever the distance; -1: none

  // The one that the camera shows, or the number of levels where it is too far away for any.
  // Below a fineness of 1 the coarser levels come sooner; the thing is still seen from as far away.
  int CurrentLevel(float fineness = 1) const;

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<LodGroup>& is);

 private:
  friend class DrawList;
  // For all groups, before a picture is drawn.
  static void ChooseAll(float fineness);
};

}  // namespace engine
