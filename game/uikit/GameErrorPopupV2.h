#pragma once

#include "game/core/diagnostics/GameError.h"
#include "game/uikit/MessagePopup.h"

// Tells the player that something failed. ShowGameError shows and fills it.
class GameErrorPopupV2 : public MessagePopup {
 public:
  static constexpr PopupType kType = PopupType::GameErrorPopup;
  // The one closing result: the player confirmed, or the time is over.
  static constexpr const char* IS_CLOSED_BY_USER_OR_TIMOUT = "IS_CLOSED_BY_USER_OR_TIMOUT";

  // As ShowGameError, for a caller that may take the popup back. Null where none can be shown.
  static PopupInfoV2* Tell(const GameError& error);

  // With `destroyByTimer` the popup closes itself after some seconds on top.
  void FillWithLocalization(std::string_view titleTerm, std::string_view textTerm, std::string_view btnTerm,
                            bool destroyByTimer);
  // Texts that are terms themselves read in the player's language, the others as they are.
  void FilltWithText(std::string_view title, std::string_view text, bool destroyByTimer);

  void OnOkBtnClicked() { Destroy(IS_CLOSED_BY_USER_OR_TIMOUT); }
  void OnCloseBtnClicked() override { OnOkBtnClicked(); }
  void OnEnable() override;
  void OnFrame() override;

  static void Describe(engine::ClassBuilder<GameErrorPopupV2>& is);

 private:
  engine::Ref<engine::Text> _okBtnLabel;
  float _lifeTime = 5;  // seconds
  float _currentLifeTime = 5;
  bool _destroyByTimer = false;
};
