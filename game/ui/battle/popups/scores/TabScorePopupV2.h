#pragma once

#include "game/ui/battle/popups/BattlePopup.h"

// This folder has the score table, for the battle and for its results.

class GameScore;
class TabScorePanelViewV2;
struct RoomSettingsResponse;

// The score table over a running battle. The template of each popup type contains the table that fits its modes.
class TabScorePopupV2 : public BattlePopup {
 public:
  static constexpr const char* CLOSED_BY_USER = "CLOSED_BY_USER";

  void Init(GameScore& score, const RoomSettingsResponse& roomSettings);
  void OnCloseBtnClicked() override { Destroy(CLOSED_BY_USER); }

  static void Describe(engine::ClassBuilder<TabScorePopupV2>& is);

 private:
  void ListenTo(UI_BaseInputActionWrapper& keys) override;

  engine::Ref<TabScorePanelViewV2> _tabScoresPanel;
};

using DMTabScorePopupV2 = TabScorePopupV2;
using TMTabScorePopupV2 = TabScorePopupV2;
using GGTabScorePopupV2 = TabScorePopupV2;
