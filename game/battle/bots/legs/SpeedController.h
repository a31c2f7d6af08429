#pragma once

// From his kit, in metres a second: at which he sets off, and at which he runs.
struct BotSpeedParameters {
  float MinSpeed = 0, MaxSpeed = 1;
};

// A bot gathers speed step by step, however long a step takes.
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
