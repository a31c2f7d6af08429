/*
 * Draws an overlay with frame rate, memory, hardware and ping. The frame callbacks and AddPing
 * prepare most of the texts and values, and Draw puts them together with current renderer and
 * memory figures. A smoothed frame time feeds both the large number and the statistics, and
 * ForgetSamples restarts them.
 */
#include "game/core/diagnostics/FPSDisplay.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "engine/device/App.h"
#include "engine/device/Device.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"

using namespace engine;

namespace {

constexpr int64_t kMegabyte = 1048576;

const char* ColorOf(float fps) {
  constexpr float kGoodFps = 59, kFairFps = 29;
  return fps >= kGoodFps ? "#00FF00" : fps >= kFairFps ? "#FFFF00" : "#FF0000";
}

}  // namespace

void FPSDisplay::OnCreate() {
  _strHardware =
      Format("VRAM: {0:d4} | RAM: {1} | DT: {2}", Device().graphicsMemoryMB, Device().memoryMB, Device().graphicsApi);
}

void FPSDisplay::OnFrame() {
  // Also keeps the division below from dividing by zero.
  if (Time::UnscaledDelta() <= 0) return;
  // The first frame has no previous value for smoothing.
  _deltaTime = _deltaTime > 0 ? Lerp(_deltaTime, Time::UnscaledDelta(), 0.1f) : Time::UnscaledDelta();
  // A new frame counts for a tenth: after a steady 10 ms, one frame of 110 ms gives 20 ms, so 50
  // fps.
  const float fps = 1 / _deltaTime;
  if (EnableStats()) UpdateStatistics(fps);
  _strFPS = Format("<size=60><b><color={0}>{1:0.}</color></b></size> fps ({2:0.0} ms) (fixedDeltaTime={3:F3})",
                   ColorOf(fps), fps, _deltaTime * 1000, Time::PhysicsDelta());
}

// The minimum is updated on each call, but the text changes only after a sort. It works on
// smoothed values, so a single slow frame shows weakened.
void FPSDisplay::UpdateStatistics(float fps) {
  _frames.Add(fps);
  _minFps = std::min(_minFps, fps);
  if (!IsTimeToSort()) return;
  _frames.Sort();
  _strFPSStats = Format("({0} ave) ({1} min) ({2} 1% low) ({3} 5% low)", _frames.Average(), RoundToInt(_minFps),
                        RoundToInt(_frames.Percentile(0.01f)), RoundToInt(_frames.Percentile(0.05f)));
}

void FPSDisplay::OnLateFrame() {
  constexpr int kFramesBetweenReads = 25;
  // The counter goes from 0 to 1 in the same call, so reads are 25 frames apart.
  if (_heapCounter == kFramesBetweenReads) {
    _strHeap = Format("GC: {0}", App::Memory().heapUsed / kMegabyte);
    _heapCounter = 0;
  }
  ++_heapCounter;
}

void FPSDisplay::AddPing(int ping) {
  // Shifts the oldest ping to the end, where the new one overwrites it.
  std::rotate(_pings.begin(), _pings.begin() + 1, _pings.end());
  _pings.back() = ping;
  // Copies the pings at every fourth call, so the shown numbers stay still long enough to read.
  if (_pingCounter == 4) {
    _shownPings = _pings;
    _pingCounter = 0;
  }
  ++_pingCounter;
}

void FPSDisplay::ForgetSamples() {
  _frames = {};
  // Zero makes the next frame start the smoothing afresh, and the huge minimum below yields to the
  // first sample.
  _deltaTime = 0;
  _minFps = std::numeric_limits<float>::max();
  _strFPSStats.clear();
}

void FPSDisplay::Draw() {
  const App::MemoryUse memory = App::Memory();
  Overlay::Begin(StyleAt(0));
  Overlay::Box(_strFPS);
  if (EnableStats()) Overlay::Box(_strFPSStats);
  Overlay::Box(
      Format("vSync={0}, rr={1}, tFPS={2}, activeCams={3}\nTotal Reserved Memory: {4} MB\n"
             "GC Reserved Memory: {5} MB\nSystem Used Memory: {6} MB",
             Renderer::IsVsync() ? 1 : 0, Renderer::RefreshRate(), Time::TargetFrameRate(), Camera::Active().size(),
             memory.reserved / kMegabyte, memory.heapReserved / kMegabyte, memory.resident / kMegabyte));
  std::string lines = _strHeap + "\n" + _strHardware + "\n";
  // Empty until AddPing has made its first copy.
  if (_shownPings) {
    const auto& pings = *_shownPings;
    lines += Format("Ping: {0} {1} {2} {3} {4}", pings[0], pings[1], pings[2], pings[3], pings[4]);
  }
  const Rect last = Overlay::Box(lines);
  // The bottom edge of the last box gives the height of the whole overlay, so this box must remain
  // the last one drawn.
  _size = {0, 0, last.width, last.y + last.height};
}
