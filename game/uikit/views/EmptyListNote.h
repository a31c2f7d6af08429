#pragma once

#include "engine/scene/SceneObject.h"

// Says so while a list has no row: part of "Kit/List".
class EmptyListNote : public engine::Component {
 public:
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<EmptyListNote>& is);

 private:
  engine::Ref<engine::SceneObject> _rows, _note;
};
