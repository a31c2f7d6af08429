/*
 * Keeps a map from popup type to open popup, which a popup leaves through its destroy listener
 * when it closes.
 */
#include "game/ui/battle/popups/ComposedPopupsControllerV2.h"

using namespace engine;

void ComposedPopupsControllerV2::Compose(PopupInfoV2* p, Callback<const std::string&> onPopupDestroyHandler) {
  if (!p || !_dict.try_emplace(p->CurrentType(), p).second) return;
  p->AddDestroyEventListener(this,
                             [this, popup = Ref(p), onPopupDestroyHandler](const std::string& result, const std::any&) {
                               Decompose(popup.Get());
                               onPopupDestroyHandler(result);
                             });
}

void ComposedPopupsControllerV2::Decompose(const PopupInfoV2* p) {
  if (p) _dict.erase(p->CurrentType());
}

void ComposedPopupsControllerV2::Dispose() {
  // Empties the map before the loop, because each Destroy can call Decompose, which erases from
  // _dict and would otherwise disturb the iteration.
  for (const auto& [type, popup] : std::exchange(_dict, {})) {
    if (popup && !popup->IsDestroyed()) popup->Destroy();
  }
}
