#pragma once

#include <map>
#include <memory>

#include "game/battle/contracts/IFirstLookSkinManager.h"
#include "game/battle/hands/grenades/BattleGrenade.h"

class FigureHands;
class IBattle;
class IBattlePlayerHandsContainer;
class IHands;
class PlayerTrajectoryRenderersCtrl;
class RemoteExploGBU_Controllable;
namespace engine {
class AudioSource;
}

// The grenades of a fighter, by slot. This class is used for fighters seen from outside. Bots carry grenades, but never
// throw them.
class BaseGrenadesBattleUnitController : public engine::Object {
 public:
  virtual ~BaseGrenadesBattleUnitController() = default;

  static uint8_t ConvertClientGrenadeSlotToServerIndex(GrenadeSlotType slot);
  static GrenadeSlotType ConvertGrenadeIndexFromServerToClientSlot(uint8_t index);

  void InitGrenadesData(const battle::KitGrenadesDC* kitGrndDC);  // null: no grenades
  BattleGrenade* GrenadeIn(GrenadeSlotType slot) const;           // null: the slot is empty
  BattleGrenade* GrenadeIn(uint8_t serverIndex) const {
    return GrenadeIn(ConvertGrenadeIndexFromServerToClientSlot(serverIndex));
  }
  // Adds a grenade given by the server. `record.TotalGrenadesCount` is the new number of grenades of its kind.
  virtual BattleGrenade& PickGrenade(uint8_t slotIndex, const battle::GrenadeDC& record);
  virtual void CleanGrenades();
  void Refill();  // restores the kit's grenades for a new life

 protected:
  virtual void Forget(BattleGrenade&) {}  // called before the slot's grenade is replaced

  using Slots = std::map<GrenadeSlotType, std::unique_ptr<BattleGrenade>>;
  Slots _grenadesSlots;

 private:
  Slots _kitGrenades;  // the kit's grenades that were replaced by picked up ones; null if the slot was empty before
};
using ThirdLookGrenadesBattleUnitController = BaseGrenadesBattleUnitController;

// The throws of the local player: pressing the button raises the grenade, holding it shows the trajectory, and
// releasing it throws. The server must allow both raising and throwing. Afterwards the weapon is always shown again.
class FirstLookGrenadesBattleUnitController : public BaseGrenadesBattleUnitController, public IFirstLookSkinManager {
 public:
  FirstLookGrenadesBattleUnitController(IBattle& battle, IHands& hands, PlayerTrajectoryRenderersCtrl* trajectory,
                                        const IBattlePlayerHandsContainer& container);
  ~FirstLookGrenadesBattleUnitController() override;

  // --- Life cycle, called by the body
  void InitGrenadesViews(engine::AudioSource* audio);  // called at each spawn
  void CustomUpdate();
  void OnPlayerHasBeenKilled(bool byGameMode);  // throws a raised grenade, unless the game mode killed the player
  void CleanGrenades() override;
  BattleGrenade& PickGrenade(uint8_t slotIndex, const battle::GrenadeDC& record) override;

  // --- Buttons
  bool TryDoLaunchGrenadeRequestSwing(GrenadeSlotType slotToLaunch);
  bool TryFinishLaunchGrenadeSwing(GrenadeSlotType slotToLaunch);
  void PutGrenadeAway(GrenadeSlotType slot);  // ignored once the grenade has been thrown
  bool HasReadyToBlowRemoteExplosiveGrenades() const;
  bool LaunchRemoteExplosiveGrenadeBlow(GrenadeSlotType slotToLaunch);

  // --- Replies of the server
  void OnLaunchResponse(BattleGrenade& grenade, bool success);
  void OnThrowResponse(BattleGrenade& grenade, bool success);
  void OnBlowResponse(BattleGrenade& grenade, bool success);

  // Whether the player is throwing a grenade or detonating charges.
  virtual bool IsAnyGrenadeInAction() const { return _handsGrenade || _requestedGrenade; }
  engine::Vec3 ThrowOrigin(const BattleGrenade& grenade) const;

  void AddWearSlots(std::vector<WearSlotsControler*>& arms) const override;

 protected:
  // --- Animations. The weapon is hidden for the grenade, and shown again afterwards.
  virtual void InitGrenadeView(BattleGrenade& grenade);
  virtual void ShowSwing(BattleGrenade& grenade);  // raises the grenade for the throw
  virtual void ShowThrow(BattleGrenade& grenade, int remainingMSec);
  virtual void ShowBlow(BattleGrenade& grenade, int durationMSec);
  void PutAway(BattleGrenade& grenade);

 private:
  bool IsBusy() const;
  void Forget(BattleGrenade& grenade) override { ReleaseGrenadeView(grenade); }
  void ReleaseGrenadeView(BattleGrenade& grenade);
  void ShowWeaponAgain();
  void Drop(BattleGrenade& grenade);  // ends the throw
  void UpdateThrow(BattleGrenade& grenade);
  bool Throw(BattleGrenade& grenade);
  void ShowTrajectory(const BattleGrenade* grenade);
  std::vector<RemoteExploGBU_Controllable*> ReadyCharges() const;
  void ExplodeCharges();

  const engine::Ref<IBattle> _battle;
  const engine::Ref<IHands> _hands;
  const engine::Ref<PlayerTrajectoryRenderersCtrl> _trajectoryRenderersCtrl;  // may be null
  const engine::Ref<const IBattlePlayerHandsContainer> _container;
  engine::Ref<engine::AudioSource> _audio;

  std::map<GrenadeSlotType, bool> _inputState;   // for each slot: whether its button is held
  engine::Ref<BattleGrenade> _requestedGrenade;  // waits for the server's reply
  engine::Ref<BattleGrenade> _handsGrenade;      // shown in hand instead of the weapon
  std::optional<int> _handsFreeAt;               // end of the throw or of the gesture, server time
  bool _isDetonating = false;
};

// For the local player seen over the shoulder: the whole figure throws, and there is a short pause after each throw.
class TopDownLocalPlayerGrenadesBattleUnitController : public FirstLookGrenadesBattleUnitController {
 public:
  TopDownLocalPlayerGrenadesBattleUnitController(IBattle& battle, IHands& hands,
                                                 PlayerTrajectoryRenderersCtrl* trajectory,
                                                 const IBattlePlayerHandsContainer& container, FigureHands& figure);

  bool IsAnyGrenadeInAction() const override;

 private:
  void InitGrenadeView(BattleGrenade&) override {}
  void ShowSwing(BattleGrenade& grenade) override;
  void ShowThrow(BattleGrenade& grenade, int remainingMSec) override;
  void ShowBlow(BattleGrenade& grenade, int durationMSec) override;

  const engine::Ref<FigureHands> _figure;
  int _afterActionDelayWillBeDoneMSec = 0;
};
