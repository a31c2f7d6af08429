// What bots do between a death and the next spawn, and how they select weapons, boosters and killstreaks.
#include <numeric>

#include "engine/base/Log.h"
#include "game/battle/bots/behaviour/BotTask.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/hands/boosters/BattleBooster.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/battle/views/body/ThirdLookPlayerAnimator.h"
#include "game/net/battle/operations/FightOperations.h"

using namespace engine;

// After the bot's death, waits for a few seconds as a player would before the next spawn.
class DeathAction : public BaseAction {
 public:
  static void Describe(ClassBuilder<DeathAction>& is);

 protected:
  static constexpr float MIN_SEC_TO_WAIT_BEFORE_SEND_SPAWN = 1, MAX_SEC_TO_WAIT_BEFORE_SEND_SPAWN = 5;

  void OnEnter() override {
    _secLeftToSendSpawn = Random::Range(MIN_SEC_TO_WAIT_BEFORE_SEND_SPAWN, MAX_SEC_TO_WAIT_BEFORE_SEND_SPAWN);
    Context().MovementOwnerCtrl.SetOwner(*this);
    Context().MovementOwnerCtrl.ResetDestination(*this);
    Body().ThirdLookMainAnimator().ResetCharacterSpeed();
    Context().SpeedOwnerCtrl.SetOwner(*this);
    Context().SpeedOwnerCtrl.ResetSpeed(*this);
  }

  Status OnProcess(float deltaTime) override {
    _secLeftToSendSpawn -= deltaTime;
    return Body().IsDead() && _secLeftToSendSpawn > 0 ? Status::Running : Status::Success;
  }

  float _secLeftToSendSpawn = 0;
};
ENGINE_DESCRIBE(DeathAction) {}

// For modes with one life per round. The bot waits like a player only during the warm-up. After that it spawns as soon
// as possible, so that no round starts without it.
class BombDeathAction : public DeathAction {
 public:
  static void Describe(ClassBuilder<BombDeathAction>& is);

 private:
  Status OnProcess(float deltaTime) override {
    if (Context().GameMode().CurrentState() == GameModeState::Warmup && (_secLeftToSendSpawn -= deltaTime) > 0) {
      return Status::Running;
    }
    return Context().GameMode().CanPlayerSendSpawnRequest(Body()) ? Status::Success : Status::Running;
  }
};
ENGINE_DESCRIBE(BombDeathAction) {
  is.Base<DeathAction>();
}

// Requests a spawn with a random kit as soon as the mode allows it.
class SpawnAction : public BaseAction {
 public:
  static void Describe(ClassBuilder<SpawnAction>& is);

 private:
  Status OnProcess(float) override {
    if (!Context().GameMode().CanPlayerSendSpawnRequest(Body())) return Status::Running;
    const auto kit = static_cast<uint8_t>(Random::Range(1, 3));
    return Bot().Requests().Send(battle::SpawnRequest{.KitId = kit}) ? Status::Success : Status::Running;
  }
};
ENGINE_DESCRIBE(SpawnAction) {}

class BombSpawnAction : public SpawnAction {
 public:
  static void Describe(ClassBuilder<BombSpawnAction>& is);
};
ENGINE_DESCRIBE(BombSpawnAction) {
  is.Base<SpawnAction>();
}

// Waits for the spawn. Fails after a few seconds, because the server may have refused the request or not received it.
// The graph can then repeat the request.
class WaitUntilSpawnAction : public BaseAction {
 public:
  static void Describe(ClassBuilder<WaitUntilSpawnAction>& is);

 private:
  static constexpr float SEC_WAIT_TO_CHECK_STUCK_SPAWN = 7;

  void OnEnter() override { _secLeftToCheckStuckSpawn = SEC_WAIT_TO_CHECK_STUCK_SPAWN; }

  Status OnProcess(float deltaTime) override {
    if (Bot().IsSpawned()) return Status::Success;
    _secLeftToCheckStuckSpawn -= deltaTime;
    return _secLeftToCheckStuckSpawn > 0 ? Status::Running : Status::Failure;
  }

  float _secLeftToCheckStuckSpawn = 0;
};
ENGINE_DESCRIBE(WaitUntilSpawnAction) {}

class ResetSelectedTargetAction : public BaseAction {
 public:
  static void Describe(ClassBuilder<ResetSelectedTargetAction>& is);

 private:
  Status OnProcess(float) override {
    Calculator().ResetSelectedTarget();
    return Status::Success;
  }
};
ENGINE_DESCRIBE(ResetSelectedTargetAction) {}

// Despite its name, this sets the flag. SwitchToRandomWeaponSlotAction does nothing while the flag is not set.
class ResetNeedToSwitchToRandomWeaponSlotFlagAction : public BaseAction {
 public:
  static void Describe(ClassBuilder<ResetNeedToSwitchToRandomWeaponSlotFlagAction>& is);

 private:
  Status OnProcess(float) override {
    Context().NeedToSwitchToRandomWpnSlot = true;
    return Status::Success;
  }
};
ENGINE_DESCRIBE(ResetNeedToSwitchToRandomWeaponSlotFlagAction) {}

// Switches to a random weapon slot, with weights set by the server. So the bot sometimes uses its pistol for a whole
// life.
class SwitchToRandomWeaponSlotAction : public BaseAction {
 public:
  float secDelayBeforeWeaponChanging = 1;

  std::string Info() const override { return Format("{0} delay={1:F2}", TypeName(), _secLeftToWeaponChanging); }
  static void Describe(ClassBuilder<SwitchToRandomWeaponSlotAction>& is);

 private:
  static int GetWeightedRandomIndex(std::span<const uint8_t> weights) {
    int left = Random::Range(0, std::accumulate(weights.begin(), weights.end(), 0));
    for (int index = 0; index < std::ssize(weights); ++index) {
      if ((left -= weights[index]) < 0) return index;
    }
    return 0;
  }

  void OnEnter() override { _secLeftToWeaponChanging = secDelayBeforeWeaponChanging; }

  Status OnProcess(float deltaTime) override {
    const std::span<const uint8_t> weights = BattleServerConfigsController::AISpawnWpnWeights();
    if (weights.empty() || !Context().NeedToSwitchToRandomWpnSlot) return Status::Success;
    _secLeftToWeaponChanging -= deltaTime;
    if (_secLeftToWeaponChanging > 0) return Status::Running;

    const BattleWeapon* const weapon = Bot().CurrentWeapon();
    const int index = GetWeightedRandomIndex(weights);
    if (!weapon || weapon->IsKillstreakWeapon() || index == weapon->SlotIndex) return Status::Success;
    // The slot may be empty, or the mode may forbid the change.
    const BattleWeapon* const other = Body().WeaponController()->Item(index);
    if (!other || !Context().GameMode().CanChangeWeapon(Body(), *other)) return Status::Success;
    if (!Bot().BotShotController().ChangeWeapon(SlotNumberOf(index), false)) {
      Log::Warning("[SwitchToRandomWeaponSlotAction] Bot can't change weapon to index '{0}', so it keeps its weapon!",
                   index);
    }
    Context().NeedToSwitchToRandomWpnSlot = false;
    return Status::Success;
  }

  float _secLeftToWeaponChanging = 0;
};
ENGINE_DESCRIBE(SwitchToRandomWeaponSlotAction) {
  is.Fields<&SwitchToRandomWeaponSlotAction::secDelayBeforeWeaponChanging>();
}

class UseBoosterAction : public BaseAction {
 public:
  static void Describe(ClassBuilder<UseBoosterAction>& is);

 private:
  void OnEnter() override { _launchedBooster = Bot().BotShotController().SendLaunchBoosterRequest(); }

  Status OnProcess(float) override {
    const bool isUnderWay = _launchedBooster && (Bot().BotShotController().IsWaitingForLaunchBoosterResponse() ||
                                                 _launchedBooster->IsInAction(0));
    return isUnderWay ? Status::Running : Status::Success;
  }

  Ref<BattleBooster> _launchedBooster;
};
ENGINE_DESCRIBE(UseBoosterAction) {}

// Launches the killstreak that CanUseKillstreakCondition has selected. Ends when the bot's hands are free again, or
// hold the weapon that the killstreak lends.
class UseKillstreakAction : public BaseAction {
 public:
  static void Describe(ClassBuilder<UseKillstreakAction>& is);

 private:
  void OnEnter() override {
    Bot().BotShotController().SendLaunchKillstreakRequest(Context().KillstreakSlotIndexToLaunch);
  }

  Status OnProcess(float) override {
    const BattlePlayerAIShotController& hands = Bot().BotShotController();
    return hands.IsLaunch() || hands.IsLaunchingKillstreak() ? Status::Running : Status::Success;
  }
};
ENGINE_DESCRIBE(UseKillstreakAction) {}
