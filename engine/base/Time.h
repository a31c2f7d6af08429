#pragma once

#include <cstdint>

namespace engine {

// The calendar time of day, in a zone that its maker knows. Years count from 1, months and days from 1.
struct DateTime {
  int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0, millisecond = 0;

  static DateTime FromUnixMilliseconds(int64_t milliseconds);
  int64_t ToUnixMilliseconds() const;
};

// Every clock of the game. A test takes them over with UseManualClock and moves them itself.
class Time {
 public:
  // Seconds that the running frame (in a physics step: the step) covers, scaled by Scale.
  static float Delta();
  static float UnscaledDelta();
  static float PhysicsDelta();
  // Scaled seconds since the start, constant within a frame. They stand still while the app is paused.
  static float Now();
  static float UnscaledNow();
  // Seconds since the start on the real clock, moving within a frame and while paused.
  static double RealSinceStart();
  static int FrameCount();
  // Milliseconds since the machine started, 31 bits: never negative, wraps.
  static int TickCount();

  static int64_t UtcMilliseconds();  // since 1970
  static DateTime UtcNow();
  static DateTime LocalNow();

  static float Scale();
  static void SetScale(float scale);
  static void SetPhysicsDelta(float seconds);
  // Frames a second that the app aims at.
  static int TargetFrameRate();
  static void SetTargetFrameRate(int framesASecond);

  // From now on the real clocks stand still and move by AdvanceReal alone.
  static void UseManualClock(int64_t utcMilliseconds = 1'767'225'600'000, int localOffsetMinutes = 0);
  static void AdvanceReal(double seconds);
  static bool IsManual();

 private:
  friend class FrameLoop;
  static void BeginFrame(float unscaledDelta);
  // False when the steps have caught up with the game time.
  static bool BeginPhysicsStep();
  static void EndPhysicsStep();
};

}  // namespace engine
