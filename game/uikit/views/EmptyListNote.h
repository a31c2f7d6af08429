#pragma once

#include "engine/scene/SceneObject.h"

// Says so while a list has no row, and none is being loaded: part of "Kit/List".
class EmptyListNote : public engine::Component {
 public:
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<EmptyListNote>& is);

 private:
  engine::Ref<engine::SceneObject> _rows, _note, _loading;
};
