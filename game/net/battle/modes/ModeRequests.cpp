/*
 * Maps the fields of each game-mode request to the numbered keys of its message. Each description
 * binds the operation type first, under one shared key, because that value is what tells these
 * requests apart. The other keys count from 1 within each class, so the same number stands for
 * different fields in different classes. Key binds a field that belongs to every message of the
 * class, OptionalKey one that may be left out. The numbers are the wire format, so changing one
 * breaks the agreement with the server.
 */
#include "game/net/battle/modes/ModeRequests.h"

using namespace engine;

namespace battle {

ENGINE_DESCRIBE(DropBombRequest) {
  is.Key<&DropBombRequest::UniqueOperationType>(kUniqueOperationTypeKey);
  is.Key<&DropBombRequest::DropDirection>(1);
}

ENGINE_DESCRIBE(PickBombRequest) {
  is.Key<&PickBombRequest::UniqueOperationType>(kUniqueOperationTypeKey);
  is.OptionalKey<&PickBombRequest::BotActorID>(1);
}

// The timestamp has key 2 here but key 1 in the interrupt request, which sends no planting point.
// Don't copy key numbers from one to the other.
ENGINE_DESCRIBE(StartBombPlantingRequest) {
  using Self = StartBombPlantingRequest;
  is.Key<&Self::UniqueOperationType>(kUniqueOperationTypeKey);
  is.Key<&Self::PlantingPointIndex>(1);
  is.Key<&Self::ClientTimestamp>(2);
  is.OptionalKey<&Self::BotActorID>(3);
}

ENGINE_DESCRIBE(InterruptBombPlantingRequest) {
  is.Key<&InterruptBombPlantingRequest::UniqueOperationType>(kUniqueOperationTypeKey);
  is.Key<&InterruptBombPlantingRequest::ClientTimestamp>(1);
  is.OptionalKey<&InterruptBombPlantingRequest::BotActorID>(2);
}

// Carries no timestamp, unlike the start request. Keys 2 and 3 hold the position and rotation,
// which moves the bot to key 4.
ENGINE_DESCRIBE(FinishBombPlantingRequest) {
  using Self = FinishBombPlantingRequest;
  is.Key<&Self::UniqueOperationType>(kUniqueOperationTypeKey);
  is.Key<&Self::PlantingPointIndex>(1);
  is.Key<&Self::PlantingPosition>(2);
  is.Key<&Self::PlantingRotation>(3);
  is.OptionalKey<&Self::BotActorID>(4);
}

ENGINE_DESCRIBE(StartBombDefusingRequest) {
  is.Key<&StartBombDefusingRequest::UniqueOperationType>(kUniqueOperationTypeKey);
  is.Key<&StartBombDefusingRequest::ClientTimestamp>(1);
  is.OptionalKey<&StartBombDefusingRequest::BotActorID>(2);
}

ENGINE_DESCRIBE(InterruptBombDefusingRequest) {
  is.Key<&InterruptBombDefusingRequest::UniqueOperationType>(kUniqueOperationTypeKey);
  is.Key<&InterruptBombDefusingRequest::ClientTimestamp>(1);
  is.OptionalKey<&InterruptBombDefusingRequest::BotActorID>(2);
}

ENGINE_DESCRIBE(FinishBombDefusingRequest) {
  is.Key<&FinishBombDefusingRequest::UniqueOperationType>(kUniqueOperationTypeKey);
  is.OptionalKey<&FinishBombDefusingRequest::BotActorID>(1);
}

ENGINE_DESCRIBE(CS_BuyGameModeShopItemRequest) {
  using Self = CS_BuyGameModeShopItemRequest;
  is.Key<&Self::UniqueOperationType>(kUniqueOperationTypeKey);
  is.Key<&Self::ShopItemType>(1);
  is.Key<&Self::ItemIndex>(2);
  is.Key<&Self::ClientTimestamp>(3);
  is.OptionalKey<&Self::BotActorID>(4);
}

ENGINE_DESCRIBE(CS_ToggleRandomWeaponStateRequest) {
  is.Key<&CS_ToggleRandomWeaponStateRequest::UniqueOperationType>(kUniqueOperationTypeKey);
  is.OptionalKey<&CS_ToggleRandomWeaponStateRequest::BotActorID>(1);
}

// The optional bot has a lower key than the mandatory unit ID. When key 1 is absent, the ID still
// stays at key 2.
ENGINE_DESCRIBE(CS_PickDroppedDefuseKitRequest) {
  is.Key<&CS_PickDroppedDefuseKitRequest::UniqueOperationType>(kUniqueOperationTypeKey);
  is.OptionalKey<&CS_PickDroppedDefuseKitRequest::BotActorID>(1);
  is.Key<&CS_PickDroppedDefuseKitRequest::DefuseKitBattleUnitID>(2);
}

ENGINE_DESCRIBE(PickCoinRequest) {
  is.Key<&PickCoinRequest::UniqueOperationType>(kUniqueOperationTypeKey);
  is.Key<&PickCoinRequest::CoinID>(1);
  is.OptionalKey<&PickCoinRequest::BotActorID>(2);
}

// Has no key for a bot. Key 1 is the owner of the coins and is mandatory.
ENGINE_DESCRIBE(CoinsDropPositionsRequest) {
  is.Key<&CoinsDropPositionsRequest::UniqueOperationType>(kUniqueOperationTypeKey);
  is.Key<&CoinsDropPositionsRequest::CoinsOwnerActorID>(1);
  is.Key<&CoinsDropPositionsRequest::CoinsPositions>(2);
}

}  // namespace battle
