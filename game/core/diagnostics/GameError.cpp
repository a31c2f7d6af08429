#include "game/core/diagnostics/GameError.h"

#include "engine/scene/FrameLoop.h"
#include "game/ui/kit/GameErrorPopupV2.h"
#include "game/ui/kit/PopupManagerV2.h"

GameError GameError::Of(ErrorInfo::CODE code, engine::Callback<> onClosed) {
  std::string name = ErrorInfoHelper::GetLocalizationTerm(static_cast<int>(code));
  if (name.empty()) name = engine::EnumText(ErrorInfo::CODE::SERVER_UNKNOWN_ERROR);
  return {.title = "ErrorsInfoTitles/" + name,
          .text = "ErrorsInfoDescr/" + name,
          .button = "ErrorsInfoMainButton/" + name,
          .onClosed = std::move(onClosed)};
}

PopupInfoV2* ShowGameError(const GameError& error) {
  if (engine::FrameLoop::IsQuitting()) return nullptr;
  GameErrorPopupV2* const popup = PopupManagerV2::Instance().ShowErrorPopup();
  if (!popup) {
    error.onClosed();
    return nullptr;
  }
  popup->FillWithLocalization(error.title, error.text, error.button, error.destroyByTimer);
  popup->AddDestroyEventListener(popup, [onClosed = error.onClosed](const std::string& result, const std::any&) {
    if (result == GameErrorPopupV2::IS_CLOSED_BY_USER_OR_TIMOUT) onClosed();
  });
  return popup;
}
