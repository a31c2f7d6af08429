#pragma once

// Speeds from the bot's kit, in metres per second: when it starts to move, and when it runs.
struct BotSpeedParameters {
  float MinSpeed = 0, MaxSpeed = 1;
};

// Accelerates a bot. `Acceleration` is added once per update, whatever the time step.
struct SpeedController {
  void Update() {
    const float cap = Speeds.MaxSpeed * TotalSpeedMultiplier;
    CurrentSpeed = CurrentSpeed < cap ? CurrentSpeed + Acceleration : cap;
  }
  void ResetCurrentSpeedAndAcceleration(float defaultRunAcceleration) {
    CurrentSpeed = Speeds.MinSpeed;
    Acceleration = defaultRunAcceleration;
  }

  BotSpeedParameters Speeds;
  float TotalSpeedMultiplier = 1;
  float CurrentSpeed = 0, Acceleration = 0;
};
