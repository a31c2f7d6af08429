#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {

// Keeps its object at the place of others, after the frame's animation, without being their child: it does not take
// their scale, and does not sleep or die with them. Sources that are gone do not count.
class ParentConstraint : public Component {
 public:
  void AddSource(SceneObject& source, float weight = 1) { _sources.push_back({&source, weight}); }

  void OnLateFrame() override;
  static void Describe(ClassBuilder<ParentConstraint>& is);

  struct Source {
    Ref<SceneObject> object;
    float weight = 1;  // against those of the others
    static void Describe(ClassBuilder<Source>& is);
  };

 private:
  std::vector<Source> _sources;
};

}  // namespace engine
