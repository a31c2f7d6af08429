#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class Image;
}

// The lobby's way to the subscriptions. It holds its button, which shows where the store has any; the crown on it has
// the colour of the one that runs.
class SubscriptionBtnView : public engine::Component {
 public:
  void OnCreate() override;
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<SubscriptionBtnView>& is);

 private:
  engine::Ref<engine::SceneObject> _mainGo;
  engine::Ref<engine::Image> _crown;
};
