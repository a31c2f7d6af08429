#pragma once

#include "engine/scene/SceneObject.h"

// The lobby's way to the subscriptions. It holds its button, which shows where the store has any.
class SubscriptionBtnView : public engine::Component {
 public:
  void OnCreate() override;
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<SubscriptionBtnView>& is);

 private:
  engine::Ref<engine::SceneObject> _mainGo;
};
