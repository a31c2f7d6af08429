#pragma once

#include <optional>

namespace battle {
struct MotorSettingDataContract;
}

// A fighter's speeds in metres per second, and the height of a jump.
struct SoldierControlSettings {
  float BaseSpeed = 0;  // walking speed
  // Factors of the walking speed.
  float CrouchSpeedCoefficient = 0, RunSpeedCoefficient = 0, SprintSpeedCoefficient = 0;
  float TotalSpeedMultiplier = 1;
  float StrafeCoefficient = 1;  // sideways speed relative to forward speed
  float Jump = 0;               // metres

  SoldierControlSettings() = default;
  // Also sets the battle's Configuration::JumpSpread.
  explicit SoldierControlSettings(const battle::MotorSettingDataContract& data);
  // Speeds that are left out keep their ratio to the walking speed.
  void UpdateSpeed(std::optional<float> speed, std::optional<float> crouchSpeed, std::optional<float> runSpeed,
                   std::optional<float> sprintSpeed);

  float BaseCrouchSpeed() const { return BaseSpeed * CrouchSpeedCoefficient; }
  float BaseRunSpeed() const { return BaseSpeed * RunSpeedCoefficient; }
  float BaseSprintSpeed() const { return BaseSpeed * SprintSpeedCoefficient; }
  float Speed() const { return BaseSpeed * TotalSpeedMultiplier; }
  float CrouchSpeed() const { return BaseCrouchSpeed() * TotalSpeedMultiplier; }
  float RunSpeed() const { return BaseRunSpeed() * TotalSpeedMultiplier; }
  float SprintSpeed() const { return BaseSprintSpeed() * TotalSpeedMultiplier; }
  float GetSpeed(bool walk, bool crouch, bool sprint) const {
    return crouch ? CrouchSpeed() : walk ? Speed() : sprint ? SprintSpeed() : RunSpeed();
  }
};
