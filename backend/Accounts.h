#pragma once

#include <map>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "backend/Account.h"
#include "backend/Signatures.h"
#include "engine/base/Event.h"
#include "engine/storage/SettingsFile.h"
#include "game/records/JsonClan.h"

namespace backend {

struct Clan {
  static constexpr int kMostMembers = 50;

  int id = 0;
  std::string name, tag;
  int founder = 0;

  JSON_Clan Summary() const;
  JSON_LocalUserTotalInfo::JSON_ClanInfo Info() const;  // as a member's profile names it
  static void Describe(engine::ClassBuilder<Clan>& is);
};

// The disk is full or read-only, or the file is another program's.
class StorageError : public std::runtime_error {
  using std::runtime_error::runtime_error;
};

// The players and clans that all servers share. Accounts and clans stay where they are: a reference holds as long as
// the store.
class Accounts {
 public:
  // Reads what the file has, and keeps there what is stored; nobody else can use it meanwhile. ":memory:" keeps
  // nothing.
  explicit Accounts(const std::string& file);
  ~Accounts();
  // Why the file cannot be used, or empty. With a problem nobody is known, and nothing can be stored.
  const std::string& Problem() const { return _problem; }
  // The file was damaged as a whole, and a new one has begun.
  bool WasSetAside() const { return _file.WasSetAside(); }

  // Whatever changes something stores it whole, or throws StorageError and leaves all as it was stored before.
  Account& Create(const std::string& name);
  // A new player. He finds company: a clan, and its founder, who wants to be his friend.
  Account& CreateForDevice(std::string_view device, const std::string& name = {});
  Clan& CreateClan(const std::string& name, const std::string& tag, Account& founder);
  // To be called after every change.
  void Store(Account& account);

  Account* Find(int id);
  Account* FindByName(std::string_view name);  // in whichever case
  Account* FindByDevice(std::string_view device);
  // Also one that was made when devices told every server the same id.
  Account* FindByDevice(std::string_view device, const std::string& ownAddress);
  // The key of a stored account that is this device's and cannot be read; empty when there is none.
  std::string UnreadableRecordOf(std::string_view device) const;
  std::vector<int> WhoAsked(const Account& account) const;  // to be friends with this one
  std::vector<const Account*> InBattle() const;  // in one that has not reported yet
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
  engine::Event<const Account&> OnSessionOpened;
  // The account whose session this is, or null.
  Account* FindSession(int id, std::string_view key);

  Signatures signatures;  // what one server says to another through the client

 private:
  void Lock(const std::string& file);
  const Clan& ClanForNewcomers();
  Account& Add(Account account);
  void Write(const std::string& key, const std::string& text);

  std::map<int, Account> _accounts;
  std::map<int, Clan> _clans;
  std::vector<std::string> _unreadable;  // keys of accounts
  engine::SettingsFile _file;
  int _lock = -1;  // a file descriptor
  std::string _problem;
};

}  // namespace backend
