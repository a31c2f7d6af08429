#pragma once

#include "engine/animation/AnimatorInfo.h"

// The states and parameters of the controllers in Animations/FirstLook/.
namespace FirstLookKeys {

inline const engine::AnimatorName kIdle = "Idle", kMove = "Move", kAway = "Away", kInspect = "Inspect",
                                  kReloadShell = "ReloadShell", kBoltAfterReload = "BoltAfterReload";

inline const engine::AnimatorName kShot = "Shot", kBolt = "Bolt", kReload = "Reload", kChangeWeapon = "ChangeWeapon",
                                  kAiming = "Aiming", kReloadIdle = "ReloadIdle", kEmptyReiciver = "EmptyReiciver",
                                  kKick = "Kick", kBoltAfterShot = "BoltAfterShot";

inline const engine::AnimatorName kGetSpeed = "GetSpeed", kAwaySpeed = "AwaySpeed", kShotSpeed = "ShotSpeed",
                                  kReloadSpeed = "ReloadSpeed", kReloadStartSpeed = "ReloadStartSpeed",
                                  kReloadEndSpeed = "ReloadEndSpeed", kLaunchSpeed = "LaunchSpeed";

}  // namespace FirstLookKeys
