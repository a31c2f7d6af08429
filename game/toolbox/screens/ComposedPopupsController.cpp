/*
 * Keeps track of open popups by their type and removes each entry when its popup reports that it
 * is destroyed.
 */
#include "game/toolbox/screens/ComposedPopupsController.h"

using namespace engine;

void ComposedPopupsController::Compose(PopupInfoV2& popup, Callback<const std::string&> handler) {
  // When the type is already present, the existing entry stays and the new handler is never
  // registered.
  if (!_popups.try_emplace(popup.CurrentType(), &popup).second) return;
  popup.AddDestroyEventListener(this,
                                [this, composed = Ref(&popup), handler](const std::string& result, const std::any&) {
                                  if (composed) Decompose(*composed);
                                  handler(result);
                                });
}

void ComposedPopupsController::Decompose(const PopupInfoV2& popup) {
  _popups.erase(popup.CurrentType());
}

void ComposedPopupsController::Dispose() {
  // Emptying the map first keeps the iteration valid even if Destroy leads to a call of Decompose,
  // which erases from _popups.
  for (const auto& [type, popup] : std::exchange(_popups, {})) {
    if (popup && !popup->IsDestroyed()) popup->Destroy();
  }
}
