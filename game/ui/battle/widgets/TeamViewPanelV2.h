#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// One team's emblem and score, in the colour of the player's side or of the enemy's. Only the emblems must be there.
class TeamViewPanelV2 : public engine::Component {
 public:
  void Fill(bool isItCT, bool isLocalPlayerTeam, int score);  // CT: the team Swat
  static void Describe(engine::ClassBuilder<TeamViewPanelV2>& is);

 private:
  engine::Ref<engine::Image> _bgImage, _glowTopImage, _glowBottomImage, _ctSprite, _tSprite;
  engine::Ref<engine::Text> _scoreLabel;
  engine::Color _localPlayerTeamLabelColor = engine::Color::FromBytes(0x4C, 0xC3, 0xFF);
  engine::Color _enemyLabelColor = engine::Color::FromBytes(0xFF, 0x6A, 0x59);
  engine::Color _localPlayerBgColor = _localPlayerTeamLabelColor, _enemyBgColor = _enemyLabelColor;
};
