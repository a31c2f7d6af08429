#pragma once

#include "game/uikit/PopupInfoV2.h"

class LeagueBadgeView;

// Tells, once for each on this device, of a league that the player has never been in.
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
