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
  float _inner = 0.6f, _outer = 1.3f;  // distances at which the colour starts and is full; 1 is the centre of an edge
  std::unique_ptr<engine::Texture> _picture;
};
