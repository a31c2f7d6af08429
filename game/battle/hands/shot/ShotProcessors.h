#pragma once

#include <memory>

#include "engine/base/Object.h"
#include "game/battle/hands/shot/IShotProcessor.h"

class BattleWeapon;
class ISoldierController;

// Returns the processor for the weapon and the player's options.
std::unique_ptr<IShotProcessor> ChooseShotProcessor(IShotProcessor::Owner& owner, ISoldierController& soldier,
                                                    BattleWeapon& weapon);

// Fires while a button is held.
class DefaultShotProcessor : public IShotProcessor {
 public:
  explicit DefaultShotProcessor(Owner& owner) : _owner(owner) {}

  void OnInputShootingStart() override { _owner.RequestShot(true); }
  void OnInputShootingFinish() override { _owner.RequestShot(false); }
  void OnSecondInputShootingStart() override { _owner.RequestShot(true); }
  void OnSecondInputShootingFinish() override { _owner.RequestShot(false); }

 private:
  Owner& _owner;  // owns this object
};

// Base class of the processors that zoom in before they fire.
class AimingShotProcessor : public IShotProcessor {
 public:
  AimingShotProcessor(Owner& owner, ISoldierController& soldier, BattleWeapon& weapon);

  void OnInputAimingState(bool isAimButtonHeld) override { _inputAimingState = isAimButtonHeld; }
  void OnInputQuickShot() override { AimAgain(Aim::AlsoBetweenShots); }

 protected:
  // When the zoom may start.
  enum class Aim { Never, WhenItCanFire, AlsoBetweenShots };

  void StartAim(Aim aim) { _aim = aim; }
  void CancelAim() { StartAim(Aim::Never); }
  void AimAgain(Aim aim);  // zooms in again after something has ended the zoom, if the button is still held
  // Called once a frame. Returns true when the zoom is complete, even if the aim button has started it meanwhile.
  bool ProcessAim();
  virtual void OnStartAim() {}

  Owner& _owner;  // owns this object
  const engine::Ref<BattleWeapon> _weapon;
  bool _inputAimingState = false, _fireButtonInput = false;

 private:
  const engine::Ref<ISoldierController> _soldierController;
  Aim _aim = Aim::Never;
};

// Pressing the button zooms in and then fires. Releasing it stops firing and zooms out.
class AutoaimShotProcessor : public AimingShotProcessor {
 public:
  using AimingShotProcessor::AimingShotProcessor;

  void OnInputShootingStart() override;
  void OnInputShootingFinish() override;
  void OnInputReloading() override { AimAgain(Aim::AlsoBetweenShots); }
  void Update() override;
};

// Pressing the button zooms in. Releasing it fires one shot, and the zoom ends when the server confirms it.
class SlingShotProcessor : public AimingShotProcessor {
 public:
  using AimingShotProcessor::AimingShotProcessor;

  void OnInputShootingStart() override;
  void OnInputShootingFinish() override;
  void OnSecondInputShootingStart() override;
  void OnSecondInputShootingFinish() override { _secondFireButtonInput = false; }
  void OnInputReloading() override { AimAgain(Aim::WhenItCanFire); }
  void OnInputCancelZoom() override;
  void OnShot() override;
  void Update() override { ProcessAim(); }

 private:
  void OnStartAim() override { _owner.OnSlingshotAim(); }

  bool _secondFireButtonInput = false;
};
