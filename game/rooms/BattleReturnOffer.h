#pragma once

class PopupInfoV2;

// Offers the way back into a battle that was interrupted by a lost connection or by the end of the process.
namespace BattleReturnOffer {

// Called when the menu opens. Offers an interrupted battle until the player declines or the server no longer keeps his
// place. Returns the popup, or null if there is nothing to offer.
PopupInfoV2* ShowIfDue();

}  // namespace BattleReturnOffer
