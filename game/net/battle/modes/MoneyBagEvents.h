/*
 * Declares the events that report coins being created, picked up and dropped in the money bag
 * mode. The constructor of a concrete event fixes its type tag, and the decoder compares the
 * received tag with the one in a default-constructed object. Concrete events therefore need a
 * default constructor and a tag of their own. The caller owns the decoded event and can pass it to
 * Dispatch to reach the handler for its class.
 */
#pragma once

#include "engine/base/Math.h"
#include "game/core/types/BattleTeam.h"
#include "game/net/battle/modes/BaseGameModeUniqueEvent.h"

// Events about coins.
namespace battle {

// No event class carries None, so a message with that value is rejected as unknown.
ENGINE_ENUM(MoneyBagUniqueEventType, uint8_t, None, CoinCreated, CoinPicked, RequestCoinsDropPositions, DropCoins);

struct MoneyBagBaseUniqueEvent : BaseGameModeUniqueEvent {
  explicit MoneyBagBaseUniqueEvent(MoneyBagUniqueEventType type)
      : BaseGameModeUniqueEvent(UniqueEventParseRuleType::MoneyBag), UniqueEventType(type) {}
  // Doesn't return null: a missing or unknown type throws WireError.
  static std::unique_ptr<MoneyBagBaseUniqueEvent> DeserializeModeUniqueEvent(const engine::Dictionary& parameters);

  MoneyBagUniqueEventType UniqueEventType;  // identifies the derived class
  static void Describe(engine::ClassBuilder<MoneyBagBaseUniqueEvent>& is);
};

struct CoinDC {
  uint8_t ID = 0;
  engine::Vec3 Position;
  static void Describe(engine::ClassBuilder<CoinDC>& is);
};

struct CoinCreatedEvent : MoneyBagBaseUniqueEvent {
  CoinCreatedEvent() : MoneyBagBaseUniqueEvent(MoneyBagUniqueEventType::CoinCreated) {}
  // Can be empty, so check it before use.
  std::optional<CoinDC> Coin;
  static void Describe(engine::ClassBuilder<CoinCreatedEvent>& is);
};

struct CoinPickedEvent : MoneyBagBaseUniqueEvent {
  CoinPickedEvent() : MoneyBagBaseUniqueEvent(MoneyBagUniqueEventType::CoinPicked) {}
  uint8_t CoinID = 0;
  uint8_t CoinOwnerActorID = 0;  // the player who picked up the coin
  static void Describe(engine::ClassBuilder<CoinPickedEvent>& is);
};

// Asks this client to compute where a killed fighter's coins land. The reply is a CoinsDropPositionsRequest.
struct RequestCoinsDropPositionsEvent : MoneyBagBaseUniqueEvent {
  RequestCoinsDropPositionsEvent() : MoneyBagBaseUniqueEvent(MoneyBagUniqueEventType::RequestCoinsDropPositions) {}
  uint8_t CoinsOwnerActorID = 0;
  uint8_t CoinsCount = 0;
  engine::Vec3 CoinsOwnerPosInFeet;  // position of the fighter's feet
  static void Describe(engine::ClassBuilder<RequestCoinsDropPositionsEvent>& is);
};

// Carries finished landing positions, while RequestCoinsDropPositionsEvent carries just the number
// of coins to compute them for.
struct DropCoinsEvent : MoneyBagBaseUniqueEvent {
  DropCoinsEvent() : MoneyBagBaseUniqueEvent(MoneyBagUniqueEventType::DropCoins) {}
  uint8_t CoinsOwnerActorID = 0;
  std::map<uint8_t, engine::Vec3> CoinsDropPositions;  // by coin id
  engine::Vec3 CoinsOwnerPosInFeet;
  BattleTeam CoinsOwnerTeam = BattleTeam::None;
  static void Describe(engine::ClassBuilder<DropCoinsEvent>& is);
};

}  // namespace battle
