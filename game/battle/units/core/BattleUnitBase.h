#pragma once

#include <memory>
#include <optional>

#include "game/battle/contracts/BattleUnitViewBase.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IBattleRequests.h"
#include "game/battle/views/PersonModelLoader.h"
#include "game/net/battle/events/UnitEvents.h"

// units/ is for what takes part in a battle and is no player: grenades, turrets, vehicles, the bomb. This folder has
// what all of them share.
//
// A unit is three things:
//  - the unit itself, which every client has. It shows what the server tells of it.
//  - its view, the pooled body that is seen, aimed at and hurt.
//  - its control, only on the client that acts for its owner: it moves and aims the unit, fires, blows it up, and
//  reports
//    each of these to the server. When a bot goes to another client, so do the controls of his units.

struct NetworkTransformData;

// What decides for a unit. It derives from nothing else, and keeps a reference to its unit, of which it is a part.
class IBattleUnitControllable {
 public:
  virtual ~IBattleUnitControllable() = default;
  virtual void CustomUpdateControllableUnit() = 0;  // once a frame, before its view is updated

  // The server's word, once the unit has shown it.
  virtual void OnDamaged(const BaseCombatUnit* /*shooter*/) {}
  virtual void OnActivated(bool /*success*/) {}
  virtual void OnBroken() {}
  virtual void OnBlown(std::optional<int> /*nextTimeToBlow*/) {}
};

class BattleUnitBase : public engine::Object {
 public:
  // `battle` may be null for a unit that only stands there. The record's owner must be in it.
  BattleUnitBase(const battle::BattleUnitDataContract& record, IBattle* battle);
  ~BattleUnitBase() override;

  UnitId UnitID() const { return _unitID; }
  BattleUnitType Type() const { return _type; }
  std::optional<ActorId> OwnerActorID() const { return _ownerActorID; }  // none: it is nobody's
  IBattlePlayer* UnitOwner() const { return _owner.Get(); }
  virtual std::string ToString() const;

  virtual engine::Vec3 CurrentPosition() const;                               // where its view is, while it has one
  virtual BattleUnitViewBase* BattleUnitView() const { return _view.Get(); }  // null: it has none now

  // --- Its life, for the manager
  // Once, with the record's place. Without a model it goes on unseen, and the log says so.
  void InstantiateAndPrepareView(std::optional<engine::Vec3> position, std::optional<engine::Vec3> rotation);
  virtual void CustomUpdateView();  // once a frame
  // While another client steers it, it follows his reports, a little behind; with an interpolator on its view.
  virtual void ProcessNewPositionAndRotation(const NetworkTransformData& move);
  void ApplyDamage(int healthDmg, int armorDmg, const BaseCombatUnit* shooter);
  // The server has ended it: it shows why, and gives its view back. One that takes its leave slowly is updated until it
  // HasLeft, and then removed.
  void DestroyUnit(battle::DestroyReason reason);
  virtual bool HasLeft() const { return true; }
  void RemoveUnit();  // at once, and without a sign

  // --- Who decides for it
  IBattleUnitControllable* Control() const { return _control.get(); }  // null: another client does, or nobody
  void TakeUnderControl();                                             // once it has its view
  void LoseControl();

 protected:
  // --- What a kind adds
  virtual LoadedBattleUnitInfo LoadView() const = 0;
  // Where its model goes afterwards: to the pool of battle units, from which most loaders take.
  virtual void ReturnModel(engine::SceneObject& model, BattleUnitViewBase& view);
  // The view has its owner, team and place, and wakes next.
  virtual void PrepareView(BattleUnitViewBase&) {}
  virtual bool WakesAtOnce() const { return true; }  // else it wakes its view itself
  virtual void ShowEnd(battle::DestroyReason) {}     // the view is still there
  // Before the view goes to its pool, for whatever reason.
  virtual void ReleaseView(BattleUnitViewBase&) {}
  virtual std::unique_ptr<IBattleUnitControllable> CreateControl() { return nullptr; }  // null: nobody steers this kind

  // --- What a kind uses
  IBattle& Battle() const { return *_battle; }
  virtual engine::Vec3 CurrentRotation() const;  // as SetPositionAndRotation takes it
  void StopFollowing();                          // the reports of whoever steers it

 public:
  // --- For its control
  virtual void SetPositionAndRotation(std::optional<engine::Vec3> position,
                                      std::optional<engine::Vec3> rotation);  // degrees
  // In its owner's name. Nothing goes out for one who left, or whom another client runs by now.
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
  engine::Ref<engine::SceneObject> _model;  // that the view stands on, or below
  std::unique_ptr<IBattleUnitControllable> _control;
  std::unique_ptr<Follower> _follower;  // from the first report on
};
