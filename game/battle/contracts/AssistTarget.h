#pragma once

#include <vector>

#include "engine/base/Enum.h"
#include "engine/scene/SceneObject.h"

ENGINE_ENUM(BodyTargetType, uint8_t, None = 0, Head = 1, Body = 2, Nuts = 3, Top = 4, Bottom = 5);

// Marks a point on a body that aim assistance and bots may aim at.
class AssistTarget : public engine::Component {
 public:
  ::BodyTargetType BodyTargetType = ::BodyTargetType::None;
  static void Describe(engine::ClassBuilder<AssistTarget>& is);
};

class ITargetPointsContainer {
 public:
  virtual ~ITargetPointsContainer() = default;
  virtual const std::vector<engine::Ref<AssistTarget>>& GetTargetPoints() const = 0;
};
