#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "backend/Signatures.h"
#include "engine/storage/SettingsFile.h"
#include "game/net/gamelogic/UserSaveData.h"
#include "game/profile/records/JsonLocalUser.h"

namespace backend {

// All that the servers know of one player.
struct Account {
  JSON_LocalUserTotalInfo::JSON_BaseInfo info;  // as the web server tells it: name, level, balances
  std::map<int, int> items;                     // how many are left of a grenade or booster, by its id
  std::optional<gamelogic::MainStat> reward;    // of the last battle, until it has been doubled
  int clan = 0;                                 // its id, 0 without one
  std::vector<int> friends;
  std::vector<int> requests;  // users whom this one has asked to be friends

  // Sums of the secrets that the player's device knows.
  std::string device, registration, session;

  int Id() const { return info.u_id; }
  // Takes the changes of a battle or a reward over.
  void Apply(const gamelogic::UserSaveData& changes);
  void Apply(const gamelogic::MainStat& changes);
  static void Describe(engine::ClassBuilder<Account>& is);
};

struct Clan {
  int id = 0;
  std::string name, tag;
  int founder = 0;

  JSON_Clan Summary() const;
  static void Describe(engine::ClassBuilder<Clan>& is);
};

// The players and clans that all servers share. Accounts and clans stay where they are: a reference holds as long as
// the store.
class Accounts {
 public:
  // Reads what the file has, and keeps there what is stored. ":memory:" keeps nothing.
  explicit Accounts(const std::string& file);

  Account& Create(const std::string& name);
  // A new player. He finds company: a clan, and its founder, who wants to be his friend.
  Account& CreateForDevice(std::string_view device);
  Clan& CreateClan(const std::string& name, const std::string& tag, Account& founder);
  // To be called after every change.
  void Store(const Account& account);

  Account* Find(int id);
  Account* FindByName(std::string_view name);
  Account* FindByDevice(std::string_view device);
  std::vector<int> WhoAsked(const Account& account) const;  // to be friends with this one
  Clan* FindClan(int id);
  std::vector<Account*> Members(const Clan& clan);

  // What the player's device keeps to sign in with.
  struct Registration {
    std::string uid, token;
  };
  Registration Register(Account& account);
  Account* FindRegistered(const Registration& registration);
  // A new session ends the one before. Returns its key.
  std::string OpenSession(Account& account);
  // The account whose session this is, or null.
  Account* FindSession(int id, std::string_view key);

  Signatures signatures;  // what one server says to another through the client

 private:
  std::map<int, Account> _accounts;
  std::map<int, Clan> _clans;
  engine::SettingsFile _file;
};

}  // namespace backend
