/*
 * An error message that can close itself. The fill methods choose whether the timer counts; when
 * it runs out, the popup takes the same path as a click on its button.
 */
#include "game/ui/kit/GameErrorPopupV2.h"

#include "engine/base/Time.h"
#include "engine/ui/Text.h"

using namespace engine;

ENGINE_DESCRIBE(GameErrorPopupV2) {
  is.Base<MessagePopup>();
  is.Fields<&GameErrorPopupV2::_okBtnLabel, &GameErrorPopupV2::_lifeTime>();
  is.Methods<&GameErrorPopupV2::OnOkBtnClicked>();
}

void GameErrorPopupV2::FillWithLocalization(std::string_view titleTerm, std::string_view textTerm,
                                            std::string_view btnTerm, bool destroyByTimer) {
  _destroyByTimer = destroyByTimer;
  ShowTerm(*_okBtnLabel, btnTerm);
  MessagePopup::FillWithLocalization(titleTerm, textTerm);
}

// Both strings go through Translate, and the button always gets the same term.
void GameErrorPopupV2::FilltWithText(std::string_view title, std::string_view text, bool destroyByTimer) {
  _destroyByTimer = destroyByTimer;
  ShowTerm(*_okBtnLabel, "Gui/btnOk");
  FillWithText(Localisation::Translate(title), Localisation::Translate(text));
}

void GameErrorPopupV2::OnEnable() {
  MessagePopup::OnEnable();
  // Each time the popup is enabled the countdown starts again from the full time.
  _currentLifeTime = _lifeTime;
}

void GameErrorPopupV2::OnFrame() {
  if (!_destroyByTimer) return;
  _currentLifeTime -= Time::Delta();
  if (_currentLifeTime < 0) OnOkBtnClicked();
}
