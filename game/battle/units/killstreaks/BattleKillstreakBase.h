#pragma once

#include <optional>
#include <string>

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "game/core/types/BattleUnitType.h"
#include "game/core/types/ItemTypes.h"

class BaseItemViewController;
class IBattle;
class IBattlePlayer;
namespace battle {
struct KillstreakDC;
}

// This folder has the killstreaks of fighters: what each kind does, which ones a fighter has, and how they are
// launched. Units that a killstreak creates, such as a turret or a dog, are battle units.

ENGINE_ENUM(KillstreakState, int32_t, None, Launching, Launched, Activating, Activated, Finishing, Finished);

// The position that the client has chosen for a killstreak during its launch. Empty values are left to the server.
struct KillstreakPlace {
  std::optional<engine::Vec3> Position;
  std::optional<engine::Vec3> Rotation;        // degrees
  std::optional<uint8_t> AdditionalByteValue;  // id of the line that a bomber follows
};

// One killstreak of a fighter, which can be used repeatedly. The fighter launches it, which may take some time; then
// the server activates it, and later finishes it. Only the server can finish it: the state Finishing only means that it
// has run out on this client. All times are server time, in milliseconds.
class BattleKillstreakBase : public engine::Object {
 public:
  // Called once for each launch. The argument is null if the launch has failed.
  using KillstreakLaunching = engine::Callback<const KillstreakPlace*>;

  BattleKillstreakBase(const battle::KillstreakDC& ksData, IBattlePlayer& owner, IBattle& battle);
  ~BattleKillstreakBase() override;

  const int ID;  // catalogue id
  const KillStreakType Type;
  const ::BattleUnitType BattleUnitType;  // the battle unit that it creates, or None
  const int CooldownMSec;                 // starts with the activation
  const std::optional<int> DurationMSec;
  const bool InterruptOnOwnerDeath;
  const bool IsTempKillstreak;  // for a single use, and not part of the kit
  int16_t Cost;                 // killstreak points
  std::string SystemName, BattleKillstreakSpriteName;
  int SystemNameHash;                                  // identifies the killstreak for the server's limit per team
  engine::Ref<BaseItemViewController> KillstreakView;  // the device that launches it; null while the owner is dead

  KillstreakState CurrentState() const { return _currentState; }
  bool IsInCooldown() const;
  float CooldownProgress() const;  // 0 to 1
  void SetCooldownEnd(int timeMSec) { _timeToFinishCooldown = timeMSec; }
  std::optional<int> TimeToFinish() const { return _timeToFinish; }

  virtual bool IsWeapon() const { return false; }            // the owner holds it like a weapon
  virtual bool HasLaunchAnimation() const { return false; }  // the owner uses a device to launch it
  bool CanLaunch() const;
  // Both functions log an error if they return false.
  bool CanActivate() const;
  bool CanFinish() const;

  // If `onLaunched` is empty, another client controls the launch, and this client only shows it.
  void Launch(KillstreakLaunching onLaunched);
  void Activate(std::optional<int> timeOfFinishingMSec);
  virtual void Update();  // call it in every frame while the killstreak is active
  void Finish();
  void ResetForReusing();         // also cancels a launch in progress
  virtual void RestoreLooks() {}  // removes a costume that the killstreak has given to the owner

  std::string ToString() const;

 protected:
  // --- For derived classes to override
  virtual bool HasPlace() const { return true; }  // whether this map has a place for it
  virtual bool IsFree() const;                    // whether the previous use is over
  // Must call EndLaunch, either immediately or later. Callbacks subscribed with _thisLaunch are not called after the
  // launch has ended.
  virtual void StartLaunch();
  // Called only on the client that controls the owner. If it returns nothing, there is no suitable place, and the
  // launch fails.
  virtual std::optional<KillstreakPlace> ChoosePlace() { return KillstreakPlace{}; }
  virtual void OnActivated() {}
  virtual bool HasRunOut() const;
  virtual void OnFinished() {}
  // Called if the owner's death or the server ends the launch before the activation.
  virtual void OnLaunchBrokenOff() {}
  virtual void OnReset() {}

  void EndLaunch();
  void EndLaunch(const KillstreakPlace* place);

  IBattlePlayer& KillstreakOwner() const { return *_owner; }
  IBattle& Battle() const { return *_battle; }
  // Whether this client controls the owner. Valid only during a launch.
  bool IsOwnerControlledHere() const { return static_cast<bool>(_onLaunched); }

  engine::Subscriptions _thisLaunch;

 private:
  const engine::Ref<IBattlePlayer> _owner;
  const engine::Ref<IBattle> _battle;
  KillstreakState _currentState = KillstreakState::None;
  KillstreakLaunching _onLaunched;
  std::optional<int> _timeToFinish;
  int _timeToFinishCooldown = 0;
};
