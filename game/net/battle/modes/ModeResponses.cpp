/*
 * Turns a game-mode operation response into a typed record, and maps the fields of each record to
 * their keys. Deserialize checks the return code, reads the operation type and passes it to
 * ReadResponse, which creates the class with that type. Failure shows on two levels: a bad return
 * code gives null, while a refused action gives a record whose IsSuccessful is false, so a caller
 * has to check both. The descriptions form a chain: the operation type in the root, Result under
 * key 1 in the middle class, and the action's own fields from key 2 on.
 */
#include "game/net/battle/modes/ModeResponses.h"

#include "engine/base/Log.h"
#include "game/net/battle/modes/Variants.h"

using namespace engine;

namespace battle {

// Binds only the type. BotActorID is also declared in this class, but derived classes bind it
// because its key differs: 2 for picking up the bomb, 3 for starting to plant, 5 for finishing.
ENGINE_DESCRIBE(GameModeUniqueOperationResponse) {
  is.Key<&GameModeUniqueOperationResponse::UniqueOperationType>(kUniqueOperationTypeKey);
}

namespace {

// Logs a refused action as an error. Not for coins, because another player may have picked up the coin first.
template <class Record>
void LogRefusal(const Record& record) {
  // Decided at compile time, so for money-bag records the function does nothing.
  // CS_PickDroppedDefuseKitResponse is tested by its exact type because it has the same base as
  // the shop responses and would otherwise be logged as "CS game".
  if constexpr (!std::derived_from<Record, MoneyBag::BaseUniqueResponse>) {
    const char* mode = std::derived_from<Record, Bomb::BaseUniqueResponse>     ? "Bomb"
                       : std::same_as<Record, CS_PickDroppedDefuseKitResponse> ? "CS bomb"
                                                                               : "CS game";
    Log::Error("{0} invalid response! {1} mode action result={2}({2:D})! {3}", ClassOf<Record>().Name(), mode,
               record.Result, record);
  }
}

// Decodes the record and logs a refusal under its concrete class. The fold compares the type with
// that of a default-constructed object of each class, and casts only on a match. For Bomb_PickBomb
// with a Result other than OK, only PickBombResponse matches, so LogRefusal is called once, with
// that class. Each class in Records therefore needs a default constructor and a type of its own;
// if two shared a type, one of the casts would be wrong.
template <class... Records>
std::unique_ptr<GameModeUniqueOperationResponse> ReadResponse(GameModeUniqueOperationType type,
                                                              const Dictionary& parameters, bool isOvertaken) {
  auto record = ReadVariant<Records...>(&GameModeUniqueOperationResponse::UniqueOperationType, type, parameters);
  if (record && !record->IsSuccessful() && !isOvertaken) {
    ((Records().UniqueOperationType == type ? LogRefusal(static_cast<const Records&>(*record)) : void()), ...);
  }
  // A refused record is returned too, so the caller can react to its Result.
  return record;
}

}  // namespace

std::unique_ptr<GameModeUniqueOperationResponse> GameModeUniqueOperationResponse::Deserialize(
    const OperationResponse& response) {
  const ReturnCode returnCode{response.returnCode};
  // Overtaken: the action was refused only because another event came first. Such a response also has a record, and is
  // not logged as an error.
  const bool isOvertaken = returnCode == ReturnCode::Overtaken;
  // With any other code no record is decoded, and the log gets the number of parameters but not
  // their contents.
  if (returnCode != ReturnCode::Ok && !isOvertaken) {
    Log::Error(
        "[GameModeUniqueOperationResponse.Deserialize] OperationCode={0}, ReturnCode={1}, DebugMessage={2}, "
        "Parameters.Count={3}",
        Code, returnCode, response.debugMessage, response.parameters.Size());
    return nullptr;
  }
  // Read ahead of the record, because this value chooses the class to create.
  const auto type = response.parameters.Get<GameModeUniqueOperationType>(kUniqueOperationTypeKey);
  // Only classes in this list can be created, so a new response class must be added here.
  // MoneyBag_CoinsDropPositions has no class in it; a response of that type ends in the error
  // below and null.
  auto record =
      ReadResponse<DropBombResponse, PickBombResponse, StartBombPlantingResponse, InterruptBombPlantingResponse,
                   FinishBombPlantingResponse, StartBombDefusingResponse, InterruptBombDefusingResponse,
                   FinishBombDefusingResponse, CS_BuyGameModeShopItemResponse, CS_ToggleRandomWeaponStateResponse,
                   CS_PickDroppedDefuseKitResponse, PickCoinResponse>(type, response.parameters, isOvertaken);
  if (!record)
    Log::Error("[GameModeUniqueOperationResponse.Deserialize] Unknown game mode unique operation type={0}!", type);
  return record;
}

ENGINE_DESCRIBE(Bomb::BaseUniqueResponse) {
  is.Base<GameModeUniqueOperationResponse>();
  is.OptionalKey<&BaseUniqueResponse::Result>(1);
}

// Lists the two fields without keys, because their presence depends on Result. ReadRest and
// WriteRest handle them instead.
ENGINE_DESCRIBE(DropBombResponse) {
  is.Base<Bomb::BaseUniqueResponse>();
  is.Fields<&DropBombResponse::DropDirection, &DropBombResponse::PreviousBearer>();
}

constexpr uint8_t kDropDirectionKey = 2, kPreviousBearerKey = 3;

// Result must already be filled, since IsSuccessful looks at it. After a success the previous
// bearer is mandatory, while the direction may still be absent.
void DropBombResponse::ReadRest(const Dictionary& table) {
  if (!IsSuccessful()) return;
  DropDirection = table.GetOptional<Direction>(kDropDirectionKey);
  PreviousBearer = table.Get<uint8_t>(kPreviousBearerKey);
}
// The two fields treat absence differently: a missing direction is written as an empty Value under
// key 2, a missing bearer gets no key at all.
void DropBombResponse::WriteRest(Dictionary& table) const {
  table.Set(kDropDirectionKey, DropDirection ? Value(*DropDirection) : Value());
  if (PreviousBearer) table.Set(kPreviousBearerKey, *PreviousBearer);
}

ENGINE_DESCRIBE(PickBombResponse) {
  is.Base<Bomb::BaseUniqueResponse>();
  is.OptionalKey<&PickBombResponse::BotActorID>(2);
}

ENGINE_DESCRIBE(StartBombPlantingResponse) {
  is.Base<Bomb::BaseUniqueResponse>();
  is.Key<&StartBombPlantingResponse::WhenPlantingWillFinishMSec>(2);
  is.OptionalKey<&StartBombPlantingResponse::BotActorID>(3);
}

ENGINE_DESCRIBE(InterruptBombPlantingResponse) {
  is.Base<Bomb::BaseUniqueResponse>();
  is.OptionalKey<&InterruptBombPlantingResponse::BotActorID>(2);
}

// The position and rotation are mandatory, while the explosion time may be missing.
ENGINE_DESCRIBE(FinishBombPlantingResponse) {
  using Self = FinishBombPlantingResponse;
  is.Base<Bomb::BaseUniqueResponse>();
  is.OptionalKey<&Self::WhenBombWillExplodeMSec>(2);
  is.Key<&Self::BombPosition>(3);
  is.Key<&Self::BombRotation>(4);
  is.OptionalKey<&Self::BotActorID>(5);
}

ENGINE_DESCRIBE(StartBombDefusingResponse) {
  is.Base<Bomb::BaseUniqueResponse>();
  is.OptionalKey<&StartBombDefusingResponse::WhenDefusingWillFinish>(2);
  is.OptionalKey<&StartBombDefusingResponse::BotActorID>(3);
}

ENGINE_DESCRIBE(InterruptBombDefusingResponse) {
  is.Base<Bomb::BaseUniqueResponse>();
  is.OptionalKey<&InterruptBombDefusingResponse::BotActorID>(2);
}

ENGINE_DESCRIBE(FinishBombDefusingResponse) {
  is.Base<Bomb::BaseUniqueResponse>();
  is.OptionalKey<&FinishBombDefusingResponse::BotActorID>(2);
}

ENGINE_DESCRIBE(CS_BaseUniqueResponse) {
  is.Base<GameModeUniqueOperationResponse>();
  is.OptionalKey<&CS_BaseUniqueResponse::Result>(1);
}

ENGINE_DESCRIBE(CS_BuyGameModeShopItemResponse) {
  is.Base<CS_BaseUniqueResponse>();
  is.Key<&CS_BuyGameModeShopItemResponse::ShopItemType>(2);
  is.Key<&CS_BuyGameModeShopItemResponse::ItemIndex>(3);
  is.OptionalKey<&CS_BuyGameModeShopItemResponse::BotActorID>(4);
}

ENGINE_DESCRIBE(CS_ToggleRandomWeaponStateResponse) {
  is.Base<CS_BaseUniqueResponse>();
  is.OptionalKey<&CS_ToggleRandomWeaponStateResponse::BotActorID>(2);
  is.Key<&CS_ToggleRandomWeaponStateResponse::RandomWpnState>(3);
}

// Both fields are optional, so a refusal can consist of just the operation type and Result.
ENGINE_DESCRIBE(CS_PickDroppedDefuseKitResponse) {
  is.Base<CS_BaseUniqueResponse>();
  is.OptionalKey<&CS_PickDroppedDefuseKitResponse::BotActorID>(2);
  is.OptionalKey<&CS_PickDroppedDefuseKitResponse::DefuseKitBattleUnitID>(3);
}

ENGINE_DESCRIBE(MoneyBag::BaseUniqueResponse) {
  is.Base<GameModeUniqueOperationResponse>();
  is.OptionalKey<&BaseUniqueResponse::Result>(1);
}

// The coin's ID is mandatory, so a refusal also says which coin it is about.
ENGINE_DESCRIBE(PickCoinResponse) {
  is.Base<MoneyBag::BaseUniqueResponse>();
  is.Key<&PickCoinResponse::CoinID>(2);
  is.OptionalKey<&PickCoinResponse::BotActorID>(3);
}

}  // namespace battle
