#pragma once

#include <memory>

#include "engine/ui/Image.h"

// Colours the edges of the rectangle. The centre is transparent.
class Vignette : public engine::RawImage {
 public:
  Vignette();
  ~Vignette() override;

  void OnCreate() override;
  static void Describe(engine::ClassBuilder<Vignette>& is);

 private:
  // Distances from the centre at which the colour starts, and at which it is opaque. The edges are at 1.
  float _inner = 0.6f, _outer = 1.3f;
  std::unique_ptr<engine::Texture> _picture;
};
