/*
 * Selects offers for the lobby and shows them one after the other. CollectLobbySet asks the
 * receivers of OnOffersWanted for candidates, and Keep reduces them to the configured number;
 * ProcessLobbyPopups then uses up what was kept. The level of the last selection outlasts a
 * LobbyOffers object, so a new one can tell a first visit from a return or a new level.
 */
#include "game/ui/menu/lobby/LobbyOffers.h"

#include "game/core/config/Configuration.h"
#include "game/core/utils/UtilsLists.h"
#include "game/profile/user/LocalUser.h"
#include "game/shop/BankManager.h"
#include "game/shop/chests/ShopChestsManager.h"
#include "game/tutorial/TutorialFlow.h"
#include "game/ui/menu/PreHomeSteps.h"
#include "game/uikit/GlobalUIFaderV2.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

LobbyOffers::LobbyOffers() {
  // Another user starts afresh, as if no offers had been selected yet.
  if (std::exchange(_offeredTo, LocalUser::UserID()) != LocalUser::UserID()) ResetLobbyShowed();
  // True if the level has changed since the last selection. CollectLobbySet then selects the offers for the new level.
  _lobbyWndShowed = _userLvlShowedLobbyPack != 0 && _userLvlShowedLobbyPack != LocalUser::Level();
  BankManager::Instance().OnDebugUniqueSetPacksListChangedEvent.Add(this, [] { ResetLobbyShowed(); });
}

void LobbyOffers::ResetLobbyShowed() {
  _lobbyWndShowed = false;
  _userLvlShowedLobbyPack = 0;
}

void LobbyOffers::CollectLobbySet() {
  const int level = LocalUser::Level();
  const bool wasShown = std::exchange(_lobbyWndShowed, true);
  const int lastLevel = std::exchange(_userLvlShowedLobbyPack, level);
  // Repeated calls at the same level do nothing. A new object clears the flag, so a return at
  // level 5 selects again.
  if (wasShown && lastLevel == level) return;

  std::vector<Offer> all, ofNewLevel;
  OnOffersWanted(all);
  // After a rise from level 5 to 6, offers with a `levelMin` of 6 take precedence. If there are
  // none, all are candidates.
  if (wasShown)
    std::ranges::copy_if(all, std::back_inserter(ofNewLevel),
                         [&](const Offer& offer) { return offer.levelMin == level; });
  if (!ofNewLevel.empty()) return Keep(std::move(ofNewLevel), Configuration::LobbyRandomPopups);
  Keep(std::move(all), lastLevel == 0 ? Configuration::LobbyRandomPopups : Configuration::LobbyAfterBattleRandomPopups);
}

void LobbyOffers::Keep(std::vector<Offer> offers, int count) {
  // Shuffles only if offers must be dropped, so that chance decides which remain. A negative count
  // keeps none.
  if (count < std::ssize(offers)) {
    Utils::Shuffle(offers);
    offers.resize(std::max(count, 0));
  }
  _showOnLobbyPacks = std::move(offers);
}

Routine LobbyOffers::ProcessLobbyPopups() {
  if (_showOnLobbyPacks.empty() || TutorialFlow::IsTutorialActive) co_return;
  co_await WaitSeconds(1);
  // Also waits for chests that open automatically, because they show another window.
  while (PopupManagerV2::Instance().HaveAnyOpenedPopup() || ShopChestsManager::Instance().IsOpeningInProgress() ||
         GlobalUIFaderV2::Instance().Value() > 0)
    co_await WaitSeconds(0.5f);
  // An interruption ends only the current run; the offers that are left can be shown by the next
  // call.
  _isInterrupted = false;
  while (!_showOnLobbyPacks.empty() && !_isInterrupted) {
    // Removed before it is shown, so an offer whose `show` returns null is dropped too, and the
    // loop moves on without waiting.
    const Offer offer = std::move(_showOnLobbyPacks.back());
    _showOnLobbyPacks.pop_back();
    PopupInfoV2* const popup = offer.show();
    if (!popup) continue;
    popup->AddDestroyEventListener(this, [this](const std::string& result, const std::any&) {
      _isInterrupted = result == PopupInfoV2::INTERRUPTION_CLOSING_RESULT;
    });
    co_await PreHomeSteps::UntilClosed(popup);
  }
}
