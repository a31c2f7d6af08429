#pragma once

#include "engine/wire/Value.h"
#include "game/battle/contracts/Ids.h"
#include "game/battle/units/killstreaks/BattleKillstreaksController.h"
#include "game/battle/units/placing/MapWeaponController.h"

// The killstreaks of one battle. For fighters that this client controls (the player and some bots), it sends the
// requests and runs the launch. For all fighters, it shows what the server reports.
class BattleKillstreaksManager : public engine::Object {
 public:
  explicit BattleKillstreaksManager(IBattle& battle);

  // --- Events for all fighters, including the local player
  engine::Event<IBattlePlayer&, BattleKillstreakBase&> OnKillstreakHasBeenLaunchedEvent;  // the launch has started
  engine::Event<IBattlePlayer&, BattleKillstreakBase&> OnKillstreakHasBeenActivatedEvent;
  engine::Event<IBattlePlayer&, BattleKillstreakBase&> OnKillstreakHasBeenFinishedEvent;
  // A launch on this client has failed, but not because of a death.
  engine::Event<IBattlePlayer&, BattleKillstreakBase&> OnKillstreakLaunchingHasBeenInterruptedEvent;

  // --- Requests. They return false if nothing was sent.
  bool CanLaunch(const IBattlePlayer& player, uint8_t ksIndex) const;  // does not log the reason
  // Whether the player's team already has the maximum number of this killstreak.
  bool IsKillstreakCountLimitReached(const IBattlePlayer& player, const BattleKillstreakBase& ks) const;
  bool TryLaunch(const IBattlePlayer& player, uint8_t ksIndex);
  bool TryFinish(const IBattlePlayer& player, uint8_t ksIndex);

  // --- Messages of the server. They may be repeated, or concern a player who has left.
  void Launch(ActorId actorID, uint8_t ksIndex);
  void RefuseLaunch();
  void Activate(ActorId actorID, uint8_t ksIndex, std::optional<int> timeOfFinishingMSec);
  void Finish(ActorId actorID, int ksID);
  void Refuse(ActorId actorID);  // the server has refused to activate a launched killstreak
  // Gives the fighter an additional killstreak, which is launched as soon as possible.
  void SetTempKillstreak(ActorId actorID, const engine::Dictionary& tempKillstreakData);
  // Killstreaks that were activated before this client joined: by actor id, then by killstreak id.
  void SetupPlayersActivatedKillstreaksData(const engine::Dictionary& data);

  void CustomUpdate();  // call it once a frame

  MapWeaponController Placement;  // for units that the local player places

 private:
  BattleKillstreaksController* KitOf(ActorId actorID) const;
  void OnLaunched(IBattlePlayer& player, BattleKillstreakBase& killstreak, uint8_t ksIndex,
                  const KillstreakPlace* place);
  void Restore(IBattlePlayer& player, const engine::Dictionary& record);
  void LaunchGift(IBattlePlayer& player);

  IBattle& _battle;  // the battle that owns this object
  float _nextGiftTime = 0;
};
