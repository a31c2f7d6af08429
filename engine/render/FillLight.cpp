/*
 * Only describes the component's fields; it has no behaviour of its own.
 */
#include "engine/render/FillLight.h"

#include "engine/describe/ClassInfo.h"

namespace engine {

ENGINE_DESCRIBE(FillLight) {
  is.Base<Component>();
  is.Fields<&FillLight::color, &FillLight::power, &FillLight::from>();
}

}  // namespace engine
