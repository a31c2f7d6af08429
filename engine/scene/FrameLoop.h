#pragma once

#include <functional>

#include "engine/base/Event.h"

namespace engine {

// Drives everything. The app calls it with the measured time; a test with the time it wants.
class FrameLoop {
 public:
  // One frame that covers this much unscaled time: input, posted tasks, physics steps, frame, routines, animation, late
  // frame, removal, drawing. While the app is paused, only the real clocks move.
  static void Step(float deltaSeconds = 1.0f / 60);
  // Steps until so much time has passed, or until the condition holds; answers whether it does.
  static void Run(float seconds, float deltaSeconds = 1.0f / 60);
  static bool RunUntil(const std::function<bool()>& condition, float maxSeconds = 30, float deltaSeconds = 1.0f / 60);

  // These four tell every component of an active object.
  static void SetPaused(bool paused);
  // A desktop's way into the background: components hear of a pause, but frames go on, and connections stay.
  static void SetMinimized(bool minimized);
  static void SetFocused(bool focused);
  static void Quit();  // IsQuitting from then on
  static bool IsQuitting();
  // Destroys every scene and object, kept ones and templates included. What follows starts afresh.
  static void Shutdown();

  // Stages that other folders hang in: input (first of all), animation (after the routines) and drawing (after the late
  // frame).
  static Event<> OnInput;
  static Event<> OnSimulate;  // in each physics step, after the components
  static Event<> OnAnimate;
  static Event<> OnDraw;

 private:
  static void RunFrame(float deltaSeconds);
};

}  // namespace engine
