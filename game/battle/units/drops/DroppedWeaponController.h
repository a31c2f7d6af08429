#pragma once

#include <functional>
#include <span>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/units/objects/MapUnitsControllers.h"
#include "game/battle/weapons/DroppedWeaponData.h"

// This folder has the weapons that lie on the map.

class ThirdLookWeaponViewController;
class WeaponSettings;
namespace engine {
class Rigidbody;
}

// On the model of a weapon that lies there. It stays with the model, which other weapons use later.
class DropWeaponBehaviour : public engine::Component {
 public:
  void Init(DroppedWeaponData dropData, std::string modelName, std::string systemName);
  const DroppedWeaponData& DropData() const { return *_dropData; }
  const std::string& ModelName() const { return _modelName; }
  const std::string& SystemName() const { return _systemName; }  // of the weapon
  std::string ToString() const;

  // In every physics step: the weapon is heard when it strikes something. False: it lies still.
  bool ListenForGround();
  static void Describe(engine::ClassBuilder<DropWeaponBehaviour>& is);

 private:
  std::optional<DroppedWeaponData> _dropData;
  std::string _modelName, _systemName;
  engine::Ref<engine::Rigidbody> _body;
  engine::Ref<ThirdLookWeaponViewController> _view;
  float _fallSpeed = 0;  // metres a second
};

// The weapons that lie on the map of one battle. All come and go by the server's word, but for those whose time is
// over. It offers the player the one that he can reach, and in some modes asks for it at once. The battle gives it its
// steps.
class DroppedWeaponController : public engine::Object {
 public:
  // What the modes do differently.
  struct Rules {
    bool picksByItself = false;      // what fills an empty slot of the player
    bool refusesKnownDrops = false;  // else a drop takes the place of one with its number
    bool alwaysTosses = false;       // also one that shall only fall
    bool expires = true;
  };
  explicit DroppedWeaponController(IBattle& battle) : DroppedWeaponController(battle, Rules()) {}
  DroppedWeaponController(IBattle& battle, const Rules& rules);

  void DropWeapon(const battle::DroppedWeaponDC& record);
  // All of a state's table; one by one with a pause, where the player would feel them all at once.
  void InitDroppedWeaponsFromServerData(const engine::Dictionary& data);
  void InitDroppedWeaponsFromServerDataAsync(const engine::Dictionary& data);
  void RemoveDrop(uint8_t dropID);  // if its time is not over yet
  // What the player has just thrown away comes back by itself only after he has been away from it.
  void LeaveLying(uint8_t dropID) { _thrownAway = Find(dropID); }
  void Clean();
  void CustomFixedUpdate();

  std::span<const engine::Ref<DropWeaponBehaviour>> Drops() const { return _droppedWpns; }
  DropWeaponBehaviour* Find(uint8_t dropID) const;
  // The nearest, if it is within reach and passes the filter; else null.
  DropWeaponBehaviour* CheckIfPlayerHasNearbyDroppedWeapon(
      const IBattlePlayer& pl, const std::function<bool(const DroppedWeaponData&)>& filter = {}) const;
  std::vector<DropWeaponBehaviour*> CollectDroppedWeaponsInRange(
      const engine::Vec3& position, float sqrDist,
      const std::function<bool(const DropWeaponBehaviour&)>& filter = {}) const;

  // Whether the player draws what he has picked up.
  bool NeedToAutoswitchToPickedWeapon(const BattleWeapon& wpnToPick) const;
  // With each look around: the drop that he can reach, or null.
  engine::Event<DropWeaponBehaviour*> OnFoundDroppedWeaponEvent;

 private:
  void Place(DroppedWeaponData dropData);
  void PlaceNext();
  void RemoveAt(size_t index);
  void ListenForGround();
  bool TryPickByItself(DropWeaponBehaviour* drop);

  IBattle& _battle;  // which owns this
  const Rules _rules;
  const float _maxSqrDistToPickWpn;
  std::vector<engine::Ref<DropWeaponBehaviour>> _droppedWpns;  // in the order of their coming
  std::vector<engine::Ref<DropWeaponBehaviour>> _falling;
  PhysicsStepTimer _look{5};  // so soon that nothing has gathered a speed that is heard
  PhysicsStepTimer _search{15};
  engine::Ref<DropWeaponBehaviour> _targetDroppedWpn;  // that was asked for last without the player's doing
  engine::Ref<DropWeaponBehaviour> _thrownAway;
  std::vector<battle::DroppedWeaponDC> _toPlace;  // the rest of a table that is placed one by one
  double _nextPlacing = 0;                        // on the real clock
};

// Of the mode in which all weapons are picked up.
class DroppedWeaponControllerWithAutoPicking : public DroppedWeaponController {
 public:
  explicit DroppedWeaponControllerWithAutoPicking(IBattle& battle)
      : DroppedWeaponController(battle, {.picksByItself = true, .refusesKnownDrops = true}) {}
};

// Of the modes with buy rounds.
class RestrictedDroppedWeaponControllerWithAutoPicking : public DroppedWeaponController {
 public:
  explicit RestrictedDroppedWeaponControllerWithAutoPicking(IBattle& battle)
      : DroppedWeaponController(battle, {.picksByItself = true, .refusesKnownDrops = true, .alwaysTosses = true}) {}
};
