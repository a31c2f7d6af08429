#pragma once

#include "engine/render/Camera.h"

namespace engine {

// Draws what cameras see: shadows, surfaces, sky and bloom. Used only by the renderer.
class SceneDrawer {
 public:
  static void Open();
  static void Close();
  // Sets the quality from 0 to 3. Call it after Open. A software renderer leaves out the most expensive effects.
  static void SetQuality(int level, bool isSoftware);
  static float ResolutionScale();  // see Renderer

  // Draws the view of all active cameras. Those with a target draw into it. The others draw into `framebuffer`, unless
  // 2D graphics cover the whole screen. Returns whether the framebuffer was filled.
  static bool DrawAll(unsigned framebuffer, int width, int height, bool isScreenCovered);
  static void DrawOnto(Camera& camera, Texture& picture);
};

}  // namespace engine
