#pragma once

#include <optional>

#include "game/ui/battle/widgets/BaseHUDObjectV2.h"

class IGameMode;
namespace engine {
class Text;
}  // namespace engine

// Counts the last five seconds of a battle that ends by the clock.
class BattleEndingCountdownV2 : public BaseHUDObjectV2 {
 public:
  void Init(IGameMode& gameMode);
  void Show(float durationSec);  // the time stands still while the widget sleeps
  void ResetView();

  void OnPhysicsStep() override;
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<BattleEndingCountdownV2>& is);

 private:
  void OnGameModeFinished();
  void StartAnimation(int seconds);

  engine::Ref<engine::SceneObject> _view;  // whose tweens are played for each number
  engine::Ref<engine::Text> _label;
  engine::Ref<IGameMode> _gameMode;  // until the countdown has begun
  float _secondsLeft = 0;
};
