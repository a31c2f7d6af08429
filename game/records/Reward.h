#pragma once

#include <optional>
#include <string>

#include "game/core/types/ItemTypes.h"
#include "game/core/types/ShopCost.h"

// Where a reward comes from. Each source has its own type numbers for rewards, and its own unit for premium time.
ENGINE_ENUM(RewardSource, int32_t, Chest, BankPack, Subscription, NewLevel, Season, Gacha, Glory, Armory, GameEvent,
            Achievement, Quest);

// Something that a player receives. The client and the backend apply it to an account in the same way.
struct Reward {
  ENGINE_NESTED_ENUM(Kind, int32_t, Currency, Experience, Item, Blueprint, Chest, Premium, SeasonPass);

  Kind kind = Kind::Currency;
  // Type of the item, or of the item that the blueprint makes.
  CCItemType itemType = CCItemType::NONE;
  int id = 0;     // the ShopCost::Currency or ChestType, or the id of the item, blueprint or season
  int count = 0;  // amount; for premium, the seconds

  ShopCost::Currency Currency() const { return static_cast<ShopCost::Currency>(id); }
  ChestType Chest() const { return static_cast<ChestType>(id); }

  // Converts a reward from a server's record. For items, `value` is the id and `count` the number of items. For
  // currencies and premium, the amount is `count` if the source is a chest drop, pack or level, otherwise `value`.
  // Returns nullopt if the source has no rewards of this type.
  static std::optional<Reward> Read(RewardSource source, int type, int value, int count);

  // Whether the reward is this item itself, not its blueprint.
  bool IsItem(CCItemType type, int item) const { return kind == Kind::Item && itemType == type && id == item; }

  bool operator==(const Reward&) const = default;
  std::string ToString() const;
};
