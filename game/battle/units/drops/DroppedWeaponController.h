#pragma once

#include <functional>
#include <span>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/units/objects/MapUnitsControllers.h"
#include "game/battle/weapons/DroppedWeaponData.h"

// This folder manages weapons that lie on the map.

class ThirdLookWeaponViewController;
class WeaponSettings;
namespace engine {
class Rigidbody;
}

// The data of a dropped weapon, and the sound of its impact. The component stays on the pooled model, and is reused.
class DropWeaponBehaviour : public engine::Component {
 public:
  void Init(DroppedWeaponData dropData, std::string modelName, std::string systemName);
  const DroppedWeaponData& DropData() const { return *_dropData; }
  const std::string& ModelName() const { return _modelName; }
  const std::string& SystemName() const { return _systemName; }  // the weapon's system name
  std::string ToString() const;

  // Call it in every physics step. Plays a sound when the weapon hits the ground, and topples it if it stands. Returns
  // false if the weapon lies still.
  bool UpdateFall();
  static void Describe(engine::ClassBuilder<DropWeaponBehaviour>& is);

 private:
  void ToppleIfStanding();

  std::optional<DroppedWeaponData> _dropData;
  std::string _modelName, _systemName;
  engine::Ref<engine::Rigidbody> _body;
  engine::Ref<ThirdLookWeaponViewController> _view;
  float _fallSpeed = 0;  // metres per second
  int _stillSteps = 0;   // physics steps since the weapon last moved
  int _pushes = 0;       // how often the weapon has been toppled
};

// The weapons that lie on the map of one battle. The server decides when they appear and disappear, except for those
// that expire. This class tells the player which weapon is within reach, and in some modes requests it automatically.
// BattleManager calls its updates.
class DroppedWeaponController : public engine::Object {
 public:
  // Differences between the game modes.
  struct Rules {
    bool autoPicks = false;          // requests weapons for the player's empty slots automatically
    bool ignoresKnownDrops = false;  // if false, a new drop replaces an existing one with the same id
    bool alwaysTosses = false;       // throws weapons forwards, even if the record disables that
    bool expires = true;
  };
  explicit DroppedWeaponController(IBattle& battle) : DroppedWeaponController(battle, Rules()) {}
  DroppedWeaponController(IBattle& battle, const Rules& rules);

  void DropWeapon(const battle::DroppedWeaponDC& record);
  // Adds all weapons of the server's table. The asynchronous version adds them one by one, so that no frame takes too
  // long.
  void InitDroppedWeaponsFromServerData(const engine::Dictionary& data);
  void InitDroppedWeaponsFromServerDataAsync(const engine::Dictionary& data);
  void RemoveDrop(uint8_t dropID);  // ignores unknown ids, because the weapon may have expired
  // Call it when the player has thrown this weapon away. It is not picked up automatically until the player has moved
  // away from it.
  void IgnoreUntilPlayerLeaves(uint8_t dropID) { _thrownAway = Find(dropID); }
  void Clean();
  void CustomFixedUpdate();

  std::span<const engine::Ref<DropWeaponBehaviour>> Drops() const { return _droppedWpns; }
  DropWeaponBehaviour* Find(uint8_t dropID) const;
  // The nearest weapon, if it is within reach and passes the filter; otherwise null.
  DropWeaponBehaviour* CheckIfPlayerHasNearbyDroppedWeapon(
      const IBattlePlayer& pl, const std::function<bool(const DroppedWeaponData&)>& filter = {}) const;
  std::vector<DropWeaponBehaviour*> CollectDroppedWeaponsInRange(
      const engine::Vec3& position, float sqrDist,
      const std::function<bool(const DropWeaponBehaviour&)>& filter = {}) const;

  // Whether the player should take the weapon in hand after picking it up.
  bool NeedToAutoswitchToPickedWeapon(const BattleWeapon& wpnToPick) const;
  // Raised with each search: the weapon within the player's reach, or null.
  engine::Event<DropWeaponBehaviour*> OnFoundDroppedWeaponEvent;

 private:
  void Place(DroppedWeaponData dropData);
  void PlaceNext();
  void RemoveAt(size_t index);
  void UpdateFalls();
  bool TryPickAutomatically(DropWeaponBehaviour* drop);

  IBattle& _battle;  // the battle that owns this object
  const Rules _rules;
  const float _maxSqrDistToPickWpn;
  std::vector<engine::Ref<DropWeaponBehaviour>> _droppedWpns;  // in the order in which they were dropped
  std::vector<engine::Ref<DropWeaponBehaviour>> _falling;
  // Every 5 physics steps, checks whether weapons that lay still have begun to fall again. This is often enough to play
  // the sound of their impact.
  PhysicsStepTimer _fallCheckTimer{5};
  PhysicsStepTimer _searchTimer{15};
  engine::Ref<DropWeaponBehaviour> _targetDroppedWpn;  // the last weapon that was requested automatically
  engine::Ref<DropWeaponBehaviour> _thrownAway;
  std::vector<battle::DroppedWeaponDC> _dropsToAdd;  // weapons that are still to be added, one by one
  double _nextAddTime = 0;                           // when to add the next weapon, in seconds of real time
};

// The rules for the mode in which players pick up all their weapons.
class DroppedWeaponControllerWithAutoPicking : public DroppedWeaponController {
 public:
  explicit DroppedWeaponControllerWithAutoPicking(IBattle& battle)
      : DroppedWeaponController(battle, {.autoPicks = true, .ignoresKnownDrops = true}) {}
};

// The dropped weapons of modes with a shop.
class RestrictedDroppedWeaponControllerWithAutoPicking : public DroppedWeaponController {
 public:
  explicit RestrictedDroppedWeaponControllerWithAutoPicking(IBattle& battle)
      : DroppedWeaponController(battle, {.autoPicks = true, .ignoresKnownDrops = true, .alwaysTosses = true}) {}
};
