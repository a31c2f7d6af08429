#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
class Text;
}  // namespace engine

// A count on a corner of something, seen while it is above 0: "Kit/Badge".
class SmallNotificationViewV2 : public engine::Component {
 public:
  virtual void SetCount(int count);
  static void Describe(engine::ClassBuilder<SmallNotificationViewV2>& is);

 private:
  // Each may be missing.
  engine::Ref<engine::Text> _countLabel;
  engine::Ref<engine::SceneObject> _MainObj;
  int _maxCount = 0;  // more shows as "9+"; 0: no limit
};

// The same with further objects that come and go with it.
class BigNotificationView : public SmallNotificationViewV2 {
 public:
  void SetCount(int count) override;
  static void Describe(engine::ClassBuilder<BigNotificationView>& is);

 private:
  std::vector<engine::Ref<engine::SceneObject>> _setInactiveGO, _setActiveGO;  // while there is something to count
};
