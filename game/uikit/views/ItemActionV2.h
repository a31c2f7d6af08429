#pragma once

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"

// The callback type by which a list row reports a click on one of its actions.
template <class T>
using ItemAction = engine::Callback<T>;

// Shows or hides an area of a view. Does nothing after it has been destroyed.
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
