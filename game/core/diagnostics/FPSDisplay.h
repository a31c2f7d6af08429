#pragma once

#include <array>
#include <limits>
#include <optional>

#include "game/core/diagnostics/StatsDisplay.h"

// Shows the frame rate, memory use and the battle's ping, for testers and for players who turn it on.
class FPSDisplay : public StatsDisplay<FPSDisplay> {
 public:
  // Adds a ping in milliseconds. The display shows the last five.
  void AddPing(int ping);

  void OnCreate() override;
  void OnFrame() override;
  void OnLateFrame() override;

 private:
  void ForgetSamples() override;
  void Draw() override;
  void UpdateStatistics(float fps);

  float _deltaTime = 0;  // smoothed
  FrameSamples _frames;
  float _minFps = std::numeric_limits<float>::max();
  std::array<int, 5> _pings{};  // oldest first
  std::optional<std::array<int, 5>> _shownPings;
  int _pingCounter = 0, _heapCounter = 0;
  std::string _strFPS, _strFPSStats, _strHardware, _strHeap;
};
