#pragma once

#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/debug/Overlay.h"
#include "game/core/singletons/SceneSingleton.h"

// Samples of one value, one per frame: the average since the start, and percentiles of the latest 7200.
class FrameSamples {
 public:
  void Add(float value);
  int Average() const;  // 0 before the first sample
  // The sample at the percentile `share` (0 to 1). Call Sort first.
  float Percentile(float share) const;
  void Sort();

 private:
  std::vector<float> _samples;
  size_t _lastIndex = 0;  // index of the last overwritten sample
  double _total = 0;
  int64_t _count = 0;
};

// Base class of the two text overlays for testers. They are hidden at first, and collect statistics only when enabled.
template <class T>
class StatsDisplay : public SceneSingleton<T> {
 public:
  bool EnableStats() const { return _enableStats; }
  void SetEnableStats(bool enabled) {
    if (!enabled) CleanStats();
    _enableStats = enabled;
  }
  void CleanStats() {
    _framesToSort = kFramesBetweenSorts;
    ForgetSamples();
  }
  void Reset() {
    if (_enableStats) CleanStats();
  }

  void Enable() { this->Owner().SetActive(true); }
  void Disable() { this->Owner().SetActive(false); }
  void Toggle() { this->Owner().SetActive(!this->Owner().IsActiveSelf()); }

  const engine::Rect& Size() const { return _size; }  // the screen area of the last drawing, in pixels
  // The y position below this display, or the top of the screen while it is hidden.
  static float Below() {
    if (!SceneSingleton<T>::HasInstance() || !SceneSingleton<T>::Instance().IsActiveAndEnabled()) return 0;
    const engine::Rect& size = SceneSingleton<T>::Instance().Size();
    return size.y + size.height;
  }

  void InitializeSingleton() override {
    SceneSingleton<T>::InitializeSingleton();
    CleanStats();
    Disable();
  }
  void OnEnable() override { engine::Overlay::OnDraw.Add(this, &StatsDisplay::Draw); }
  void OnDisable() override {
    engine::Overlay::OnDraw.Remove(this, &StatsDisplay::Draw);
    Reset();
  }

 protected:
  engine::Rect _size;

  virtual void ForgetSamples() = 0;
  virtual void Draw() = 0;
  // Returns true once every few frames, when the display should sort its samples and update its text.
  bool IsTimeToSort() {
    if (--_framesToSort >= 0) return false;
    _framesToSort = kFramesBetweenSorts;
    return true;
  }
  static engine::Overlay::Style StyleAt(float top) {
    const float width = engine::Overlay::Width(), height = engine::Overlay::Height();
    return {.topLeft = {0, top},
            .scale = std::min(width / 1920, height / 1080) * 1.1f,
            .fontSize = static_cast<float>(static_cast<int>(height) * 2 / 80)};
  }

 private:
  static constexpr int kFramesBetweenSorts = 300;
  bool _enableStats = false;
  int _framesToSort = kFramesBetweenSorts;
};
