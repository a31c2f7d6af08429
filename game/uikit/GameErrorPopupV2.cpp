#include "game/uikit/GameErrorPopupV2.h"

#include "engine/base/Time.h"
#include "engine/scene/FrameLoop.h"
#include "engine/ui/Text.h"
#include "game/uikit/PopupManagerV2.h"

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

void GameErrorPopupV2::FilltWithText(std::string_view title, std::string_view text, bool destroyByTimer) {
  _destroyByTimer = destroyByTimer;
  ShowTerm(*_okBtnLabel, "Gui/btnOk");
  FillWithText(Localisation::Translate(title), Localisation::Translate(text));
}

void GameErrorPopupV2::OnEnable() {
  MessagePopup::OnEnable();
  _currentLifeTime = _lifeTime;
}

void GameErrorPopupV2::OnFrame() {
  if (!_destroyByTimer) return;
  _currentLifeTime -= Time::Delta();
  if (_currentLifeTime < 0) OnOkBtnClicked();
}

PopupInfoV2* GameErrorPopupV2::Tell(const GameError& error) {
  if (engine::FrameLoop::IsQuitting()) return nullptr;
  GameErrorPopupV2* const popup = PopupManagerV2::Instance().ShowErrorPopup();
  if (!popup) {
    error.onClosed();
    error.onGone();
    return nullptr;
  }
  popup->FillWithLocalization(error.title, error.text, error.button, error.destroyByTimer);
  popup->AddDestroyEventListener(popup, [error](const std::string& result, const std::any&) {
    if (result == IS_CLOSED_BY_USER_OR_TIMOUT) error.onClosed();
    error.onGone();
  });
  return popup;
}

namespace {

[[maybe_unused]] const engine::Subscription tellsErrors =
    GameError::OnShow.Add([](const GameError& error) { GameErrorPopupV2::Tell(error); });

}  // namespace
