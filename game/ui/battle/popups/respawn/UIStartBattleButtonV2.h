#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

// The button that spawns the player. While he cannot spawn, it shows a text or the remaining seconds.
class UIStartBattleButtonV2 : public engine::Component {
 public:
  enum class Mode { Active, WaitingText, WaitingTimer };

  void SetButtonViewState(Mode mode);
  void Fill(int seconds);

  static void Describe(engine::ClassBuilder<UIStartBattleButtonV2>& is);

 private:
  engine::Ref<engine::Button> _battleBtn;
  engine::Ref<engine::SceneObject> _activeState, _waitingState, _textModePanel, _timerModePanel;
  engine::Ref<engine::Text> _battleBtnTimerLabel;
};
