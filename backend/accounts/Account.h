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

// All that the servers know of one player.
struct Account {
  using Counters = std::map<std::string, int>;  // under the keys of JSON_UserRatingAdvanced::Stats

  JSON_LocalUserTotalInfo::JSON_BaseInfo info;    // name, level, balances
  JSON_LocalUserTotalInfo::JSON_Profile profile;  // card, logo, medals
  JSON_Mdr rights;
  JSON_InventoryData inventory;
  std::map<int, Loadout> kits;  // those that are bought, by number
  Counters statistics;
  std::map<int, Counters> weaponStatistics;                  // by weapon id
  std::optional<gamelogic::MainStat> reward;                 // of the last battle, until it has been doubled
  std::vector<int64_t> paidBattles;                          // the ids of the last reports, so that none pays twice
  std::string openBattle;                                    // what he has earned in one that has not reported yet
  std::vector<JSON_LocalUserTotalInfo::JSON_SEvent> events;  // new levels that he has not confirmed
  // What he did on the last two days on which he fought.
  struct Day {
    int day = 0;  // since 1970
    int experience = 0, kills = 0, headShots = 0, dominations = 0, assists = 0;
    static void Describe(engine::ClassBuilder<Day>& is);
  };
  std::vector<Day> days;
  std::vector<JSON_BaseDataAchievement> achievements;
  // The draws for tickets of which he has won something, each for as long as it runs.
  struct Gacha {
    int id = 0;
    std::string start;
    std::vector<int> prizes;  // their places
    static void Describe(engine::ClassBuilder<Gacha>& is);
  };
  std::vector<Gacha> gachas;
  std::vector<JSON_BaseDataAbility> abilities;  // each rank that he has learnt
  int armorySteps = 0;                          // of the armory's track, that he has claimed
  int glorySteps = 0;                           // of the way to glory, that he has claimed
  // The daily bonus and his passes. A pass has the day on which its season began as `d`: the next time it is another.
  std::vector<JSON_LocalUserTotalInfo::JSON_UserSeason> seasons;
  // What he has of the bank.
  std::vector<int> setPacks;        // the ids of those that he has bought
  std::vector<std::string> orders;  // of the platform's store that were granted, so that none is granted twice
  JSON_BaseDataPig moneyBox;        // the last one that he has bought
  std::vector<JSON_LocalUserTotalInfo::JSON_UserSubscription> subscriptions;
  // The last changes that the web server made by itself, with its replies: one that is asked for again counts once.
  struct Answered {
    std::string request, reply;
    static void Describe(engine::ClassBuilder<Answered>& is);
  };
  std::vector<Answered> answered;
  std::string luck;                               // nobody else knows it; his chests are drawn by it
  std::map<int, int> openedChests;                // by type
  JSON_LocalUserTotalInfo::JSON_UserAds adverts;  // that he has watched today
  QuestBook quests;
  std::vector<EventProgress> timedEvents, circularEvents;

  int clan = 0;          // its id, 0 without one
  int64_t nextWish = 0;  // when he may ask a clan for blueprints again
  std::vector<int> friends;
  std::vector<int> requests;  // users whom this one has asked to be friends

  // Sums of the secrets that the player's device knows.
  std::string device, registration, session;
  std::vector<std::string> earlierRegistrations;  // the last ones hold, too: he may play on several devices
  // Sums of who he is on the platforms to which he has linked the account, by platform. They open it on any device.
  std::map<std::string, std::string> links;
  int64_t deletionTime = 0;  // when he wants the account deleted, in seconds since 1970; 0: never

  // What a player begins with, as files of Config/: a newcomer, or one who has some battles behind him.
  static constexpr const char *kNewcomer = "NewAccount", *kTrained = "TrainedAccount";
  // std::runtime_error when the file cannot be read.
  static Account New(int id, const std::string& name, const char* beginning = kNewcomer);

  int Id() const { return info.u_id; }
  bool HasPremium() const;
  // A rented weapon only while its time lasts; grenades and boosters even when none is left.
  bool Owns(CCItemType type, int id) const;
  // For good. Of a grenade or a booster he has none yet.
  void Give(CCItemType type, int id);
  // All that a reward says; of an item whose upgrade he has, nothing.
  void Give(const Reward& reward);
  // Which item of its upgrade chain he has; 0 for none.
  int OwnedOfChain(CCItemType type, int id) const;
  // The upgraded item takes the place of the one it was made of, in his kits, too, and with its parts.
  void Upgrade(CCItemType type, int from, int to);
  int CopiesOf(int blueprint) const;
  void AddCopies(int blueprint, int count);  // below 0 takes them away

  // False, and no change, when a balance does not suffice. `count` is above 0.
  bool Pay(const ShopCost& price, int count = 1);
  void Earn(const ShopCost& amount, int count = 1);  // as much of it as the balances hold
  int LevelsGainedBy(int experience) const;
  // Takes the changes of a battle or a reward over. A new level moves the bounds of experience, and leaves an event.
  void Apply(const gamelogic::UserSaveData& changes);
  void Apply(const gamelogic::MainStat& changes);
  static void Describe(engine::ClassBuilder<Account>& is);
};

}  // namespace backend
