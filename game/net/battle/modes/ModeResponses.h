/*
 * Defines the records for decoded responses, in three levels. The root holds the operation type,
 * by which Deserialize chooses the class. A middle class for each family (bomb, shop modes, money
 * bag) adds a Result of the family's own enum and answers IsSuccessful from it. The last level
 * adds the data of a single action. A caller gets a pointer to the root, checks it for null, asks
 * IsSuccessful, and uses UniqueOperationType to find the class to cast to.
 */
#pragma once

#include "game/net/battle/CustomTypes.h"
#include "game/net/battle/Messages.h"
#include "game/net/battle/PackedValues.h"
#include "game/net/battle/modes/ModeProtocol.h"

// The responses to the requests of ModeRequests.h. They have no sequence number: a response belongs to the last request
// of its type for that player or bot. Times are battle-server time in milliseconds.
namespace battle {

struct GameModeUniqueOperationResponse {
  static constexpr OperationCode Code = OperationCode::GameModeUniqueOperation;
  // The default constructors of the derived classes pass their fixed type here. ReadResponse
  // depends on this: it default-constructs a record to learn which type the class stands for.
  explicit GameModeUniqueOperationResponse(GameModeUniqueOperationType type) : UniqueOperationType(type) {}
  // Virtual because Deserialize returns derived objects in a unique_ptr to this class, which
  // deletes them through the root.
  virtual ~GameModeUniqueOperationResponse() = default;
  // Returns the record for the response's type. Logs an error and returns null if the return code is an error, or if
  // the type has no record.
  static std::unique_ptr<GameModeUniqueOperationResponse> Deserialize(const engine::OperationResponse& response);
  // Pure virtual because the root has no Result. The three families use different enums, and each
  // compares with its own OK.
  virtual bool IsSuccessful() const = 0;

  GameModeUniqueOperationType UniqueOperationType;  // identifies the derived class
  // DropBombResponse does not bind this field, so it stays absent there.
  std::optional<uint8_t> BotActorID;                // absent for the player; its key depends on the class
  static void Describe(engine::ClassBuilder<GameModeUniqueOperationResponse>& is);
};

// --- The bomb

namespace Bomb {
// Has the same name as the class in MoneyBag, and the namespaces keep them apart. Derived classes
// outside the namespace can still write plain BaseUniqueResponse in their constructors, because
// C++ finds the name of a base class through the derived class.
struct BaseUniqueResponse : GameModeUniqueOperationResponse {
  using GameModeUniqueOperationResponse::GameModeUniqueOperationResponse;
  bool IsSuccessful() const override { return Result == BombModeActionResult::OK; }
  // Starts as OK, so a record counts as successful until another value is stored.
  BombModeActionResult Result = BombModeActionResult::OK;
  static void Describe(engine::ClassBuilder<BaseUniqueResponse>& is);
};

}  // namespace Bomb

struct DropBombResponse : Bomb::BaseUniqueResponse {
  DropBombResponse() : BaseUniqueResponse(GameModeUniqueOperationType::Bomb_DropBomb) {}
  // Both are absent in a refusal.
  std::optional<Direction> DropDirection;
  // Present after each successful read, because ReadRest takes its key as mandatory. DropDirection
  // can be absent even then, so test it separately.
  std::optional<uint8_t> PreviousBearer;
  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<DropBombResponse>& is);
};

// Adds no data of its own. The class exists to fix the operation type and to give BotActorID its
// key.
struct PickBombResponse : Bomb::BaseUniqueResponse {
  PickBombResponse() : BaseUniqueResponse(GameModeUniqueOperationType::Bomb_PickBomb) {}
  static void Describe(engine::ClassBuilder<PickBombResponse>& is);
};

struct StartBombPlantingResponse : Bomb::BaseUniqueResponse {
  StartBombPlantingResponse() : BaseUniqueResponse(GameModeUniqueOperationType::Bomb_StartBombPlanting) {}
  // A point in time, not a duration. If the server time is 60,000 and this is 63,000, then 3,000
  // ms are left.
  int WhenPlantingWillFinishMSec = 0;
  static void Describe(engine::ClassBuilder<StartBombPlantingResponse>& is);
};

struct InterruptBombPlantingResponse : Bomb::BaseUniqueResponse {
  InterruptBombPlantingResponse() : BaseUniqueResponse(GameModeUniqueOperationType::Bomb_InterruptBombPlanting) {}
  static void Describe(engine::ClassBuilder<InterruptBombPlantingResponse>& is);
};

struct FinishBombPlantingResponse : Bomb::BaseUniqueResponse {
  FinishBombPlantingResponse() : BaseUniqueResponse(GameModeUniqueOperationType::Bomb_FinishBombPlanting) {}
  // Test it before use: a message may come without an explosion time.
  std::optional<int> WhenBombWillExplodeMSec;
  // The bomb's position according to the server. It is a separate value from the PlantingPosition
  // that the client sent.
  engine::Vec3 BombPosition;
  PackedAngles BombRotation;
  static void Describe(engine::ClassBuilder<FinishBombPlantingResponse>& is);
};

struct StartBombDefusingResponse : Bomb::BaseUniqueResponse {
  StartBombDefusingResponse() : BaseUniqueResponse(GameModeUniqueOperationType::Bomb_StartBombDefusing) {}
  // Its key is optional but the field is a plain int that starts at 0. WhenPlantingWillFinishMSec,
  // its counterpart for planting, has a mandatory key.
  int WhenDefusingWillFinish = 0;
  static void Describe(engine::ClassBuilder<StartBombDefusingResponse>& is);
};

struct InterruptBombDefusingResponse : Bomb::BaseUniqueResponse {
  InterruptBombDefusingResponse() : BaseUniqueResponse(GameModeUniqueOperationType::Bomb_InterruptBombDefusing) {}
  static void Describe(engine::ClassBuilder<InterruptBombDefusingResponse>& is);
};

struct FinishBombDefusingResponse : Bomb::BaseUniqueResponse {
  FinishBombDefusingResponse() : BaseUniqueResponse(GameModeUniqueOperationType::Bomb_FinishBombDefusing) {}
  static void Describe(engine::ClassBuilder<FinishBombDefusingResponse>& is);
};

// --- Modes with a shop

struct CS_BaseUniqueResponse : GameModeUniqueOperationResponse {
  using GameModeUniqueOperationResponse::GameModeUniqueOperationResponse;
  bool IsSuccessful() const override { return Result == CS_ModeActionResult::OK; }
  CS_ModeActionResult Result = CS_ModeActionResult::OK;
  static void Describe(engine::ClassBuilder<CS_BaseUniqueResponse>& is);
};

struct CS_BuyGameModeShopItemResponse : CS_BaseUniqueResponse {
  CS_BuyGameModeShopItemResponse() : CS_BaseUniqueResponse(GameModeUniqueOperationType::CS_BuyGameModeShopItem) {}
  // The category and index are sent back as in the request, and only together do they name the
  // item.
  CS_ModeShopItemType ShopItemType{};
  uint8_t ItemIndex = 0;
  static void Describe(engine::ClassBuilder<CS_BuyGameModeShopItemResponse>& is);
};

struct CS_ToggleRandomWeaponStateResponse : CS_BaseUniqueResponse {
  CS_ToggleRandomWeaponStateResponse()
      : CS_BaseUniqueResponse(GameModeUniqueOperationType::CS_ToggleRandomWeaponState) {}
  // The request carries no such value, so this is where the client learns the state.
  bool RandomWpnState = false;
  static void Describe(engine::ClassBuilder<CS_ToggleRandomWeaponStateResponse>& is);
};

struct CS_PickDroppedDefuseKitResponse : CS_BaseUniqueResponse {
  CS_PickDroppedDefuseKitResponse() : CS_BaseUniqueResponse(GameModeUniqueOperationType::CS_PickDroppedDefuseKit) {}
  // Optional here although the request must name a unit, so test it before use.
  std::optional<int16_t> DefuseKitBattleUnitID;
  static void Describe(engine::ClassBuilder<CS_PickDroppedDefuseKitResponse>& is);
};

// --- The money bag

namespace MoneyBag {
// LogRefusal leaves out this family, so a refused pick-up leaves no trace in the log. Code that
// needs to know about it has to look at IsSuccessful or Result.
struct BaseUniqueResponse : GameModeUniqueOperationResponse {
  using GameModeUniqueOperationResponse::GameModeUniqueOperationResponse;
  bool IsSuccessful() const override { return Result == MoneyBagRequestResultCode::OK; }
  MoneyBagRequestResultCode Result = MoneyBagRequestResultCode::OK;
  static void Describe(engine::ClassBuilder<BaseUniqueResponse>& is);
};

}  // namespace MoneyBag

struct PickCoinResponse : MoneyBag::BaseUniqueResponse {
  PickCoinResponse() : BaseUniqueResponse(GameModeUniqueOperationType::MoneyBag_PickCoin) {}
  uint8_t CoinID = 0;
  static void Describe(engine::ClassBuilder<PickCoinResponse>& is);
};

}  // namespace battle
