/*
 * Holds the data of the game-mode requests, from dropping the bomb to reporting where coins fall.
 * A request gets its operation type from the template argument of its base, so the code that fills
 * it sets only the remaining fields. Describe then gives each field its key in the message. The
 * start, interrupt and buy requests carry the time of the action, while the two finish requests do
 * not. DropBombRequest and CoinsDropPositionsRequest are the two without a BotActorID.
 */
#pragma once

#include "game/net/battle/CustomTypes.h"
#include "game/net/battle/Messages.h"
#include "game/net/battle/PackedValues.h"
#include "game/net/battle/modes/ModeProtocol.h"

// Requests for the actions of single game modes. BotActorID is the bot for which this client acts; absent for the
// player. ClientTimestamp is when the action happened, in battle-server time (milliseconds).
namespace battle {

// Base class of all requests in this file. They are sent with the same operation code: the server reads the type under
// kUniqueOperationTypeKey, then the record.
template <GameModeUniqueOperationType type>
struct GameModeUniqueOperationRequest {
  // Static, so it is not a field of the record. It is the same for all requests here and can't be
  // used to tell them apart.
  static constexpr OperationCode Code = OperationCode::GameModeUniqueOperation;
  // Set from the template argument, so a default-constructed PickBombRequest already holds
  // Bomb_PickBomb. This base has no Describe, so each derived class has to bind the field itself.
  GameModeUniqueOperationType UniqueOperationType = type;
};

struct DropBombRequest : GameModeUniqueOperationRequest<GameModeUniqueOperationType::Bomb_DropBomb> {
  Direction DropDirection;
  static void Describe(engine::ClassBuilder<DropBombRequest>& is);
};

struct PickBombRequest : GameModeUniqueOperationRequest<GameModeUniqueOperationType::Bomb_PickBomb> {
  // An optional keeps "no bot" apart from the value 0, which a plain uint8_t could not do.
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<PickBombRequest>& is);
};

struct StartBombPlantingRequest : GameModeUniqueOperationRequest<GameModeUniqueOperationType::Bomb_StartBombPlanting> {
  uint8_t PlantingPointIndex = 0;
  // With a 32-bit int, milliseconds reach 2,147,483,647, which is a little under 25 days.
  int ClientTimestamp = 0;
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<StartBombPlantingRequest>& is);
};

struct InterruptBombPlantingRequest
    : GameModeUniqueOperationRequest<GameModeUniqueOperationType::Bomb_InterruptBombPlanting> {
  int ClientTimestamp = 0;
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<InterruptBombPlantingRequest>& is);
};

// Repeats the point index of the start request and adds the position and rotation. The reply has
// its own BombPosition and BombRotation.
struct FinishBombPlantingRequest
    : GameModeUniqueOperationRequest<GameModeUniqueOperationType::Bomb_FinishBombPlanting> {
  uint8_t PlantingPointIndex = 0;
  engine::Vec3 PlantingPosition;
  PackedAngles PlantingRotation;
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<FinishBombPlantingRequest>& is);
};

struct StartBombDefusingRequest : GameModeUniqueOperationRequest<GameModeUniqueOperationType::Bomb_StartBombDefusing> {
  int ClientTimestamp = 0;
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<StartBombDefusingRequest>& is);
};

struct InterruptBombDefusingRequest
    : GameModeUniqueOperationRequest<GameModeUniqueOperationType::Bomb_InterruptBombDefusing> {
  int ClientTimestamp = 0;
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<InterruptBombDefusingRequest>& is);
};

// Nothing in this message says which bomb is meant; it has only the operation type and the
// optional bot.
struct FinishBombDefusingRequest
    : GameModeUniqueOperationRequest<GameModeUniqueOperationType::Bomb_FinishBombDefusing> {
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<FinishBombDefusingRequest>& is);
};

// An index alone does not name an item, because it counts within one category. ShopItemType and
// ItemIndex have to be set together.
struct CS_BuyGameModeShopItemRequest
    : GameModeUniqueOperationRequest<GameModeUniqueOperationType::CS_BuyGameModeShopItem> {
  CS_ModeShopItemType ShopItemType{};
  uint8_t ItemIndex = 0;  // position within the shop's category
  int ClientTimestamp = 0;
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<CS_BuyGameModeShopItemRequest>& is);
};

// Does not say which state is wanted. The state comes back in the reply as RandomWpnState.
struct CS_ToggleRandomWeaponStateRequest
    : GameModeUniqueOperationRequest<GameModeUniqueOperationType::CS_ToggleRandomWeaponState> {
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<CS_ToggleRandomWeaponStateRequest>& is);
};

struct CS_PickDroppedDefuseKitRequest
    : GameModeUniqueOperationRequest<GameModeUniqueOperationType::CS_PickDroppedDefuseKit> {
  std::optional<uint8_t> BotActorID;
  // Mandatory here, while the same field in the reply is optional.
  int16_t DefuseKitBattleUnitID = 0;
  static void Describe(engine::ClassBuilder<CS_PickDroppedDefuseKitRequest>& is);
};

struct PickCoinRequest : GameModeUniqueOperationRequest<GameModeUniqueOperationType::MoneyBag_PickCoin> {
  uint8_t CoinID = 0;
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<PickCoinRequest>& is);
};

// The reply to RequestCoinsDropPositionsEvent, with one position for each coin.
struct CoinsDropPositionsRequest
    : GameModeUniqueOperationRequest<GameModeUniqueOperationType::MoneyBag_CoinsDropPositions> {
  // Not optional, unlike BotActorID in the other requests: the positions have no meaning without
  // the owner of the coins.
  uint8_t CoinsOwnerActorID = 0;
  std::vector<engine::Vec3> CoinsPositions;
  static void Describe(engine::ClassBuilder<CoinsDropPositionsRequest>& is);
};

}  // namespace battle
