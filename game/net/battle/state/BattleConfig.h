#pragma once

#include "engine/wire/Record.h"

// The server's settings for a fighter's movement and aim assist.
namespace battle {

struct MotorSettingDataContract {
  float Speed = 0, CrouchSpeed = 0, RunSpeed = 0, SprintSpeed = 0;  // Speed is the walking speed
  // Factors for the four speeds while shooting.
  float SpeedShootCoefficient = 1, CrouchSpeedShootCoefficient = 1, RunSpeedShootCoefficient = 1,
        SprintSpeedShootCoefficient = 1;
  float StrafeCoefficient = 1;
  float TotalSpeedMultiplier = 1;
  float Jump = 1.1f;
  float JumpSpread = 0;  // a weapon's spread in the air; 0: no change
  int Stunning = 50;
  float Acceleration = 200;
  float Decceration = 100;
  float AirAccelerationCoefficient = 0.1f;  // factor for acceleration and deceleration in the air
  static void Describe(engine::ClassBuilder<MotorSettingDataContract>& is);
};

// Aim assist. The powers are speeds of the correction towards an enemy.
struct ShotAssistConfigDataContract {
  float MinPower = 0, MaxPower = 0;
  float MinAngle = 0, MaxAngle = 0;
  float MinDistance = 0;
  float LowAngle = 0;
  float ZoomPower = 0;  // replaces MaxPower while zoomed
  static void Describe(engine::ClassBuilder<ShotAssistConfigDataContract>& is);
};

}  // namespace battle
