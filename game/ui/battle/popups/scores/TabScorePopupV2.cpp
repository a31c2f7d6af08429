/*
 * Connects the score table's popup to its panel and to the key that closes it.
 */
#include "game/ui/battle/popups/scores/TabScorePopupV2.h"

#include "game/input/actions/InputActionWrappers.h"
#include "game/ui/battle/popups/PopupScores.h"
#include "game/ui/battle/popups/scores/TabScorePanelViewV2.h"

using namespace engine;

ENGINE_DESCRIBE(TabScorePopupV2) {
  is.Base<BattlePopup>();
  is.Fields<&TabScorePopupV2::_tabScoresPanel>();
}

void TabScorePopupV2::Init(GameScore& score, const RoomSettingsResponse& roomSettings) {
  AddScoresPanel(*this);
  _tabScoresPanel->Init(score, roomSettings);
}

void TabScorePopupV2::ListenTo(UI_BaseInputActionWrapper& keys) {
  // The reference cast throws std::bad_cast for any other wrapper, so this popup must be given the
  // input actions of its own type.
  dynamic_cast<UI_TabScoresPopup_InputActionWrapper&>(keys).OnTabScorePopupCloseInputActionPerformedEvent.Add(
      _whileVisible, [this] { OnCloseBtnClicked(); });
}
