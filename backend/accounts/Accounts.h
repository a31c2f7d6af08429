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

// Thrown if the disk is full or read-only, or another program uses the file.
class StorageError : public std::runtime_error {
  using std::runtime_error::runtime_error;
};

// The players and clans that all servers share. References to accounts and clans stay valid until these are removed.
class Accounts {
 public:
  // Reads the file, and stores all changes there. Locks it against other processes. ":memory:" stores nothing.
  explicit Accounts(const std::string& file);
  ~Accounts();
  // Why the file cannot be used, or empty. If there is a problem, no account is known and nothing can be stored.
  const std::string& Problem() const { return _problem; }
  // Whether the file was corrupt as a whole, so that a new one was created.
  bool WasSetAside() const { return _file.WasSetAside(); }
  // Whether no account was ever created here.
  bool AreNew() const { return _file.All().empty(); }

  // The initial state of new accounts, unless the caller of `CreateForDevice` chooses another.
  const char* beginning = Account::kNewcomer;
  // Functions that change something store it at once. If that fails, they undo the change and throw StorageError.
  Account& Create(const std::string& name);
  Account& CreateForDevice(std::string_view device, const std::string& name = {}, const char* ownBeginning = nullptr);
  Clan& CreateClan(const std::string& name, const std::string& tag, Account& founder,
                   const std::string& description = {});
  // Stores the account. Must be called after every change to an account. If several records are passed, either all or
  // none of them are stored.
  void Store(Account& account) { Store({&account}); }
  void Store(std::initializer_list<Account*> accounts, Clan* clan = nullptr);
  engine::Event<> OnStored;  // raised once after each `Store`
  // Moves recent changes from the file's log into the file itself, so that a copy of the file is complete. Called now
  // and then.
  void Checkpoint() { _file.EmptyLog(); }
  // Also removes the player's friendships and clan membership. Another member becomes the founder of the player's clan;
  // a clan without members is removed.
  void Remove(const Account& account);

  Account* Find(int id);
  Account* FindByName(std::string_view name);  // ignores case, and also finds names that look alike
  Account* FindByDevice(std::string_view device);
  // Like the function above, but also finds accounts from earlier versions of the game, whose clients sent the same
  // device id to all servers. `ownAddress` is the address of this web server.
  Account* FindByDevice(std::string_view device, const std::string& ownAddress);
  // Returns the key of this device's account record if the record is unreadable, otherwise an empty string.
  std::string UnreadableRecordOf(std::string_view device) const;
  // Searches by a part of the name in lower case, or by id. Returns at most `maxResults` accounts.
  std::vector<const Account*> FindPlayers(const std::string& wanted, size_t maxResults) const;
  // Returns the users who have sent this player a friend request.
  std::vector<int> FriendRequestSenders(const Account& account) const;
  std::vector<const Account*> All() const;
  std::vector<const Account*> InBattle() const;  // players in a battle that has not been reported yet
  Clan* FindClan(int id);
  const std::map<int, Clan>& Clans() const { return _clans; }
  std::vector<Account*> Members(const Clan& clan);

  // What the player's device stores to sign in.
  struct Registration {
    std::string uid, token;
  };
  // Returns a new registration. The account's latest earlier ones stay valid.
  Registration Register(Account& account);
  Account* FindRegistered(const Registration& registration);
  // Whether the registration is invalid because its account was removed.
  bool WasRemoved(const Registration& registration) const;
  // The player's identity on a platform. Each identity opens one account.
  struct Identity {
    std::string platform, id;
  };
  Account* FindLinked(const Identity& identity);
  void Link(Account& account, const Identity& identity);
  // Ends the previous session, and returns the key of the new one.
  std::string OpenSession(Account& account);
  engine::Event<const Account&> OnSessionOpened;
  // Returns the account with this session, or null.
  Account* FindSession(int id, std::string_view key);

  Signatures signatures;  // for messages that one server sends to another through the client

 private:
  void Lock(const std::string& file);
  void RemoveInventedClans();
  Account& Add(Account account);
  void AddToIndex(const Account& account);
  template <class Test>
  Account* FindByKey(const std::string& key, const Test& isWanted);
  static void UseRegistration(Account& account, const std::string& sum);
  // Returns the member who succeeds `founder`, or 0 if there is no other member.
  int NextFounderOf(const Clan& clan, int founder) const;
  // Pairs of a record's key and its new text. Without a text, the record is removed.
  using Records = std::vector<std::pair<std::string, std::optional<std::string>>>;
  void Write(const Records& records);

  std::map<int, Account> _accounts;
  // Index for searches. Each key stands for a property such as a name or a device, and has the ids of all users who
  // have this property, or had it before.
  std::unordered_map<std::string, std::set<int>> _keys;
  // Migration for FindByDevice: ids of accounts from earlier versions, by the device id that current clients send.
  // Filled when it is first needed.
  std::optional<std::map<std::string, int>> _earlierDevices;
  std::map<int, Clan> _clans;
  std::vector<std::string> _unreadable;            // keys of the accounts that could not be read
  std::vector<std::string> _removedRegistrations;  // hashes of the registrations of removed accounts
  engine::SettingsFile _file;
  int _lock = -1;  // file descriptor of the lock file; -1: none
  std::string _problem;
};

}  // namespace backend
