#pragma once

#include "game/core/diagnostics/GameError.h"
#include "game/uikit/MessagePopup.h"

// An error message for the player. Use ShowGameError to show one.
class GameErrorPopupV2 : public MessagePopup {
 public:
  static constexpr PopupType kType = PopupType::GameErrorPopup;
  // The only closing result: the player has confirmed, or the time is over.
  static constexpr const char* IS_CLOSED_BY_USER_OR_TIMOUT = "IS_CLOSED_BY_USER_OR_TIMOUT";

  // Same as ShowGameError, but returns the popup, so that the caller can close it. Null if it cannot be shown.
  static PopupInfoV2* Tell(const GameError& error);

  // With `destroyByTimer`, the popup closes itself after it has been visible for some seconds.
  void FillWithLocalization(std::string_view titleTerm, std::string_view textTerm, std::string_view btnTerm,
                            bool destroyByTimer);
  // Translates texts that are terms, and shows all others unchanged.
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
