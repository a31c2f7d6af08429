/*
 * Carries a popup through its closing. Destroy stores the result and asks PopupManagerV2 to remove
 * the popup, which calls back OnDestroyed, where the subclass hook runs before the closed event.
 */
#include "game/uikit/PopupInfoV2.h"

#include "engine/ui/UiRect.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

ENGINE_DESCRIBE(PopupInfoV2) {
  is.Fields<&PopupInfoV2::_currentType, &PopupInfoV2::_useBackground, &PopupInfoV2::_openSound>();
  is.Methods<&PopupInfoV2::OnCloseBtnClicked>();
}

UiRect* PopupInfoV2::ParentPanel() const {
  return _parentPanel.Get();
}

void PopupInfoV2::SetParentPanel(UiRect& panel) {
  // Stored before the hook runs, so that overrides can already use ParentPanel.
  _parentPanel = &panel;
  OnParentPanelSet(panel);
}

void PopupInfoV2::Destroy(std::string closingResult, const std::any& data) {
  // Keeps the first closing result if a listener calls this again while the popup is closing.
  if (_isDestroyed) return;
  SetClosingResult(std::move(closingResult));
  PopupManagerV2::Instance().DestroyPopup(this, data);
}

void PopupInfoV2::Destroy() {
  PopupManagerV2::Instance().DestroyPopup(this);
}

void PopupInfoV2::OnDestroyed(const std::any& data) {
  _isDestroyed = true;
  // An exception in a subclass must not stop the closed event, because its listeners may be
  // waiting for the result.
  try {
    OnPopupWasDestroyed();
  } catch (const std::exception& error) {
    ExceptionAnalytic::Instance().AddException("[PopupManagerV2.DestroyPopup()] ex:{0} st:{1}", error.what(),
                                               TypeName());
  }
  _onPopupClosed(_closingResult, data);
}

std::string PopupInfoV2::ToString() const {
  return Format("[PopupInfo] Type={0}, ClosingResult={1}, Priority={2}", _currentType, _closingResult, _priority);
}
