#pragma once

#include <string>

#include "engine/base/Event.h"
#include "game/core/types/ItemTypes.h"
#include "game/core/types/ShopCost.h"
#include "game/profile/user/SignedChange.h"

// Buys anything for the game's money: checks the balance, asks the player, sends the request, subtracts the price, and
// reports the result exactly once, even if no reply arrives.
//
//   Purchase{.url = WebUrls::GetUrl(UrlType::BUY_WEAPON_URL, "&id={0}", weapon.ItemID),
//            .operation = &GMNetworkManager::BuyWeapon,
//            .price = price,
//            .name = weapon.Name}
//       .Start({&weapon, [&weapon](const Purchase::Reply& reply) { ... }});
struct Purchase {
  using Reply = SignedChange::Reply;

  std::string url;
  // Sends the web server's signed reply to the game-logic server, which then changes the account. Null if the web
  // server changes the account itself.
  SignedChange::Operation operation = nullptr;
  ShopCost price = {};  // the total price; empty if the purchase is free, or if the reply contains the price
  // The name in the confirmation popup. Empty: buy without a confirmation.
  std::string name = {};
  bool isNameTerm = true;
  ItemRarityType rarity = ItemRarityType::COMMON;
  // Waits until the game-logic server has processed all earlier changes, because this purchase depends on them.
  bool waitsForAnswers = false;
  bool isQuiet = false;           // shows no error popup after a refusal; for requests that the player did not start
  bool showsWaitingPopup = true;  // shows a waiting popup if the reply takes long
  // Called instead of `done` if the game has restarted since the request. The profile loaded by the restart then
  // already contains the purchase.
  engine::Callback<const Reply&> onLateReply = {};

  // Starts the purchase, and calls `done` once, unless the player declines. Returns false without calling `done` if the
  // player cannot pay (the menu then shows where to get more), or if the same purchase is already in progress, for
  // example after a double click.
  //
  // Before `done` is called, the price has been subtracted, or the player has seen the reason of the refusal. Use the
  // bought item as the owner of `done`. If the catalogue is reloaded before the reply, the item is destroyed and `done`
  // is not called. The reloaded profile then contains the result.
  bool Start(engine::Callback<const Reply&> done) const;

  // Whether any purchase that shows a waiting popup has no reply yet.
  static bool IsAnyPending();
  static inline engine::Event<> OnPendingChanged;
};
