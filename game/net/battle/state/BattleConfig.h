#pragma once

#include "engine/wire/Record.h"

// Numbers with which the server tunes how a fighter moves and aims.
namespace battle {

struct MotorSettingDataContract {
  float Speed = 0, CrouchSpeed = 0, RunSpeed = 0, SprintSpeed = 0;  // Speed is the walk
  // Factors of the four speeds while shooting.
  float SpeedShootCoefficient = 1, CrouchSpeedShootCoefficient = 1, RunSpeedShootCoefficient = 1,
        SprintSpeedShootCoefficient = 1;
  float StrafeCoefficient = 1;
  float TotalSpeedMultiplier = 1;
  float Jump = 1.1f;
  float JumpSpread = 0;  // above 0: a weapon's spread in the air
  int Stunning = 50;
  float Acceleration = 200;
  float Decceration = 100;
  float AirAccelerationCoefficient = 0.1f;  // of both, in the air
  static void Describe(engine::ClassBuilder<MotorSettingDataContract>& is);
};

// How far the aim is drawn to an enemy. A power is the speed of the correction.
struct ShotAssistConfigDataContract {
  float MinPower = 0, MaxPower = 0;
  float MinAngle = 0, MaxAngle = 0;
  float MinDistance = 0;
  float LowAngle = 0;
  float ZoomPower = 0;  // MaxPower while zoomed
  static void Describe(engine::ClassBuilder<ShotAssistConfigDataContract>& is);
};

}  // namespace battle
