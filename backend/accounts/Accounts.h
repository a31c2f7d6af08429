#pragma once

#include <initializer_list>
#include <map>
#include <optional>
#include <set>
#include <stdexcept>
#include <string>
#include <unordered_map>
#include <vector>

#include "backend/accounts/Account.h"
#include "backend/accounts/Clan.h"
#include "backend/accounts/Signatures.h"
#include "engine/base/Event.h"
#include "engine/storage/SettingsFile.h"

namespace backend {

// The disk is full or read-only, or the file is another program's.
class StorageError : public std::runtime_error {
  using std::runtime_error::runtime_error;
};

// The players and clans that all servers share. Accounts and clans stay where they are: a reference holds until they
// are removed.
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
  // Nobody has ever had an account here.
  bool AreNew() const { return _file.All().empty(); }

  // What the players begin with who come from now on, unless somebody says otherwise.
  const char* beginning = Account::kNewcomer;
  // Whatever changes something stores it whole, or throws StorageError and leaves all as it was stored before.
  Account& Create(const std::string& name);
  Account& CreateForDevice(std::string_view device, const std::string& name = {}, const char* ownBeginning = nullptr);
  Clan& CreateClan(const std::string& name, const std::string& tag, Account& founder,
                   const std::string& description = {});
  // To be called after every change. Together: all of them, or none.
  void Store(Account& account) { Store({&account}); }
  void Store(std::initializer_list<Account*> accounts, Clan* clan = nullptr);
  void Checkpoint() { _file.EmptyLog(); }  // now and then, for whoever copies it
  // With the account go its friendships and its place in the clan. Another member inherits what its player has founded,
  // and a clan without members goes, too.
  void Remove(const Account& account);

  Account* Find(int id);
  Account* FindByName(std::string_view name);  // in whichever case, and whoever's name looks like it
  Account* FindByDevice(std::string_view device);
  // Also one that was made when devices told every server the same id.
  Account* FindByDevice(std::string_view device, const std::string& ownAddress);
  // The key of a stored account that is this device's and cannot be read; empty when there is none.
  std::string UnreadableRecordOf(std::string_view device) const;
  // By a part of their names, in lower case, or by an id.
  std::vector<const Account*> FindPlayers(const std::string& wanted, size_t most) const;
  std::vector<int> WhoAsked(const Account& account) const;  // to be friends with this one
  std::vector<const Account*> All() const;
  std::vector<const Account*> InBattle() const;  // in one that has not reported yet
  Clan* FindClan(int id);
  const std::map<int, Clan>& Clans() const { return _clans; }
  std::vector<Account*> Members(const Clan& clan);

  // What the player's device keeps to sign in with.
  struct Registration {
    std::string uid, token;
  };
  // The account's last registrations hold beside the new one.
  Registration Register(Account& account);
  Account* FindRegistered(const Registration& registration);
  bool WasRemoved(const Registration& registration) const;  // with its account
  // Who the player is on a platform. One of them opens one account.
  struct Identity {
    std::string platform, id;
  };
  Account* FindLinked(const Identity& identity);
  void Link(Account& account, const Identity& identity);
  // A new session ends the one before. Returns its key.
  std::string OpenSession(Account& account);
  engine::Event<const Account&> OnSessionOpened;
  // The account whose session this is, or null.
  Account* FindSession(int id, std::string_view key);

  Signatures signatures;  // what one server says to another through the client

 private:
  void Lock(const std::string& file);
  void ForgetInventedCompany();
  Account& Add(Account account);
  void Enlist(const Account& account);
  template <class Test>
  Account* FindUnder(const std::string& key, const Test& isWanted);
  static void UseRegistration(Account& account, const std::string& sum);
  int HeirOf(const Clan& clan, int founder) const;                                  // 0: there is no other member
  using Records = std::vector<std::pair<std::string, std::optional<std::string>>>;  // key and text; none: removed
  void Write(const Records& records);

  std::map<int, Account> _accounts;
  std::unordered_map<std::string, std::set<int>> _keys;       // who has, or once had, this name, device, ...
  std::optional<std::map<std::string, int>> _earlierDevices;  // made when the first stranger comes
  std::map<int, Clan> _clans;
  std::vector<std::string> _unreadable;            // keys of accounts
  std::vector<std::string> _removedRegistrations;  // their sums
  engine::SettingsFile _file;
  int _lock = -1;  // a file descriptor
  std::string _problem;
};

}  // namespace backend
