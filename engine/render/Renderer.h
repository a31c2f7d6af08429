#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/render/Texture.h"

namespace engine {

// A vertex of a 2D triangle, in pixels from the top left of the screen.
struct Vertex2D {
  Vec2 position;
  Vec2 uv;
  uint32_t color = 0xffffffff;  // RGBA, red in the lowest byte
};

// How 2D triangles are blended with the image below.
enum class Blend2D : uint8_t { Over, Additive };

// The window and the GPU. All drawing goes through this class.
class Renderer {
 public:
  struct Settings {
    std::string title;
    int width = 1600, height = 900;
    bool isOffscreen = false;  // no window; read frames with Capture
    bool isVsync = true;
    bool isFullScreen = false;
  };
  // Returns false and logs the reason if there is no usable graphics driver. The game can run without one.
  static bool Open(const Settings& settings);
  static void Close();
  static bool IsOpen();
  static bool IsMinimized();
  static bool HasFocus();  // whether the window has the keyboard focus; true without a window
  static int Width();      // size of the drawing area in pixels; while closed, the size in the settings
  static int Height();
  static void Resize(int width, int height);
  static Event<int, int> OnResized;
  static std::pair<int, int> WindowSize();  // in desktop units; on a high-density screen there are more pixels
  static bool IsFullScreen();
  static void SetFullScreen(bool isFull);
  static void SetIcon(std::span<const uint32_t> pixels, int side);  // RGBA, square
  // Whether showing a frame waits for the screen's refresh. False without a window and while it is minimised, because
  // nothing is drawn then.
  static bool IsVsync();
  static void SetVsync(bool isOn);
  static int RefreshRate();  // of the screen in Hz; 60 if unknown
  // The number of refreshes for which each frame is shown with vsync.
  static int RefreshesAFrame(int refreshRate, int framesASecond);

  // The quality of the image, from 0, where only static objects cast shadows, to 3, the finest. In a window without a
  // GPU, at most 1 is used.
  static int Quality();
  static void SetQuality(int level);
  // The resolution at which the scene is drawn, as a fraction of Width() and Height(). The image is scaled up.
  static float SceneScale();
  static bool IsWindowSoftwareRendered();

  // Draws one frame: the scenes of all cameras, then the 2D triangles from the handlers of OnDraw2D. The scene is not
  // drawn if an opaque 2D rectangle covers the whole screen. The frame loop calls this while the renderer is open.
  static void DrawFrame();
  static Event<> OnDraw2D;
  static Event<> OnDrawAbove;  // raised after OnDraw2D, for the testers' overlay on top
  // Draws 2D triangles over the scene, clipped to `clip`. A null texture is plain white. The data is copied. Ignored
  // outside of the handlers of OnDraw2D and OnDrawAbove.
  static void Draw2D(std::span<const Vertex2D> vertices, std::span<const uint32_t> indices, Texture* texture,
                     const Rect& clip, Blend2D blend = Blend2D::Over);

  // The cost of the last frame: GPU calls, triangles, and the CPU time to prepare them.
  struct FrameCost {
    int drawCalls = 0, shaderChanges = 0, triangles = 0;
    float cpuMilliseconds = 0;
  };
  static const FrameCost& LastFrame();

  // Returns a copy of the last frame.
  static std::unique_ptr<Texture> Capture();
};

}  // namespace engine
