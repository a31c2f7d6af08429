#pragma once

#include <optional>

namespace battle {
struct MotorSettingDataContract;
}

// How fast a fighter is, in metres a second, and how high he jumps.
struct SoldierControlSettings {
  float BaseSpeed = 0;                                                                    // of his walk
  float CrouchSpeedCoefficient = 0, RunSpeedCoefficient = 0, SprintSpeedCoefficient = 0;  // times that
  float TotalSpeedMultiplier = 1;
  float StrafeCoefficient = 1;  // sideways, of the speed forward
  float Jump = 0;               // metres

  SoldierControlSettings() = default;
  // Also sets the battle's Configuration::JumpSpread.
  explicit SoldierControlSettings(const battle::MotorSettingDataContract& data);
  // What is left out keeps its share of the walk.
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
