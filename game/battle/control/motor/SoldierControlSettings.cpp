/*
 * Turns absolute speeds into one walking speed and three ratios to it, so that a later change of
 * the walking speed scales the others too.
 */
#include "game/battle/control/motor/SoldierControlSettings.h"

#include "game/core/config/Configuration.h"
#include "game/net/battle/state/BattleConfig.h"

SoldierControlSettings::SoldierControlSettings(const battle::MotorSettingDataContract& data)
    : TotalSpeedMultiplier(data.TotalSpeedMultiplier), StrafeCoefficient(data.StrafeCoefficient), Jump(data.Jump) {
  UpdateSpeed(data.Speed, data.CrouchSpeed, data.RunSpeed, data.SprintSpeed);
  Configuration::JumpSpread = data.JumpSpread;
}

void SoldierControlSettings::UpdateSpeed(std::optional<float> speed, std::optional<float> crouchSpeed,
                                         std::optional<float> runSpeed, std::optional<float> sprintSpeed) {
  BaseSpeed = speed.value_or(BaseSpeed);
  if (BaseSpeed <= 0) return;  // without a walking speed the fighter cannot move, so the ratios do not matter
  // The ratios use the walking speed set just above: walking 4 and running 6 give 1.5. A later
  // call with only a walking speed of 5 then makes running 7.5.
  if (crouchSpeed) CrouchSpeedCoefficient = *crouchSpeed / BaseSpeed;
  if (runSpeed) RunSpeedCoefficient = *runSpeed / BaseSpeed;
  if (sprintSpeed) SprintSpeedCoefficient = *sprintSpeed / BaseSpeed;
}
