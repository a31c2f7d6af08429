#pragma once

#include <string>

#include "engine/base/Object.h"
#include "game/core/types/ItemTypes.h"
#include "game/net/battle/config/ThrowTrajectories.h"
#include "game/net/battle/state/KitRecords.h"

class GrenadeViewController;
enum class GrenadeSlotType : int32_t;

// This folder has the grenades that a fighter carries, and the throw until the grenade flies. From then on it is a
// battle unit.

// One kind of grenade that a fighter carries, and the state of its throw. Times are the server's, in milliseconds.
class BattleGrenade : public engine::Object {
 public:
  ENGINE_NESTED_ENUM(State, uint8_t, None, WaitingForLaunchSwingResponse, WaitingForStartSwingAnimationFinish,
                     WaitingForThrowingSwingInputReleased, WaitingForThrowingSwing, ThrowingSwing, Ready);

  BattleGrenade(uint8_t slotIndex, const battle::GrenadeDC& record);

  const uint8_t SlotIndex;  // as on the server, from 0
  GrenadeSlotType Slot() const;
  const int16_t GrenadeID;
  const GrenadeType GType;
  const std::string SystemName;  // also the name of its models
  const int CooldownMsec;
  const int MaxLoadedAmmoForSpawn;                      // 0: unlimited
  const int LaunchAnimationDuration;                    // duration of the whole throw
  const int BattleUnitGenerationDelay;                  // time from the start of the throw until the grenade flies
  const ::ThrowTrajectoryConfig ThrowTrajectoryConfig;  // the configured trajectory, but with this grenade's own speed
  int TotalGrenadesCount;                               // left in this kit, for all lives
  int LoadedGrenadesCount = 0;                          // left in this life
  engine::Ref<GrenadeViewController> GrenadeView;  // the model in the local player's hands; null for other fighters

  State CurrentState() const { return _currentState; }
  void SetState(State state);
  int TimeInState() const;
  bool IsInAction() const { return _currentState != State::Ready; }
  // Whether the grenade is still thrown if its owner dies now. True while the arm is drawn back.
  bool CanThrowGrenadeOnItsInterruption() const;

  bool CanLaunch() const;             // there is a grenade, and no cooldown
  float GetCooldownProgress() const;  // 1: ready
  void StartCooldown(int time) { _lastShotTimeMSec = time; }
  void OnThrown();  // the server has confirmed the throw
  void Refill();    // called for a new life

  std::string ToString() const;

 private:
  State _currentState = State::Ready;
  int _stateBegan = 0;
  std::optional<int> _lastShotTimeMSec;  // empty: not thrown in this battle
};
