#pragma once

#include "engine/wire/Value.h"
#include "game/battle/contracts/Ids.h"
#include "game/battle/units/killstreaks/BattleKillstreaksController.h"
#include "game/battle/units/placing/MapWeaponController.h"

// The killstreaks of one battle. For those in whose name this client acts (the player, and the bots that it runs) it
// asks the server and plays the launch; of everybody it shows what the server says.
class BattleKillstreaksManager : public engine::Object {
 public:
  explicit BattleKillstreaksManager(IBattle& battle);

  // --- What happens, whoever does it. The local player is one of them.
  engine::Event<IBattlePlayer&, BattleKillstreakBase&> OnKillstreakHasBeenLaunchedEvent;  // the player has begun
  engine::Event<IBattlePlayer&, BattleKillstreakBase&> OnKillstreakHasBeenActivatedEvent;
  engine::Event<IBattlePlayer&, BattleKillstreakBase&> OnKillstreakHasBeenFinishedEvent;
  // A launch of this client has come to nothing, not by a death.
  engine::Event<IBattlePlayer&, BattleKillstreakBase&> OnKillstreakLaunchingHasBeenInterruptedEvent;

  // --- Whether one may, and the asking. False: nothing went out.
  bool CanLaunch(const IBattlePlayer& player, uint8_t ksIndex) const;  // without a line in the log
  // The player's team has as many of this kind as the server allows.
  bool IsKillstreakCountLimitReached(const IBattlePlayer& player, const BattleKillstreakBase& ks) const;
  bool TryLaunch(const IBattlePlayer& player, uint8_t ksIndex);
  bool TryFinish(const IBattlePlayer& player, uint8_t ksIndex);

  // --- What the server says. It may say it twice, or of one who has left.
  void Launch(ActorId actorID, uint8_t ksIndex);
  void RefuseLaunch();
  void Activate(ActorId actorID, uint8_t ksIndex, std::optional<int> timeOfFinishingMSec);
  void Finish(ActorId actorID, int ksID);
  void Refuse(ActorId actorID);  // a launch that has been made
  // Gives him one more, which he launches as soon as he can.
  void SetTempKillstreak(ActorId actorID, const engine::Dictionary& tempKillstreakData);
  // The killstreaks that were active before this client came, by actor and id.
  void SetupPlayersActivatedKillstreaksData(const engine::Dictionary& data);

  void CustomUpdate();  // once a frame

  MapWeaponController Placement;  // of what the local player has launched

 private:
  BattleKillstreaksController* KitOf(ActorId actorID) const;
  void OnLaunched(IBattlePlayer& player, BattleKillstreakBase& killstreak, uint8_t ksIndex,
                  const KillstreakPlace* place);
  void Restore(IBattlePlayer& player, const engine::Dictionary& record);
  void LaunchGift(IBattlePlayer& player);

  IBattle& _battle;  // which owns this
  float _nextGiftTime = 0;
};
