#pragma once

#include <functional>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/Routine.h"

class PopupInfoV2;

// Offers packs in popups, one after the other, without a request of the player: a few after the start of the game and
// after each battle, and those for a new level when the player reaches it. Each menu scene creates one. The static
// fields keep the state across scenes.
class LobbyOffers : public engine::Object {
 public:
  struct Offer {
    int levelMin = 0;
    std::function<PopupInfoV2*()> show;  // opens and fills the popup; returns null if the offer has ended
  };
  // Raised to collect the offers. The bank adds the packs for the lobby that the player can buy now.
  static inline engine::Event<std::vector<Offer>&> OnOffersWanted;

  LobbyOffers();
  // Selects the offers. To be called whenever the lobby is shown. Without a new level, keeps the offers that are left.
  void CollectLobbySet();
  // Shows the offers as soon as no other popup is open. Ends early if the player buys a pack or goes to the shop.
  engine::Routine ProcessLobbyPopups();
  // Forgets the last selection, so that CollectLobbySet selects offers as after the start of the game.
  static void ResetLobbyShowed();

 private:
  void Keep(std::vector<Offer> offers, int count);

  std::vector<Offer> _showOnLobbyPacks;
  bool _isInterrupted = false;
  static inline int _offeredTo = 0;  // id of the user who got the latest offers
  static inline bool _lobbyWndShowed = false;
  static inline int _userLvlShowedLobbyPack = 0;  // the player's level at the last selection; 0: there was none
};
