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

// What happens in a battle, for its screens, its bots and whoever else follows it.
class IBattleEventsManager {
 public:
  engine::Event<WorldStateType> OnWorldStateChangedEvent;
  engine::Event<> OnBattleIsReadyToPlayEvent;

  engine::Event<IBattlePlayer&> OnPlayerInited;
  engine::Event<IBattlePlayer&> OnPlayerRemoved;  // while the player is still listed
  // With whether it succeeded. After a failure the player is the local one, or null.
  engine::Event<IBattlePlayer*, bool> OnSpawnPlayer;
  // The killer, the victim, the cause and its kind, such as a WeaponType. The game mode has heard of it.
  engine::Event<IBattlePlayer&, IBattlePlayer&, battle::KillerType, std::optional<uint8_t>> OnPlayerKilled;

  engine::Event<IBattlePlayer&, BattleWeapon&> OnPlayerMadeShot;
  // The attacker, or null for a unit that is nobody's; the local player; and what the hit came from.
  engine::Event<IBattlePlayer*, IBattlePlayer&, engine::SceneObject&> OnLocalPlayerHitByEnemy;
  engine::Event<PlayerHitZone> OnLocalPlayerHitEnemy;
  engine::Event<RewardType> OnLocalUserGotMedalReward;
  engine::Event<> OnWeaponHardlySwitchedForLocalPlayerEvent;
  engine::Event<BattleUnitBase&> OnBattleUnitHasBeenAdded;
  // These come before the unit has changed or gone.
  engine::Event<BattleUnitBase&> OnBattleUnitHasBeenBroken, OnBattleUnitHasBeenDestroyed, OnBattleUnitHasBeenRemoved;
  engine::Event<BattleUnitBase&> OnLocalPlayersBattleUnitHasBeenHit;
  engine::Event<BattleUnitBase&> OnBattleUnitBlownEvent;  // all have been hurt
  // With how many of its kind he has used in this battle, where the server says so.
  engine::Event<IBattlePlayer&, BattleBooster&, std::optional<int16_t>> OnPlayerUsedBooster;
  engine::Event<const BattleGrenade&> OnLaunchGrenadeResponse;    // the local player raises his arm
  engine::Event<BattleGrenade&, int16_t> OnThrowGrenadeResponse;  // and has thrown it; with the same count
  engine::Event<> OnLocalPlayerPickedGrenadeEvent;

 protected:
  ~IBattleEventsManager() = default;
};

class IBattlePlayersLayersManager {
 public:
  // The layers that his shots meet.
  virtual int GetLayerMaskForShooting(const IBattlePlayer& player) const = 0;

 protected:
  ~IBattlePlayersLayersManager() = default;
};

// The running battle, as all that lives in it knows it. Whoever stands behind it is an engine::Object.
class IBattle : public IBattlePlayersList,
                public IBattleUnitsList,
                public IBattleEventsManager,
                public IBattlePlayersLayersManager {
 public:
  virtual const RoomSettingsResponse& RoomSettings() const = 0;
  virtual IGameMode& GameMode() const = 0;
  virtual IBattleRequests& Requests() const = 0;
  // The same for one in whose name this client acts: the local player, or a bot that it runs. Null for anybody else.
  virtual IBattleRequests* RequestsOf(ActorId actorID) const = 0;
  virtual GameGlobalRoutineHost& RoutineHost() const = 0;
  virtual BattleKillstreaksManager& KillstreakMngr() const = 0;

  // --- From the game state on; null or empty before
  // Whom an answer is for: the bot that it names, or the local player. Null: he has left.
  IBattlePlayer* FindRequester(std::optional<uint8_t> botActorID) const;
  virtual IFirstLookBattlePlayer* LocalPlayer() const = 0;
  virtual BattleCameraManager* BattleCameraController() const = 0;
  // From the moment when it is ready to play; it rests once the battle is over.
  virtual IBattleInputController* InputCtrl() const = 0;
  // From 0 to 1, the same on every client.
  virtual std::span<const float> WpnSpreadRandomArray() const = 0;
  virtual const MapWaypointsManager& MapWaypointsMngr() const = 0;
  virtual const NavMeshSurfacesController& NavMeshSurfacesCtrl() const = 0;

  // --- For the game mode
  // A unit that comes with a message of the mode's. Null: none was made.
  virtual BattleUnitBase* AddBattleUnit(const battle::BattleUnitDataContract& buData) = 0;
  // False when nothing was sent: the player's models are still loading, or the mode refuses.
  virtual bool SendSpawnRequest(uint8_t kitSlot, std::optional<uint8_t> wpnSlotIndex) = 0;
  virtual void UpdateTargets() = 0;  // the aim assistance's
  virtual void KillAllPlayers(bool endGame) = 0;
  virtual void LeaveRoomByTimeout() = 0;  // the battle is over and its end has been shown
};
