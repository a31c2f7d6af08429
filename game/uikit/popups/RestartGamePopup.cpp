#include "game/uikit/popups/RestartGamePopup.h"

#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/core/scenes/CustomSceneManager.h"

namespace {

constexpr const char* kReason = "FIND BATTLE";

}  // namespace

ENGINE_DESCRIBE(RestartGamePopup) {
  is.Base<PopupInfoV2>();
  is.Methods<&RestartGamePopup::OnRestartBtnClicked>();
}

void RestartGamePopup::OnEnable() {
  PopupInfoV2::OnEnable();
  ExceptionAnalytic::Instance().AddException(kReason);
}

void RestartGamePopup::OnRestartBtnClicked() {
  CustomSceneManager::RestartGame(CustomSceneManager::RestartType::RestartProcess, kReason);
}
