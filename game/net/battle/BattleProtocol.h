/*
 * Gives names to the numbers that the client and the battle servers exchange. A request carries an
 * OperationCode, its response repeats that code and adds a ReturnCode, and the server's own
 * messages carry an EventCode. A name without a value is one higher than the name before it, so a
 * name inserted in a run shifts those after it up to the next explicit value. Operations and
 * events are numbered separately: Shot is 148 as an operation but 97 as an event. BaseEnter and
 * ResetTeamsScores are both 79, so the code alone can't tell them apart.
 */
#pragma once

#include "engine/base/Enum.h"

// The codes, keys and results of the battle servers' protocol.
namespace battle {

// The first and last codes are about rooms and squads, those between them about the fight.
ENGINE_ENUM(OperationCode, uint8_t, JoinSquad = 49, MakeSquad = 50, MakeCustomBattleSquad = 51, ServerConfig = 99,
            RefreshUserKits = 100, ThrowGrenadeBattleUnitThrowTrajectory = 130, BattleUnitActivate,
            LaunchRemoteExplosiveGrenadeBlow, DetachWeaponPart, AttachWeaponPart, PickProvisionBattleUnit,
            LaunchColdWeapon, EnterDeathArea, LaunchGrenadeBattleUnit, ClientCheat, GameStateRequest = 140,
            BattleUnitShot, GameStateRequestForSpectator, TakeSupplyCaseBattleUnitDrop, BattleUnitSpecialShot,
            ActivateBooster, BattleUnitUtilize, BattleUnitMove, Shot, Move, Spawn = 150, AnimateState, SwitchWeapon,
            SpecialShot, BattleUnitBlow, ReloadWeapon, PickDroppedWeapon, DropWeapon, MoveNew = 160,
            FinishKillstreak = 224, ActivateKillstreak = 226, LaunchKillstreak, CreateRoom = 228, JoinRoom = 229,
            JoinLobby = 230, JoinRoomAsSpectator = 231, GetUsersRoomID = 232, MatchMakerDev = 233, MatchMaker = 234,
            MatchMakerCancel = 235, ChatMessage = 247, GameModeUniqueOperation = 248, Ping = 249, Reconnect = 252,
            RaiseEvent = 253, Leave = 254);

// Error popups build their localisation terms from these names.
ENGINE_ENUM(ReturnCode, int16_t, Ok = 0, AuthNotExist = -1, AuthInvalid = -2, ServerActorCount = -3, AuthNotFull = -4,
            ServerNotAvailable = -7, MaxPlayers = -11, InvalidPassword = -12, MapNotAllowed = -13, DBException = -14,
            UserAlreadyJoined = -15, PlayerIsKicked = -16, GameLogicError = -17, RoomNotFound = -18,
            CannotCreateRoom = -19, SystemError = -20, IncorrectLevel = -21, UserNotFoundOnServer = -22,
            CannotReconnect = -23, SquadAlreadyExist = -50, SquadNotExist = -51, SquadError = -52,
            CantFindWeaponInSlots = -60, CantSwitchWeaponDueToWpnCtrlState = -61, CurrentWeaponIsNull = -62,
            CantSwitchWpnDueToBigTimeDiff = -63, CantHideCurrentWpn = -64, CantShowWpn = -65,
            CantSwitchWpnDueToPlayerState = -66, PlayerNotExist = -67, PlayerIsDead = -68,
            CantUseBoosterInGameMode = -69, BoosterManagerIsNull = -70, BoosterIsNull = -71,
            BoosterLoadedAmmoIsZero = -72, BoosterIsInCooldown = -73, BoosterIsActive = -74,
            BoosterIDsDoesNotMatch = -75, CantLaunchBoosterByHPAndAP = -76, Overtaken = -77, SignatureInvalid = -100,
            InvalidOperation = -254, UnkownError = -255);

// RoomListUpdate and RoomList are only sent by the application "ROOMS".
ENGINE_ENUM(EventCode, uint8_t, UpdatePlayerSpeedMovementMultiplier = 15, FinishPlayerInvulnerability, PickWear,
            PickGrenade, SetTempKillstreakEvent, ApplyRewards = 20, UpdateWarmupTime, MapWaypoints,
            IncreaseKillstreakScores, DroppedPickedWeaponsStateEvent, PickWeapon, DropWeapon, PickDroppedWeapon,
            PassBot, LaunchGrenadeBattleUnit, LaunchColdWeapon = 42, ChangePlayerTeam, ActivateBooster = 48,
            LaunchRemoteExplosiveBattleUnitBlow = 50, WorldState = 52, PlayerDataReady = 67, ResetPlayersScores = 71,
            Impact = 74, AnimationStateEvent = 77, BaseEnter = 79, ResetTeamsScores = 79, NotificationEvent = 80,
            GameStateRequestForSpectator = 83, GameStateRequest, UpdatePlayerEnergy, UpdateScore = 90, KillPlayer = 95,
            Shot = 97, BattleUnitSpecialShot, Move, Spawn = 100, BattleUnitMove, FinishKillstreak, BattleUnitShot,
            BattleUnitAdded, BattleUnitDestroyed, BattleUnitBlow, BattleUnitBroken, ActivateKillstreak,
            LaunchKillstreak, SwitchWeapon = 110, SpecialShot, BattleUnitRemoved, ReloadWeapon,
            AllBattleUnitsRemovedEvent, BattleUnitActivate, GameMode_TeamSwapping = 150, GameMode_EndRound,
            GameMode_Round, GameMode_Warmup, GameMode_EquipmentChoosing, Chat, GameModeUniqueEvent, Snapshot = 160,
            LeaveSquad = 179, JoinSquad, RoomStateUpdated = 250, RoomListUpdate, RoomList, Leave = 254, Join);

// The keys of operations, responses and events about rooms. Group and AuthKey share a code.
ENGINE_ENUM(ParameterKey, uint8_t, Available = 1, AIMode, TimeLimit, FragLimit, FriendlyFire, LvlMin, LvlMax, GameMode,
            Map, MaxUsers = 10, GuestMode, Password, UserLevel, DBG_TimeLimit, DBG_HiddenRoom, DBG_WorldType,
            AISpawnWpnWeights = 19, KillstreaksLimitConfigForTeamConfig, BattleUnitThrowTrajectoryDataConfig,
            WeaponSpreadRandomArrayLength = 23, ShotIndexToCheckWpnSpread, SimulationConfig, SquadId = 29, Signature,
            ServerLogic, KitId = 98, Team, Rewards = 100, GameModeConfigs, GameId = 230, ApplicationVersion = 235,
            RoomState, SuppressRoomEvents, GroupsForAdd, GroupsForRemove, AuthKey = 240, Group = 240, AuthID, LobbyId,
            Flush, Code, Data, ReceiverGroup, Cache, GameProperties, ActorProperties, Broadcast = 250, Properties,
            Actors, TargetActorNr, ActorNr, GameName);

// Why the battle server warns or removes the player that it notifies.
ENGINE_ENUM(NotificationType, uint8_t, None = 0, WallCheating = 3, FlyCheating, SpeedCheating, GravityCheating,
            DeviationCheating, RapidityCheating, GatesCheating, NetworkCheating = 10, ShotTimeCheating, MoveCheating,
            ShiftCheating, TimeCheating, WallCheatingServer, WallCheatingSpectator, WallHackCheating, FlyJumpStartTime,
            FlyJumpStartTimeHacker, EventCheating = 20, TransformCheating, FallingUp, AntiKickCheating = 24,
            ErrorCheating, UnderfloorCheating = 29, BugResponse, NetworkErrorCheating, PositionCheating,
            WeaponSwitchCheating, FastAimCheating, JumpBaseHeightCheating = 50, TimeCheatingOld = 96, MoveCheatingOld,
            PingOverhead, ActivityIdle);
// The key of the NotificationType in the table of a NotificationEvent.
constexpr uint8_t kNotificationTypeKey = 65;

// How an operation is sent. Messages are only ordered within a channel.
struct Delivery {
  // BattleListener::Send starts from these defaults and replaces them as a whole if the request's
  // type declares SentAs. A request without SentAs therefore goes out reliably on channel 0. An
  // unreliable message may get lost, so that setting only suits data that the game can do without.
  bool isReliable = true;
  // Requests that depend on each other's order need the same channel. For example, a request sent
  // on channel 1 may overtake one that was sent earlier on channel 0, even if both are reliable.
  uint8_t channel = 0;
};

}  // namespace battle

// Declared outside the namespace, so records and settings with a field of the same name write
// ::RoomState for the type. The values are 0, 1 and 2. Play is 2 here but 3 in WorldStateType, so
// a number of one type must not be cast to the other. A change arrives with RoomStateUpdatedEvent
// and is passed on by OnChangedRoomStateEvent.
ENGINE_ENUM(RoomState, uint8_t, None, WaitingPlayer, Play);

// The state of a battle. Players only fight in Play.
ENGINE_ENUM(WorldStateType, uint8_t, None, Load, Finish, Play);
