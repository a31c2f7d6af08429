/*
 * Builds the leagues from the configured trophy ranges, fills them with the server's table of
 * players, and works out the local player's place. Init must come first, because Take fills only
 * the leagues that Init created. Each loaded table goes through Take, which then calls
 * FindOwnPlace; that compares the place with the one stored in the preferences and stores the new
 * one. Between tables, AddLocalData adds the gains of each save to the player's row.
 */
#include "game/progression/ladders/LeagueManager.h"

#include <algorithm>
#include <ranges>

#include "engine/base/Format.h"
#include "engine/json/Json.h"
#include "engine/storage/Preferences.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/UserRating.h"
#include "game/profile/user/WebQuery.h"
#include "game/records/JsonRatings.h"
#include "game/records/ProgressionRecords.h"

using namespace engine;

namespace {

// Where the reply holds one league: its listed players and its total number of players, which can
// be larger than the list.
struct LeagueOfReply {
  std::vector<JSON_UserRating> JSON_Leagues::*players;
  int JSON_Leagues::*count;
};
using Table = JSON_Leagues;
// Indexed by League::MasterIndex, which runs from 1 to 15. The empty entry 0 only shifts the
// others into place and must not be dereferenced.
constexpr LeagueOfReply kByMasterIndex[] = {{},
                                            {&Table::l1, &Table::c1},
                                            {&Table::l2, &Table::c2},
                                            {&Table::l3, &Table::c3},
                                            {&Table::l4, &Table::c4},
                                            {&Table::l5, &Table::c5},
                                            {&Table::l6, &Table::c6},
                                            {&Table::l7, &Table::c7},
                                            {&Table::l8, &Table::c8},
                                            {&Table::l9, &Table::c9},
                                            {&Table::l10, &Table::c10},
                                            {&Table::l11, &Table::c11},
                                            {&Table::l12, &Table::c12},
                                            {&Table::l13, &Table::c13},
                                            {&Table::l14, &Table::c14},
                                            {&Table::l15, &Table::c15}};

UserRating RowOf(const JSON_UserRating& json, int place) {
  // The server sends KD in thousandths: 1250 becomes 1.25.
  return {.Place = place,
          .UserID = json.i,
          .Level = json.l,
          .Trophies = json.tr,
          .KD = static_cast<float>(json.kd) / 1000,
          .Name = json.n,
          .ClanTag = json.ct};
}

// The local player's league and place when the table was last loaded.
struct PrefsData {
  int league = 0, place = 0;
  static void Describe(ClassBuilder<PrefsData>& is) { is.Fields<&PrefsData::league, &PrefsData::place>(); }
};
constexpr const char* PREFS_KEY = "LocalUserLeagueData";

}  // namespace

std::string League::NameTerm() const {
  return Format("Leagues/name_{0}", Index);
}

std::string League::IconName() const {
  return Format("Leagues/{0}", Index);
}

void LeagueManager::Init(const JSON_LEAGUEVALUE& json) {
  const JSON_LeaguesSpan& spans = json.d;
  // The order matters: v15 comes first and gets the lowest Index, and masterIndex below counts
  // down in step with it.
  const std::vector<int>* const all[] = {&spans.v15, &spans.v14, &spans.v13, &spans.v12, &spans.v11,
                                         &spans.v10, &spans.v9,  &spans.v8,  &spans.v7,  &spans.v6,
                                         &spans.v5,  &spans.v4,  &spans.v3,  &spans.v2,  &spans.v1};
  _leaguesList.clear();
  _currentUser = {};  // delete the previous player's row, because another player may have signed in
  _placesGained = 0;
  int masterIndex = 15;
  for (const std::vector<int>* span : all) {
    // A league without exactly two bounds is not in use and is left out, but masterIndex still
    // goes down. If v14 is empty, v15 gets Index 1 and MasterIndex 15, and v13 gets Index 2 and
    // MasterIndex 13, so it still reads l13 and c13.
    if (span->size() == 2)
      _leaguesList.push_back({.Index = static_cast<int>(_leaguesList.size()) + 1,
                              .MasterIndex = masterIndex,
                              .MinTrophies = span->front(),
                              .MaxTrophies = span->back()});
    --masterIndex;
  }
}

const League* LeagueManager::CalculateLeague(int trophies) const {
  const auto isInRange = [trophies](const League& league) {
    // The lower bound belongs to the league and the upper one does not; an upper bound of 0 means
    // no limit. With ranges 0 to 100 and 100 to 0, a player with 100 trophies is in the second.
    return league.MinTrophies <= trophies && (trophies < league.MaxTrophies || league.MaxTrophies == 0);
  };
  // Searches from the highest Index down, so where ranges overlap, the league with the higher
  // Index wins. The result points into _leaguesList and is valid until the next Init().
  const auto fromTop = _leaguesList | std::views::reverse;
  const auto found = std::ranges::find_if(fromTop, isInRange);
  return found == fromTop.end() ? nullptr : &*found;
}

const League* LeagueManager::GetLeagueByItsIndex(int index) const {
  // Index starts at 1, so league 1 is element 0. An index of 0 or beyond the list gives null.
  return index > 0 && index <= std::ssize(_leaguesList) ? &_leaguesList[index - 1] : nullptr;
}

// --- the table

void LeagueManager::RefreshLeaguesUsersInfo(Callback<bool> done) {
  AskWebServer<JSON_Leagues>(Ajax::GetRequest(WebUrls::GetUrl(UrlType::TOP_RATING_LEAGUE_URL)),
                             {this, [this, done](const JSON_Leagues* table) {
                                // The table is taken before `done` runs, so the caller can read
                                // the new places there. On failure the old table stays.
                                if (table && table->result) Take(*table);
                                done(table && table->result);
                              }});
}

void LeagueManager::Take(const JSON_Leagues& table) {
  for (League& league : _leaguesList) {
    const LeagueOfReply& reply = kByMasterIndex[league.MasterIndex];
    league.TotalUsersCount = table.*reply.count;
    league.Users.clear();
    // Places follow the order of the reply, starting at 1 in each league.
    for (const JSON_UserRating& user : table.*reply.players)
      league.Users.push_back(RowOf(user, static_cast<int>(league.Users.size()) + 1));
  }
  // Place 0 is provisional; FindOwnPlace() sets it once the trophies are up to date, since they
  // decide the league.
  _currentUser = table.u ? RowOf(*table.u, 0) : UserRating();
  // Use the values of the profile, because the server's table may lack the latest battles.
  if (table.u) {
    const Ratings::UserRatingShort own = Ratings::UserRatingShort::OfLocalUser();
    _currentUser.Name = own.Name;
    _currentUser.Level = own.Level;
    _currentUser.Trophies = own.Trophies;
  }
  FindOwnPlace();
}

void LeagueManager::AddLocalData(const gamelogic::UserStatRating& gained) {
  // Without a row from the server there is nothing to add to. The next table replaces these sums
  // with the profile's values, so gains are not counted twice. The place stays as it was until
  // then.
  if (_currentUser.UserID == 0) return;
  _currentUser.Level += gained.Lvl;
  _currentUser.Trophies += gained.Trop;
}

[[maybe_unused]] static const Subscription battlesSubscription =
    GMNetworkManager::OnApplySave.Add([](const gamelogic::UserSaveData& save) {
      if (save.UserStatRating) LeagueManager::Instance().AddLocalData(*save.UserStatRating);
    });

void LeagueManager::FindOwnPlace() {
  const League* const league = CalculateLeague(_currentUser.Trophies);
  if (!league) return;
  const auto own = std::ranges::find(league->Users, _currentUser.UserID, &UserRating::UserID);
  if (own != league->Users.end()) {
    _currentUser.Place = own->Place;
  } else {
    // The player is not listed. Estimate the place from the position of the player's trophies in the league's range.
    const int listed = static_cast<int>(league->Users.size());
    // Example: in a range from 1000 to 2000 with 400 players, 1750 trophies leave 250 above, so
    // the estimate is 400 * 250 / 1000 = 100. A league without an upper limit has no positive span
    // and gets 0.
    const int span = league->MaxTrophies - league->MinTrophies, above = league->MaxTrophies - _currentUser.Trophies;
    // The product is 64 bits wide, because players times trophies can exceed an int.
    const int64_t estimate = span > 0 ? int64_t{league->TotalUsersCount} * above / span : 0;
    // An unlisted player is placed behind all listed ones: with 100 listed and an estimate of 100,
    // the place is 101.
    _currentUser.Place = std::max(static_cast<int>(estimate), listed + 1);
  }
  const std::string stored = Preferences::GetString(PREFS_KEY);
  PrefsData before;
  try {
    if (!stored.empty()) before = FromJson<PrefsData>(stored);
  } catch (const JsonError&) {
    // Unreadable data counts as none. League 0 matches no Index, so the gain below becomes 0.
    before = {};
  }
  // Positive when the player has climbed: from place 120 to 100 gives 20. Places in different
  // leagues cannot be compared, so a change of league gives 0.
  _placesGained = before.league == league->Index ? before.place - _currentUser.Place : 0;
  // Stored after the comparison, so the next table is measured against this one.
  Preferences::SetString(PREFS_KEY, ToJson(PrefsData{league->Index, _currentUser.Place}));
}
