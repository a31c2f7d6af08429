/*
 * Turns what the client knows and what the server stores into maps of named texts, and reports the
 * first name whose texts differ. AccountOfLocalUser gathers the client's managers into the
 * server's own Account type, so that FactsOf can describe both sides with the same code. Before
 * that, FirstDifference adjusts copies of both accounts where the two sides may rightly differ.
 * Clans have different types on the two sides, so their facts are written out separately.
 * MakeVeteran stands apart: it fills an account with possessions.
 */
#include "tools/soak/AccountDiff.h"

#include "backend/rules/Catalogue.h"
#include "backend/rules/SetPacks.h"
#include "engine/json/Json.h"
#include "game/profile/catalogue/BaseData.h"
#include "game/profile/items/BaseUpgrade.h"
#include "game/profile/items/Blueprint.h"
#include "game/profile/items/Card.h"
#include "game/profile/items/Chests.h"
#include "game/profile/items/Logo.h"
#include "game/profile/items/Medal.h"
#include "game/profile/items/Wear.h"
#include "game/profile/kits/LocalKitSlots.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/ProfileParts.h"
#include "game/progression/achievements/AchievementManager.h"
#include "game/progression/events/GameEventsManager.h"
#include "game/progression/gacha/GachaManager.h"
#include "game/progression/quests/DailyQuestsManager.h"
#include "game/progression/tracks/ArmoryManager.h"
#include "game/progression/tracks/SeasonsManager.h"
#include "game/shop/store/SubscriptionsManager.h"
#include "game/social/ClanExtended.h"
#include "game/social/FriendsManager.h"
#include "game/social/LocalUserClan.h"

using namespace engine;
using backend::Account;

namespace soak {

namespace {

// Wears are stored by their distance from CCWearType::Hats, so Hats has index 0 and the next value
// of the enumeration index 1. A type in PlayerView::kSlots that lies outside the array makes at()
// throw.
Loadout LoadoutOf(const UserKit& kit) {
  Loadout loadout{.weapons = kit.WeaponSlot.GetSlotIDs(),
                  .grenades = kit.GrenadeSlot.GetSlotIDs(),
                  .boosters = kit.BoosterSlot.GetSlotIDs(),
                  .killStreaks = kit.KillStreakSlot.GetSlotIDs()};
  for (const CCWearType type : PlayerView::kSlots) {
    loadout.wears.at(static_cast<int>(type) - static_cast<int>(CCWearType::Hats)) = kit.View.GetWearID(type);
  }
  return loadout;
}

// Copies the client's items into the structure that the server's account uses. FactsOf turns most
// of these records into JSON whole, so a field that is filled differently here shows up as a
// difference.
JSON_InventoryData OwnedItems() {
  const Inventory& inventory = Inventory::Instance();
  JSON_InventoryData owned;
  for (const Weapon* weapon : inventory.Weapons()) {
    const auto [s1, s2, s3, s4, s5, s6, s7, s8] = weapon->FittedParts().IDs();
    // The part IDs keep the order of their slots. The same parts in other slots therefore make a
    // different fact.
    owned.we.push_back({{.id = weapon->ItemID}, 0, s1, s2, s3, s4, s5, s6, s7, s8});
  }
  for (const Wear* wear : inventory.Wears()) owned.wr.push_back({wear->ItemID});
  for (const WeaponPart* part : inventory.WeaponParts()) owned.wep.push_back({part->ItemID});
  for (const Grenade* item : inventory.Grenades())
    owned.gr.push_back({static_cast<int16_t>(item->ItemID), item->Count});
  for (const Booster* item : inventory.Boosters())
    owned.bo.push_back({static_cast<int16_t>(item->ItemID), item->Count});
  for (const KillStreak* streak : inventory.Killstreaks()) {
    // An upgrade ID counts only while the upgrade is in progress. Otherwise it becomes 0, which
    // FactsOf describes as "ready".
    const bool isUpgrading = streak->Upgrade && streak->Upgrade->IsInProgress();
    owned.ks.push_back({streak->ItemID, isUpgrading ? streak->UpgradeID : 0});
  }
  for (const Card* card : inventory.Cards()) owned.cd.push_back({card->ItemID});
  for (const Logo* logo : inventory.Logos()) owned.lg.push_back({logo->ItemID});
  for (const Medal* medal : inventory.Medals()) owned.md.push_back({medal->ItemID});
  for (const auto& chest : inventory.Chests()) {
    owned.ch.push_back(
        {.opTime = chest->WhenChestWillBeUnlocked(), .cT = static_cast<uint32_t>(chest->Type), .cnt = chest->Count});
  }
  for (const Blueprint* plan : inventory.Blueprint()) owned.bp.push_back({plan->ID, plan->CurrentCount()});
  return owned;
}

// Gives an empty list as long as the manager is not initialized. FirstDifference takes an empty
// list as not loaded and then ignores the server's events too.
std::vector<backend::EventProgress> EventsOf(const BaseGameEventsManager& manager) {
  std::vector<backend::EventProgress> events;
  if (!manager.IsInited()) return events;
  for (const UserGameEventGroup& own : manager.UserGroups())
    events.push_back({.group = own.GroupID, .step = own.Step, .value = own.Value});
  return events;
}

// An account as text, for comparison: the name and value of each property. The order of lists is ignored.
using Facts = std::map<std::string, std::string>;

// Takes both maps by value because it adds names to them. The first loop gives the server's map an
// empty text for each name that it lacks, so that the second loop meets the names of both sides.
// If just the client knows ability 4.1, the result is "ability 4.1 is 'learnt', on the server ''".
// The map is sorted, so the first difference is the first by name, not the most important.
std::string FirstDifference(Facts believed, Facts stored) {
  for (const auto& [name, fact] : believed) stored[name];
  for (const auto& [name, fact] : stored) {
    if (believed[name] != fact) return Format("{0} is '{1}', on the server '{2}'", name, believed[name], fact);
  }
  return {};
}

// A fact's name contains the ID of the item, which is what makes the order of lists irrelevant.
// Whatever should be compared must be put into the text, and whatever may differ must stay out of
// it. A condition that skips an entry makes it equal to an entry that does not exist.
Facts FactsOf(const Account& account) {
  const auto& info = account.info;
  Facts facts{{"name", Format("{0}, {1} free changes", info.un, info.fcn)},
              {"level", ToText(info.lvl)},
              {"balances", ToJson(std::vector{info.vcur, info.rcur, info.pcur, info.scur, info.bcur, info.gcur,
                                              info.tcur, info.acur, info.dcur, info.fcur})},
              {"experience", ToText(info.exp.cur)},
              {"trophies", ToText(info.trop)},
              {"quests", Format("{0}, {1} paid", ToJson(account.quests.ids), account.quests.claimed)},
              {"armory", Format("{0} steps", account.armorySteps)},
              {"glory", Format("{0} steps", account.glorySteps)},
              {"clan", ToText(account.clan)},
              {"card", ToText(account.profile.cid)},
              {"logo", ToText(account.profile.lid)},
              {"medals", Format("{0} and {1}", account.profile.mid1, account.profile.mid2)},
              {"money box", account.moneyBox.lpig},
              {"deletion", ToText(account.deletionTime)}};
  // Two items of the same kind and ID share one name, so the later one replaces the earlier.
  const auto add = [&](const char* kind, const auto& items) {
    for (const auto& item : items) facts[Format("{0} {1}", kind, item.id)] = ToJson(item);
  };
  add("weapon", account.inventory.we);
  add("wear", account.inventory.wr);
  add("part", account.inventory.wep);
  add("grenade", account.inventory.gr);
  add("booster", account.inventory.bo);
  // Says whether an upgrade is running, but not which one, so two different upgrade IDs count as
  // equal.
  for (const auto& streak : account.inventory.ks)
    facts[Format("killstreak {0}", streak.id)] = streak.u_id != 0 ? "upgrading" : "ready";
  for (const auto& achievement : account.achievements) {
    // Progress towards an achievement that is not completed yet is not compared.
    if (achievement.c) facts[Format("achievement {0}", achievement.i)] = achievement.r ? "paid" : "reached";
  }
  // Leaves out the season of the daily rewards. The client counts a daily reward when the player takes it, the server
  // only when the next day begins.
  for (const auto& season : account.seasons) {
    if (season.sid != SeasonsManager::DAILY_REWARD_SEASON_ID)
      facts[Format("season {0}", season.sid)] = Format("at step {0}", season.s);
  }
  add("card", account.inventory.cd);
  add("logo", account.inventory.lg);
  add("medal", account.inventory.md);
  for (const auto& chest : account.inventory.ch) {
    // A chest entry with no count and no opening time equals a missing one, so it makes no
    // difference if one side keeps such an entry.
    if (chest.cnt > 0 || chest.opTime > 0)
      facts[Format("chest {0}", chest.cT)] = Format("{0}, opens at {1}", chest.cnt, chest.opTime);
  }
  const auto addEvents = [&](const char* kind, const std::vector<backend::EventProgress>& events) {
    for (const auto& each : events)
      facts[Format("{0} {1}", kind, each.group)] = Format("{0} points, at step {1}", each.value, each.step);
  };
  addEvents("event", account.timedEvents);
  addEvents("circular event", account.circularEvents);
  for (const auto& draw : account.gachas) {
    // A draw without prizes counts the same as no draw.
    if (!draw.prizes.empty()) facts[Format("draw {0}", draw.id)] = ToJson(draw.prizes);
  }
  for (const int pack : account.setPacks) facts[Format("pack {0}", pack)] = "bought";
  for (const auto& each : account.subscriptions)
    facts[Format("subscription {0}", each.sid)] = Format("until {0}, at step {1} from {2}", each.eD, each.st, each.nT);
  for (const auto& ability : account.abilities) facts[Format("ability {0}.{1}", ability.i, ability.l)] = "learnt";
  add("plan", account.inventory.bp);
  for (const auto& [number, kit] : account.kits) {
    // Here the order does matter: the list is written slot by slot, so swapping two weapons within
    // a kit is a difference.
    const auto row = [&, number = number](const char* name, const std::vector<int>& ids) {
      facts[Format("kit {0}, {1}", number, name)] = ToJson(ids);
    };
    row("weapons", kit.weapons);
    row("wears", kit.wears);
    row("grenades", kit.grenades);
    row("boosters", kit.boosters);
    row("killstreaks", kit.killStreaks);
  }
  for (const int user : account.friends) facts[Format("player {0}", user)] = "a friend";
  // Appends instead of assigning, so that a request does not overwrite the fact that the same
  // player is a friend.
  for (const int user : account.requests) facts[Format("player {0}", user)] += "asked";
  return facts;
}

// Removes used-up grenades and boosters from the account's kits. They stay there until the player changes the slots,
// and the kits of client and server may differ in them.
void TakeOutUsedUp(Account& account, const JSON_InventoryData& owned) {
  // Writes 0 into the slot instead of erasing it, so the other items keep their positions. With
  // item 4 used up, the slots 4, 5 become 0, 5. An item that is missing from the list, rather than
  // listed with a count of 0, stays in the kit.
  const auto takeOut = [](std::vector<int>& slots, const auto& items) {
    for (const auto& item : items) {
      if (item.cnt == 0) std::ranges::replace(slots, static_cast<int>(item.id), 0);
    }
  };
  for (auto& [number, kit] : account.kits) {
    takeOut(kit.grenades, owned.gr);
    takeOut(kit.boosters, owned.bo);
  }
}

}  // namespace

// Overwrites the level and some balances, but appends the items without looking for those already
// owned. A second call on the same account would add them twice, so call it once, on an account
// that does not have them yet.
void MakeVeteran(Account& account) {
  account.info.lvl = 30;
  account.info.vcur = 200'000;
  account.info.rcur = 20'000;
  account.info.trop = 1500;
  account.info.scur = 5000;
  constexpr size_t kReached = 8;  // how many achievements the veteran has completed
  for (const Json& record : backend::ItemRecords(CRCType::ACHIEVEMENT)) {
    // Counts the achievements that the account already has: if there are three, five more are
    // added.
    if (account.achievements.size() == kReached) break;
    account.achievements.push_back({.i = record["id"].Int(), .v = record["v"].Int(), .c = true});
  }
  JSON_InventoryData& owned = account.inventory;
  for (const int id : {120, 130, 140, 320, 420}) owned.we.push_back({{.id = id}});
  for (const int id : {201, 211, 311, 411, 701}) owned.wr.push_back({.id = id});
  for (const int id : {10, 11, 12, 20, 21, 30}) owned.wep.push_back({id});
  for (const int16_t id : {4, 5}) owned.gr.push_back({id, 5});
  for (const int16_t id : {2, 3}) owned.bo.push_back({id, 5});
  for (const int id : {120, 130}) owned.ks.push_back({.id = id});
  for (const int id : {2, 3}) owned.cd.push_back({id});
  for (const int id : {120, 320}) owned.bp.push_back({id, 20});
}

// Reads the state of this process's managers and asks the server nothing. What the client has not
// loaded stays empty or at its default, and FirstDifference has to allow for that.
Account AccountOfLocalUser() {
  Account account;
  auto& info = account.info;
  info.u_id = LocalUser::UserID();
  info.un = LocalUser::Name();
  info.fcn = LocalUser::FreeChangeName();
  info.lvl = LocalUser::Level();
  info.exp.cur = LocalUser::Exp();
  info.trop = LocalUser::Trophies();
  int currency = 0;
  // The order of this list must match the values of LocalUser::Currency, because the counter is
  // cast to that type: vcur gets currency 0, rcur 1, and so on up to fcur with 9. Moving an entry
  // would exchange balances without an error.
  for (int* balance : {&info.vcur, &info.rcur, &info.pcur, &info.scur, &info.bcur, &info.gcur, &info.tcur, &info.acur,
                       &info.dcur, &info.fcur}) {
    *balance = LocalUser::Balance(LocalUser::Currency{currency++});
  }
  const ItemIds medals = LocalUser::MedalSlot().GetSlotIDs();
  account.profile = {
      .cid = LocalUser::CardID(), .mid1 = medals.at(0), .mid2 = medals.at(1), .lid = LocalUser::LogoID()};
  account.deletionTime = LocalUser::Time2Delete();
  account.inventory = OwnedItems();
  for (const UserKit* kit : LocalUser::KitsCtrl().Kits()) {
    if (!kit->IsEmpty) account.kits[kit->Slot] = LoadoutOf(*kit);
  }
  for (const Achievement& each : AchievementManager::Instance().Achievements()) {
    account.achievements.push_back({each.ID, each.Value, each.IsCompleted, each.HasTakenReward});
  }
  account.seasons = ProfileParts::Seasons();
  account.timedEvents = EventsOf(GameEventsManager::Instance());
  account.circularEvents = EventsOf(GameEventsCircularManager::Instance());
  for (GachaToSpin& draw : GachaManager::Instance().GachasToSpinList()) {
    if (!GachaManager::Instance().IsInited()) break;
    draw.RecievedItems.resize(draw.RecievedItems.size() - draw.IndexToSkip.size());
    account.gachas.push_back({.id = draw.Data->ID, .prizes = draw.RecievedItems});
  }
  const BaseData& base = BaseData::Instance();
  account.setPacks = base.BoughtBankPacksIDs;
  account.abilities = base.Abilities;
  // Without a money box the account keeps the default one.
  if (base.Pig) account.moneyBox = *base.Pig;
  for (const char* product : {SubscriptionsManager::kBasic, SubscriptionsManager::kPremium}) {
    if (const UserSubscription* const own = SubscriptionsManager::Instance().TryGetActiveSubscriptionData(product))
      account.subscriptions.push_back({own->ID, own->EndDuration, own->TimeWhenNewRewardsWillAvailable, own->Step});
  }
  account.glorySteps = ProfileParts::UserGlory().s;
  const ArmoryManager& armory = ArmoryManager::Instance();
  // Counts the finished steps, so the comparison notices a different number of them but not which
  // ones they are.
  account.armorySteps = static_cast<int>(std::ranges::count_if(armory.Items(), [&](const auto& step) {
    return armory.GetStepState(step) == ArmoryManager::ArmoryStepStateType::DONE;
  }));
  // Puts the ID at the quest's own index rather than in the order of the list, because FactsOf
  // writes the IDs in sequence. An index outside the array throws.
  for (const ActiveQuest& quest : DailyQuestsManager::Instance().TodayQuests())
    account.quests.ids.at(quest.Index) = quest.ID;
  account.quests.claimed = static_cast<int>(std::ranges::count(DailyQuestsManager::Instance().TodayQuests(),
                                                               ActiveQuest::QuestState::Rewarded, &ActiveQuest::State));
  // 0 stands for a player without a clan.
  account.clan = LocalUserClan::Clan() ? LocalUserClan::Clan()->ClanID : 0;
  for (const auto& other : FriendsManager::Instance().Friends()) account.friends.push_back(other->UserID);
  for (const auto& other : FriendsManager::Instance().OutboxRequests()) account.requests.push_back(other->UserID);
  return account;
}

// Works on copies, so the accounts of the caller stay as they are. The adjustments must come
// before FactsOf, which has no knowledge of which side it describes.
std::string FirstDifference(const Account& client, const Account& server) {
  Account believed = client, known = server;
  // The client only loads events and ticket draws when the player opens their windows.
  if (client.timedEvents.empty()) known.timedEvents.clear();
  if (client.circularEvents.empty()) known.circularEvents.clear();
  if (client.gachas.empty()) known.gachas.clear();
  known.setPacks = backend::BoughtSetPacks(known);  // the client only learns of those that it cannot buy again
  // Uses the server's inventory for both sides, so the same IDs are taken out of both. With each
  // side's own counts, an item used up on one side would remain in the other's kit and show as a
  // kit difference.
  for (Account* account : {&believed, &known}) TakeOutUsedUp(*account, server.inventory);
  return FirstDifference(FactsOf(believed), FactsOf(known));
}

// The names in both maps must match letter for letter, or a property would be reported as missing
// on one side. The server's access value is converted to ClanAccessType so that both sides are
// formatted alike. For applicants and wishes, the comparison covers who has one, not what it
// contains.
std::string FirstDifference(const ClanExtended& client, const backend::Clan& server) {
  Facts believed{{"clan's name", client.Name},
                 {"clan's tag", client.Tag},
                 {"clan's description", client.Desc},
                 {"clan's level", ToText(client.ClanLevel)},
                 {"clan's logo", ToText(client.LogoID)},
                 {"clan's entrance", Format("{0}, {1}, {2}", client.ClanAccessType, client.MinUserLevelToEnterClan,
                                            client.MinUserTropiesToEnterClan)}};
  Facts stored{
      {"clan's name", server.name},
      {"clan's tag", server.tag},
      {"clan's description", server.description},
      {"clan's level", ToText(server.level)},
      {"clan's logo", ToText(server.logo)},
      {"clan's entrance", Format("{0}, {1}, {2}", ClanAccessType{server.access}, server.minLevel, server.minTrophies)}};
  for (const auto& request : client.Requests) believed[Format("clan's applicant {0}", request->InvitedUserID)] = "asks";
  for (const auto& applicant : server.applicants) stored[Format("clan's applicant {0}", applicant.user)] = "asks";
  for (const auto& [user, wish] : client.BlueprintsRequests) believed[Format("clan's wish of {0}", user)] = "open";
  for (const auto& wish : server.wishes) stored[Format("clan's wish of {0}", wish.user)] = "open";
  return FirstDifference(std::move(believed), std::move(stored));
}

}  // namespace soak
