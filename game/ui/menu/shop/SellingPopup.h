#pragma once

#include "game/uikit/PopupInfoV2.h"

// Base of the popups that sell something. Whoever lacks the money is led to where he gets it, and the popup makes way.
class SellingPopup : public PopupInfoV2 {
 public:
  void OnCloseBtnClicked() override { Destroy(); }

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<SellingPopup>& is);

 protected:
  engine::Ref<engine::SceneObject> _storeNotice;  // beside prices of the store; may be missing
};
