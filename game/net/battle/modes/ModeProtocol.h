#pragma once

#include "engine/base/Enum.h"

// Codes and results of game modes with operations or events of their own. CS_ marks the modes with a shop.
namespace battle {

// The parse rule of a game-mode event. It tells the client which record class decodes the event.
ENGINE_ENUM(UniqueEventParseRuleType, uint8_t, None, BombGameMode, PickWeaponGameMode, ControlPoints, CS_Base, CS_Bomb,
            CS_BombFast, DeadlineRush, MoneyBag);

ENGINE_ENUM(GameModeUniqueOperationType, uint8_t, None, Bomb_DropBomb, Bomb_PickBomb, Bomb_StartBombPlanting,
            Bomb_InterruptBombPlanting, Bomb_FinishBombPlanting, Bomb_StartBombDefusing, Bomb_InterruptBombDefusing,
            Bomb_FinishBombDefusing, CS_BuyGameModeShopItem, CS_ToggleRandomWeaponState, CS_PickDroppedDefuseKit,
            MoneyBag_PickCoin, MoneyBag_CoinsDropPositions);
// The key of the GameModeUniqueOperationType, both in the operation and in its response.
constexpr uint8_t kUniqueOperationTypeKey = 0;

// The state of the bomb, as last reported by the server.
ENGINE_ENUM(BombState, uint8_t, None, Dropped, Picked, Planting, Planted, Defusing, Defused, Exploded);

ENGINE_ENUM(BombModeActionResult, uint8_t, OK, WrongPlayerState, BombBearerIsNotNull, WrongBombState,
            WrongDistanceFromPlanterToPlantArea, CantFindPlayer, WrongBombPlantingPoint, PlayerIsntBombBearer,
            BombBearerIsNull, BombIsNull, WrongDistanceFromPlantingPositionToPlantArea, OldRequest,
            WrongDistanceFromDefuserToBomb, DefuserIsNull, DefuserIsAnotherPlayer, WrongTeam, PlayerIsDead,
            UnsupportedAction);

ENGINE_ENUM(CS_ModeActionResult, uint8_t, OK, NotEnoughMoney, UnknownInGameShopItem, WrongPlayerState,
            PurchasingPeriodHasBeenFinished, PlayerIsVulnerable, UnknownInGameShopGroup, UnknownError,
            GrenadeSlotIsBusyByAnotherGrenade, GrenadeSlotIsFull, LightArmorIsFull, HeavyArmorIsFull,
            AlreadyHasHeavyArmor, UnknownArmorToBuyWearID, CurrentArmorWearIsNull, UnsupportedInGameShopItem,
            OutOfPurchasingArea, AlreadyHasDefuseKit, WrongTeam, DefuseKitBearerIsNull, PlayerIsntDefuseKitBearer,
            WrongDefuseKitState, DefuseKitBearerIsNotNull, CantFindDefuseKitBattleUnit, CantFindPlayer, WrongDistance,
            AlreadyHasWeapon);

ENGINE_ENUM(MoneyBagRequestResultCode, uint8_t, OK, PlayerIsTooFar);

// The categories of the shop in a battle.
ENGINE_ENUM(CS_ModeShopItemType, uint8_t, None, PISTOLS, HEAVY, SUBMACHINE_GUN, RIFLES, EQUIPMENT);
ENGINE_ENUM(CS_ArmorType, uint8_t, None, Light, Heavy);

}  // namespace battle
