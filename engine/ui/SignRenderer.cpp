/*
 * Finds a sign by name and hands its textured picture to the sprite renderer, or no sprite if the
 * name is unknown.
 */
#include "engine/ui/SignRenderer.h"

#include "engine/base/Log.h"
#include "engine/ui/Signs.h"

namespace engine {

ENGINE_DESCRIBE(SignRenderer) {
  is.Base<SpriteRenderer>();
  is.Fields<&SignRenderer::_sign>();
}

void SignRenderer::OnCreate() {
  if (!_sign.empty()) SetSign(_sign);
}

void SignRenderer::SetSign(std::string_view name) {
  _sign = std::string(name);
  // That is 600, so a sign of 24 units, 144 pixels wide, measures 0.24 m.
  _pixelsAMetre = 100 * Sign::kPicturePixels;
  const Sign* const sign = dynamic_cast<const Sign*>(Signs::All().Find(_sign));
  if (!sign) Log::Error("[SignRenderer] There is no sign '{0}'", _sign);
  SetSprite(sign ? &sign->AsPicture() : nullptr);
}

}  // namespace engine
