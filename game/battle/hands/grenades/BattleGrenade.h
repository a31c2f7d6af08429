#pragma once

#include <string>

#include "engine/base/Object.h"
#include "game/core/types/ItemTypes.h"
#include "game/net/battle/config/ThrowTrajectories.h"
#include "game/net/battle/state/KitRecords.h"

class GrenadeViewController;
enum class GrenadeSlotType : int32_t;

// This folder has the grenades that a fighter carries, and his throws up to the moment when they fly. From then on they
// are battle units.

// One kind of grenade of one fighter, and how far a throw of it has come. Times are the server's, in milliseconds.
class BattleGrenade : public engine::Object {
 public:
  ENGINE_NESTED_ENUM(State, uint8_t, None, WaitingForLaunchSwingResponse, WaitingForStartSwingAnimationFinish,
                     WaitingForThrowingSwingInputReleased, WaitingForThrowingSwing, ThrowingSwing, Ready);

  BattleGrenade(uint8_t slotIndex, const battle::GrenadeDC& record);

  const uint8_t SlotIndex;  // as the server counts, from 0
  GrenadeSlotType Slot() const;
  const int16_t GrenadeID;
  const GrenadeType GType;
  const std::string SystemName;  // and that of its models
  const int CooldownMsec;
  const int MaxLoadedAmmoForSpawn;                      // 0: the server names no limit
  const int LaunchAnimationDuration;                    // of a whole throw
  const int BattleUnitGenerationDelay;                  // of it, until the grenade can fly
  const ::ThrowTrajectoryConfig ThrowTrajectoryConfig;  // with its own speed
  int TotalGrenadesCount;                               // left for all his lives with this kit
  int LoadedGrenadesCount = 0;                          // in this one
  engine::Ref<GrenadeViewController> GrenadeView;       // in the player's own hands; others have none

  State CurrentState() const { return _currentState; }
  void SetState(State state);
  int TimeInState() const;
  bool IsInAction() const { return _currentState != State::Ready; }
  // The grenade is drawn back: if its owner falls now, it flies.
  bool CanThrowGrenadeOnItsInterruption() const;

  bool CanLaunch() const;             // there is one, and no cooldown
  float GetCooldownProgress() const;  // 1: it can be thrown
  void StartCooldown(int time) { _lastShotTimeMSec = time; }
  void OnThrown();  // the server has let it fly
  void Refill();    // a new life

  std::string ToString() const;

 private:
  State _currentState = State::Ready;
  int _stateBegan = 0;
  std::optional<int> _lastShotTimeMSec;  // none: not thrown in this battle
};
