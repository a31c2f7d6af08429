#pragma once

#include "game/uikit/PopupInfoV2.h"

// The parent object of all popups with the same priority.
class PopupLayerV2 : public engine::Component {
 public:
  PopupPriority LayerType() const { return _layertype; }
  void SetLayerType(PopupPriority priority) { _layertype = priority; }
  PopupInfoV2* LastPopup() const { return _lastPopup.Get(); }

  void AddPopup(PopupInfoV2& popup);
  void SetState(bool active) { Owner().SetActive(active); }
  // Notifies its popups of the current screen size.
  void PrepareAnchorsToUse();
  void PrepareAnchorsToUseInNextFrame();

  void OnEnable() override { PrepareAnchorsToUseInNextFrame(); }
  void OnPause(bool isPaused) override;
  void OnFocus(bool hasFocus) override;
  static void Describe(engine::ClassBuilder<PopupLayerV2>& is);

 private:
  PopupPriority _layertype = PopupPriority::Low;
  engine::Ref<PopupInfoV2> _lastPopup;
  engine::RoutineHandle _preparing;
};
