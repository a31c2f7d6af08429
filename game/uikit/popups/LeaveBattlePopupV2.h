#pragma once

#include "game/uikit/PopupInfoV2.h"

// Asks whether to leave a running battle. The caller acts on the closing result.
class LeaveBattlePopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::LeaveBattlePopup;
  static constexpr const char* LEAVE_BTN_CLICKED = "LeaveBtnClicked";
  static constexpr const char* FIGHT_BTN_CLICKED = "FightBtnClicked";

  void OnLeaveBtnClicked() { Destroy(LEAVE_BTN_CLICKED); }
  void OnFightBtnClicked() { Destroy(FIGHT_BTN_CLICKED); }
  void OnCloseBtnClicked() override { OnFightBtnClicked(); }

  static void Describe(engine::ClassBuilder<LeaveBattlePopupV2>& is);
};
