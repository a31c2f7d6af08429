#pragma once

#include "game/core/singletons/Singleton.h"
#include "game/profile/items/CCItem.h"

struct JSON_Card;
struct JSON_CARDS;

// The picture behind a player's name.
class Card : public CCItem {
 public:
  explicit Card(const JSON_Card& json);

  CCItemType ItemType() const override { return CCItemType::CARD; }
  std::string ToString() const override;
  bool IsUsedByLocalUser() const override;
  void EquipToLocalUser(bool delayedRequest) override;
};

// All visit cards, by their order.
class CardList : public Singleton<CardList> {
 public:
  // std::invalid_argument, and no change, for a document without its list.
  void Init(const JSON_CARDS& json);

  Card* GetCard(int cardID) const { return FindItem(Cards, cardID); }  // or null
  // For players who have chosen none.
  Card* DefaultCard() const { return Cards.empty() ? nullptr : Cards.front().get(); }

  ItemList<Card> Cards;
};
