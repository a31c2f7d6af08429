#pragma once

#include <memory>
#include <string_view>

#include "engine/render/Texture.h"

namespace engine {

// The little picture of a particle, a decal or a flare, worked out of the formulas in a file .picture: see
// assets/Effects/README.md. Its variants lie side by side in one texture.
class EffectTexture : public Asset {
 public:
  // std::invalid_argument tells what is wrong with the text, and in which line.
  explicit EffectTexture(std::string_view text);

  // Red and green are the slope, blue is the shade, alpha the cover.
  Texture* GetTexture() const { return _texture.get(); }
  int Variants() const { return _texture->Width() / _texture->Height(); }

 private:
  std::unique_ptr<Texture> _texture;
};

}  // namespace engine
