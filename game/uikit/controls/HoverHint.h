#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class LocalisedText;
}

// Says what its object is, while the mouse, a finger or the focus is on it. The words stand on a "Kit/Hint".
class HoverHint : public engine::Component {
 public:
  engine::LocalisedText& Words() const { return *_words; }  // without a term there is no hint

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<HoverHint>& is);

 private:
  bool IsPointedAt() const;

  engine::Ref<engine::SceneObject> _hint;
  engine::Ref<engine::LocalisedText> _words;
};
