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

// This folder has the killstreaks of fighters: what each kind does, who has which, and how they are launched. What a
// killstreak brings into the battle, such as a turret or a dog, is a battle unit of its own.

ENGINE_ENUM(KillstreakState, int32_t, None, Launching, Launched, Activating, Activated, Finishing, Finished);

// What a launch has chosen for the server, which chooses the rest.
struct KillstreakPlace {
  std::optional<engine::Vec3> Position;
  std::optional<engine::Vec3> Rotation;        // degrees
  std::optional<uint8_t> AdditionalByteValue;  // the number of the line that a plane bombs
};

// One killstreak of one fighter, used again and again. First he launches it, which may take him some time; then the
// server activates it; and in the end the server finishes it. Nothing else ends one: Finishing only says that it has
// run out on this side. Times are the server's, in milliseconds.
class BattleKillstreakBase : public engine::Object {
 public:
  // Called once for each launch, with null if it came to nothing.
  using KillstreakLaunching = engine::Callback<const KillstreakPlace*>;

  BattleKillstreakBase(const battle::KillstreakDC& ksData, IBattlePlayer& owner, IBattle& battle);
  ~BattleKillstreakBase() override;

  const int ID;  // in the catalogue
  const KillStreakType Type;
  const ::BattleUnitType BattleUnitType;  // that it brings, or None
  const int CooldownMSec;                 // counted from the activation
  const std::optional<int> DurationMSec;
  const bool InterruptOnOwnerDeath;
  const bool IsTempKillstreak;  // for a single use, outside of his kit
  int16_t Cost;                 // points
  std::string SystemName, BattleKillstreakSpriteName;
  int SystemNameHash;                                  // by which the server limits how many a team may have
  engine::Ref<BaseItemViewController> KillstreakView;  // the device by which he launches it, while he lives

  KillstreakState CurrentState() const { return _currentState; }
  bool IsInCooldown() const;
  float CooldownProgress() const;  // 0..1
  std::optional<int> TimeToFinish() const { return _timeToFinish; }

  virtual bool IsWeapon() const { return false; }            // held in the owner's hands
  virtual bool HasLaunchAnimation() const { return false; }  // with a device
  bool CanLaunch() const;
  // These two report a state that does not allow it.
  bool CanActivate() const;
  bool CanFinish() const;

  // Without a callback, another client launches it, and this one only shows that.
  void Launch(KillstreakLaunching onLaunched);
  void Activate(std::optional<int> timeOfFinishingMSec);
  virtual void Update();  // in every frame while the killstreak is active
  void Finish();
  void ResetForReusing();         // a launch that runs comes to nothing
  virtual void RestoreLooks() {}  // the owner's own ones, if the killstreak has given him others

  std::string ToString() const;

 protected:
  // --- What a kind adds
  virtual bool HasPlace() const { return true; }  // on this map
  virtual bool IsFree() const;                    // the last use is over
  // Ends with EndLaunch, now or later. Callbacks that belong to _thisLaunch are silent once the launch is over.
  virtual void StartLaunch();
  // For whoever acts for him. Null: there is none, and the launch comes to nothing.
  virtual std::optional<KillstreakPlace> ChoosePlace() { return KillstreakPlace{}; }
  virtual void OnActivated() {}
  virtual bool HasRunOut() const;
  virtual void OnFinished() {}
  virtual void OnLaunchBrokenOff() {}  // before its activation, by a death or by the server
  virtual void OnReset() {}

  void EndLaunch();
  void EndLaunch(const KillstreakPlace* place);

  IBattlePlayer& KillstreakOwner() const { return *_owner; }
  IBattle& Battle() const { return *_battle; }
  bool IsActedForHere() const { return static_cast<bool>(_onLaunched); }  // during a launch

  engine::Subscriptions _thisLaunch;

 private:
  const engine::Ref<IBattlePlayer> _owner;
  const engine::Ref<IBattle> _battle;
  KillstreakState _currentState = KillstreakState::None;
  KillstreakLaunching _onLaunched;
  std::optional<int> _timeToFinish;
  int _timeToFinishCooldown = 0;
};
