/*
 * Derives the three localisation terms of an error from one name, and passes errors on through the
 * OnShow event.
 */
#include "game/core/diagnostics/GameError.h"

GameError GameError::Of(ErrorInfo::CODE code, engine::Callback<> onClosed) {
  std::string name = ErrorInfoHelper::GetLocalizationTerm(static_cast<int>(code));
  // Avoids terms that end in a bare slash.
  if (name.empty()) name = engine::EnumText(ErrorInfo::CODE::SERVER_UNKNOWN_ERROR);
  return {.title = "ErrorsInfoTitles/" + name,
          .text = "ErrorsInfoDescr/" + name,
          .button = "ErrorsInfoMainButton/" + name,
          .onClosed = std::move(onClosed)};
}

void ShowGameError(const GameError& error) {
  GameError::OnShow(error);
}
