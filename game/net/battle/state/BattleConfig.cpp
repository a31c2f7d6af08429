/*
 * Maps the movement and aim-assist settings to their keys, which are numbered separately for each
 * record.
 */
#include "game/net/battle/state/BattleConfig.h"

using namespace engine;

namespace battle {

ENGINE_DESCRIBE(MotorSettingDataContract) {
  using Self = MotorSettingDataContract;
  is.Table();
  is.Key<&Self::Speed>(95);
  is.Key<&Self::CrouchSpeed>(3);
  is.Key<&Self::RunSpeed>(2);
  is.Key<&Self::SprintSpeed>(7);
  // From here on a key may be missing, and the default in the header then stays: without key 92,
  // Jump is 1.1.
  is.OptionalKey<&Self::SpeedShootCoefficient>(20);
  is.OptionalKey<&Self::CrouchSpeedShootCoefficient>(21);
  is.OptionalKey<&Self::RunSpeedShootCoefficient>(22);
  is.OptionalKey<&Self::SprintSpeedShootCoefficient>(23);
  is.OptionalKey<&Self::StrafeCoefficient>(1);
  is.OptionalKey<&Self::TotalSpeedMultiplier>(10);
  is.OptionalKey<&Self::Jump>(92);
  is.OptionalKey<&Self::JumpSpread>(151);
  is.OptionalKey<&Self::Stunning>(116);
  is.OptionalKey<&Self::Acceleration>(119);
  is.OptionalKey<&Self::Decceration>(120);
  is.OptionalKey<&Self::AirAccelerationCoefficient>(121);
}

ENGINE_DESCRIBE(ShotAssistConfigDataContract) {
  using Self = ShotAssistConfigDataContract;
  is.Table();
  is.Key<&Self::MinPower>(3);
  is.Key<&Self::MaxPower>(4);
  // The angles are numbered the other way round from the powers: the minimum is 2 and the maximum
  // 1.
  is.Key<&Self::MinAngle>(2);
  is.Key<&Self::MaxAngle>(1);
  is.Key<&Self::MinDistance>(5);
  is.Key<&Self::LowAngle>(6);
  is.Key<&Self::ZoomPower>(7);
}

}  // namespace battle
