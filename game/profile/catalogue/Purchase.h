#pragma once

#include <string>

#include "engine/base/Event.h"
#include "game/core/types/ItemTypes.h"
#include "game/core/types/ShopCost.h"
#include "game/profile/user/SignedChange.h"

// How everything is bought for the game's money: the balance is checked, the player is asked, the server is asked, the
// price is taken off, and exactly one end is told, also when no reply comes.
//
//   Purchase{.url = WebUrls::GetUrl(UrlType::BUY_WEAPON_URL, "&id={0}", weapon.ItemID),
//            .operation = &GMNetworkManager::BuyWeapon,
//            .price = price,
//            .name = weapon.Name}
//       .Start({&weapon, [&weapon](const Purchase::Reply& reply) { ... }});
struct Purchase {
  using Reply = SignedChange::Reply;

  std::string url;
  SignedChange::Operation operation = nullptr;  // without one, the web server changes the account itself
  ShopCost price = {};                          // of all that is bought; nothing: it costs nothing, or the reply tells
  // The player is asked about it by this name; empty: he has been asked, or need not be.
  std::string name = {};
  bool isNameTerm = true;
  ItemRarityType rarity = ItemRarityType::COMMON;
  // For what depends on the one before: the game-logic server has carried that out by then.
  bool waitsForAnswers = false;
  bool isQuiet = false;   // the game asks by itself: the player is told of no refusal
  bool isCovered = true;  // the menu waits for one that takes long

  // False, and nobody hears, when the player cannot pay (he is shown where to get more), and while the same purchase is
  // under way: a second click does nothing. Else `done` hears once, unless the player says no.
  //
  // An accepted price is off the balances by then; a refusal has been explained. `done` belongs to what is bought: when
  // the catalogue has been read again meanwhile, the account has been, too, and nothing more is changed.
  bool Start(engine::Callback<const Reply&> done) const;

  // Whether any is with the servers, for whatever shows that something is in progress.
  static bool IsAnyOnItsWay();
  static inline engine::Event<> OnWayChanged;
};
