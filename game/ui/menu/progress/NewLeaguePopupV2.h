#pragma once

#include "game/uikit/PopupInfoV2.h"

class LeagueBadgeView;

// Announces a league that the player has reached for the first time.
class NewLeaguePopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::NewLeaguePopup;

  void OnConfirmBtnClicked() { Destroy(); }
  void OnCloseBtnClicked() override { Destroy(); }
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<NewLeaguePopupV2>& is);

 private:
  engine::Ref<LeagueBadgeView> _league;
};
