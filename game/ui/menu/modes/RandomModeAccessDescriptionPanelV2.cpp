/*
 * Fills one line with a mode's name and the level that opens it, coloured by whether the player
 * has reached that level. The mode is a field, not a parameter, so Fill can simply be repeated
 * after the level changes.
 */
#include "game/ui/menu/modes/RandomModeAccessDescriptionPanelV2.h"

#include "engine/base/Format.h"
#include "engine/ui/Text.h"
#include "game/core/utils/GameModeTypeUtils.h"
#include "game/maps/settings/AccessLimiter.h"
#include "game/maps/settings/MapList.h"
#include "game/profile/user/LocalUser.h"

using namespace engine;

ENGINE_DESCRIBE(RandomModeAccessDescriptionPanelV2) {
  using Self = RandomModeAccessDescriptionPanelV2;
  is.Fields<&Self::_mode, &Self::_modeNameLabel, &Self::_modeAccessLvlLabel, &Self::_activeColor,
            &Self::_inactiveColor>();
}

void RandomModeAccessDescriptionPanelV2::Fill() {
  int neededLevel = 0;
  // The call also reports the needed level. If that stays 0, the text shows 1.
  const bool isOpen = AccessLimiter::IsGameModeAccessible(_mode, LocalUser::Level(), neededLevel);
  // Levels start at 1.
  LocalisedText::Of(*_modeAccessLvlLabel).SetParameter("LVL", ToText(std::max(neededLevel, 1)));
  LocalisedText::Of(*_modeNameLabel).SetTerm(GameModeTypeUtils::GameModeLocaliaztionTerm(_mode));
  for (const Ref<Text>& label : {_modeNameLabel, _modeAccessLvlLabel})
    label->SetColor(isOpen ? _activeColor : _inactiveColor);
  // Works both ways: a hidden line returns once its mode has a suitable map.
  Owner().SetActive(MapList::HaveAnySuitableMap(_mode));
}
