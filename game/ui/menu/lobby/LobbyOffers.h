#pragma once

#include <functional>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/Routine.h"

class PopupInfoV2;

// The packs that the lobby offers by itself, one after the other: a few after the start, those of a new level when it
// is reached, and after a battle as many as the settings say. A lobby has one of these, for its scene's life.
class LobbyOffers : public engine::Object {
 public:
  struct Offer {
    int levelMin = 0;
    std::function<PopupInfoV2*()> show;  // opens its popup, filled
  };
  // The bank adds the packs that are for the lobby and that the player may buy now.
  static inline engine::Event<std::vector<Offer>&> OnOffersWanted;

  LobbyOffers();
  // Called whenever the lobby shows. What has not been offered yet stays, unless the level has changed.
  void CollectLobbySet();
  // Waits for a moment without popups first. A purchase, or a way to the shop, ends it.
  engine::Routine ProcessLobbyPopups();
  // The next lobby offers as the first one does.
  static void ResetLobbyShowed();

 private:
  void Keep(std::vector<Offer> offers, int count);

  std::vector<Offer> _showOnLobbyPacks;
  bool _isInterrupted = false;
  static inline int _offeredTo = 0;  // by his id
  static inline bool _lobbyWndShowed = false;
  static inline int _userLvlShowedLobbyPack = 0;  // at which they were last collected; 0: never
};
