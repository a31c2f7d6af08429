#include "game/ui/battle/widgets/TeamViewPanelV2.h"

#include "engine/base/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

using namespace engine;

ENGINE_DESCRIBE(TeamViewPanelV2) {
  is.Fields<&TeamViewPanelV2::_bgImage, &TeamViewPanelV2::_glowTopImage, &TeamViewPanelV2::_glowBottomImage,
            &TeamViewPanelV2::_ctSprite, &TeamViewPanelV2::_tSprite, &TeamViewPanelV2::_scoreLabel,
            &TeamViewPanelV2::_localPlayerTeamLabelColor, &TeamViewPanelV2::_enemyLabelColor,
            &TeamViewPanelV2::_localPlayerBgColor, &TeamViewPanelV2::_enemyBgColor>();
}

void TeamViewPanelV2::Fill(bool isItCT, bool isLocalPlayerTeam, int score) {
  _ctSprite->SetEnabled(isItCT);
  _tSprite->SetEnabled(!isItCT);
  if (_scoreLabel) {
    _scoreLabel->SetColor(isLocalPlayerTeam ? _localPlayerTeamLabelColor : _enemyLabelColor);
    _scoreLabel->SetText(ToText(score));
  }
  for (Image* const image : {_bgImage.Get(), _glowTopImage.Get(), _glowBottomImage.Get()}) {
    if (image) image->SetColor(isLocalPlayerTeam ? _localPlayerBgColor : _enemyBgColor);
  }
}
