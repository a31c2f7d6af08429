#pragma once

#include <memory>
#include <optional>

#include "game/battle/contracts/BattleUnitViewBase.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IBattleRequests.h"
#include "game/battle/views/PersonModelLoader.h"
#include "game/net/battle/events/UnitEvents.h"

// units/ has everything in a battle that is not a player: grenades, turrets, vehicles, the bomb. This folder has their
// common base classes.
//
// A unit has three parts:
//  - The unit itself, which exists on every client. It shows what the server reports about it.
//  - Its view: a pooled model that players can see, aim at and damage.
//  - Its control, which exists only on the client that acts for the owner. It moves, aims, fires and detonates the
//    unit, and reports each of these to the server. When a bot is handed over to another client, the controls of its
//    units are handed over, too.

struct NetworkTransformData;

// Makes the decisions for a unit. The unit owns this object. Implementations derive only from this class, and keep a
// reference to their unit.
class IBattleUnitControllable {
 public:
  virtual ~IBattleUnitControllable() = default;
  virtual void CustomUpdateControllableUnit() = 0;  // called once a frame, before the view is updated

  // Called after the unit has shown what the server has reported.
  virtual void OnDamaged(const BaseCombatUnit* /*shooter*/) {}
  virtual void OnActivated(bool /*success*/) {}
  virtual void OnBroken() {}
  virtual void OnBlown(std::optional<int> /*nextTimeToBlow*/) {}
};

class BattleUnitBase : public engine::Object {
 public:
  // `battle` may be null for a unit that is only displayed. The record's owner must be in the battle.
  BattleUnitBase(const battle::BattleUnitDataContract& record, IBattle* battle);
  ~BattleUnitBase() override;

  UnitId UnitID() const { return _unitID; }
  BattleUnitType Type() const { return _type; }
  std::optional<ActorId> OwnerActorID() const { return _ownerActorID; }  // empty if the unit has no owner
  IBattlePlayer* UnitOwner() const { return _owner.Get(); }
  virtual std::string ToString() const;

  virtual engine::Vec3 CurrentPosition() const;                               // the view's position, if there is a view
  virtual BattleUnitViewBase* BattleUnitView() const { return _view.Get(); }  // null if it has no view at the moment

  // --- Life cycle; called by the manager
  // Call it once, with the position from the record. If there is no model, logs an error, and the unit stays invisible.
  void InstantiateAndPrepareView(std::optional<engine::Vec3> position, std::optional<engine::Vec3> rotation);
  virtual void CustomUpdateView();  // called once a frame
  // Applies a movement that another client has reported. If the view has an interpolator, the unit follows it with a
  // small delay.
  virtual void ProcessNewPositionAndRotation(const NetworkTransformData& move);
  void ApplyDamage(int healthDmg, int armorDmg, const BaseCombatUnit* shooter);
  // Called when the server has ended the unit. Shows the reason, and returns the view to its pool. A unit that
  // disappears gradually is updated until HasLeft returns true, and is removed then.
  void DestroyUnit(battle::DestroyReason reason);
  virtual bool HasLeft() const { return true; }
  void RemoveUnit();  // removes the unit immediately, without an effect

  // --- Control
  IBattleUnitControllable* Control() const { return _control.get(); }  // null unless this client controls the unit
  // From now on, this client controls the unit. Call it when the unit has a view.
  void TakeUnderControl();
  void LoseControl();

 protected:
  // --- For derived classes to override
  virtual LoadedBattleUnitInfo LoadView() const = 0;
  // Returns the model to its pool when the unit has ended. Units whose model is not from the pool of battle units
  // override this.
  virtual void ReturnModel(engine::SceneObject& model, BattleUnitViewBase& view);
  // Called when the view has its owner, team and position, but is not active yet.
  virtual void PrepareView(BattleUnitViewBase&) {}
  virtual bool ActivatesAtOnce() const { return true; }  // false: the derived class activates its view itself
  virtual void ShowEnd(battle::DestroyReason) {}         // called while the view still exists
  // Called before the view is returned to its pool, whatever the reason.
  virtual void ReleaseView(BattleUnitViewBase&) {}
  // Null if this kind of unit is never controlled.
  virtual std::unique_ptr<IBattleUnitControllable> CreateControl() { return nullptr; }

  // --- For derived classes to use
  IBattle& Battle() const { return *_battle; }
  virtual engine::Vec3 CurrentRotation() const;  // Euler angles in degrees
  void StopFollowing();                          // ignores further movement reports

 public:
  // --- For the unit's control
  virtual void SetPositionAndRotation(std::optional<engine::Vec3> position,
                                      std::optional<engine::Vec3> rotation);  // degrees
  // Sends the request for the unit's owner. Does nothing if the owner has left, or is now controlled by another client.
  template <class Request>
  void Report(Request request) const {
    request.UnitID = _unitID;
    if (IBattleRequests* const requests = Requests()) requests->Send(std::move(request));
  }

 private:
  class Follower;
  IBattleRequests* Requests() const;

  const UnitId _unitID;
  const BattleUnitType _type;
  const std::optional<ActorId> _ownerActorID;
  const engine::Ref<IBattle> _battle;
  const engine::Ref<IBattlePlayer> _owner;
  engine::Ref<BattleUnitViewBase> _view;
  engine::Ref<engine::SceneObject> _model;  // the root of the model; the view is on it or on a child
  std::unique_ptr<IBattleUnitControllable> _control;
  std::unique_ptr<Follower> _follower;  // created with the first movement report
};
