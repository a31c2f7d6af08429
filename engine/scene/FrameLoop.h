#pragma once

#include <functional>

#include "engine/base/Event.h"

namespace engine {

// Runs the frames of the game. The app passes the measured time, and tests pass any time.
class FrameLoop {
 public:
  // Runs one frame of `deltaSeconds` unscaled time: input, posted tasks, physics steps, OnFrame, routines, animation,
  // OnLateFrame, removal of destroyed objects, drawing. While the app is paused, only the real clocks advance.
  static void Step(float deltaSeconds = 1.0f / 60);
  // Runs frames for `seconds`, or until the condition holds. Returns whether it holds.
  static void Run(float seconds, float deltaSeconds = 1.0f / 60);
  static bool RunUntil(const std::function<bool()>& condition, float maxSeconds = 30, float deltaSeconds = 1.0f / 60);

  // SetPaused, SetMinimized, SetFocused and Quit notify the components of all active objects.
  static void SetPaused(bool paused);
  // For a minimised window: components are notified of a pause, but frames continue to run and connections stay open.
  static void SetMinimized(bool minimized);
  static void SetFocused(bool focused);
  static void Quit();  // IsQuitting returns true afterwards
  static bool IsQuitting();
  // Destroys all scenes and objects, including kept objects and templates. The engine can be used again afterwards.
  static void Shutdown();

  // Stages of a frame for other parts of the engine: input comes first, animation after the routines, and drawing after
  // OnLateFrame.
  static Event<> OnInput;
  static Event<> OnSimulate;  // raised in each physics step, after OnPhysicsStep of the components
  static Event<> OnAnimate;
  static Event<> OnDraw;

 private:
  static void RunFrame(float deltaSeconds);
};

}  // namespace engine
