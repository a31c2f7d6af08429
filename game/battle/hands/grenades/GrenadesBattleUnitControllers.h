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

// The grenades of a fighter whom others see, by their slots. Bots carry them, too, and never throw any.
class BaseGrenadesBattleUnitController : public engine::Object {
 public:
  virtual ~BaseGrenadesBattleUnitController() = default;

  static uint8_t ConvertClientGrenadeSlotToServerIndex(GrenadeSlotType slot);
  static GrenadeSlotType ConvertGrenadeIndexFromServerToClientSlot(uint8_t index);

  void InitGrenadesData(const battle::KitGrenadesDC* kitGrndDC);  // null: he has none
  BattleGrenade* GrenadeIn(GrenadeSlotType slot) const;           // null: the slot is empty
  BattleGrenade* GrenadeIn(uint8_t serverIndex) const {
    return GrenadeIn(ConvertGrenadeIndexFromServerToClientSlot(serverIndex));
  }
  // The server gives him one. It names how many of them he has now.
  virtual BattleGrenade& PickGrenade(uint8_t slotIndex, const battle::GrenadeDC& record);
  virtual void CleanGrenades();
  void Refill();  // for a new life: his kit's alone, as many as one life allows

 protected:
  virtual void Forget(BattleGrenade&) {}  // the grenade's slot is given to another

  using Slots = std::map<GrenadeSlotType, std::unique_ptr<BattleGrenade>>;
  Slots _grenadesSlots;

 private:
  Slots _ofKit;  // whose slots have what he has picked up; or null, where he had none
};
using ThirdLookGrenadesBattleUnitController = BaseGrenadesBattleUnitController;

// The local player's throws: he draws a grenade with its button, sees its way while he holds it, and lets it fly. The
// server grants both steps. Whatever comes in between, his weapon comes back.
class FirstLookGrenadesBattleUnitController : public BaseGrenadesBattleUnitController, public IFirstLookSkinManager {
 public:
  FirstLookGrenadesBattleUnitController(IBattle& battle, IHands& hands, PlayerTrajectoryRenderersCtrl* trajectory,
                                        const IBattlePlayerHandsContainer& container);
  ~FirstLookGrenadesBattleUnitController() override;

  // --- driven by the body
  void InitGrenadesViews(engine::AudioSource* audio);  // at each spawn
  void CustomUpdate();
  void OnPlayerHasBeenKilled(bool byGameMode);  // one that is drawn back still flies, unless the mode did it
  void CleanGrenades() override;
  BattleGrenade& PickGrenade(uint8_t slotIndex, const battle::GrenadeDC& record) override;

  // --- his buttons
  bool TryDoLaunchGrenadeRequestSwing(GrenadeSlotType slotToLaunch);
  bool TryFinishLaunchGrenadeSwing(GrenadeSlotType slotToLaunch);
  void PutGrenadeAway(GrenadeSlotType slot);  // unless it is on its way
  bool HasReadyToBlowRemoteExplosiveGrenades() const;
  bool LaunchRemoteExplosiveGrenadeBlow(GrenadeSlotType slotToLaunch);

  // --- the server's answers
  void OnLaunchResponse(BattleGrenade& grenade, bool success);
  void OnThrowResponse(BattleGrenade& grenade, bool success);
  void OnBlowResponse(BattleGrenade& grenade, bool success);

  // The player throws, or sets off what he has thrown.
  virtual bool IsAnyGrenadeInAction() const { return _handsGrenade || _requested; }
  engine::Vec3 ThrowOrigin(const BattleGrenade& grenade) const;

  void AddWearSlots(std::vector<WearSlotsControler*>& arms) const override;

 protected:
  // --- what is seen of it. The weapon makes way for the grenade, and comes back when that is put away.
  virtual void InitGrenadeView(BattleGrenade& grenade);
  virtual void ShowSwing(BattleGrenade& grenade);  // until he can throw it
  virtual void ShowThrow(BattleGrenade& grenade, int restMSec);
  virtual void ShowBlow(BattleGrenade& grenade, int durationMSec);
  void PutAway(BattleGrenade& grenade);

 private:
  bool IsBusy() const;
  void Forget(BattleGrenade& grenade) override { ReleaseGrenadeView(grenade); }
  void ReleaseGrenadeView(BattleGrenade& grenade);
  void GiveWeaponBack();
  void Drop(BattleGrenade& grenade);  // the throw ends here
  void Advance(BattleGrenade& grenade);
  bool Throw(BattleGrenade& grenade);
  void ShowTrajectory(const BattleGrenade* grenade);
  std::vector<RemoteExploGBU_Controllable*> ReadyCharges() const;
  void ExplodeCharges();

  const engine::Ref<IBattle> _battle;
  const engine::Ref<IHands> _hands;
  const engine::Ref<PlayerTrajectoryRenderersCtrl> _trajectoryRenderersCtrl;  // or none
  const engine::Ref<const IBattlePlayerHandsContainer> _container;
  engine::Ref<engine::AudioSource> _audio;

  std::map<GrenadeSlotType, bool> _inputState;  // whose button is held
  engine::Ref<BattleGrenade> _requested;        // the player has asked to draw it, or to set it off
  engine::Ref<BattleGrenade> _handsGrenade;     // in place of his weapon
  std::optional<int> _handsFreeAt;              // the throw's or the gesture's end
  bool _isSettingOff = false;
};

// The same, when he is seen over his shoulder: his whole figure throws. It needs a moment after a throw.
class TopDownLocalPlayerGrenadesBattleUnitController : public FirstLookGrenadesBattleUnitController {
 public:
  TopDownLocalPlayerGrenadesBattleUnitController(IBattle& battle, IHands& hands,
                                                 PlayerTrajectoryRenderersCtrl* trajectory,
                                                 const IBattlePlayerHandsContainer& container, FigureHands& figure);

  bool IsAnyGrenadeInAction() const override;

 private:
  void InitGrenadeView(BattleGrenade&) override {}
  void ShowSwing(BattleGrenade& grenade) override;
  void ShowThrow(BattleGrenade& grenade, int restMSec) override;
  void ShowBlow(BattleGrenade& grenade, int durationMSec) override;

  const engine::Ref<FigureHands> _figure;
  int _afterActionDelayWillBeDoneMSec = 0;
};
