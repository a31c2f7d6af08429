/*
 * Holds the popups of one priority and tells them when their panel may have a new size. Enabling,
 * resuming and regaining focus all lead to one delayed refresh.
 */
#include "game/uikit/PopupLayerV2.h"

#include "engine/ui/UiRect.h"

using namespace engine;

ENGINE_DESCRIBE(PopupLayerV2) {
  is.Fields<&PopupLayerV2::_layertype>();
}

void PopupLayerV2::AddPopup(PopupInfoV2& popup) {
  popup.SetParentPanel(UiRect::Of(Owner()));
  // PopupManagerV2 later uses this priority to find the queue from which to remove the popup.
  popup._priority = _layertype;
  popup.Owner().SetParent(&Owner(), false);
  _lastPopup = &popup;
}

void PopupLayerV2::PrepareAnchorsToUse() {
  UiRect& panel = UiRect::Of(Owner());
  panel.RebuildLayout();
  for (PopupInfoV2* popup : Owner().GetComponentsInChildren<PopupInfoV2>(true)) popup->SetParentPanel(panel);
}

void PopupLayerV2::PrepareAnchorsToUseInNextFrame() {
  if (!Owner().IsActive()) return;  // inactive if a restart has just closed its popups
  // Replaces a refresh that is still waiting, so several triggers in the same frame cause only
  // one.
  _preparing.Stop();
  _preparing = StartRoutine([this]() -> Routine {
    co_await NextFrame();
    PrepareAnchorsToUse();
  });
}

void PopupLayerV2::OnPause(bool isPaused) {
  if (!isPaused) PrepareAnchorsToUseInNextFrame();
}

void PopupLayerV2::OnFocus(bool hasFocus) {
  if (hasFocus) PrepareAnchorsToUseInNextFrame();
}
