#pragma once

#include <string>

#include "engine/base/Enum.h"
#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"

ENGINE_ENUM(AnimationBindType, int32_t, FirtsLook = 75, ThirdLook = 76);

// The data of a clip's event that plays a sound or shows an effect.
class BaseEventData : public engine::Asset {
 public:
  int AnimationType = 0;
  ::AnimationBindType AnimationBindType{};
  std::string EventIdentName;  // the key in the sound and effect banks

  static void Describe(engine::ClassBuilder<BaseEventData>& is);
};
