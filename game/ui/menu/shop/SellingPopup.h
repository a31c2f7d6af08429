#pragma once

#include "game/uikit/PopupInfoV2.h"

// Base of the popups that sell something. Closes itself if the player lacks the money and is sent to the shop for it.
class SellingPopup : public PopupInfoV2 {
 public:
  void OnCloseBtnClicked() override { Destroy(); }

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<SellingPopup>& is);

 protected:
  engine::Ref<engine::SceneObject> _storeNotice;  // shown beside prices in real money; may be missing
};
