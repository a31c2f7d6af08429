#pragma once

class PopupInfoV2;

// Offers the way back into a battle that was interrupted by a lost connection or by the end of the process.
namespace BattleReturnOffer {

// Called when the menu opens. Each interrupted battle is offered once, and only while its server still keeps the
// player's place. Returns the popup, or null if there is nothing to offer.
PopupInfoV2* ShowIfDue();

}  // namespace BattleReturnOffer
