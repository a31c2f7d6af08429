#include "game/ui/battle/popups/respawn/UIStartBattleButtonV2.h"

#include "engine/base/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

using namespace engine;

ENGINE_DESCRIBE(UIStartBattleButtonV2) {
  using B = UIStartBattleButtonV2;
  is.Fields<&B::_battleBtn, &B::_activeState, &B::_waitingState, &B::_textModePanel, &B::_timerModePanel,
            &B::_battleBtnTimerLabel>();
}

void UIStartBattleButtonV2::SetButtonViewState(Mode mode) {
  _battleBtn->SetInteractable(mode == Mode::Active);
  _activeState->SetActive(mode == Mode::Active);
  _waitingState->SetActive(mode != Mode::Active);
  _textModePanel->SetActive(mode == Mode::WaitingText);
  _timerModePanel->SetActive(mode == Mode::WaitingTimer);
}

void UIStartBattleButtonV2::Fill(int seconds) {
  _battleBtnTimerLabel->SetText(ToText(seconds));
}
