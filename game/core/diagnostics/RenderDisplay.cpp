/*
 * Turns the renderer's counts for the last frame into coloured text, and also samples two of them
 * while statistics are enabled. OnFrame prepares the strings and Draw only lays them out.
 */
#include "game/core/diagnostics/RenderDisplay.h"

#include "engine/render/Renderer.h"
#include "game/core/diagnostics/FPSDisplay.h"

using namespace engine;

namespace {

// Both limits are exclusive: with 400 and 700, a value of 400 is green, 700 is yellow and 701 is
// red.
std::string Colored(int value, int medium, int high) {
  return Format("<b><color={0}>{1}</color></b>",
                value > high     ? "#FF0000"
                : value > medium ? "#FFFF00"
                                 : "#00FF00",
                value);
}

std::string StatisticsOf(const char* name, FrameSamples& samples) {
  // Percentile reads by position, so the samples must be in ascending order first.
  samples.Sort();
  return Format("{0}: ({1} ave) ({2} p95) ({3} p99)", name, samples.Average(), samples.Percentile(0.95f),
                samples.Percentile(0.99f));
}

}  // namespace

void RenderDisplay::OnFrame() {
  const Renderer::FrameCost& cost = Renderer::LastFrame();
  _strNow = Format("Batches: {0} | SetPass: {1} | Tris: {2} (verts={3})", Colored(cost.drawCalls, 400, 700),
                   Colored(cost.shaderChanges, 250, 400), Colored(cost.triangles, 350000, 700000), cost.triangles * 3);
  if (!EnableStats()) return;
  _batches.Add(static_cast<float>(cost.drawCalls));
  _setPass.Add(static_cast<float>(cost.shaderChanges));
  if (IsTimeToSort()) _strStats = StatisticsOf("Batches", _batches) + "\n" + StatisticsOf("SetPass", _setPass);
}

void RenderDisplay::ForgetSamples() {
  _batches = {};
  _setPass = {};
  _strStats.clear();
}

void RenderDisplay::Draw() {
  const float top = FPSDisplay::Below();
  Overlay::Begin(StyleAt(top));
  Rect last = Overlay::Box(_strNow);
  if (EnableStats()) last = Overlay::Box(_strStats);
  // The bottom edge of the lowest box minus `top` gives the height of all boxes together.
  _size = {0, top, last.width, last.y + last.height - top};
}
