/*
 * Passes the closing of a popup on to PopupManagerV2, which removes it from its layer and tells
 * the listeners.
 */
#include "game/ui/kit/PopupInfoV2.h"

#include "game/ui/kit/PopupManagerV2.h"

ENGINE_DESCRIBE(PopupInfoV2) {
  is.Fields<&PopupInfoV2::_useBackground>();
}

void PopupInfoV2::Destroy(std::string closingResult, const std::any& data) {
  // Stored first, because DestroyPopup passes the stored result to the listeners.
  SetClosingResult(std::move(closingResult));
  PopupManagerV2::Instance().DestroyPopup(this, data);
}

void PopupInfoV2::Destroy() {
  PopupManagerV2::Instance().DestroyPopup(this);
}

std::string PopupInfoV2::ToString() const {
  return engine::Format("[PopupInfo] Type={0}, ClosingResult={1}, Priority={2}", _currentType, _closingResult,
                        _priority);
}
