/*
 * Passes the mode on to the embedded summary view, which does the filling.
 */
#include "game/ui/menu/modes/BattleModeInfoPopup.h"

#include "game/ui/menu/modes/ModeSummaryView.h"

ENGINE_DESCRIBE(BattleModeInfoPopup) {
  is.Base<PopupInfoV2>();
  is.Fields<&BattleModeInfoPopup::_summary>();
}

void BattleModeInfoPopup::Fill(GameModeType gameModeType) {
  _summary->Fill(gameModeType);
}
