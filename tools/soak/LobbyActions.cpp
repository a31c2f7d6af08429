/*
 * Acts as a lobby user by calling the game's own managers with random choices. DoSomething draws
 * an entry from a weighted table and runs its function, whose result decides whether the caller
 * gets the entry's name or an empty text. No state is kept here: what a function does depends on
 * what the managers hold at that moment, so the same one may found a clan now and leave it later.
 * TryOn instead walks through owned items and shop models by a number that the caller counts up. A
 * kit must be selected before either is called, because Kit() dereferences it.
 */
#include "tools/soak/LobbyActions.h"

#include "engine/base/Math.h"
#include "engine/scene/Template.h"
#include "game/profile/ChangeNameManager.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Card.h"
#include "game/profile/items/Chests.h"
#include "game/profile/items/Wear.h"
#include "game/profile/kits/LocalWeaponPartSlot.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/progression/achievements/AchievementManager.h"
#include "game/progression/levels/SEventsManager.h"
#include "game/progression/quests/DailyQuestsManager.h"
#include "game/progression/tracks/ArmoryManager.h"
#include "game/progression/tracks/GroupedSeasonPass.h"
#include "game/progression/tracks/WayToGloryManager.h"
#include "game/rooms/RoomConnectorsFactory.h"
#include "game/shop/BankManager.h"
#include "game/shop/chests/ShopChestsManager.h"
#include "game/shop/store/InAppPurchasesManager.h"
#include "game/social/ClanExtended.h"
#include "game/social/ClansAjaxManager.h"
#include "game/social/FriendsManager.h"
#include "game/social/LocalUserClan.h"
#include "game/social/SquadController.h"
#include "game/social/SquadInvitationManager.h"
#include "game/social/net/SocialNetworkManager.h"
#include "game/social/net/clan/ClanNetworkManager.h"
#include "game/startup/ConnectionManager.h"

using namespace engine;

namespace soak {

namespace {

// Returns a random element of a list of pointers, or null.
auto AnyOf(const auto& list) -> decltype(std::to_address(list[0])) {
  // The index is valid because Range leaves out its upper end. to_address makes the result a plain
  // pointer, whether the list holds raw or smart ones.
  return list.empty() ? nullptr : std::to_address(list[Random::Range(0, static_cast<int>(list.size()))]);
}

// Calls `action` with a random element. Returns false for an empty list.
bool WithAny(const auto& list, const auto& action) {
  // The result only says that there was an element. What `action` returns is dropped, so a refused
  // request still counts as done.
  auto* const chosen = AnyOf(list);
  if (chosen) action(chosen);
  return chosen;
}

UserKit& Kit() {
  return *LocalUser::KitsCtrl().SelectedKit();
}
Inventory& Owned() {
  return Inventory::Instance();
}
SocialNetworkManager& Social() {
  return ConnectionManager::SocialNetworkManager();
}
FriendsManager& Friends() {
  return FriendsManager::Instance();
}
Squad* OwnSquad() {
  return SquadController::Instance().CurrentSquad();
}

// Puts quotes, braces, a tag and Cyrillic letters into one line, so that chat text passes through
// escaping and encoding on its way. The number makes repeated lines unlikely.
std::string AnyLine() {
  return Format("Gg, ещё раз? \"{0}\" {{1}} <b>", Random::Range(0, 1'000'000));
}

// --- the account

bool Equip() {
  // Range gives 0 to 4, so `default` stands for 4 alone and the five kinds of items are equally
  // likely.
  switch (Random::Range(0, 5)) {
    case 0:
      return WithAny(Owned().Wears(), [](Wear* wear) { Kit().View.Dress(wear, false); });
    case 1:
      return WithAny(Owned().Grenades(), [](Grenade* grenade) { Kit().GrenadeSlot.Set(grenade, true, false); });
    case 2:
      return WithAny(Owned().Boosters(), [](Booster* booster) {
        // Toggles the booster: one that is already set is taken out, so that the slot also becomes
        // empty at times.
        Kit().BoosterSlot.IsSet(booster) ? Kit().BoosterSlot.Unset(booster) : Kit().BoosterSlot.Set(booster, false);
      });
    case 3:
      // The slot is 1 or 2, as Range excludes the 3.
      return WithAny(Owned().Killstreaks(),
                     [](KillStreak* streak) { Kit().KillStreakSlot.Set(streak, Random::Range(1, 3), false); });
    default:
      return WithAny(Owned().Weapons(), [](Weapon* weapon) { Kit().WeaponSlot.Set(weapon, true, false); });
  }
}

bool FitPart() {
  Weapon* const weapon = Kit().WeaponSlot[WeaponSlot::Main];
  WeaponPart* const part = AnyOf(Owned().WeaponParts());
  // The part is drawn from all owned parts, not only from those for this weapon, so a player with
  // many parts often gets false here.
  if (!weapon || !part || !weapon->IsWeaponPartSuitable(part)) return false;
  Owned().SetWeaponParts(weapon, {part});
  return true;
}

bool ChangeCard() {
  return WithAny(Owned().Cards(), [](Card* card) { LocalUser::SetCardId(card->ItemID, false); });
}

bool ChangeKit() {
  UserKitsController& kits = LocalUser::KitsCtrl();
  // An empty kit stands for a slot that is not bought yet. Choosing it buys the slot but does not
  // select it; a later call can do that.
  return WithAny(kits.Kits(),
                 [&](UserKit* kit) { kit->IsEmpty ? kits.BuyNewSlot(kit->Slot, {}) : kits.SelectKit(kit->Slot); });
}

// Changes the player's name to one of a few, so that some are taken.
bool Rename() {
  // The second argument is true when no free change is left. The result of Rename is true whatever
  // becomes of the request, which is why the report speaks of names asked for.
  ChangeNameManager::ChangeName(Format("Name{0}", Random::Range(0, 500)), LocalUser::FreeChangeName() == 0);
  return true;
}

// --- the shop

bool BuyItem() {
  ShopManager& shop = ShopManager::Instance();
  // Items that are disabled or locked are passed over before the shop is asked, so they end as an
  // impossible action and not as a failed purchase.
  const auto isForHim = [](const CCItem& item) { return item.State == ItemStateType::Enable && !item.IsLocked(); };
  const auto buyAny = [&](const auto& list, const auto& buy) {
    auto* const item = AnyOf(list);
    return item && isForHim(*item) && buy(*item);
  };
  switch (Random::Range(0, 5)) {
    case 0:
      return buyAny(shop.Wears, [&](Wear& wear) { return shop.BuyWear(wear); });
    case 1:
      return buyAny(shop.KillStreaks, [&](KillStreak& streak) { return shop.BuyKillStreak(streak, 1); });
    case 2:
      return buyAny(shop.Grenades, [&](Grenade& grenade) { return shop.BuyGrenade(grenade, DurationType::DAY); });
    case 3: {
      // A part is bought for the weapon in the main slot and drawn from its possible parts.
      // Without such a weapon, `part` is null and the result is false.
      Weapon* const weapon = Kit().WeaponSlot[WeaponSlot::Main];
      auto* const part = weapon ? AnyOf(weapon->PossibleParts) : nullptr;
      return part && isForHim(*part) && shop.BuyWeaponPart(*part, *weapon);
    }
    default:
      return buyAny(shop.Weapons, [&](Weapon& weapon) { return shop.BuyWeapon(weapon); });
  }
}

bool UpgradeItem() {
  ShopUpgradesManager& upgrades = ShopManager::Instance().UpgradesManager;
  // A running upgrade is finished before a new one is begun, so a delayed upgrade takes two calls:
  // one starts it, and a later one that still finds it running ends it.
  if (BaseUpgrade* const running = upgrades.CurrentActiveDelayedUpgrade())
    return upgrades.ForceFinishKillstreakUpgrade(*running, 0);
  const auto* const item = AnyOf(Owned().Owned<IUpgradableCCItem>());
  // `Upgrade` is dereferenced below, so this check must stay ahead of it.
  if (!item || !item->IsBuyed || !item->CanBeUpgradedToNextLevel()) return false;
  BaseUpgrade& next = *item->Upgrade;
  switch (item->ItemType()) {
    case CCItemType::WEAPON:
      return upgrades.BuyWeaponUpgrade(next);
    case CCItemType::WEAR:
      return upgrades.BuyWearUpgrade(next);
    // Whatever is neither a weapon nor a wear is upgraded as a killstreak. A new kind of
    // upgradable item needs its own case.
    default:
      return upgrades.BuyKillStreakUpgrade(next, 0);
  }
}

bool OpenChest() {
  ShopChestsManager& chests = ShopChestsManager::Instance();
  auto* const offer = AnyOf(ShopManager::Instance().Chests);
  // Only offers with IsShop are bought; the others are opened as video chests.
  if (offer->IsShop) return chests.BuyChest(*offer);
  return chests.OpenVideoChest(offer->Type, "soak", "1");
}

// Orders a product in the platform's store. The store's confirmation popup is handled like any other.
bool OrderInStore() {
  const auto& products = BankManager::Instance().BankIAPItems();
  // True means that an order was placed, not that the purchase went through.
  return WithAny(products, [](const BaseIAPItem* product) {
    InAppPurchasesManager::Instance().Purchase(product->SystemName, {});
  });
}

bool TradePlans() {
  return WithAny(Owned().Blueprint(), [](Blueprint* plan) {
    ShopManager& shop = ShopManager::Instance();
    // A plan that cannot be crafted yet is sold, one piece at a time, so plans do not only pile
    // up.
    plan->CanBeCrafted() ? shop.CraftBlueprint(*plan) : shop.SellBlueprints(*plan, 1);
  });
}

// --- rewards

bool ClaimQuest() {
  DailyQuestsManager& quests = DailyQuestsManager::Instance();
  const ActiveQuest* const quest = quests.GetCurrentQuest();
  if (!quest || !quest->IsCompleted()) return false;
  quests.CompleteAndTakeReward(*quest);
  return true;
}

bool ClaimAchievement() {
  AchievementManager& achievements = AchievementManager::Instance();
  // Takes the first achievement with a reward waiting, not a random one. The search and the
  // comparison with end() must use the same list.
  const auto earned = std::ranges::find_if(achievements.Achievements(), &Achievement::CanTakeReward);
  return earned != achievements.Achievements().end() && achievements.GetAchievementReward(earned->ID, {});
}

bool ClaimSeasonStep() {
  SeasonsManager& seasons = SeasonsManager::Instance();
  const auto pass = seasons.CurrentPass();
  if (!pass) return false;
  // A pass that is not open yet is activated first, and this counts as a claim. Its steps can be
  // taken by later calls.
  return pass->IsOpened() ? seasons.TakeSeasonPassStepReward(*pass->Common, {})
                          : seasons.ActivateSeasonPass(*pass->Common, {});
}

bool ClaimGloryStep() {
  WayToGloryManager& glory = WayToGloryManager::Instance();
  const auto* const next = glory.NextReward();
  return next && glory.TakeWayToGloryStepReward(*next, {});
}

bool ConfirmLevel() {
  SEventsManager& levels = SEventsManager::Instance();
  // front() needs a level in the list. One call confirms one level, so several new levels take
  // several calls.
  if (levels.NewLevels().empty()) return false;
  levels.Confirm(levels.NewLevels().front());
  return true;
}

// Claims a random reward.
bool Claim() {
  constexpr bool (*kClaims[])() = {&ClaimQuest,
                                   &ClaimAchievement,
                                   &ClaimSeasonStep,
                                   &ClaimGloryStep,
                                   &ConfirmLevel,
                                   [] { return SeasonsManager::Instance().TakeDailyBonusStepReward({}); },
                                   [] { return ArmoryManager::Instance().TakeArmoryStepReward({}); }};
  // Starts at a random entry and goes round the table until one claim succeeds. With 7 entries and
  // a start at 5 the order is 5, 6, 0, 1, 2, 3, 4. So one call claims at most one reward, and it
  // returns false only after all of them have failed.
  const int first = Random::Range(0, std::size(kClaims));
  for (size_t i = 0; i < std::size(kClaims); ++i) {
    if (kClaims[(first + i) % std::size(kClaims)]()) return true;
  }
  return false;
}

// --- friends and clans

// A user with an id close to the player's own, who may be offline or not exist.
int Neighbour() {
  // User 10 gets one of 7 to 9 or 11 to 13. Players with close ids thus choose each other often,
  // which lets requests and invitations meet. For user 2 an offset of -3 would give -1, which is
  // raised to 1, the lowest id.
  return std::max(LocalUser::UserID() + Random::Range(1, 4) * (Random::Value() < 0.5f ? 1 : -1), 1);
}

bool ChangeFriends() {
  const bool accepts = Random::Value() < 0.8f;
  // Waiting requests are answered first, four of five with yes. Only a player without any turns to
  // a neighbour.
  if (const auto* const request = AnyOf(Friends().InboxRequests())) {
    return accepts ? Social().SendOpAcceptFriendRequest(request->UserID)
                   : Social().SendOpRejectFriendRequest(request->UserID);
  }
  const int other = Neighbour();
  // An existing friendship or an open request is ended in one of five cases; otherwise the call
  // returns false. Ties therefore form faster than they break, and a second request to the same
  // user is not sent.
  if (Friends().IsFriend(other)) return !accepts && Social().SendOpRemoveFriendRequest(other);
  if (Friends().HaveOutboxRequest(other)) return !accepts && Social().SendOpCancelOutboxFriendRequest(other);
  return Social().SendOpAddFriendRequest(other);
}

// Founds a clan with one of a few names, so that some are taken.
bool FoundClan() {
  const int number = Random::Range(10, 500);
  // Name and tag share the number, so two players who draw the same one, such as 42, clash in
  // both.
  return ClansAjaxManager::Instance().CreateClan(Format("Clan {0}", number), Format("T{0}", number), "", {}) ==
         ClanRequestState::OK;
}

bool ChangeClan() {
  ClansAjaxManager& clans = ClansAjaxManager::Instance();
  // A member leaves in 40 of 100 calls and does nothing in the others, so that clans last long
  // enough for ShareInClan and Chat.
  if (const Clan* const own = LocalUserClan::Clan())
    return Random::Value() < 0.4f && clans.LeaveClan(*own, {}) == ClanRequestState::OK;
  if (Random::Value() < 0.3f) return FoundClan();
  // `found` can be null, hence the check. The captured reference denotes the manager and not a
  // local variable, so the callback does not depend on this function's frame. The result is true
  // once the list is requested, even if no clan is entered.
  clans.GetClansList({&clans, [&clans](const std::vector<std::shared_ptr<Clan>>* found) {
                        if (found) WithAny(*found, [&](const Clan* clan) { clans.TryEnterClan(*clan, {}); });
                      }});
  return true;
}

bool Chat() {
  const Friend* const other = AnyOf(Friends().Friends());
  // The channel is drawn before it is known whether the player has it. Without a clan, squad or
  // friend the matching case returns false and no other channel is tried.
  switch (Random::Range(0, 3)) {
    case 0:
      return LocalUserClan::Clan() && ConnectionManager::ClanNetworkManager().SendChatMessage(AnyLine());
    case 1:
      return OwnSquad() && Social().SendOpSquadChatMessage(AnyLine());
    default:
      return other && Social().SendOpSendPrivateChatMessageRequest(other->UserID, AnyLine());
  }
}

// A random action in the player's clan; most often it requests or donates blueprints.
bool ShareInClan() {
  ClansAjaxManager& clans = ClansAjaxManager::Instance();
  const ClanExtended* const own = LocalUserClan::Clan();
  if (!own) return false;
  // One draw decides everything: below 0.03 a member is removed, up to 0.15 a member's access
  // level changes, up to 0.35 blueprints are requested, and above that they are donated. The inner
  // test for 0.03 works only inside the branch for 0.15.
  const float lot = Random::Value();
  if (lot < 0.15f) {
    const ClanMember& member = *std::next(own->Members.begin(), Random::Range(0, std::ssize(own->Members)))->second;
    if (lot < 0.03f) return clans.RemoveMember(member, *own, {}) == ClanRequestState::OK;
    return clans.ChangeMemberAccessLevel(member, *own, MemberAccessLevel{Random::Range(2, 5)}, {}) ==
           ClanRequestState::OK;
  }
  // `plan` is also null when the player owns no blueprints; then he goes on to donate instead.
  if (const Blueprint* const plan = lot < 0.35f ? AnyOf(Owned().Blueprint()) : nullptr) {
    return clans.AskBlueprints(*own, *plan, {}) == ClanRequestState::OK;
  }
  // any_of stops at the first donation that is accepted, so a call gives at most one blueprint.
  // Without open requests the result is false.
  return std::ranges::any_of(own->BlueprintsRequests, [&](const auto& entry) {
    return clans.DonateBlueprints(*own, *entry.second, 1, {}) == ClanRequestState::OK;
  });
}

bool GatherSquad() {
  if (OwnSquad())
    return Random::Value() < 0.25f ? Social().SendOpLeaveSquad() : Social().SendOpInviteToSquad(Neighbour());
  const social::SquadProfile profile{.Name = LocalUser::Name(), .UserLevel = LocalUser::Level()};
  const auto& invitations = ConnectionManager::SquadInvitationManager().ReceivedInvitation();
  // The check for an empty list must come first, since max needs at least one element. With an
  // invitation, 80 of 100 calls join, 8 create a squad of their own (0.2 * 0.4) and 12 do nothing.
  if (!invitations.empty() && Random::Value() < 0.8f) {
    return Social().SendOpJoinSquad(std::ranges::max(invitations, {}, &Squad::ReceivedInvitation::SquadID).SquadID,
                                    profile);
  }
  return Random::Value() < 0.4f &&
         Social().SendOpCreateSquad(profile, Squad::LobbyType::Open, Squad::GetDefaultMapMode(), "Harbor");
}

bool Search() {
  Squad* const squad = OwnSquad();
  // Only the owner of a squad with at least two members searches for the whole squad. Ordinary
  // members and an owner who is alone join a room by themselves.
  const bool isLeader = squad && squad->OwnerID == LocalUser::UserID() && squad->Members().size() > 1;
  if (isLeader) return RoomConnectorsFactory::FindSquadRoom(squad);
  constexpr GameModeType kModes[] = {GameModeType::TEAM_DEATHMATCH, GameModeType::DEATHMATCH, GameModeType::NONE};
  return RoomConnectorsFactory::FastJoinRoom(kModes[Random::Range(0, std::size(kModes))]);
}

// `name` is what DoSomething returns on success, and `weight` is the entry's share relative to the
// sum of all weights. `run` is a plain function pointer, so an action cannot carry state of its
// own.
struct Action {
  std::string_view name;
  int weight;
  bool (*run)();
};
// The weights add up to 154, so equipping makes up 25 of 154 draws. They need no fixed sum,
// because DoSomething adds them up itself.
constexpr Action kActions[] = {{"items equipped", 25, &Equip},
                               {"parts fitted", 8, &FitPart},
                               {"cards changed", 5, &ChangeCard},
                               {"things bought", 6, &BuyItem},
                               {"things upgraded", 5, &UpgradeItem},
                               {"chests opened", 5, &OpenChest},
                               {"orders in the store", 4, &OrderInStore},
                               {"plans traded", 4, &TradePlans},
                               {"kits chosen", 3, &ChangeKit},
                               {"names asked for", 1, &Rename},
                               {"rewards claimed", 12, &Claim},
                               {"friendships changed", 8, &ChangeFriends},
                               {"clans changed", 4, &ChangeClan},
                               {"wishes and gifts in clans", 10, &ShareInClan},
                               {"lines written", 22, &Chat},
                               {"squad operations", 24, &GatherSquad},
                               {"searches", 8, &Search}};

}  // namespace

std::string_view DoSomething() {
  int weights = 0;
  for (const Action& action : kActions) weights += action.weight;
  int lot = Random::Range(0, weights);
  // Subtracts weights until the lot falls below 0. A lot of 30 leaves 5 after the first entry and
  // -3 after the second, which is chosen. As the lot is smaller than the sum, the loop ends within
  // the table.
  const Action* action = kActions;
  while ((lot -= action->weight) >= 0) ++action;
  return action->run() ? action->name : "";
}

// Loads the model of the shop's item with this index. The model stays in memory. Returns false if there is no such
// item.
static bool LoadModelForSale(size_t number) {
  // The list is rebuilt on each call, and `number` counts through weapons, then wears, then parts.
  // The shop's lists must keep their order between calls, or models are skipped or loaded twice.
  std::vector<std::string> models;
  const auto add = [&](std::string_view folder, const auto& items) {
    for (const auto& item : items) models.push_back(Format("Models/{0}/{1}", folder, item->SystemName));
  };
  const ShopManager& shop = ShopManager::Instance();
  add("Weapons", shop.Weapons);
  add("Wears", shop.Wears);
  add("WeaponParts", shop.WeaponParts);
  if (number < models.size()) Templates::Load(models[number]);
  return number < models.size();
}

bool TryOn(size_t number) {
  const std::vector<CCItem*> items = Owned().Owned<CCItem>();
  // With 40 owned items, number 42 means the shop's model 2. If the player gains an item between
  // two calls, the border moves and a model comes up twice.
  if (number >= items.size()) return LoadModelForSale(number - items.size());
  CCItem* const item = items[number];
  if (dynamic_cast<Grenade*>(item) || dynamic_cast<Booster*>(item)) {
    item->EquipToLocalUser(false);
  } else if (auto* const streak = dynamic_cast<KillStreak*>(item)) {
    Kit().KillStreakSlot.Set(streak, KillStreakSlot::First, false);
  } else if (auto* const weapon = dynamic_cast<Weapon*>(item)) {
    Kit().WeaponSlot.Set(weapon, true, false);
  } else if (auto* const wear = dynamic_cast<Wear*>(item)) {
    Kit().View.Dress(wear, false);
    // Also loads the model for the fighter, because the lobby only shows the wears of one team.
    Templates::Load("Models/Fighters/" + wear->SystemName);
  } else if (dynamic_cast<Card*>(item)) {
    LocalUser::SetCardId(item->ItemID, false);
  } else if (dynamic_cast<WeaponPart*>(item)) {
    // A part's model is loaded without fitting the part, as that would need a suitable weapon.
    Templates::Load("Models/WeaponParts/" + item->SystemName);
  }
  // Also true for an item that fits none of the branches, because false would tell the caller that
  // there are no more.
  return true;
}

std::string_view LeaveSquad() {
  // The same name as that of GatherSquad in kActions, so that both count as one kind in the
  // report. Keep the two texts equal.
  return OwnSquad() && Social().SendOpLeaveSquad() ? "squad operations" : "";
}

}  // namespace soak
