#pragma once

#include "game/ui/battle/widgets/BaseHUDObjectV2.h"

// This folder has the UI that is attached to objects in the world: info/ has panels over fighters, damage/ the numbers
// for hits, and pointers/ markers that follow a target.

class IBattlePlayer;
namespace engine {
class CanvasGroup;
class Text;
}  // namespace engine

// The name of the fighter that the player looks at, shown below the crosshair.
class HUDPointedUserNickname : public BaseHUDObjectV2 {
 public:
  void Show(const IBattlePlayer& player, bool isEnemy);  // idempotent
  void Fill(const std::string& name, bool isEnemy);      // restarts the fade-in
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
