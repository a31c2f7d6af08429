#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// The emblem and score of one team, in the colour for friends or enemies. All parts except the emblems may be null.
class TeamViewPanelV2 : public engine::Component {
 public:
  void Fill(bool isItCT, bool isLocalPlayerTeam, int score);  // isItCT: the team is Swat
  static void Describe(engine::ClassBuilder<TeamViewPanelV2>& is);

 private:
  engine::Ref<engine::Image> _bgImage, _glowTopImage, _glowBottomImage, _ctSprite, _tSprite;
  engine::Ref<engine::Text> _scoreLabel;
  engine::Color _localPlayerTeamLabelColor = engine::Color::FromBytes(0x4C, 0xC3, 0xFF);
  engine::Color _enemyLabelColor = engine::Color::FromBytes(0xFF, 0x6A, 0x59);
  engine::Color _localPlayerBgColor = _localPlayerTeamLabelColor, _enemyBgColor = _enemyLabelColor;
};
