// How bots pick up weapons in modes in which they spawn without any, and fetch supply cases. ShopTasks.cpp has the
// tasks that buy weapons.
#include "game/battle/bots/BattleAI.h"
#include "game/battle/bots/behaviour/PatrolActions.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/battle/session/BattleManager.h"
#include "game/battle/units/drops/DroppedWeaponController.h"
#include "game/battle/units/objects/SupplyBattleUnits.h"
#include "game/net/battle/operations/FightOperations.h"
#include "game/net/battle/operations/UnitOperations.h"

using namespace engine;

namespace {

constexpr uint8_t kMainSlot = 0;

bool HasMainWeapon(const ThirdLookBattlePlayer& body) {
  return body.WeaponController()->HasSlot(kMainSlot);
}

// Returns a main weapon that lies near the bot. Null if there is none, or if the bot already has one.
const DropWeaponBehaviour* FindWeaponFor(const BattlePlayerAIController& bot) {
  if (HasMainWeapon(bot.BotPlayer())) return nullptr;
  const auto& battle = dynamic_cast<const BattleManager&>(bot.BattleAI().Battle());
  return battle.DroppedWpnCtrl().CheckIfPlayerHasNearbyDroppedWeapon(
      bot.BotPlayer(), [](const DroppedWeaponData& drop) { return drop.WpnSlotIndex == kMainSlot; });
}

}  // namespace

struct HasWeaponToPickCondition : BaseCondition {
  bool Check() override { return FindWeaponFor(Bot()) != nullptr; }
  static void Describe(ClassBuilder<HasWeaponToPickCondition>& is);
};
ENGINE_DESCRIBE(HasWeaponToPickCondition) {}

// Switches to the weapon after picking it up. If another player was faster, the graph repeats the action.
class PickWeaponAction : public BaseAction {
 public:
  static void Describe(ClassBuilder<PickWeaponAction>& is);

 private:
  static constexpr float kTimeoutSeconds = 1;

  void OnEnter() override {
    _secondsToWait = kTimeoutSeconds;
    if (const DropWeaponBehaviour* const drop = FindWeaponFor(Bot())) {
      Bot().Requests().Send(battle::PickDroppedWeaponRequest{.DropID = drop->DropData().DropID});
    }
  }
  Status OnProcess(float deltaTime) override {
    return (_secondsToWait -= deltaTime) > 0 ? Status::Running : Status::Success;
  }
  void OnExit() override {
    if (Bot().IsSpawned() && HasMainWeapon(Body()))
      Bot().BotShotController().ChangeWeapon(SlotNumberOf(kMainSlot), false);
  }

  float _secondsToWait = 0;
};
ENGINE_DESCRIBE(PickWeaponAction) {}

struct HasSupplyCaseToPickCondition : BaseCondition {
  bool Check() override { return Bot().CaseDropTarget != nullptr; }
  static void Describe(ClassBuilder<HasSupplyCaseToPickCondition>& is);
};
ENGINE_DESCRIBE(HasSupplyCaseToPickCondition) {}

// Walks to the supply case and takes its content. Forgets a case that it cannot reach.
class PickSupplyCaseAction : public SimpleMoveToPointAction {
 public:
  static void Describe(ClassBuilder<PickSupplyCaseAction>& is);

 private:
  void OnEnter() override {
    SimpleMoveToPointAction::OnEnter();
    _case = Bot().CaseDropTarget;
    if (_case) SetTargetPoint(_case->CurrentPosition());
  }
  Status OnProcess(float deltaTime) override {
    if (!_case || Bot().CaseDropTarget != _case) return Status::Success;  // somebody has taken it
    const Status walk = SimpleMoveToPointAction::OnProcess(deltaTime);
    if (walk == Status::Failure) Bot().CaseDropTarget = nullptr;
    return walk;
  }
  void OnPointReached() override {
    const SupplyCaseBattleUnit* const supplyCase = Bot().CaseDropTarget.Get();
    if (!supplyCase) return;
    // The nearest walkable point may be far below the case, if that landed on a roof.
    if ((supplyCase->CurrentPosition() - Bot().GetPosition()).SqrLength() > supplyCase->MinSqrDistanceToTakeDrop()) {
      Bot().CaseDropTarget = nullptr;
      return;
    }
    Bot().Requests().Send(battle::TakeSupplyCaseBattleUnitDropRequest{{.UnitID = supplyCase->UnitID()}});
  }

  Ref<SupplyCaseBattleUnit> _case;
};
ENGINE_DESCRIBE(PickSupplyCaseAction) {
  is.Base<SimpleMoveToPointAction>();
}
