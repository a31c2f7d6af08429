#pragma once

#include "engine/scene/SceneObject.h"

// Shows a note while a list is empty and not loading. Part of the template "Kit/List".
class EmptyListNote : public engine::Component {
 public:
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<EmptyListNote>& is);

 private:
  engine::Ref<engine::SceneObject> _rows, _note, _loading;
};
