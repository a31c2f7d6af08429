#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class LocalisedText;
}

// Explains its object while the mouse, a finger or the focus is on it. The text is shown on a panel from the template
// "Kit/Hint".
class HoverHint : public engine::Component {
 public:
  engine::LocalisedText& Words() const { return *_words; }  // text of the hint; while it has no term, no hint is shown

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<HoverHint>& is);

 private:
  bool IsPointedAt() const;

  engine::Ref<engine::SceneObject> _hint;
  engine::Ref<engine::LocalisedText> _words;
  // After a tap, the hint normally stays until the next one. For controls that only need a name: it goes as soon as the
  // finger is lifted.
  bool _endsWithTouch = false;
};
