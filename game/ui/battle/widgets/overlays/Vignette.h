#pragma once

#include <memory>

#include "engine/ui/Image.h"

// A colour at the edges of the rectangle, and nothing in the middle.
class Vignette : public engine::RawImage {
 public:
  Vignette();
  ~Vignette() override;

  void OnCreate() override;
  static void Describe(engine::ClassBuilder<Vignette>& is);

 private:
  float _inner = 0.6f, _outer = 1.3f;  // where it begins and where it is full; the middle of an edge is at 1
  std::unique_ptr<engine::Texture> _picture;
};
