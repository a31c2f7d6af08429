#pragma once

#include "engine/base/Callback.h"
#include "game/core/singletons/Singleton.h"

// Asks the player to rate the game.
class RateUsManager : public Singleton<RateUsManager> {
 public:
  // Shows the store's own prompt, and calls one of the callbacks with the result. Only one prompt can be open.
  void RequestRateUsNativePopup(engine::Callback<> onSuccess, engine::Callback<> onFailure);
  // Opens the game's page in the store.
  void RedirectToStore();

 private:
  bool _isAsking = false;
};
