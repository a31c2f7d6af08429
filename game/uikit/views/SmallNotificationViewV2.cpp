/*
 * Writes a count to a badge and switches objects on or off depending on whether it is above 0.
 * BigNotificationView leaves the badge to its base class and then applies the same threshold to
 * its two lists.
 */
#include "game/uikit/views/SmallNotificationViewV2.h"

#include "engine/ui/Text.h"
#include "game/core/utils/Utils.h"

using namespace engine;

ENGINE_DESCRIBE(SmallNotificationViewV2) {
  using Self = SmallNotificationViewV2;
  is.Fields<&Self::_countLabel, &Self::_MainObj, &Self::_maxCount>();
}

void SmallNotificationViewV2::SetCount(int count) {
  Utils::ChangeSceneObjectActiveState(_MainObj, count > 0);
  // With a maximum of 9, a count of 9 is shown as "9" and 10 as "9+".
  if (_countLabel)
    _countLabel->SetText(_maxCount == 0 || count <= _maxCount ? ToText(count) : Format("{0}+", _maxCount));
}

ENGINE_DESCRIBE(BigNotificationView) {
  is.Base<SmallNotificationViewV2>();
  is.Fields<&BigNotificationView::_setInactiveGO, &BigNotificationView::_setActiveGO>();
}

void BigNotificationView::SetCount(int count) {
  SmallNotificationViewV2::SetCount(count);
  for (const Ref<SceneObject>& object : _setInactiveGO) Utils::ChangeSceneObjectActiveState(object, count < 1);
  for (const Ref<SceneObject>& object : _setActiveGO) Utils::ChangeSceneObjectActiveState(object, count > 0);
}
