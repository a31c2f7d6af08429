/*
 * Declares a popup that is filled with a mode after it has been shown.
 */
#pragma once

#include "game/core/types/GameModeType.h"
#include "game/uikit/PopupInfoV2.h"

class ModeSummaryView;

// Describes a game mode without selecting it.
class BattleModeInfoPopup : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::BattleModeInfoPopup;

  void Fill(GameModeType gameModeType);
  // Closing destroys the popup instead of hiding it.
  void OnCloseBtnClicked() override { Destroy(); }
  static void Describe(engine::ClassBuilder<BattleModeInfoPopup>& is);

 private:
  engine::Ref<ModeSummaryView> _summary;
};
