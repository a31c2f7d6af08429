// How bots arm themselves where they bring no weapons: they take what lies on the map, or buy.
#include "game/battle/bots/BattleAI.h"
#include "game/battle/bots/behaviour/BotTask.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/modes/shop/InGameShop.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/battle/session/BattleManager.h"
#include "game/battle/units/drops/DroppedWeaponController.h"
#include "game/net/battle/operations/FightOperations.h"

using namespace engine;

namespace {

constexpr uint8_t kMainSlot = 0;

bool HasMainWeapon(const ThirdLookBattlePlayer& body) {
  return body.WeaponController()->HasSlot(kMainSlot);
}

// Null while he has a main weapon.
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

// Asks for a main weapon, and draws it once he has it. It may not come: then he goes on.
class BaseArmAction : public BaseAction {
 protected:
  virtual bool Ask() = 0;  // whether there is something to wait for

 private:
  static constexpr float kPatienceSeconds = 1;

  void OnEnter() override { _secondsToWait = Ask() ? kPatienceSeconds : 0; }
  Status OnProcess(float deltaTime) override {
    _secondsToWait -= deltaTime;
    return _secondsToWait > 0 && !HasMainWeapon(Body()) ? Status::Running : Status::Success;
  }
  void OnExit() override {
    const BattleWeapon* const held = Bot().CurrentWeapon();
    if (!held || held->SlotIndex == kMainSlot || !HasMainWeapon(Body())) return;
    Bot().BotShotController().ChangeWeapon(SlotNumberOf(kMainSlot), false);
  }

  float _secondsToWait = 0;
};

struct PickWeaponAction : BaseArmAction {
  bool Ask() override {
    const DropWeaponBehaviour* const drop = FindWeaponFor(Bot());
    return drop && Bot().Requests().Send(battle::PickDroppedWeaponRequest{.DropID = drop->DropData().DropID});
  }
  static void Describe(ClassBuilder<PickWeaponAction>& is);
};
ENGINE_DESCRIBE(PickWeaponAction) {}

// Any that he can pay, in a mode with a shop.
struct BuyWeaponAction : BaseArmAction {
  bool Ask() override {
    auto* const owner = dynamic_cast<IInGameShopOwner*>(&Context().GameMode());
    if (!owner || HasMainWeapon(Body())) return false;
    std::vector<const InGameShop::InGameShopItemData*> affordable;
    for (const auto& [group, items] : owner->Shop().GetInGameShopByTeam(Body().Team())) {
      if (group == InGameShop::ItemType::PISTOLS || group == InGameShop::ItemType::EQUIPMENT) continue;
      for (const InGameShop::InGameShopItemData& item : items) {
        if (owner->Shop().MayBuy(Body(), item) == battle::CS_ModeActionResult::OK) affordable.push_back(&item);
      }
    }
    if (affordable.empty()) return false;
    const auto& choice = *affordable[Random::Range(0, static_cast<int>(affordable.size()))];
    return owner->Shop().SendBuyGameModeShopItemRequest(Body(), choice.Group, choice.Index);
  }
  static void Describe(ClassBuilder<BuyWeaponAction>& is);
};
ENGINE_DESCRIBE(BuyWeaponAction) {}
