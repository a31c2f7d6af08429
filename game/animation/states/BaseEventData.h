#pragma once

#include <string>

#include "engine/base/Enum.h"
#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"

ENGINE_ENUM(AnimationBindType, int32_t, FirtsLook = 75, ThirdLook = 76);

// What a clip's event carries when a sound or an effect belongs to it.
class BaseEventData : public engine::Asset {
 public:
  int AnimationType = 0;
  ::AnimationBindType AnimationBindType{};
  std::string EventIdentName;  // by which the banks know it

  static void Describe(engine::ClassBuilder<BaseEventData>& is);
};
