#pragma once

#include "engine/animation/AnimatorInfo.h"

// Names of parameters, transitions and states in the fighters' animator controllers. They must match the spelling in
// the controllers, including "Faling".
namespace PlayerAnimatorKey {

using Key = const engine::AnimatorName;

inline constexpr int kUpperLayer = 1;       // index in the controller of the held item
inline constexpr int kLocomotionLayer = 2;  // index in the controller of the body

// --- parameters
inline Key BoltToShotRatio = "BoltToShotRatio", BoltToReloadRatio = "BoltToReloadRatio";
inline Key TurnRight = "TurnRight", TurnLeft = "TurnLeft", Jump = "Jump";
inline Key WalkRun = "WalkRun", Speed = "Speed", Pace = "Pace", IsMove = "IsMove";
inline Key DeltaX = "DeltaX", DeltaY = "DeltaY", DeltaZ = "DeltaZ";
inline Key Crouch = "Crouch", IsGrounded = "IsGrounded", IsClimb = "IsClimb";
inline Key ShotSpeed = "ShotSpeed", Reload = "Reload", Ready = "Ready";

// --- the legs' transitions
inline Key IdleToJumpTransitionHash = "Idle -> Faling";
inline Key MoveToJumpTransitionHash = "Moving -> Faling";
inline Key ReadyForwardRunToJumpTransitionHash = "ReadyForwardRun -> Faling";
inline Key FallingToStandLandingTransitionHash = "Faling -> StandLanding";
inline Key IdleToCrouchIdleTransitionHash = "Idle -> IdleCrouch";
inline Key IdleToCrouchMoveTransitionHash = "Idle -> Crouching";
inline Key MoveToCrouchMoveTransitionHash = "Moving -> Crouching";
inline Key ReadyForwardRunToCrouchMoveTransitionHash = "ReadyForwardRun -> Crouching";
inline Key IdleCrouchToIdleTransitionHash = "IdleCrouch -> Idle";
inline Key MoveCrouchToMoveTransitionHash = "Crouching -> Moving";
inline Key IdleToMoveTransitionHash = "Idle -> Moving";
inline Key MoveToIdleTransitionHash = "Moving -> Idle";
inline Key FallingToMoveTransitionHash = "Faling -> Moving";
inline Key MoveToFallingTransitionHash = "Moving -> Faling";
inline Key StandLandingToMoveTransitionHash = "StandLanding -> Moving";

// --- the upper body's transitions
inline Key UpIdleToMoveTransitionHash = "Idle -> Move", UpMoveToIdleTransitionHash = "Move -> Idle";

// --- states
inline Key Idle = "Idle", MoveStateHash = "Moving", ReadyForwardRunState = "ReadyForwardRun";
inline Key IdleCrouchStateHash = "IdleCrouch", MoveCrouchStateHash = "Crouching";
inline Key JumpStateHash = "Faling", LandindStateHash = "StandLanding";
inline Key Shot = "Shot", UpMoveStateHash = "Move";
inline Key ReloadState = "Reload", ReloadStartState = "ReloadStart", ReloadEndState = "ReloadEnd";

}  // namespace PlayerAnimatorKey
