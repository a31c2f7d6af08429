#pragma once

#include <optional>
#include <string>

#include "game/core/types/ItemTypes.h"
#include "game/core/types/ShopCost.h"

// Who gives something. Each numbers the kinds of things in its own way, and has units of its own.
ENGINE_ENUM(RewardSource, int32_t, Chest, BankPack, Subscription, NewLevel, Season, Gacha, Glory, Armory, GameEvent,
            Achievement, Quest);

// What a player is given, whoever gives it. The client and the back end add the same to an account.
struct Reward {
  ENGINE_NESTED_ENUM(Kind, int32_t, Currency, Experience, Item, Blueprint, Chest, Premium, SeasonPass);

  Kind kind = Kind::Currency;
  // Of an item, or of that which a blueprint makes.
  CCItemType itemType = CCItemType::NONE;
  int id = 0;     // of the ShopCost::Currency, the item, the blueprint, the ChestType or the season
  int count = 0;  // how much of it; seconds of premium

  ShopCost::Currency Currency() const { return static_cast<ShopCost::Currency>(id); }
  ChestType Chest() const { return static_cast<ChestType>(id); }

  // From a record. `value` is a thing's id, and `count` how many; an amount of money or premium stands in `value`, but
  // in `count` for chests' drops, packs and levels. Nothing for a number that the source does not have.
  static std::optional<Reward> Read(RewardSource source, int type, int value, int count);

  // The reward is this very thing, and no plan of it.
  bool IsItem(CCItemType type, int item) const { return kind == Kind::Item && itemType == type && id == item; }

  bool operator==(const Reward&) const = default;
  std::string ToString() const;
};
