#pragma once

#include "game/core/singletons/Singleton.h"
#include "game/profile/items/CCItem.h"

struct JSON_Card;
struct JSON_CARDS;

// The background image of a player's name.
class Card : public CCItem {
 public:
  explicit Card(const JSON_Card& json);

  CCItemType ItemType() const override { return CCItemType::CARD; }
  std::string ToString() const override;
  bool IsUsedByLocalUser() const override;
  void EquipToLocalUser(bool delayedRequest) override;
};

// All cards, sorted by `Order`.
class CardList : public Singleton<CardList> {
 public:
  // Throws std::invalid_argument and changes nothing if the document has no list.
  void Init(const JSON_CARDS& json);

  Card* GetCard(int cardID) const { return FindItem(Cards, cardID); }  // null if there is none
  // The card of players who have not chosen one.
  Card* DefaultCard() const { return Cards.empty() ? nullptr : Cards.front().get(); }

  ItemList<Card> Cards;
};
