#pragma once

#include "engine/render/Camera.h"

namespace engine {

// Draws what cameras see: shadows, surfaces, sky, glow. Part of the renderer; nobody else calls it.
class SceneDrawer {
 public:
  static void Open();
  static void Close();

  // What all active cameras see: those with a target into it, the others together into the framebuffer.
  static void DrawAll(unsigned framebuffer, int width, int height);
  static void DrawOnto(Camera& camera, Texture& picture);
};

}  // namespace engine
