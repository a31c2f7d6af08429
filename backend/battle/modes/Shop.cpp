#include "backend/battle/modes/Shop.h"

#include "backend/battle/kits/GearBuilder.h"
#include "backend/battle/modes/DefuseKits.h"
#include "backend/battle/modes/ModeRequest.h"
#include "backend/rules/Catalogue.h"

using namespace engine;
using namespace battle;

namespace backend {

ENGINE_DESCRIBE(ShopTuning) {
  is.Fields<&ShopTuning::FirstRoundMoneyAmount, &ShopTuning::AdditionalPurchasingTimeMSec>();
}

namespace {

// Catalogue ids of the armour.
constexpr int kLightArmour = 801, kHeavyArmour = 811;

bool IsWeaponGroup(CS_ModeShopItemType group) {
  return group != CS_ModeShopItemType::None && group != CS_ModeShopItemType::EQUIPMENT;
}

// Returns the fraction by which the armour reduces the damage of head shots. Only the heavy armour has a helmet.
float HeadProtectionOf(CS_ArmorType armour) {
  constexpr float kPercent = 0.01f;
  if (armour != CS_ArmorType::Heavy) return 0;
  return static_cast<float>(ItemRecord(CRCType::WEARS, kHeavyArmour)["stPHe"].Number()) * kPercent;
}

}  // namespace

Shop::Shop(ModeFlow& flow)
    : _flow(flow),
      _rounds(dynamic_cast<RoundsFlow*>(&flow)),
      _tuning(ModeTuning::Read<ShopTuning>(flow.Type())),
      _goods(ModeTuning::GoodsOf(flow.Type())) {}

// --- Money. Clients also calculate it: they add the same rewards, and reset the money at the same times

void Shop::OnReset() {
  _customers.clear();
  _lostInARow.clear();
}

void Shop::OnState(GameModeState state) {
  if (!_rounds || state != GameModeState::EquipmentChoosing) return;
  _sellsUntil = _flow.EndsAt() + _tuning.AdditionalPurchasingTimeMSec;
  if (!_rounds->BeginsHalf()) return;
  _customers.clear();
  _lostInARow.clear();
  if (_tuning.FirstRoundMoneyAmount == 0) return;
  for (Fighter& fighter : _flow.GetFight().Fighters()) fighter.money = _tuning.FirstRoundMoneyAmount;
}

// Forgets which weapons a player who rejoins has bought, because his client has forgotten them, too. He keeps his
// money.
void Shop::OnArrival(Fighter& fighter) {
  Customer& customer = _customers[fighter.actor];
  customer = {.hasBegun = customer.hasBegun};
}

void Shop::OnSpawn(Fighter& fighter) {
  Customer& customer = _customers[fighter.actor];
  customer.kept.clear();
  for (const int id : std::exchange(customer.keptGrenades, {}))
    _flow.GetFight().GetProjectiles().GiveGrenade(fighter, id);
  if (!_rounds || _flow.IsWarmingUp() || std::exchange(customer.hasBegun, true) || fighter.money > 0) return;
  _flow.GetFight().Reward(fighter, RewardType::LosePistolRound);
}

void Shop::OnRoundWon(BattleTeam winner) {
  constexpr RewardType kConsolations[] = {RewardType::Lose0RoundInRow, RewardType::Lose1RoundInRow,
                                          RewardType::Lose2RoundInRow, RewardType::Lose3RoundInRow};
  for (const BattleTeam team : {BattleTeam::Swat, BattleTeam::Terror}) {
    if (team == winner) {
      _lostInARow[team] = 0;
      continue;
    }
    const size_t row = std::min<size_t>(_lostInARow[team]++, std::size(kConsolations) - 1);
    for (Fighter& fighter : _flow.GetFight().Fighters()) {
      if (fighter.team == team) _flow.GetFight().Reward(fighter, kConsolations[row]);
    }
  }
}

// --- equipment

void Shop::Equip(const Fighter& fighter, Gear& gear) const {
  const auto found = _customers.find(fighter.actor);
  const Customer customer = found != _customers.end() ? found->second : Customer();
  // The kit is only sent if the fighter has died in the last round. Clients already know that of a survivor.
  gear.isKitSent = customer.kept.empty();
  gear.armourType = static_cast<uint8_t>(customer.armour);
  gear.armour = customer.armourPoints;
  gear.protection.head += HeadProtectionOf(customer.armour);
  if (!customer.kept.empty()) {
    // Remove all weapons first, also the default pistol. The fighter may have dropped it in the last round.
    gear.KeepWeapons([](const WeaponStats&) { return false; });
    for (const WeaponStats& weapon : customer.kept) gear.Take(weapon);
    return;
  }
  if (_rounds) return;
  if (customer.pistol != 0) gear.Take(GearBuilder::WeaponOf(customer.pistol).value());
  // Ids of all weapons in the shop except pistols, because every fighter already has a pistol.
  std::vector<int> candidates;
  for (const auto& [group, items] : _goods.Shop) {
    const bool isMeant = IsWeaponGroup(group) && group != CS_ModeShopItemType::PISTOLS;
    if (isMeant) std::ranges::transform(items, std::back_inserter(candidates), &Item::ID);
  }
  const bool hasOwn = !customer.spawnsWithRandomWeapon && customer.weapon != 0;
  const int id = hasOwn ? customer.weapon : candidates.at(Random::Range(0, static_cast<int>(candidates.size())));
  gear.Take(GearBuilder::WeaponOf(id).value());
}

// At the end of a round, the survivors are killed, too, because only dead fighters can spawn in the next one. But they
// keep their weapons and grenades.
void Shop::OnDying(Fighter& fighter) {
  Customer& customer = _customers[fighter.actor];
  if (!_rounds || !_flow.IsClosing() || _flow.IsWarmingUp()) {
    customer.armour = {};
    customer.armourPoints = 0;
    return;
  }
  Arsenal& arsenal = fighter.life->arsenal;
  for (const Arsenal::Weapon& weapon : arsenal.Weapons()) customer.kept.push_back(weapon.stats);
  for (const Arsenal::Grenade& grenade : arsenal.Grenades()) {
    customer.keptGrenades.insert(customer.keptGrenades.end(), grenade.left, grenade.stats.sent.GrenadeID);
  }
}

// --- purchases

bool Shop::Serve(uint8_t client, const OperationRequest& operation) {
  switch (KindOf(operation)) {
    case GameModeUniqueOperationType::CS_BuyGameModeShopItem:
      ServeModeRequest(*this, _flow, client, operation, &Shop::ServeBuy, Result::CantFindPlayer);
      return true;
    case GameModeUniqueOperationType::CS_ToggleRandomWeaponState: {
      const auto request = Decode<CS_ToggleRandomWeaponStateRequest>(operation.parameters);
      CS_ToggleRandomWeaponStateResponse response;
      response.BotActorID = request.BotActorID;
      if (const Fighter* const fighter = _flow.GetFight().FindActing(client, request.BotActorID)) {
        bool& spawnsWithRandomWeapon = _customers[fighter->actor].spawnsWithRandomWeapon;
        response.RandomWpnState = spawnsWithRandomWeapon = !spawnsWithRandomWeapon;
      } else {
        response.Result = Result::CantFindPlayer;
      }
      _flow.GetFight().Clients().Answer(client, ResponseOf(response));
      return true;
    }
    default:
      return false;
  }
}

Shop::Result Shop::ServeBuy(Fighter& fighter, const CS_BuyGameModeShopItemRequest& request,
                            CS_BuyGameModeShopItemResponse& response, CS_BuyGameModeShopItemEvent& event) {
  response.ShopItemType = event.ShopItemType = request.ShopItemType;
  response.ItemIndex = event.ItemIndex = request.ItemIndex;
  event.ActorID = fighter.actor;
  Customer& customer = _customers[fighter.actor];
  const int weapon = customer.spawnsWithRandomWeapon ? 0 : customer.weapon;
  const int ofNextLife = request.ShopItemType == CS_ModeShopItemType::PISTOLS ? customer.pistol : weapon;
  // The fighter has chosen a weapon. From now on he no longer spawns with a random one, even if this purchase is
  // refused. His client does the same.
  if (IsWeaponGroup(request.ShopItemType)) customer.spawnsWithRandomWeapon = false;
  if (const Result wrong = MayBuy(fighter); wrong != Result::OK) return wrong;
  const auto group = std::ranges::find(_goods.Shop, request.ShopItemType, [](const auto& row) { return row.first; });
  if (group == _goods.Shop.end()) return Result::UnknownInGameShopGroup;
  const auto item = std::ranges::find(group->second, request.ItemIndex, &Item::Index);
  if (item == group->second.end()) return Result::UnknownInGameShopItem;
  // In modes with respawns, a fighter can buy the weapon that he carries if he would spawn with another one.
  const bool keepsIt = _rounds || ofNextLife == item->ID;
  if (IsWeaponGroup(group->first) && keepsIt && fighter.life->arsenal.WithID(item->ID)) return Result::AlreadyHasWeapon;
  if (fighter.money < item->Cost) return Result::NotEnoughMoney;
  const Result result = Deliver(fighter, group->first, *item);
  if (result == Result::OK) fighter.money -= item->Cost;
  return result;
}

// Whether the fighter may buy something now. The request may have been delayed in transit, so it is enough if he was
// allowed to buy shortly before.
Shop::Result Shop::MayBuy(const Fighter& fighter) const {
  const int asked = _flow.GetFight().Now() - BattleTime::kMaxEventDelayMSec;
  if (!fighter.life) return Result::WrongPlayerState;
  if (!_rounds) return asked < fighter.life->shieldUntil ? Result::OK : Result::PlayerIsVulnerable;
  const bool isOpen = _flow.State() == GameModeState::EquipmentChoosing || _flow.State() == GameModeState::Round;
  if (!isOpen || asked > _sellsUntil) return Result::PurchasingPeriodHasBeenFinished;
  const MapPlaces* const places = _flow.GetFight().Places();
  const bool wasAtHisBase =
      places && std::ranges::any_of(places->BuyAreas, [&](const MapPlace& area) {
        constexpr float kToleranceMetres = 1;  // the fighter may have moved since his last update
        return area.Team == _flow.BaseOf(fighter.team) && fighter.life->moveHistory.Any(asked, [&](const Vec3& feet) {
          return Distance(area.Position, feet) < area.Radius + kToleranceMetres;
        });
      });
  return wasAtHisBase ? Result::OK : Result::OutOfPurchasingArea;
}

Shop::Result Shop::Deliver(Fighter& fighter, CS_ModeShopItemType group, const Item& item) {
  using Type = GameModeConfigs::InGameShopConfig::EquipmentType;
  Fight& fight = _flow.GetFight();
  if (IsWeaponGroup(group)) {
    Customer& customer = _customers[fighter.actor];
    (group == CS_ModeShopItemType::PISTOLS ? customer.pistol : customer.weapon) = item.ID;
    return fight.GetDroppedWeapons().Give(fighter, GearBuilder::WeaponOf(item.ID).value()) ? Result::OK
                                                                                           : Result::UnknownError;
  }
  switch (item.Type) {
    case Type::Armor:
      return DeliverArmour(fighter, item);
    case Type::Grenade:
      return DeliverGrenade(fighter, item);
    case Type::DefuseKit: {
      auto* const kits = _flow.Find<DefuseKits>();
      if (!kits) return Result::UnsupportedInGameShopItem;
      if (fighter.team != BattleTeam::Swat) return Result::WrongTeam;
      if (kits->Has(fighter)) return Result::AlreadyHasDefuseKit;
      kits->Give(fighter);
      return Result::OK;
    }
    default:
      return Result::UnsupportedInGameShopItem;
  }
}

Shop::Result Shop::DeliverGrenade(Fighter& fighter, const Item& item) {
  const std::optional<GrenadeStats> grenade = GearBuilder::GrenadeOf(item.ID);
  if (!grenade) return Result::UnsupportedInGameShopItem;
  const Arsenal::Grenade* const held = fighter.life->arsenal.GrenadeInSlot(grenade->slot);
  if (held && held->left > 0) {
    if (held->stats.sent.GrenadeID != item.ID) return Result::GrenadeSlotIsBusyByAnotherGrenade;
    if (held->left >= grenade->sent.MaxCountForSpawn) return Result::GrenadeSlotIsFull;
  }
  return _flow.GetFight().GetProjectiles().GiveGrenade(fighter, item.ID) ? Result::OK : Result::UnknownError;
}

Shop::Result Shop::DeliverArmour(Fighter& fighter, const Item& item) {
  const CS_ArmorType type = item.ID == kLightArmour ? CS_ArmorType::Light : CS_ArmorType::Heavy;
  Customer& customer = _customers[fighter.actor];
  const bool isUndamaged = fighter.life->vitals.armour >= fighter.gear.armour;
  if (customer.armour == CS_ArmorType::Heavy && type == CS_ArmorType::Light) return Result::AlreadyHasHeavyArmor;
  if (customer.armour == type && isUndamaged) {
    return type == CS_ArmorType::Light ? Result::LightArmorIsFull : Result::HeavyArmorIsFull;
  }
  fighter.gear.protection.head += HeadProtectionOf(type) - HeadProtectionOf(customer.armour);
  customer.armour = type;
  fighter.gear.armourType = static_cast<uint8_t>(type);
  fighter.gear.armour = fighter.life->vitals.armour = customer.armourPoints = GearBuilder::ArmourOf(item.ID);
  fighter.life->hasHealthChanged = true;
  // Clients must know the new points first. Otherwise they take the new armour for a damaged one that can be replaced.
  _flow.GetFight().SendChanges();
  CS_ArmorTypeChangedEvent event;
  event.ActorID = fighter.actor;
  event.CurrentArmorType = type;
  _flow.GetFight().SendToAll(event);
  return Result::OK;
}

}  // namespace backend
