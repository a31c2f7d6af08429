#pragma once

#include <string>

#include "engine/base/Enum.h"

// This folder has the protocols between client and servers: the web server's addresses, and the codes and records of
// the game-logic, clan and social servers. Those of battles are in net/battle/.

// Codes of the game-logic server's protocol.
namespace gamelogic {

ENGINE_ENUM(OperationCode, uint8_t, UpgradeItemComplete = 90, BuyKillstrikeUpgrade, BuyKillstrike, UserKitSetKillstrike,
            BuyUserKit, SetWeaponPart, UserKitSetBooster, UserKitSetGrenade, UserKitSetWear, UserKitSetWeapon, SetClan,
            OpenChest, BuyWeapon, BuyWeaponPart, BuyWear, BuyBankPackage, SetCard, SetFlag, BuyGrenade, BuyBooster,
            CraftBlueprint, BuyWeaponUpgrade, BuyWearUpgrade, SetUserName, SetPremium, ConfirmSEvent,
            CompleteSeasonItem, BattleRewardX2, SetMedals, SetLogo, CompleteAchievement, AddAbility,
            ActivateGameEventGroup, CompleteGameEventItem, CompleteGameEvent, ActivateGameEventGroupCircular,
            CompleteGameEventStepCircular, GachaSpin, CompleteGloryItem, CompleteArmoryItem, Authenticate = 230);

ENGINE_ENUM(ReturnCode, uint8_t, Ok = 0, Failed = 1, ClientDataNotExists = 2, OperationInvalid = 250, AuthInvalid = 252,
            AuthNotExist = 253, AuthNotFull = 254, InvalidAuthentication = 255);

ENGINE_ENUM(GameLogicEventCode, uint8_t, OnError = 204, OnSave = 205);

// The keys of operations and events.
enum class GameLogicClientParameterCode : uint8_t {
  SaveResult = 52,
  ErrorType = 53,
  ErrorMessage = 54,
  Data = 213,
  ApplicationVersion = 235,
  Signature = 239,
  AuthKey = 240,
  AuthID = 241,
  RequestId = 255,
};

// Results of a battle server's own connection to the game-logic server, which it reports to the client.
ENGINE_ENUM(GameLogicOperationReturnCode, uint8_t, None, Success, QueueNoConnectionToGL, InitNoConnectionToGL,
            InitSendNoConnectionToGL, SaveNoConnectionToGL, OperationTimeOut, InitNoConnectionToPlayer,
            SaveNoConnectionToPlayer, PlayerDataReadError, GLPlayerAuthNoConnectionToPlayer, GLPlayerAuthError,
            GLPlayerAuthIncorrect, GLPlayerDataReadNoConnectionToPlayer, GLPlayerOnDataReadNoConnectionToPlayer,
            GLPlayerDataReadError, GLPlayerDataReadDataBroken, GLPlayerSaveNoConnectionToPlayer, GLPlayerSaveError,
            GLPlayerSaveNoData, GLPlayerSaveAuthInvalid, GLPlayerMultijoinError, SaveOperationTimeOut,
            DataReadOperationTimeOut, AuthOperationTimeOut, OperationIsNotRegistered, OperationDoesNotPair);

// A response's return code contains the id of its request, and the result.
struct GMReturnCodeDecoder {
  uint8_t RequestId;
  gamelogic::ReturnCode ReturnCode;

  explicit GMReturnCodeDecoder(int16_t code)
      : RequestId(static_cast<uint8_t>(code >> 8)),
        ReturnCode(static_cast<gamelogic::ReturnCode>(static_cast<uint8_t>(code))) {}
  std::string ToString() const;
};

}  // namespace gamelogic

ENGINE_ENUM(GameLogicErrorType, uint8_t, AuthError = 31, DataReadError, DataBrokenError, SaveError, MultijoinError);
