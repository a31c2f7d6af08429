/*
 * Turns the server's JSON records into player summaries and full battle statistics, and adds the
 * counters of single battles to statistics that are already loaded. Both the server's data and the
 * local profile pass through the same setters, so a card is filled alike from either source. An
 * update rebuilds everything and calculates the ratios and the favourite weapon, while the Add
 * methods change only the stored counters. Weapon entries are matched with the shop catalogue, so
 * the catalogue must be filled before an update.
 */
#include "game/profile/user/UserRating.h"

#include <algorithm>

#include "engine/json/Json.h"
#include "engine/text/Localisation.h"
#include "engine/wire/Value.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/kits/LocalKitSlots.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/PlayerName.h"
#include "game/profile/user/ProfileParts.h"

using namespace engine;

namespace Ratings {

namespace {

using Stats = JSON_UserRatingAdvanced::Stats;

// The division is done in double, because dividing the integers would cut off the fraction: 3 hits
// of 8 shots give 37.5. Without shots the result is 0.
float Percent(int64_t hits, int64_t shots) {
  return shots > 0 ? static_cast<float>(static_cast<double>(hits) / static_cast<double>(shots) * 100) : 0;
}

// A key that the battle did not report counts as 0.
int Count(const BattleCounters& counters, const char* key) {
  const auto found = counters.find(key);
  return found == counters.end() ? 0 : found->second.Number<int>();
}

// The values are positional, so they must stay in the order in which UserRatingWeapon declares its
// fields.
UserRatingWeapon MakeEntry(const Stats::WeaponsData::Weapon& json) {
  return {json.wid, json.k, json.hs, json.ns, json.sh, json.hi, Percent(json.hi, json.sh)};
}

// Replaces only the first occurrence of the placeholder. A translation without it is returned
// unchanged.
std::string WithNumber(std::string text, std::string_view name, int number) {
  if (const size_t at = text.find(name); at != std::string::npos) text.replace(at, name.size(), ToText(number));
  return text;
}

}  // namespace

Weapon* UserRatingWeapon::Weapon() const {
  return FindItem(ShopManager::Instance().Weapons, WeaponID);
}

// --- the summary

UserRatingShort::UserRatingShort(const JSON_UserRatingShort& json) {
  // Identity and decorations are set together or not at all. If either part is missing they keep
  // their defaults, but the clan is still read.
  if (json.e && json.pr) {
    SetCommonInfo({.u_id = json.i, .un = json.n, .lvl = json.l, .trop = json.tr, .exp = *json.e, .v = json.v},
                  *json.pr);
  }
  if (json.cl) SetClanInfo(*json.cl);
}

UserRatingShort UserRatingShort::OfLocalUser() {
  UserRatingShort card;
  card.SetLocalUserInfo();
  // SetLocalUserInfo leaves the clan out, so it is added here. Without a clan, its fields keep
  // their defaults.
  if (const auto clan = ProfileParts::CurrentClan()) card.SetClanInfo(*clan);
  return card;
}

void UserRatingShort::SetCommonInfo(const Document::JSON_BaseCommonInfo& info, const Document::JSON_Profile& profile) {
  UserID = info.u_id;
  Name = ReadPlayerName(info.un);
  Level = info.lvl;
  Trophies = info.trop;
  Exp = info.exp.cur;
  MinExp = info.exp.min;
  MaxExp = info.exp.max;
  HavePremium = info.v;
  CardID = profile.cid;
  MedalID_1 = profile.mid1;
  MedalID_2 = profile.mid2;
  LogoID = profile.lid;
}

void UserRatingShort::SetClanInfo(const Document::JSON_ClanInfo& clan) {
  ClanID = clan.cid;
  ClanName = ReadPlayerName(clan.n);
  ClanTag = ReadPlayerName(clan.t);
  ClanTagColor = clan.tc;
  ClanFounderID = clan.fid;
  ClanLogoID = clan.lid;
}

// Fills the summary with the local player's data. LogoID stays 0, because the windows for the local player get it from
// the profile.
void UserRatingShort::SetLocalUserInfo() {
  // An empty medal slot gives the id 0.
  const auto medalID = [](MedalSlotType slot) {
    const Medal* const medal = LocalUser::MedalSlot()[slot];
    return medal ? medal->ItemID : 0;
  };
  SetCommonInfo(
      {.u_id = LocalUser::UserID(),
       .un = LocalUser::Name(),
       .lvl = LocalUser::Level(),
       .trop = LocalUser::Trophies(),
       .exp = {LocalUser::Exp(), LocalUser::MinExp(), LocalUser::MaxExp()},
       .v = LocalUser::HavePremium()},
      {.cid = LocalUser::CardID(), .mid1 = medalID(MedalSlotType::First), .mid2 = medalID(MedalSlotType::Second)});
}

// --- the statistics

void UserRatingAdvanced::Update(const JSON_UserRatingAdvanced& json, bool isLocal) {
  // Everything that can fail to parse is read into local variables before the object is reset.
  // Parsing after the reset would lose the old statistics on a bad reply.
  const Stats stats = json.sA.value_or(Stats());
  const auto weapons = FromJson<std::vector<Stats::WeaponsData::Weapon>>(stats.wd);
  const auto player = FromJson<Stats::UserData>(stats.ud);

  *this = {};
  if (isLocal) {
    SetLocalUserInfo();
  } else if (json.info) {
    // Without a profile part, the decorations come from a default record and the rest of the
    // summary is still filled.
    SetCommonInfo(*json.info, json.pr.value_or(Document::JSON_Profile()));
  }
  if (json.cl) SetClanInfo(*json.cl);
  SetPlayerStat(player);
  for (const auto& weapon : weapons) {
    // Weapons that the catalogue lacks are dropped, so the favourite weapon is one that the
    // catalogue had at this moment.
    if (const UserRatingWeapon entry = MakeEntry(weapon); entry.Weapon()) WeaponStat.push_back(entry);
  }
  SortWeapons();
  // Relies on the sort above: the first entry has the most kills. The list may be empty, and then
  // there is no favourite.
  if (!WeaponStat.empty()) FavoriteWeapon = WeaponStat.front();
}

void UserRatingAdvanced::SetPlayerStat(const Stats::UserData& data) {
  Kill = data.k;
  KillAssist = data.ka;
  Death = data.d;
  Suicide = data.s;
  HeadShot = data.hs;
  NutsShot = data.ns;
  PlayedTime = data.pt;
  Win = data.w;
  Lose = data.l;
  DeathHeadShot = data.dhs;
  DeathNutsShot = data.dns;
  Domination = data.dom;
  Revenge = data.re;
  MaxDomination = data.mdo;
  MaxRevenge = data.mre;
  BestScore = data.mpo;
  MaxKillsInOneBattle = data.mki;
  Shot = data.sh;
  Hit = data.hi;
  Accuracy = Percent(Hit, Shot);
  // Counting at least one death avoids a division by zero: 7 kills without a death give 7.
  KD = static_cast<float>(Kill) / static_cast<float>(std::max<int64_t>(Death, 1));
}

void UserRatingAdvanced::AddPlayerStat(const BattleCounters& counters) {
  const auto count = [&](const char* key) { return Count(counters, key); };
  Kill += count("k");
  Death += count("d");
  Suicide += count("s");
  HeadShot += count("hs");
  NutsShot += count("ns");
  Win += count("w");
  Lose += count("l");
  DeathHeadShot += count("dhs");
  DeathNutsShot += count("dns");
  Domination += count("dom");
  Revenge += count("re");
  PlayedTime += count("pt");
  Trophies += count("trop");
  Shot += count("sh");
  Hit += count("hi");
  // These fields hold a maximum, so a battle replaces the value only if it is higher: 4 stored and
  // 6 in the battle give 6, not 10.
  MaxDomination = std::max(MaxDomination, count("mdo"));
  MaxRevenge = std::max(MaxRevenge, count("mre"));
}

void UserRatingAdvanced::AddWeaponStat(const std::vector<std::optional<BattleCounters>>& weapons) {
  for (const auto& counters : weapons) {
    if (!counters) continue;
    const auto count = [&](const char* key) { return Count(*counters, key); };
    const UserRatingWeapon battle =
        MakeEntry({count("wid"), count("k"), count("hs"), count("ns"), count("sh"), count("hi")});
    // The id is also 0 if the counters have no "wid" key. All pairs are logged, and the other
    // weapons are still added.
    if (battle.WeaponID == 0) {
      std::string pairs;
      for (const auto& [key, value] : *counters) pairs += Format("{0}=>{1} ", key, value);
      Log::Error("[UserRatingAdvanced] Exception WeaponId is 0. {0}", pairs);
      continue;
    }
    // The search is repeated for each weapon, because push_back can invalidate earlier iterators.
    const auto entry = std::ranges::find(WeaponStat, battle.WeaponID, &UserRatingWeapon::WeaponID);
    if (entry == WeaponStat.end()) {
      WeaponStat.push_back(battle);
      continue;
    }
    entry->Kill += battle.Kill;
    entry->Headshot += battle.Headshot;
    entry->NutsShot += battle.NutsShot;
    entry->Shot += battle.Shot;
    entry->Hit += battle.Hit;
  }
  // Added kills can change the ranking, so the order is restored once after all weapons.
  SortWeapons();
}

void UserRatingAdvanced::SortWeapons() {
  // Weapons with equal kills keep their relative order.
  std::ranges::stable_sort(WeaponStat, std::greater(), &UserRatingWeapon::Kill);
}

std::string UserRatingAdvanced::PlayedTimeString() const {
  constexpr int kMinutesPerHour = 60;
  // Exactly 60 minutes are still shown as minutes. 61 become 1 hour and 1 minute, and 150 become 2
  // hours and 30 minutes.
  if (PlayedTime <= kMinutesPerHour)
    return WithNumber(Localisation::Translate("Gui/txtTimeM"), "{minutes}", PlayedTime);
  return WithNumber(WithNumber(Localisation::Translate("Gui/txtTimeHM"), "{hours}", PlayedTime / kMinutesPerHour),
                    "{minutes}", PlayedTime % kMinutesPerHour);
}

}  // namespace Ratings
