/*
 * Keeps the accounts and clans in memory and mirrors each as a JSON record in one settings file,
 * under keys such as `account.1000`. The constructor locks and opens the file, repairs what it
 * reads and then builds the index `_keys`. A caller finds an account, changes it in place and
 * calls Store, which writes it or, on failure, puts back the stored state and throws StorageError.
 * Registering gives a device a secret that finds its account again; the caller then opens a
 * session, whose key FindSession checks. The records hold these secrets as hashes.
 */
#include "backend/accounts/Accounts.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <utility>

#include "backend/accounts/Names.h"
#include "backend/progression/Progression.h"
#include "backend/rules/Catalogue.h"
#include "backend/rules/Chests.h"
#include "backend/rules/Documents.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "engine/text/Hex.h"
#include "engine/text/Unicode.h"
#include "game/core/config/Configuration.h"
#include "game/net/protocol/Versions.h"

using namespace engine;

namespace backend {

namespace {

constexpr std::string_view kAccount = "account.", kClan = "clan.", kRemoved = "removed.";
constexpr int kFirstUser = 1000;  // the client treats users with lower ids as bots

std::string KeyOf(std::string_view kind, int id) {
  return Format("{0}{1}", kind, id);
}

// Returns the next free id. Ids of unreadable records and of removed accounts are not reused: other records may still
// refer to them, and an unreadable record must not be overwritten.
template <class T>
int NextId(const std::map<int, T>& known, const SettingsFile& file, std::string_view kind, int first) {
  // Starts after the highest known id and skips ids that exist only in the file. With accounts
  // 1000 and 1003 known and a record `removed.1004`, the result is 1005.
  int id = known.empty() ? first : std::max(first, known.rbegin()->first + 1);
  while (file.Find(KeyOf(kind, id)) || (kind == kAccount && file.Find(KeyOf(kRemoved, id)))) ++id;
  return id;
}

// The pointer stays valid while other entries come and go, as a std::map does not move its
// entries. It dangles once its own entry is erased.
template <class T>
T* FindIn(std::map<int, T>& known, int id) {
  const auto found = known.find(id);
  return found == known.end() ? nullptr : &found->second;
}

std::string SecretHashOf(const Accounts::Registration& registration) {
  return engine::Sha256Hex(registration.uid + registration.token);
}

std::string SecretHashOf(const Accounts::Identity& identity) {
  return engine::Sha256Hex(identity.platform + ":" + identity.id);
}

// Each of these functions returns a key for the index `_keys`.
std::string NameKey(std::string_view name) {
  // The word in front keeps the kinds apart in the shared index, so a player's name cannot match a
  // hash.
  return "name " + ToLower(name);
}
std::string ConfusableNameKey(std::string_view name) {
  return "look " + ConfusableFormOf(name);
}
std::string DeviceKey(const std::string& sum) {
  return "device " + sum;
}
std::string RegistrationKey(const std::string& sum) {
  return "registration " + sum;
}
std::string IdentityKey(const std::string& sum) {
  return "link " + sum;
}

// Migration: accounts that were stored without any items get those of a new player.
void Equip(Account& account) {
  const Account fresh = Account::New(account.Id(), account.info.un);
  account.profile = fresh.profile;
  account.inventory = fresh.inventory;
  account.kits = fresh.kits;
}

// Migration: earlier versions gave new players fewer cards, and there is no other way to get these.
void GiveCommonCards(Account& account) {
  static const Account kFresh = Account::New(0, "");
  for (const auto& card : kFresh.inventory.cd) account.Give(CCItemType::CARD, card.id);
}

// Limits the player's waiting times to the usual ones. If the computer's clock was ahead when they began, they could
// last for years now.
void LimitWaits(Account& account) {
  constexpr int64_t kSecondsPerDay = 86'400;
  // `nextDay` is the next midnight in UTC: at 100,000 seconds, day 1 is running, so it is 2 *
  // 86,400 = 172,800.
  const int64_t now = Time::UtcMilliseconds() / 1000, nextDay = (now / kSecondsPerDay + 1) * kSecondsPerDay;
  for (auto& chest : account.inventory.ch) {
    const uint32_t latest = NextFreeTime(static_cast<ChestType>(chest.cT));
    if (latest != 0) chest.opTime = std::min(chest.opTime, latest);
  }
  for (auto& season : account.seasons) {
    const bool isBonus = season.sid == kDailyBonus;
    if (isBonus && ParseNumber<int64_t>(season.d).value_or(0) > nextDay) season.d = ToText(nextDay);
  }
  for (auto& subscription : account.subscriptions) {
    subscription.nT = static_cast<int>(std::min(int64_t{subscription.nT}, now + kSecondsPerDay));
  }
  for (auto& upgraded : account.inventory.ks) {
    for (const Json& upgrade : ItemRecords(CRCType::KILLSTREAK_UPGRADES)) {
      if (upgraded.u_id == 0 || upgrade["u_id"].Int() != upgraded.u_id || upgrade["sid"].Int() != upgraded.id) continue;
      upgraded.u_eD = static_cast<int>(std::min(int64_t{upgraded.u_eD}, now + upgrade["tm"].Int() * 60));
    }
  }
  for (EventProgress& event : account.circularEvents) {
    event.ends = std::min(event.ends, now + ItemRecord(CRCType::GAME_EVENT_GROUP_CIRCULAR, event.group)["d"].Int());
  }
  const int64_t adverts = now + NumberSetting(Configuration::SETTING_ADS_TIMEOUT_REFRESH) * 60;
  account.adverts.t = static_cast<int>(std::min<int64_t>(account.adverts.t, adverts));
  account.nextWish =
      std::min(account.nextWish, now + NumberSetting(Configuration::SETTING_CLAN_BLUEPRINT_REQUEST_TIMEOUT));
  constexpr int64_t kQuestPause = 60;  // more than the few seconds between two quests
  account.quests.nextTime = std::min(account.quests.nextTime, now + kQuestPause);
}

// Moves items to the right slots: the catalogue may have changed an item's slot since the player equipped it. An item
// that is already in the right slot stays there. `slotKey` is the key of the slot in the items' records.
void MoveToTheirSlots(std::vector<int>& slots, CRCType document, std::string_view slotKey) {
  for (size_t slot = 0; slot < slots.size(); ++slot) {
    // Slots in the records count from 1, so an item whose record says 3 belongs at index 2. It is
    // taken out first and put there only if that place is free; otherwise it leaves the kit but
    // stays in the inventory. An item without a valid place is not moved.
    const int place = ItemRecord(document, slots[slot])[slotKey].Int() - 1;
    if (place < 0 || std::cmp_equal(place, slot) || std::cmp_greater_equal(place, slots.size())) continue;
    const int item = std::exchange(slots[slot], 0);
    if (slots[place] == 0) slots[place] = item;
  }
}

}  // namespace

Accounts::Accounts(const std::string& file) {
  if (file == ":memory:") return;
  // The lock comes first, because two processes that both hold the accounts in memory would
  // overwrite each other's changes. If locking or opening fails, `_problem` keeps the reason, and
  // Write refuses changes from then on.
  Lock(file);
  if (_problem.empty() && !_file.Open(file)) _problem = Format("{0} cannot be opened", file);
  if (!_problem.empty()) {
    Log::Error("[Accounts] {0}", _problem);
    return;
  }
  // The repairs below change the account in memory; they reach the file when the account is next
  // stored.
  const auto read = [this](const std::string& key, const std::string& text) {
    if (key.starts_with(kAccount)) {
      auto account = FromJson<Account>(text);
      if (account.kits.empty()) Equip(account);
      GiveCommonCards(account);
      LimitWaits(account);
      const auto isLeft = [&account](int booster) {
        return std::ranges::any_of(account.inventory.bo,
                                   [booster](const auto& held) { return held.id == booster && held.cnt > 0; });
      };
      for (auto& [number, kit] : account.kits) {
        MoveToTheirSlots(kit.wears, CRCType::WEARS, "wt");
        // A booster that is used up makes way for one that is not. Otherwise the player would have none in his next
        // battle.
        if (std::ranges::any_of(kit.boosters, isLeft) && !isLeft(kit.boosters.front())) kit.boosters.front() = 0;
        // Needs the front slot cleared above, since a moved item does not displace another. With a
        // used-up 5 in front and a 7 behind it that belongs in slot 1, the 5 becomes 0 and the 7
        // moves forward.
        MoveToTheirSlots(kit.boosters, CRCType::BOOSTERS, "bs");
      }
      _accounts.emplace(account.Id(), std::move(account));
    } else if (key.starts_with(kClan)) {
      auto clan = FromJson<Clan>(text);
      _clans.emplace(clan.id, std::move(clan));
    } else if (key.starts_with(kRemoved)) {
      std::ranges::copy(FromJson<std::vector<std::string>>(text), std::back_inserter(_removedRegistrations));
    }
  };
  // An unreadable account is kept unchanged until somebody repairs it. The other accounts work as usual.
  for (const auto& [key, value] : _file.All()) {
    bool isRead = false;
    Log::Guard("Accounts, " + key, [&] {
      read(key, std::get<std::string>(value));
      isRead = true;
    });
    if (!isRead && key.starts_with(kAccount)) _unreadable.push_back(key);
  }
  // A clan keeps its founder if only his record is unreadable. If the record is gone, another member succeeds him.
  for (auto& [id, clan] : _clans) {
    // Has to wait until all accounts are loaded. The 0 excludes nobody, because it is not a user's
    // id.
    if (!Find(clan.founder) && !_file.Find(KeyOf(kAccount, clan.founder))) clan.founder = NextFounderOf(clan, 0);
  }
  // A clan without an heir disappears from memory, but its record stays in the file, so NextId
  // does not reuse the id.
  std::erase_if(_clans, [](const auto& entry) { return entry.second.founder == 0; });
  RemoveInventedClans();
  for (const auto& [id, account] : _accounts) AddToIndex(account);
}

// Migration: earlier versions put every new player into a clan with an invented founder, who also sent a friend
// request.
void Accounts::RemoveInventedClans() {
  std::vector<int> inventedUsers, clans;
  std::erase_if(_clans, [&](const auto& entry) {
    const Clan& clan = entry.second;
    const Account* const founder = Find(clan.founder);
    // The name alone does not decide: a player may have chosen one like it, but he has a
    // registration, and an invented founder has none.
    const bool isInvented = clan.name.starts_with("Locals") && founder && founder->registration.empty();
    if (!isInvented) return false;
    inventedUsers.push_back(clan.founder);
    clans.push_back(clan.id);
    _file.Delete(Format("{0}{1}", kClan, clan.id));
    return true;
  });
  for (const int nobody : inventedUsers) {
    _accounts.erase(nobody);
    _file.Delete(Format("{0}{1}", kAccount, nobody));
    for (auto& [id, account] : _accounts) std::erase(account.friends, nobody);
  }
  for (auto& [id, account] : _accounts) {
    if (std::ranges::count(clans, account.clan) > 0) account.clan = 0;
  }
}

Accounts::~Accounts() {
  // Closes the file before the lock is released, so that another process cannot open it while this
  // one is still using it.
  _file.Close();
  if (_lock >= 0) close(_lock);
}

// Locks the file against other processes. The operating system releases the lock when the process ends, even after a
// crash.
void Accounts::Lock(const std::string& file) {
  std::error_code ignored;  // ignored, because opening the file fails then, and reports the error
  std::filesystem::create_directories(std::filesystem::path(file).parent_path(), ignored);
  // O_CLOEXEC keeps the descriptor out of programs that this process starts, as they would hold
  // the lock after it has ended. LOCK_NB makes flock fail at once instead of waiting; EWOULDBLOCK
  // then means that another process has the lock.
  _lock = open((file + ".lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, S_IRUSR | S_IWUSR);
  if (_lock >= 0 && flock(_lock, LOCK_EX | LOCK_NB) == 0) return;
  _problem = errno == EWOULDBLOCK ? Format("{0} is in use: the game is running already", file)
                                  : Format("{0} cannot be used: {1}", file, std::strerror(errno));
}

// --- changes

void Accounts::Write(const Records& records) {
  if (!_problem.empty()) throw StorageError(_problem);
  // Remembers the old value of each key, or nothing if the key is new, which the restore below
  // turns into a deletion. `records` must not be empty, and no key may occur twice: the second old
  // value would be the first new one, and the restore would end with it.
  std::vector<std::optional<SettingsFile::Value>> before;
  for (const auto& [key, text] : records) {
    const SettingsFile::Value* const stored = _file.Find(key);
    before.push_back(stored ? std::optional(*stored) : std::nullopt);
    text ? _file.Set(key, *text) : _file.Delete(key);
  }
  if (_file.Save()) return;
  // Restores the old values. Otherwise the failed changes would be written together with the next successful ones.
  for (size_t i = 0; i < records.size(); ++i) {
    if (before[i]) {
      _file.Set(records[i].first, *before[i]);
    } else {
      _file.Delete(records[i].first);
    }
  }
  throw StorageError(Format("{0} cannot be stored", records.front().first));
}

// Expects objects that are already changed. If writing fails, Write has put the old records back,
// so each object is read from its own again, in place, and memory agrees with the file. An object
// without a stored record, such as a new clan, keeps its changes, and the caller has to discard
// it. The index and OnStored follow only after success.
void Accounts::Store(std::initializer_list<Account*> accounts, Clan* clan) {
  Records records;
  for (const Account* account : accounts) records.emplace_back(KeyOf(kAccount, account->Id()), ToJson(*account));
  if (clan) records.emplace_back(KeyOf(kClan, clan->id), ToJson(*clan));
  try {
    Write(records);
  } catch (const StorageError&) {
    const auto restore = [&]<class Record>(Record& record, const std::string& key) {
      if (const auto* const stored = std::get_if<std::string>(_file.Find(key))) record = FromJson<Record>(*stored);
    };
    for (Account* account : accounts) restore(*account, KeyOf(kAccount, account->Id()));
    if (clan) restore(*clan, KeyOf(kClan, clan->id));
    throw;
  }
  for (const Account* account : accounts) AddToIndex(*account);
  OnStored();
}

// Only adds keys. After a rename from Ann to Bea, `name ann` still leads to the account, so
// FindByKey has to test each account it finds against the wanted value. Several accounts may share
// a key.
void Accounts::AddToIndex(const Account& account) {
  const auto addKey = [&](const std::string& key) { _keys[key].insert(account.Id()); };
  addKey(NameKey(account.info.un));
  addKey(ConfusableNameKey(account.info.un));
  if (!account.device.empty()) addKey(DeviceKey(account.device));
  if (!account.registration.empty()) addKey(RegistrationKey(account.registration));
  for (const std::string& earlier : account.earlierRegistrations) addKey(RegistrationKey(earlier));
  for (const auto& [platform, sum] : account.links) addKey(IdentityKey(sum));
}

template <class Test>
Account* Accounts::FindByKey(const std::string& key, const Test& isWanted) {
  const auto found = _keys.find(key);
  if (found == _keys.end()) return nullptr;
  for (const int id : found->second) {
    if (Account* const account = Find(id); account && isWanted(*account)) return account;
  }
  return nullptr;
}

// Compares the rank in the clan first and the trophies second, so rank 2 with 100 trophies beats
// rank 1 with 900. On a tie the lowest id wins, because accounts are visited in ascending order.
// `founder` is left out; the result is 0 if there is no other member.
int Accounts::NextFounderOf(const Clan& clan, int founder) const {
  const auto merit = [&](const Account& member) { return std::pair(clan.RankOf(member.Id()), member.info.trop); };
  const Account* heir = nullptr;
  for (const auto& [id, account] : _accounts) {
    if (account.clan != clan.id || id == founder) continue;
    if (!heir || merit(account) > merit(*heir)) heir = &account;
  }
  return heir ? heir->Id() : 0;
}

// Prepares the changes to other accounts and clans on copies and writes them together with the
// deletion. If Write throws, memory is therefore unchanged. The hashes of the registrations remain
// under `removed.`, so that WasRemoved can recognise the client and NextId does not reuse the id.
void Accounts::Remove(const Account& account) {
  const int id = account.Id();
  const auto isIn = [id](const std::vector<int>& users) { return std::ranges::count(users, id) > 0; };
  std::vector<std::string> registrations = account.earlierRegistrations;
  registrations.push_back(account.registration);
  Records records{{KeyOf(kAccount, id), std::nullopt}, {KeyOf(kRemoved, id), ToJson(registrations)}};

  std::vector<Account> others;
  for (const auto& [number, other] : _accounts) {
    if (number == id || (!isIn(other.friends) && !isIn(other.requests))) continue;
    Account& changed = others.emplace_back(other);
    std::erase(changed.friends, id);
    std::erase(changed.requests, id);
    records.emplace_back(KeyOf(kAccount, number), ToJson(changed));
  }
  std::vector<Clan> clans;
  for (const auto& [number, clan] : _clans) {
    const bool hasApplied = std::ranges::count(clan.applicants, id, &Clan::Applicant::user) > 0;
    if (account.clan != number && clan.founder != id && !hasApplied) continue;
    Clan& changed = clans.emplace_back(clan);
    changed.Forget(id);
    if (clan.founder == id) changed.founder = NextFounderOf(clan, id);
    const bool hasFounder = changed.founder != 0;
    // A clan without an heir is deleted: nullopt stands for a deletion in Write, and the founder 0
    // has the same effect in memory below.
    records.emplace_back(KeyOf(kClan, number), hasFounder ? std::optional(ToJson(changed)) : std::nullopt);
  }

  Write(records);
  for (Account& other : others) _accounts.at(other.Id()) = std::move(other);
  for (Clan& clan : clans) clan.founder != 0 ? void(_clans.at(clan.id) = std::move(clan)) : void(_clans.erase(clan.id));
  std::ranges::move(registrations, std::back_inserter(_removedRegistrations));
  // Comes last, because `account` may be this very entry. The caller must not use his reference
  // after this.
  _accounts.erase(id);
}

Account& Accounts::Add(Account account) {
  Write({{KeyOf(kAccount, account.Id()), ToJson(account)}});
  AddToIndex(account);
  return _accounts.emplace(account.Id(), std::move(account)).first->second;
}

Account& Accounts::Create(const std::string& name) {
  return Add(Account::New(NextId(_accounts, _file, kAccount, kFirstUser), name, beginning));
}

Account& Accounts::CreateForDevice(std::string_view device, const std::string& wishedName, const char* ownBeginning) {
  const int id = NextId(_accounts, _file, kAccount, kFirstUser);
  std::string name = wishedName.empty() ? Format("Player{0}", id) : wishedName;
  // Also replaces a wished name that is taken or looks like another player's. If the new id is
  // 1007 and `Bob` is taken, the next try is `Player1007_2`, then `Player1007_3`.
  for (int number = 2; FindByName(name); ++number) name = Format("Player{0}_{1}", id, number);
  Account fresh = Account::New(id, name, ownBeginning ? ownBeginning : beginning);
  fresh.device = engine::Sha256Hex(device);
  return Add(std::move(fresh));
}

Clan& Accounts::CreateClan(const std::string& name, const std::string& tag, Account& founder,
                           const std::string& description) {
  const int id = NextId(_clans, _file, kClan, 1);
  // Store cannot undo a clan that has no record yet, so the handler below erases it. It does
  // restore the founder, whose `clan` goes back to the stored value.
  Clan& clan = _clans[id] = {.id = id, .name = name, .tag = tag, .description = description, .founder = founder.Id()};
  founder.clan = id;
  try {
    Store({&founder}, &clan);
  } catch (const StorageError&) {
    _clans.erase(id);
    throw;
  }
  return clan;
}

// --- look-ups

Account* Accounts::Find(int id) {
  return FindIn(_accounts, id);
}
Account* Accounts::FindByName(std::string_view name) {
  // A name counts as found if it equals another apart from upper and lower case or has the same
  // confusable form. The former is looked up first, so it wins over a name that only looks alike.
  const std::string lower = ToLower(name), look = ConfusableFormOf(name);
  const auto isHis = [&](const Account& account) {
    return ToLower(account.info.un) == lower || ConfusableFormOf(account.info.un) == look;
  };
  Account* const named = FindByKey(NameKey(name), isHis);
  return named ? named : FindByKey(ConfusableNameKey(name), isHis);
}
Account* Accounts::FindByDevice(std::string_view device) {
  const std::string sum = engine::Sha256Hex(device);
  return FindByKey(DeviceKey(sum), [&](const Account& account) { return account.device == sum; });
}
Account* Accounts::FindByDevice(std::string_view device, const std::string& ownAddress) {
  if (Account* const known = FindByDevice(device)) return known;
  // Built at the first miss and kept, because it takes a computation for each account; later calls
  // do not look at `ownAddress` again. Once the new hash is stored, FindByDevice finds the account
  // directly.
  if (!_earlierDevices) {
    _earlierDevices.emplace();
    for (const auto& [id, account] : _accounts) {
      const std::string own = DeviceIdForServer(account.device, ownAddress);
      if (!account.device.empty()) _earlierDevices->emplace(own + own, id);
    }
  }
  const auto found = _earlierDevices->find(std::string(device));
  Account* const earlier = found != _earlierDevices->end() ? Find(found->second) : nullptr;
  // The account need not be stored here, because the caller stores it when it registers the device.
  if (earlier) earlier->device = engine::Sha256Hex(device);
  return earlier;
}
std::string Accounts::UnreadableRecordOf(std::string_view device) const {
  const std::string sum = engine::Sha256Hex(device);
  // The record cannot be parsed, so the device's hash is searched for in its raw text. The result
  // tells a player with an unreadable account from an unknown device.
  const auto found = std::ranges::find_if(_unreadable, [&](const std::string& key) {
    const auto* const text = std::get_if<std::string>(_file.Find(key));
    return text && text->find(sum) != std::string::npos;
  });
  return found != _unreadable.end() ? *found : "";
}
std::vector<const Account*> Accounts::FindPlayers(const std::string& wanted, size_t maxResults) const {
  std::vector<const Account*> players, similar;
  if (wanted.empty()) return players;
  for (const auto& [id, account] : _accounts) {
    const std::string name = ToLower(account.info.un);
    // `wanted` has to be in lower case already, because it is compared with lower-case names.
    if (ToText(id) == wanted || name == wanted) {
      players.push_back(&account);
    } else if (similar.size() < maxResults && name.find(wanted) != std::string::npos) {
      similar.push_back(&account);
    }
  }
  // Exact matches come first, so that the limit never leaves them out.
  players.insert(players.end(), similar.begin(), similar.end());
  if (players.size() > maxResults) players.resize(maxResults);
  return players;
}
std::vector<int> Accounts::FriendRequestSenders(const Account& account) const {
  std::vector<int> users;
  for (const auto& [id, other] : _accounts) {
    if (std::ranges::find(other.requests, account.Id()) != other.requests.end()) users.push_back(id);
  }
  return users;
}
std::vector<const Account*> Accounts::All() const {
  std::vector<const Account*> players;
  for (const auto& [id, account] : _accounts) players.push_back(&account);
  return players;
}

std::vector<const Account*> Accounts::InBattle() const {
  std::vector<const Account*> players;
  for (const auto& [id, account] : _accounts) {
    if (!account.openBattle.empty()) players.push_back(&account);
  }
  return players;
}
Clan* Accounts::FindClan(int id) {
  return FindIn(_clans, id);
}

// Membership is stored in the accounts, not in the clan, so this looks through all of them.
std::vector<Account*> Accounts::Members(const Clan& clan) {
  std::vector<Account*> members;
  for (auto& [id, account] : _accounts) {
    if (account.clan == clan.id) members.push_back(&account);
  }
  return members;
}

Accounts::Registration Accounts::Register(Account& account) {
  const Registration registration{RandomText(), RandomText()};
  const std::vector<std::string> before = account.earlierRegistrations;
  UseRegistration(account, SecretHashOf(registration));
  Store(account);
  // Removes the registration that is no longer valid from the index. Otherwise a client that registers again and again
  // would fill the memory.
  for (const std::string& sum : before) {
    if (std::ranges::count(account.earlierRegistrations, sum) == 0) _keys.erase(RegistrationKey(sum));
  }
  return registration;
}

// Keeps only the registrations that were used last.
void Accounts::UseRegistration(Account& account, const std::string& sum) {
  // The current registration moves to the end of the list, and the oldest is dropped when there
  // are more than four. With a, b, c, d and the current e, a new f leaves b, c, d, e. Using b
  // again instead leaves a, c, d, e and makes b the current one, so b is no longer among the next
  // to be dropped.
  constexpr size_t kMaxEarlierRegistrations = 4;
  std::vector<std::string>& earlier = account.earlierRegistrations;
  std::erase(earlier, sum);
  if (!account.registration.empty() && account.registration != sum) earlier.push_back(account.registration);
  if (earlier.size() > kMaxEarlierRegistrations) earlier.erase(earlier.begin());
  account.registration = sum;
}

Account* Accounts::FindRegistered(const Registration& registration) {
  const std::string sum = SecretHashOf(registration);
  Account* const found = FindByKey(RegistrationKey(sum), [&](const Account& account) {
    return account.registration == sum || std::ranges::count(account.earlierRegistrations, sum) > 0;
  });
  if (found) UseRegistration(*found, sum);  // the caller stores the account when it opens a session
  return found;
}

bool Accounts::WasRemoved(const Registration& registration) const {
  return std::ranges::count(_removedRegistrations, SecretHashOf(registration)) > 0;
}

Account* Accounts::FindLinked(const Identity& identity) {
  const std::string sum = SecretHashOf(identity);
  return FindByKey(IdentityKey(sum), [&](const Account& account) {
    const auto link = account.links.find(identity.platform);
    return link != account.links.end() && link->second == sum;
  });
}

void Accounts::Link(Account& account, const Identity& identity) {
  account.links[identity.platform] = SecretHashOf(identity);
  Store(account);
}

// An account has one session, so a new one ends the one before. Storing here also saves what
// FindRegistered or FindByDevice has changed in the account. The plain key is handed out only
// here, and OnSessionOpened runs only if storing succeeded.
std::string Accounts::OpenSession(Account& account) {
  const std::string key = RandomText();
  account.session = engine::Sha256Hex(key);
  Store(account);
  OnSessionOpened(account);
  return key;
}

Account* Accounts::FindSession(int id, std::string_view key) {
  Account* const account = Find(id);
  return account && account->session == engine::Sha256Hex(key) ? account : nullptr;
}

}  // namespace backend
