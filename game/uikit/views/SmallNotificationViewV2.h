#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
class Text;
}  // namespace engine

// A badge with a count, visible while the count is above 0 (template "Kit/Badge").
class SmallNotificationViewV2 : public engine::Component {
 public:
  virtual void SetCount(int count);
  static void Describe(engine::ClassBuilder<SmallNotificationViewV2>& is);

 private:
  // Each may be null.
  engine::Ref<engine::Text> _countLabel;
  engine::Ref<engine::SceneObject> _MainObj;
  int _maxCount = 0;  // larger counts are shown as "9+"; 0: no limit
};

// A badge with additional objects that are shown or hidden together with it.
class BigNotificationView : public SmallNotificationViewV2 {
 public:
  void SetCount(int count) override;
  static void Describe(engine::ClassBuilder<BigNotificationView>& is);

 private:
  // While the count is above 0, the objects in `_setInactiveGO` are hidden, and those in `_setActiveGO` are visible.
  std::vector<engine::Ref<engine::SceneObject>> _setInactiveGO, _setActiveGO;
};
