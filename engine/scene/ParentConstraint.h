#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {

// Makes its object follow one or more source objects, after the animation of each frame, without becoming their child.
// The object keeps its own scale, and is not deactivated or destroyed with them. Destroyed sources are ignored.
class ParentConstraint : public Component {
 public:
  void AddSource(SceneObject& source, float weight = 1) { _sources.push_back({&source, weight}); }

  void OnLateFrame() override;
  static void Describe(ClassBuilder<ParentConstraint>& is);

  struct Source {
    Ref<SceneObject> object;
    float weight = 1;  // relative to the other sources
    static void Describe(ClassBuilder<Source>& is);
  };

 private:
  std::vector<Source> _sources;
};

}  // namespace engine
