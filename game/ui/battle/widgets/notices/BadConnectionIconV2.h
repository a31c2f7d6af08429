#pragma once

#include <span>

#include "engine/scene/SceneObject.h"

namespace engine {
class Image;
}  // namespace engine

// Shows, in three grades, that the way to the battle server takes too long. It looks once a second.
class BadConnectionIconV2 : public engine::Component {
 public:
  // How many of the rising values it has reached.
  static int GetLevel(int value, std::span<const int> values);
  void ShowPing(int pingMSec);

  void OnEnable() override;
  static void Describe(engine::ClassBuilder<BadConnectionIconV2>& is);

 private:
  engine::Routine Process();

  engine::Ref<engine::Image> _sprite;
};
