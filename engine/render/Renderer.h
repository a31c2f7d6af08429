#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/render/Texture.h"

namespace engine {

// A corner of a flat triangle, in pixels from the top left of the screen.
struct Vertex2D {
  Vec2 position;
  Vec2 uv;
  uint32_t color = 0xffffffff;  // RGBA, red in the lowest byte
};

// How flat triangles meet what is there: they cover it, or their light is added to it.
enum class Blend2D : uint8_t { Over, Additive };

// The window, the GPU, and the one road by which pictures reach them.
class Renderer {
 public:
  struct Settings {
    std::string title;
    int width = 1600, height = 900;
    bool isOffscreen = false;  // no window: pictures come from Capture
    bool isVsync = true;
    bool isFullScreen = false;
  };
  // False, with the reason in the log, when there is no usable graphics driver. Without pictures, everything else runs.
  static bool Open(const Settings& settings);
  static void Close();
  static bool IsOpen();
  static bool IsMinimized();
  static bool HasFocus();  // whether the player's keys reach the window; true without one
  static int Width();      // of the drawing area in pixels; the settings' size when closed
  static int Height();
  static void Resize(int width, int height);
  static Event<int, int> OnResized;
  static std::pair<int, int> WindowSize();  // as the desktop counts it: a dense screen has more pixels
  static bool IsFullScreen();
  static void SetFullScreen(bool isFull);
  static void SetIcon(std::span<const uint32_t> pixels, int side);  // RGBA, a square
  // Whether showing a picture waits for the screen; false without a window and while it is minimised, when nothing is
  // drawn.
  static bool IsVsync();
  static void SetVsync(bool isOn);
  static int RefreshRate();  // of the screen, in pictures a second; 60 when it does not say
  // For how many refreshes each picture stays while showing waits for the screen.
  static int RefreshesAFrame(int refreshRate, int framesASecond);

  // From 0, where only what stands still casts a shadow, to 3, the finest. A window on a computer without a GPU stays
  // at 1, for speed.
  static int Quality();
  static void SetQuality(int level);
  static bool IsWindowSoftwareRendered();

  // One frame: every camera's scene, then what OnDraw2D's handlers add on top, then the picture is shown. What
  // lies behind a plain, opaque rectangle as large as the screen is left out. The frame loop calls it while the
  // renderer is open.
  static void DrawFrame();
  static Event<> OnDraw2D;
  static Event<> OnDrawAbove;  // the same, after all of those handlers: what testers see
  // Flat triangles over the scene, inside `clip`; a null texture is plain white. Only from within these events. The
  // data may be thrown away afterwards.
  static void Draw2D(std::span<const Vertex2D> vertices, std::span<const uint32_t> indices, Texture* texture,
                     const Rect& clip, Blend2D blend = Blend2D::Over);

  // What the last frame cost: calls to the GPU, triangles, and the time until it had everything.
  struct FrameCost {
    int drawCalls = 0, shaderChanges = 0, triangles = 0;
    float cpuMilliseconds = 0;
  };
  static const FrameCost& LastFrame();

  // The last frame as a picture.
  static std::unique_ptr<Texture> Capture();
};

}  // namespace engine
