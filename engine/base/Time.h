#pragma once

#include <cstdint>

namespace engine {

// A date and time in any time zone. Years, months and days count from 1.
struct DateTime {
  int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0, millisecond = 0;

  static DateTime FromUnixMilliseconds(int64_t milliseconds);
  int64_t ToUnixMilliseconds() const;
};

// The clocks of the game. Tests replace them with UseManualClock and move them manually.
class Time {
 public:
  // Duration of the current frame in seconds. Delta is scaled by Scale; during a physics step it equals PhysicsDelta.
  static float Delta();
  static float UnscaledDelta();
  static float PhysicsDelta();
  // Seconds since the start, constant within a frame. Only Now is scaled. Both stop while the app is paused.
  static float Now();
  static float UnscaledNow();
  // Seconds since the start in real time. They also advance within a frame and while the app is paused.
  static double RealSinceStart();
  static int FrameCount();
  // Milliseconds since the machine started, in 31 bits: never negative, but it wraps.
  static int TickCount();

  static int64_t UtcMilliseconds();  // since 1970
  static DateTime UtcNow();
  static DateTime LocalNow();

  static float Scale();
  static void SetScale(float scale);
  static void SetPhysicsDelta(float seconds);
  // The frame rate that the app aims for, in frames a second. 0: no limit.
  static int TargetFrameRate();
  static void SetTargetFrameRate(int framesASecond);

  // From now on, real time only advances with AdvanceReal.
  static void UseManualClock(int64_t utcMilliseconds = 1'767'225'600'000, int localOffsetMinutes = 0);
  static void AdvanceReal(double seconds);
  static bool IsManual();

 private:
  friend class FrameLoop;
  static void BeginFrame(float unscaledDelta);
  // Starts the next physics step. Returns false if the physics has caught up with the game time.
  static bool BeginPhysicsStep();
  static void EndPhysicsStep();
};

}  // namespace engine
