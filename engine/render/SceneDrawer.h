#pragma once

#include "engine/render/Camera.h"

namespace engine {

// Draws what cameras see: shadows, surfaces, sky, glow. Part of the renderer; nobody else calls it.
class SceneDrawer {
 public:
  static void Open();
  static void Close();
  // 0..3, after Open. A driver that draws with the processor goes without what costs it too much.
  static void SetQuality(int level, bool isSoftware);

  // What all active cameras see: those with a target into it, the others together into the framebuffer, unless
  // nothing of that would be seen. Whether it has filled the framebuffer.
  static bool DrawAll(unsigned framebuffer, int width, int height, bool isScreenCovered);
  static void DrawOnto(Camera& camera, Texture& picture);
};

}  // namespace engine
