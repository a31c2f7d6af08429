/*
 * Describes how coin events are laid out in a message and decodes them. The base adds the type tag
 * to the keys of all game mode events, and the concrete events number their own fields from 2.
 * Decoding reads the tag first, then creates the class whose default tag is equal and fills it
 * from the same dictionary.
 */
#include "game/net/battle/modes/MoneyBagEvents.h"

#include "game/net/battle/modes/Variants.h"

using namespace engine;

namespace battle {

ENGINE_DESCRIBE(MoneyBagBaseUniqueEvent) {
  is.Base<BaseGameModeUniqueEvent>();
  is.Key<&MoneyBagBaseUniqueEvent::UniqueEventType>(kUniqueEventTypeKey);
}

std::unique_ptr<MoneyBagBaseUniqueEvent> MoneyBagBaseUniqueEvent::DeserializeModeUniqueEvent(
    const Dictionary& parameters) {
  // A new event class must be added to this list, or its messages end in a WireError.
  return ReadUniqueEvent<MoneyBagBaseUniqueEvent, CoinCreatedEvent, CoinPickedEvent, RequestCoinsDropPositionsEvent,
                         DropCoinsEvent>(parameters, "MoneyBagBaseUniqueEvent.DeserializeModeUniqueEvent",
                                         "UniqueEventType");
}

ENGINE_DESCRIBE(CoinDC) {
  is.Key<&CoinDC::ID>(0);
  is.Key<&CoinDC::Position>(1);
}

ENGINE_DESCRIBE(CoinCreatedEvent) {
  is.Base<MoneyBagBaseUniqueEvent>();
  is.Key<&CoinCreatedEvent::Coin>(2);
}

ENGINE_DESCRIBE(CoinPickedEvent) {
  is.Base<MoneyBagBaseUniqueEvent>();
  is.Key<&CoinPickedEvent::CoinID>(2);
  is.Key<&CoinPickedEvent::CoinOwnerActorID>(3);
}

ENGINE_DESCRIBE(RequestCoinsDropPositionsEvent) {
  is.Base<MoneyBagBaseUniqueEvent>();
  is.Key<&RequestCoinsDropPositionsEvent::CoinsOwnerActorID>(2);
  is.Key<&RequestCoinsDropPositionsEvent::CoinsCount>(3);
  is.Key<&RequestCoinsDropPositionsEvent::CoinsOwnerPosInFeet>(4);
}

ENGINE_DESCRIBE(DropCoinsEvent) {
  using Self = DropCoinsEvent;
  is.Base<MoneyBagBaseUniqueEvent>();
  is.Key<&Self::CoinsOwnerActorID>(2);
  // Converted to a Dictionary for sending; the field itself stays a typed map.
  is.Key<&Self::CoinsDropPositions>(3).TravelsAs<Dictionary>();
  is.Key<&Self::CoinsOwnerPosInFeet>(4);
  is.Key<&Self::CoinsOwnerTeam>(5);
}

}  // namespace battle
