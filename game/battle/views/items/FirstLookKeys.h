/*
 * Gives the animation names used by the first-person views one definition each. The strings must
 * match the controllers letter for letter, including odd spellings such as "EmptyReiciver", so a
 * rename has to happen in both places. The variables are inline, so all files that include them
 * share one object per name.
 */
#pragma once

#include "engine/animation/AnimatorInfo.h"
#include "engine/base/Enum.h"

// The names of animation events start with one of these, followed by "_".
ENGINE_ENUM(FirstLookWeaponAnimatorStates, int32_t, Move, Idle, HipShot, AimIdle, AimShot, Reload, Bolt, Get, Away,
            AimUp, AimDown, Inspect, Throw, RunToIdle, IdleToRun, Inspect2, Hit1 = 25, Hit2, QuickHit1, QuickHit2,
            Reload1, Reload2, ReloadStart, ReloadEnd, AimBolt, BoltAfterReload);

// The states and parameters of the controllers in Animations/FirstLook/.
namespace FirstLookKeys {

inline const engine::AnimatorName kIdle = "Idle", kMove = "Move", kAway = "Away", kInspect = "Inspect",
                                  kReloadShell = "ReloadShell", kBoltAfterReload = "BoltAfterReload";

inline const engine::AnimatorName kShot = "Shot", kBolt = "Bolt", kReload = "Reload", kChangeWeapon = "ChangeWeapon",
                                  kAiming = "Aiming", kReloadIdle = "ReloadIdle", kEmptyReiciver = "EmptyReiciver",
                                  kKick = "Kick", kBoltAfterShot = "BoltAfterShot";

// Playback rates, not seconds. The booster and grenade views set kLaunchSpeed to clip length over
// wanted duration, so a 2 s clip that should take 4 s gets 0.5.
inline const engine::AnimatorName kGetSpeed = "GetSpeed", kAwaySpeed = "AwaySpeed", kShotSpeed = "ShotSpeed",
                                  kReloadSpeed = "ReloadSpeed", kReloadStartSpeed = "ReloadStartSpeed",
                                  kReloadEndSpeed = "ReloadEndSpeed", kLaunchSpeed = "LaunchSpeed";

}  // namespace FirstLookKeys
