#pragma once

class PopupInfoV2;

// A player whose battle broke off, with his connection or with the whole game, is asked whether he wants to go back.
namespace BattleReturnOffer {

// For the menu, when it opens. Each such battle is offered once, and only while its server still keeps the place.
// The question, or null.
PopupInfoV2* ShowIfDue();

}  // namespace BattleReturnOffer
