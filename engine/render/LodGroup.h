#pragma once

#include "engine/render/Visual.h"

namespace engine {

// Shows one of several levels of detail, depending on the object's height on the main camera's image: the finest
// nearby, coarser ones farther away, and nothing beyond. While the group is disabled, all levels are drawn.
class LodGroup : public Component {
 public:
  struct Level {
    float height = 0;  // the level is used from this height on, as a fraction of the image height
    std::vector<Ref<Visual>> visuals;

    static void Describe(ClassBuilder<Level>& is);
  };
  std::vector<Level> levels;  // finest first, with the largest height
  int forcedLevel = -1;       // shown at any distance; -1: none

  // The index of the level to show, or levels.size() if the object is too far away. A `fineness` below 1 selects
  // coarser levels earlier, but objects disappear at the same distance.
  int CurrentLevel(float fineness = 1) const;

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<LodGroup>& is);

 private:
  friend class DrawList;
  // Selects the levels of all groups before a frame is drawn.
  static void ChooseAll(float fineness);
};

}  // namespace engine
