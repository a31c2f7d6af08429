#pragma once

#include "game/ui/battle/popups/results/ShortResultPopups.h"
#include "game/uikit/PopupManagerV2.h"

// Closes whatever tells of a battle's end just now. Called in every frame, it leads on to the menu.
inline void SkipResults() {
  PopupInfoV2* const top = PopupManagerV2::Instance().TopPopup();
  if (dynamic_cast<BattleShortResultPopup*>(top)) return top->Destroy();
  if (top && (top->CurrentType() == PopupType::MvpPopup || top->CurrentType() == PopupType::BattleResultsPopup))
    top->OnCloseBtnClicked();
}
