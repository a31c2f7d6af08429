#pragma once

#include <memory>
#include <string_view>

#include "engine/render/Texture.h"

namespace engine {

// The small image of a particle, decal or lens flare, computed from the formulas in a .picture file, see
// assets/Effects/README.md. Its variants are side by side in one texture.
class EffectTexture : public Asset {
 public:
  // Throws std::invalid_argument with the line and the reason if the text is invalid.
  explicit EffectTexture(std::string_view text);

  // Red and green are the normal, blue is the shade, and alpha the opacity.
  Texture* GetTexture() const { return _texture.get(); }
  int Variants() const { return _texture->Width() / _texture->Height(); }

 private:
  std::unique_ptr<Texture> _texture;
};

}  // namespace engine
