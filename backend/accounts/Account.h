#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "backend/progression/EventProgress.h"
#include "backend/progression/QuestBook.h"
#include "game/core/types/ItemTypes.h"
#include "game/core/types/ShopCost.h"
#include "game/net/protocol/UserSaveData.h"
#include "game/records/InventoryRecords.h"
#include "game/records/JsonAccount.h"
#include "game/records/JsonLocalUser.h"
#include "game/records/Loadout.h"
#include "game/records/Reward.h"

namespace backend {

// Everything that the servers store about one player.
struct Account {
  // Counts by field name of JSON_UserRatingAdvanced::Stats, such as "k" for kills.
  using Counters = std::map<std::string, int>;

  JSON_LocalUserTotalInfo::JSON_BaseInfo info;    // name, level, balances
  JSON_LocalUserTotalInfo::JSON_Profile profile;  // card, logo, medals
  JSON_Mdr rights;
  JSON_InventoryData inventory;
  std::map<int, Loadout> kits;  // the player's kits by kit number
  Counters statistics;
  std::map<int, Counters> weaponStatistics;  // by weapon id
  // The reward of the last battle; cleared once an advert has doubled it.
  std::optional<gamelogic::MainStat> reward;
  // The ids of the last reported battles, so that no battle is paid twice.
  std::vector<int64_t> paidBattles;
  // What the player has earned in a battle that is still running: a BattleReport as hexadecimal digits. Empty: none.
  std::string openBattle;
  std::vector<JSON_LocalUserTotalInfo::JSON_SEvent> events;  // new levels that the player has not confirmed
  // What the player did on each of the last two days with a battle.
  struct Day {
    int day = 0;  // days since 1970
    int experience = 0, kills = 0, headShots = 0, dominations = 0, assists = 0;
    static void Describe(engine::ClassBuilder<Day>& is);
  };
  std::vector<Day> days;
  std::vector<JSON_BaseDataAchievement> achievements;
  // The player's state in a gacha, a lottery with tickets.
  struct Gacha {
    int id = 0;
    std::string start;
    std::vector<int> prizes;  // indices of the prizes won
    static void Describe(engine::ClassBuilder<Gacha>& is);
  };
  std::vector<Gacha> gachas;
  std::vector<JSON_BaseDataAbility> abilities;  // one entry for each learnt rank of an ability
  int armorySteps = 0;                          // number of claimed steps of the armoury track
  int glorySteps = 0;                           // number of claimed steps of the glory track
  // The daily bonus and the season passes. A season can run again later. So that an old pass is not valid then, each
  // pass stores in `d` on which day its season began.
  std::vector<JSON_LocalUserTotalInfo::JSON_UserSeason> seasons;
  // The passes and points of a season that has ended. If it turns out to be still running, the player gets them back:
  // the computer's clock may have been wrong for a while.
  struct EndedSeason {
    std::vector<JSON_LocalUserTotalInfo::JSON_UserSeason> passes;
    int points = 0;
    static void Describe(engine::ClassBuilder<EndedSeason>& is);
  };
  std::vector<EndedSeason> endedSeasons;  // the latest ones, in the order in which they ended
  EndedSeason endedSeason;                // Migration: the only one in accounts of older versions
  // Purchases in the bank, the part of the shop with packs, currencies and premium.
  std::vector<int> setPacks;  // ids of all packs that were bought; see BoughtSetPacks
  // By pack id: when the run began in which the pack was bought, so that a repeating offer is sold again in each run.
  // Older versions did not store it.
  std::map<int, std::string> setPackRuns;
  std::vector<std::string> orders;  // ids of granted orders of the platform's store, so that no order is granted twice
  JSON_BaseDataPig moneyBox;        // the money box that was bought last
  std::vector<JSON_LocalUserTotalInfo::JSON_UserSubscription> subscriptions;
  // The latest changes made by the web server, each with its reply. A repeated request gets the stored reply, which
  // makes it idempotent.
  struct AnsweredRequest {
    std::string request, reply;
    static void Describe(engine::ClassBuilder<AnsweredRequest>& is);
  };
  std::vector<AnsweredRequest> answered;
  // Secret random seed. It decides what the player gets from chests and draws.
  std::string luck;
  std::map<int, int> openedChests;                // number of opened chests by chest type
  JSON_LocalUserTotalInfo::JSON_UserAds adverts;  // adverts watched today
  QuestBook quests;
  std::vector<EventProgress> timedEvents, circularEvents;

  int clan = 0;          // id of the player's clan; 0: none
  int excludedFrom = 0;  // id of the clan that has excluded the player; 0: none, or his client knows it already
  int64_t nextWish = 0;  // when the player may request blueprints from the clan again
  std::vector<int> friends;
  std::vector<int> requests;  // users to whom this player has sent friend requests

  // Hashes of the secrets that the player's device keeps.
  std::string device, registration, session;
  // Hashes of the latest earlier registrations, which stay valid because a player may use several devices.
  std::vector<std::string> earlierRegistrations;
  // Hashes of the player's identities on linked platforms, by platform. Each opens the account on any device.
  std::map<std::string, std::string> links;
  int64_t deletionTime = 0;  // when the account is to be deleted, in seconds since 1970; 0: never

  // The files in Config/ with the initial state of an account: for a new player, or for one who has played some
  // battles.
  static constexpr const char *kNewcomer = "NewAccount", *kTrained = "TrainedAccount";
  // Creates an account with the state in the file `beginning`. Throws std::runtime_error if the file cannot be read.
  static Account New(int id, const std::string& name, const char* beginning = kNewcomer);

  int Id() const { return info.u_id; }
  bool HasPremium() const;
  // Whether the player owns the item. A rented weapon counts until it expires; grenades and boosters count even if none
  // is left.
  bool Owns(CCItemType type, int id) const;
  // Adds the item permanently. A new grenade or booster starts with a count of 0.
  void Give(CCItemType type, int id);
  // Adds everything in the reward. Ignores an item if the player owns an upgrade of it.
  void Give(const Reward& reward);
  // Returns the item that the player owns in the upgrade chain of this item, or 0 if he owns none.
  int OwnedOfChain(CCItemType type, int id) const;
  // Replaces the item `from` by its upgrade `to`, also in the kits. Fitted parts are kept.
  void Upgrade(CCItemType type, int from, int to);
  int CopiesOf(int blueprint) const;
  void AddCopies(int blueprint, int count);  // a negative `count` removes copies

  // Returns false without any change if a balance is too low. `count` must be above 0.
  bool Pay(const ShopCost& price, int count = 1);
  void Earn(const ShopCost& amount, int count = 1);  // limited to the largest balance that can be stored
  int LevelsGainedBy(int experience) const;
  // Applies the changes of a battle or a reward. A new level updates the experience limits and adds an event.
  void Apply(const gamelogic::UserSaveData& changes);
  void Apply(const gamelogic::MainStat& changes);
  static void Describe(engine::ClassBuilder<Account>& is);
};

}  // namespace backend
