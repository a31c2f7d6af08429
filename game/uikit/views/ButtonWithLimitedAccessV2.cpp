/*
 * Switches a menu button between its locked and unlocked looks and writes the level it requires.
 * The two methods are independent: setting the level locks nothing, so the caller decides on the
 * lock and passes it to SetLockState.
 */
#include "game/uikit/views/ButtonWithLimitedAccessV2.h"

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/core/utils/Utils.h"
#include "game/profile/user/LocalUser.h"

using namespace engine;

ENGINE_DESCRIBE(ButtonWithLimitedAccessV2) {
  using Self = ButtonWithLimitedAccessV2;
  is.Fields<&Self::_unlockStateGO, &Self::_lockStateGO, &Self::_btnComp, &Self::_minAccessLvlParams,
            &Self::_numberOfKeys>();
}

void ButtonWithLimitedAccessV2::FillAccessMinLevel(int minLevelToAccess) {
  if (_minAccessLvlParams) _minAccessLvlParams->SetParameter("LEVEL", ToText(minLevelToAccess));
}

void ButtonWithLimitedAccessV2::SetLockState(bool isLocked) {
  Utils::ChangeSceneObjectActiveState(_unlockStateGO, !isLocked);
  Utils::ChangeSceneObjectActiveState(_lockStateGO, isLocked);
  if (_btnComp) _btnComp->SetInteractable(!isLocked);
  // Read at the time of the call, so the number follows the balance only when SetLockState is
  // called again.
  if (_numberOfKeys) _numberOfKeys->SetText(ToText(LocalUser::PVPCur()));
}
