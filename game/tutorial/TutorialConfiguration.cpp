/*
 * Builds the tutorial's two structured settings, for aiming help and for movement, and hands them
 * out by reference.
 */
#include "game/tutorial/TutorialConfiguration.h"

const battle::ShotAssistConfigDataContract& TutorialConfiguration::ShotAssistData() {
  // Created on the first call and kept until the program ends, so callers may hold on to the
  // reference. The values cannot change afterwards, as the object is const.
  static const battle::ShotAssistConfigDataContract data{.MinPower = 0,
                                                         .MaxPower = 11,
                                                         .MinAngle = 10,
                                                         .MaxAngle = 50,
                                                         .MinDistance = 30,
                                                         .LowAngle = 0.2f,
                                                         .ZoomPower = 11};
  return data;
}

const battle::MotorSettingDataContract& TutorialConfiguration::MotorSettings() {
  // RunSpeed and SprintSpeed take the same constant, 5.2, so a change to LOCAL_PLAYER_RUN_SPEED
  // moves both. The initialisers must keep the order in which the struct declares its fields, or
  // this does not compile.
  static const battle::MotorSettingDataContract settings{.Speed = LOCAL_PLAYER_WALK_SPEED,
                                                         .CrouchSpeed = LOCAL_PLAYER_CROUCH_SPEED,
                                                         .RunSpeed = LOCAL_PLAYER_RUN_SPEED,
                                                         .SprintSpeed = LOCAL_PLAYER_RUN_SPEED,
                                                         .Jump = 1.1f,
                                                         .JumpSpread = 6,
                                                         .Stunning = 50,
                                                         .Acceleration = 200,
                                                         .Decceration = 100,
                                                         .AirAccelerationCoefficient = 0.1f};
  return settings;
}
