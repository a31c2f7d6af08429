#pragma once

#include "game/core/diagnostics/StatsDisplay.h"

// Shows the rendering cost of the last frame, below the frame rate.
class RenderDisplay : public StatsDisplay<RenderDisplay> {
 public:
  void OnFrame() override;

 private:
  void ForgetSamples() override;
  void Draw() override;

  FrameSamples _batches, _setPass;
  std::string _strNow, _strStats;
};
