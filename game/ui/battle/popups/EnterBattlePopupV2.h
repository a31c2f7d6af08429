#pragma once

#include "game/uikit/PopupInfoV2.h"

// Covers the battle until its mode shows something else. After a long wait it offers a button to leave the room.
class EnterBattlePopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::EnterBattlePopup;
  static constexpr float DELAY_FOR_SHOW_CANCEL_BTN_SEC = 10;

  void OnCancelBtnClicked();  // leaves the room; the popup stays until the battle's scene is unloaded
  void OnCloseBtnClicked() override;

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<EnterBattlePopupV2>& is);

 private:
  engine::Ref<engine::SceneObject> _cancelBtnGO;
  float _waitedSeconds = 0;
};
