#pragma once

#include "game/ui/battle/widgets/BaseHUDObjectV2.h"

// This folder has the signs that belong to things in the world: info/ stands over heads, damage/ counts hits, and
// pointers/ leads the eye.

class IBattlePlayer;
namespace engine {
class CanvasGroup;
class Text;
}  // namespace engine

// Below the crosshair: the name of the fighter whom the player looks at.
class HUDPointedUserNickname : public BaseHUDObjectV2 {
 public:
  void Show(const IBattlePlayer& player, bool isEnemy);  // the same one again changes nothing
  void Fill(const std::string& name, bool isEnemy);      // and fades in
  void Hide();
  void HideHard();

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<HUDPointedUserNickname>& is);

 private:
  engine::Ref<engine::CanvasGroup> _fade;
  engine::Ref<engine::Text> _nickNameText;
  engine::Color _teammateColor{0, 0, 1, 1}, _enemyColor{1, 0, 0, 1};
  float _showDurSec = 0.3f, _hideDurSec = 0.1f;
  engine::Ref<const IBattlePlayer> _current;
  bool _isActive = false;
};
