#pragma once

#include "engine/ui/List.h"
#include "game/uikit/PopupInfoV2.h"

class StepTileView;

// The daily bonuses of a week. The player claims today's here.
class DailyRewardPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::DailyRewardPopup;
  static constexpr const char* REWARD_TAKEN = "DayliRewardTaken";  // closing result; its data is the Reward

  void OnToLobbyBtnClicked() { Destroy(); }
  void OnTakeRewardBtnClicked();
  void OnCloseBtnClicked() override { Destroy(); }
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<DailyRewardPopupV2>& is);

 private:
  void Fill();

  engine::ListOf<StepTileView> _days;
  engine::Ref<engine::SceneObject> _toLobbyBtn, _takeRewardBtn;
};
