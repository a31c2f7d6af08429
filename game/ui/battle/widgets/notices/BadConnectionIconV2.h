#pragma once

#include <span>

#include "engine/scene/SceneObject.h"

namespace engine {
class Image;
}  // namespace engine

// Shows that the ping to the battle server is too high, in three levels. Updated once a second.
class BadConnectionIconV2 : public engine::Component {
 public:
  // Returns the number of thresholds that `value` has reached. `values` has the thresholds in ascending order.
  static int GetLevel(int value, std::span<const int> values);
  void ShowPing(int pingMSec);

  void OnEnable() override;
  static void Describe(engine::ClassBuilder<BadConnectionIconV2>& is);

 private:
  engine::Routine Process();

  engine::Ref<engine::Image> _sprite;
};
