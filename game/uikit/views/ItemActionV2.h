#pragma once

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"

// How a list's row tells its owner that one of its actions was clicked.
template <class T>
using ItemAction = engine::Callback<T>;

// Shows and hides one area of a view. Once it is destroyed, it leaves that area alone.
class ItemActionV2 : public engine::Component {
 public:
  virtual void SetState(bool active) { SetContentState(active); }
  void SetContentState(bool active);

  void OnDestroy() override { _isDestoyed = true; }
  static void Describe(engine::ClassBuilder<ItemActionV2>& is);

 private:
  engine::Ref<engine::SceneObject> _content;
  bool _isDestoyed = false;
};
