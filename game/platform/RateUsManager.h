#pragma once

#include "engine/base/Callback.h"
#include "game/core/singletons/Singleton.h"

// Asks the player to rate the game.
class RateUsManager : public Singleton<RateUsManager> {
 public:
  // Shows the store's own prompt, one at a time; one of the two tells how that went.
  void RequestRateUsNativePopup(engine::Callback<> onSuccess, engine::Callback<> onFailure);
  // Opens the game's page in the store.
  void RedirectToStore();

 private:
  bool _isAsking = false;
};
