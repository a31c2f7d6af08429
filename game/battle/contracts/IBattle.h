#pragma once

#include <optional>
#include <span>

#include "engine/base/Event.h"
#include "game/battle/contracts/IBattlePlayersList.h"
#include "game/battle/contracts/IBattleUnitsList.h"

class BattleBooster;
class BattleCameraManager;
class BattleKillstreaksManager;
class BattleGrenade;
class BattleWeapon;
class GameGlobalRoutineHost;
class IBattleInputController;
class IBattleRequests;
class IFirstLookBattlePlayer;
class IGameMode;
class MapWaypointsManager;
class NavMeshSurfacesController;
struct RoomSettingsResponse;
enum class PlayerHitZone : uint8_t;
enum class RewardType : uint8_t;
enum class WorldStateType : uint8_t;
namespace battle {
struct BattleUnitDataContract;
enum class KillerType : int32_t;
}  // namespace battle
namespace engine {
class SceneObject;
}

// The events of a battle, for the HUD, the bots and other observers.
class IBattleEventsManager {
 public:
  engine::Event<WorldStateType> OnWorldStateChangedEvent;
  engine::Event<> OnBattleIsReadyToPlayEvent;

  engine::Event<IBattlePlayer&> OnPlayerInited;
  engine::Event<IBattlePlayer&> OnPlayerRemoved;  // raised while the player is still in the list
  // The player, and whether the spawn succeeded. After a failure, the player is the local one or null.
  engine::Event<IBattlePlayer*, bool> OnSpawnPlayer;
  // Killer, victim, cause, and the cause's subtype, such as a WeaponType. Raised after the game mode has handled the
  // kill.
  engine::Event<IBattlePlayer&, IBattlePlayer&, battle::KillerType, std::optional<uint8_t>> OnPlayerKilled;

  engine::Event<IBattlePlayer&, BattleWeapon&> OnPlayerMadeShot;
  // The attacker (null for a unit without an owner), the local player, and the object that caused the hit.
  engine::Event<IBattlePlayer*, IBattlePlayer&, engine::SceneObject&> OnLocalPlayerHitByEnemy;
  engine::Event<PlayerHitZone> OnLocalPlayerHitEnemy;
  engine::Event<RewardType> OnLocalUserGotMedalReward;
  engine::Event<> OnWeaponHardlySwitchedForLocalPlayerEvent;
  engine::Event<BattleUnitBase&> OnBattleUnitHasBeenAdded;
  // Raised before the unit is changed or removed.
  engine::Event<BattleUnitBase&> OnBattleUnitHasBeenBroken, OnBattleUnitHasBeenDestroyed, OnBattleUnitHasBeenRemoved;
  engine::Event<BattleUnitBase&> OnLocalPlayersBattleUnitHasBeenHit;
  engine::Event<BattleUnitBase&> OnBattleUnitBlownEvent;  // raised after all damage has been applied
  // The last argument is how many boosters of this kind the player has used in this battle, if the server sends it.
  engine::Event<IBattlePlayer&, BattleBooster&, std::optional<int16_t>> OnPlayerUsedBooster;
  engine::Event<const BattleGrenade&> OnLaunchGrenadeResponse;  // raised when the local player starts to throw
  // The local player has thrown the grenade. The number is how many grenades of its kind the player has used.
  engine::Event<BattleGrenade&, int16_t> OnThrowGrenadeResponse;
  engine::Event<> OnLocalPlayerPickedGrenadeEvent;

 protected:
  ~IBattleEventsManager() = default;
};

class IBattlePlayersLayersManager {
 public:
  // The layers that this player's shots can hit.
  virtual int GetLayerMaskForShooting(const IBattlePlayer& player) const = 0;

 protected:
  ~IBattlePlayersLayersManager() = default;
};

// The interface through which fighters, weapons, units and modes use the running battle. Every implementation is also
// an engine::Object.
class IBattle : public IBattlePlayersList,
                public IBattleUnitsList,
                public IBattleEventsManager,
                public IBattlePlayersLayersManager {
 public:
  virtual const RoomSettingsResponse& RoomSettings() const = 0;
  virtual IGameMode& GameMode() const = 0;
  virtual IBattleRequests& Requests() const = 0;
  // The requests of a player whom this client controls: the local player, or a bot that runs here. Null for all others.
  virtual IBattleRequests* RequestsOf(ActorId actorID) const = 0;
  virtual GameGlobalRoutineHost& RoutineHost() const = 0;
  virtual BattleKillstreaksManager& KillstreakMngr() const = 0;

  // --- Available once the game state has arrived; null or empty before
  // Returns the player whose request a server reply belongs to: the bot `botActorID`, or the local player if it is
  // empty. Null if the player has left.
  IBattlePlayer* FindRequester(std::optional<uint8_t> botActorID) const;
  virtual IFirstLookBattlePlayer* LocalPlayer() const = 0;
  virtual BattleCameraManager* BattleCameraController() const = 0;
  // Null until the battle is ready to play. Inactive after the battle has ended.
  virtual IBattleInputController* InputCtrl() const = 0;
  // Random numbers from 0 to 1 for the weapons' spread, the same on every client.
  virtual std::span<const float> WpnSpreadRandomArray() const = 0;
  virtual const MapWaypointsManager& MapWaypointsMngr() const = 0;
  virtual const NavMeshSurfacesController& NavMeshSurfacesCtrl() const = 0;

  // --- For the game mode
  // Creates a unit that arrived with a message of the game mode. Null if it could not be created.
  virtual BattleUnitBase* AddBattleUnit(const battle::BattleUnitDataContract& buData) = 0;
  // Returns false without sending if the player's models are still loading, or if the mode does not allow a spawn.
  virtual bool SendSpawnRequest(uint8_t kitSlot, std::optional<uint8_t> wpnSlotIndex) = 0;
  virtual void UpdateTargets() = 0;  // refreshes the list of aim assistance targets
  virtual void KillAllPlayers(bool endGame) = 0;
  virtual void LeaveRoomByTimeout() = 0;  // called after the end of the battle has been shown
};
