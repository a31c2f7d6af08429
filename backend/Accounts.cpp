/*
 * Keeps players and clans in two maps by id, and mirrors each of them as a JSON record in a
 * settings file. The constructor loads the records; from then on lookups use the maps, and a
 * change to an account reaches the file through Store. Device ids, registrations and session keys
 * are kept as sums, so a lookup sums what the client sent and compares. References that were
 * handed out survive later additions, because the nodes of a std::map do not move.
 */
#include "backend/Accounts.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/json/Json.h"

using namespace engine;

namespace backend {

// Records are written and read by this list: a member left out of it would not survive a restart.
ENGINE_DESCRIBE(Account) {
  is.Fields<&Account::info, &Account::items, &Account::reward, &Account::clan, &Account::friends, &Account::requests,
            &Account::device, &Account::registration, &Account::session>();
}

ENGINE_DESCRIBE(Clan) {
  is.Fields<&Clan::id, &Clan::name, &Clan::tag, &Clan::founder>();
}

namespace {

constexpr std::string_view kAccount = "account.", kClan = "clan.";

template <class T>
int NextId(const std::map<int, T>& known) {
  // One above the highest id, so gaps are not filled: 1, 2 and 5 give 6.
  return known.empty() ? 1 : known.rbegin()->first + 1;
}

template <class T>
T* FindIn(std::map<int, T>& known, int id) {
  const auto found = known.find(id);
  return found == known.end() ? nullptr : &found->second;
}

Account* FindIf(std::map<int, Account>& accounts, const auto& isWanted) {
  const auto found = std::ranges::find_if(accounts, [&](const auto& entry) { return isWanted(entry.second); });
  return found == accounts.end() ? nullptr : &found->second;
}

// Both texts go into one sum, so both must match. The inner call needs its namespace, because a
// plain SumOf would find only this overload from inside the unnamed namespace.
std::string SumOf(const Accounts::Registration& registration) {
  return backend::SumOf(registration.uid + registration.token);
}

}  // namespace

void Account::Apply(const gamelogic::UserSaveData& changes) {
  if (changes.MainStat) Apply(*changes.MainStat);
  // Grenades and boosters share one table of counts by id, so both lists take the same path.
  for (const auto& used : {changes.UsedGrenades, changes.UsedBoosters}) {
    if (!used) continue;
    for (const auto& [id, count] : *used) items[id] -= count;
  }
}

void Account::Apply(const gamelogic::MainStat& changes) {
  info.lvl = static_cast<int16_t>(info.lvl + changes.Lvl);
  info.exp.cur += changes.Exp;
  info.trop += changes.Trop;
  info.vcur += changes.VCur;
  info.rcur += changes.RCur;
  info.pcur += changes.PCur;
  info.scur += changes.SCur;
  info.tcur += changes.TCur;
  info.acur += changes.ACur;
  info.dcur += changes.DCur;
  info.fcur += changes.FCur;
}

JSON_Clan Clan::Summary() const {
  return {.cid = id, .l = 1, .fid = founder, .macnt = 50, .n = name, .t = tag};
}

Accounts::Accounts(const std::string& file) {
  _file.Open(file);
  const auto read = [this](const std::string& key, const std::string& text) {
    if (key.starts_with(kAccount)) {
      auto account = FromJson<Account>(text);
      // The id comes from the record, not from its key. Of two records with the same id, the one
      // read first stays.
      _accounts.emplace(account.Id(), std::move(account));
    } else if (key.starts_with(kClan)) {
      auto clan = FromJson<Clan>(text);
      _clans.emplace(clan.id, std::move(clan));
    }
  };
  // One that cannot be read is lost, the others are not.
  for (const auto& [key, value] : _file.All()) {
    Log::Guard("Accounts, " + key, [&] { read(key, std::get<std::string>(value)); });
  }
  // Waits until all records are read, since a clan may be read before its founder. CreateForDevice
  // relies on this when it dereferences the founder of a known clan.
  std::erase_if(_clans, [this](const auto& entry) { return !Find(entry.second.founder); });
}

Account& Accounts::Create(const std::string& name) {
  const int id = NextId(_accounts);
  Account& account = _accounts[id];
  // Far enough for every part of the game to be open.
  account.info.u_id = id;
  account.info.un = name;
  account.info.lvl = 30;
  account.info.exp = {.cur = 0, .min = 0, .max = 10'000};
  account.info.vcur = 100'000;
  account.info.rcur = 1'000;
  account.info.fcn = 1;
  Store(account);
  return account;
}

Account& Accounts::CreateForDevice(std::string_view device) {
  // Created without a name, because the name needs the id that Create assigns: id 7 becomes
  // Player7.
  Account& newcomer = Create("");
  newcomer.info.un = Format("Player{0}", newcomer.Id());
  newcomer.device = backend::SumOf(device);
  constexpr int kFirst = 1;
  const Clan* known = FindClan(kFirst);
  // If clan 1 is missing, a host account is created too, to found the clan. It gets the id after
  // the newcomer's.
  const Clan& clan = known ? *known : CreateClan("Locals", "LOC", Create("Host"));
  newcomer.clan = clan.id;
  Store(newcomer);
  Account& founder = *Find(clan.founder);
  // A request is kept with the one who asks. WhoAsked for the newcomer therefore finds the
  // founder, by searching the requests of all accounts.
  founder.requests.push_back(newcomer.Id());
  Store(founder);
  return newcomer;
}

Clan& Accounts::CreateClan(const std::string& name, const std::string& tag, Account& founder) {
  const int id = NextId(_clans);
  Clan& clan = _clans[id] = {.id = id, .name = name, .tag = tag, .founder = founder.Id()};
  // Only set here. The Save inside Store(founder) writes the clan and its founder together.
  _file.Set(Format("{0}{1}", kClan, id), ToJson(clan));
  founder.clan = id;
  Store(founder);
  return clan;
}

void Accounts::Store(const Account& account) {
  _file.Set(Format("{0}{1}", kAccount, account.Id()), ToJson(account));
  _file.Save();
}

Account* Accounts::Find(int id) {
  return FindIn(_accounts, id);
}
Account* Accounts::FindByName(std::string_view name) {
  return FindIf(_accounts, [&](const Account& account) { return account.info.un == name; });
}
Account* Accounts::FindByDevice(std::string_view device) {
  // The sum is made once, in the capture, and not again for each account.
  return FindIf(_accounts, [sum = backend::SumOf(device)](const Account& account) { return account.device == sum; });
}
std::vector<int> Accounts::WhoAsked(const Account& account) const {
  std::vector<int> users;
  for (const auto& [id, other] : _accounts) {
    if (std::ranges::find(other.requests, account.Id()) != other.requests.end()) users.push_back(id);
  }
  return users;
}
Clan* Accounts::FindClan(int id) {
  return FindIn(_clans, id);
}

std::vector<Account*> Accounts::Members(const Clan& clan) {
  std::vector<Account*> members;
  for (auto& [id, account] : _accounts) {
    if (account.clan == clan.id) members.push_back(&account);
  }
  return members;
}

Accounts::Registration Accounts::Register(Account& account) {
  const Registration registration{RandomText(), RandomText()};
  // Only the sum is kept, so the two texts cannot be had again after this call returns them.
  // Registering again replaces the sum, and the earlier pair no longer matches.
  account.registration = SumOf(registration);
  Store(account);
  return registration;
}

Account* Accounts::FindRegistered(const Registration& registration) {
  return FindIf(_accounts, [sum = SumOf(registration)](const Account& account) { return account.registration == sum; });
}

std::string Accounts::OpenSession(Account& account) {
  const std::string key = RandomText();
  account.session = backend::SumOf(key);
  Store(account);
  return key;
}

Account* Accounts::FindSession(int id, std::string_view key) {
  Account* const account = Find(id);
  // An unknown id and a wrong key both give null, so the caller cannot tell them apart.
  return account && account->session == backend::SumOf(key) ? account : nullptr;
}

}  // namespace backend
