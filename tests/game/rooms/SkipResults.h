#pragma once

#include "game/ui/battle/popups/results/ShortResultPopups.h"
#include "game/uikit/PopupManagerV2.h"

// Closes the screens at the end of a battle. Called in every frame, it leads to the menu.
inline void SkipResults() {
  PopupInfoV2* const top = PopupManagerV2::Instance().TopPopup();
  if (dynamic_cast<BattleShortResultPopup*>(top)) return top->Destroy();
  if (top && (top->CurrentType() == PopupType::MvpPopup || top->CurrentType() == PopupType::BattleResultsPopup))
    top->OnCloseBtnClicked();
}
