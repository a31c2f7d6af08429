#pragma once

#include "game/uikit/PopupInfoV2.h"

// Covers a battle until its mode has something to show. When that takes long, it offers the way out of the room.
class EnterBattlePopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::EnterBattlePopup;
  static constexpr float DELAY_FOR_SHOW_CANCEL_BTN_SEC = 10;

  void OnCancelBtnClicked();  // the popup stays until the battle's scene goes
  void OnCloseBtnClicked() override;

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<EnterBattlePopupV2>& is);

 private:
  engine::Ref<engine::SceneObject> _cancelBtnGO;
  float _waitedSeconds = 0;
};
