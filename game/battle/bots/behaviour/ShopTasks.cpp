// How bots buy equipment.
#include "game/battle/bots/behaviour/BotTask.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/modes/bomb/CS_BombGameMode.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/battle/weapons/BattleWeapon.h"

using namespace engine;

namespace {

using Ware = InGameShop::InGameShopItemData;
using WareType = InGameShop::Config::EquipmentType;

// Selects the next item for a bot. Never includes items that bots cannot use, such as grenades.
class ShoppingList {
 public:
  ShoppingList(IInGameShopOwner& owner, const ThirdLookBattlePlayer& bot)
      : _shop(owner.Shop()), _bot(bot), _rounds(dynamic_cast<RoundsGameMode*>(&owner)) {}

  const Ware* Next() const {
    if (IsSaving()) return nullptr;
    if (const Ware* const weapon = BetterWeapon()) return weapon;
    if (_shop.ArmorTypeOf(_bot.ActorID()) == battle::CS_ArmorType::None) {
      if (const Ware* const armour = MostExpensive(WareType::Armor)) return armour;
    }
    auto* const bombMode = dynamic_cast<CS_BombGameMode*>(_rounds);
    const bool needsKit = bombMode && _bot.Team() == BattleTeam::Swat && !bombMode->Kits().Has(_bot);
    return needsKit ? MostExpensive(WareType::DefuseKit) : nullptr;
  }

 private:
  static constexpr int kMainSlot = 0;
  static constexpr int kArmourReserve = 500;      // money that the bot keeps for armour
  static constexpr int kMinMoneyForRifle = 2000;  // with less money the bot saves for a rifle

  // Whether the bot buys nothing now, so that it can afford a rifle in a later round. Every round brings money, even a
  // lost one. The bot does not save in the first round of a half, because it can only afford armour. It does not save
  // in the last one either, because it may lose the remaining money afterwards.
  bool IsSaving() const {
    if (!_rounds || MainWeaponCost() || _bot.GameModeMoney() >= kMinMoneyForRifle) return false;
    const int half = std::max(1, _rounds->TotalRoundsCount() / 2);
    return _rounds->CurrentRound() % half > 1;
  }
  std::optional<int> MainWeaponCost() const {
    if (!_bot.WeaponController()->HasSlot(kMainSlot)) return std::nullopt;
    const int id = _bot.WeaponController()->Item(kMainSlot)->WeaponID;
    for (const auto& [type, wares] : _shop.GetInGameShopByTeam(_bot.Team())) {
      const auto ware = std::ranges::find(wares, id, &Ware::ID);
      if (type != InGameShop::ItemType::EQUIPMENT && ware != wares.end()) return ware->Cost;
    }
    return 0;  // the shop does not sell the weapon: the bot has picked it up
  }
  // Returns a random one of the best weapons that leave enough money for armour, or null if none is much better than
  // the current one.
  const Ware* BetterWeapon() const {
    const int budget = _bot.GameModeMoney() - kArmourReserve, least = MainWeaponCost().value_or(0) + 1000;
    std::vector<const Ware*> weapons;
    int best = 0;
    for (const auto& [type, wares] : _shop.GetInGameShopByTeam(_bot.Team())) {
      if (type == InGameShop::ItemType::EQUIPMENT || type == InGameShop::ItemType::PISTOLS) continue;
      for (const Ware& ware : wares) {
        if (ware.Cost > budget || ware.Cost < least || !MayBuy(ware)) continue;
        weapons.push_back(&ware);
        best = std::max(best, ware.Cost);
      }
    }
    std::erase_if(weapons, [best](const Ware* ware) { return ware->Cost < best * 0.7f; });
    return weapons.empty() ? nullptr : weapons[Random::Range(0, static_cast<int>(weapons.size()))];
  }
  const Ware* MostExpensive(WareType type) const {
    const Ware* mostExpensive = nullptr;
    for (const auto& [group, wares] : _shop.GetInGameShopByTeam(_bot.Team())) {
      for (const Ware& ware : wares) {
        if (ware.Type == type && MayBuy(ware) && (!mostExpensive || ware.Cost > mostExpensive->Cost))
          mostExpensive = &ware;
      }
    }
    return mostExpensive;
  }
  bool MayBuy(const Ware& ware) const { return _shop.MayBuy(_bot, ware) == battle::CS_ModeActionResult::OK; }

  const InGameShop& _shop;
  const ThirdLookBattlePlayer& _bot;
  RoundsGameMode* const _rounds;  // null in a battle without rounds
};

}  // namespace

// Buys one item. Fails if there is no shop, if it is closed, or if the bot wants nothing else or cannot afford it.
struct BuyInGameShopItemAction : BaseAction {
  Status OnProcess(float) override {
    auto* const owner = dynamic_cast<IInGameShopOwner*>(&Context().GameMode());
    const Ware* const ware = owner ? ShoppingList(*owner, Body()).Next() : nullptr;
    return ware && owner->Shop().SendBuyGameModeShopItemRequest(Body(), ware->Group, ware->Index) ? Status::Success
                                                                                                  : Status::Failure;
  }
  static void Describe(ClassBuilder<BuyInGameShopItemAction>& is);
};
ENGINE_DESCRIBE(BuyInGameShopItemAction) {}
