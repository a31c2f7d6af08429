#pragma once

#include <optional>

#include "game/ui/battle/widgets/BaseHUDObjectV2.h"

class IGameMode;
namespace engine {
class Text;
}  // namespace engine

// Shows the last five seconds of a battle. Not in modes with rounds.
class BattleEndingCountdownV2 : public BaseHUDObjectV2 {
 public:
  void Init(IGameMode& gameMode);
  void Show(float durationSec);  // the countdown is paused while the widget is inactive
  void ResetView();

  void OnPhysicsStep() override;
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<BattleEndingCountdownV2>& is);

 private:
  void OnGameModeFinished();
  void StartAnimation(int seconds);

  engine::Ref<engine::SceneObject> _view;  // its tweens are replayed for each number
  engine::Ref<engine::Text> _label;
  engine::Ref<IGameMode> _gameMode;  // null in modes with rounds, and after the start of the countdown
  float _secondsLeft = 0;
};
