#pragma once

#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "game/core/singletons/Singleton.h"

struct JSON_LEAGUEVALUE;
struct JSON_Leagues;
namespace gamelogic {
struct UserStatRating;
}

// A row of a league's table.
struct UserRating {
  int Place = 0;
  int UserID = 0, Level = 0, Trophies = 0;
  float KD = 0;
  std::string Name, ClanTag;
};

// A span of trophies with a name and a badge.
struct League {
  int Index = 0;                         // from 1, the lowest
  int MasterIndex = 0;                   // how the servers count them: 15 is the lowest
  int MinTrophies = 0, MaxTrophies = 0;  // the maximum is the next one's; 0: none
  std::string NameTerm() const;
  std::string IconName() const;  // of its sign

  std::vector<UserRating> Users;  // the best, as they were when the table was last asked for
  int TotalUsersCount = 0;
};

// The ladder of leagues, the lowest first.
class LeagueManager : public Singleton<LeagueManager> {
 public:
  void Init(const JSON_LEAGUEVALUE& json);
  const std::vector<League>& LeaguesList() const { return _leaguesList; }
  // Null where no league has so few or so many.
  const League* CalculateLeague(int trophies) const;
  const League* GetLeagueByItsIndex(int index) const;
  const League* GetNextLeague(const League& league) const { return GetLeagueByItsIndex(league.Index + 1); }
  const League* GetPreviousLeague(const League& league) const { return GetLeagueByItsIndex(league.Index - 1); }

  // --- the table of the best. It is asked for each time.
  static constexpr int MAX_USERS_COUNT_IN_LEAGUE = 100;
  void RefreshLeaguesUsersInfo(engine::Callback<bool> done);  // false: it could not be had
  void Take(const JSON_Leagues& table);
  // What a battle has brought, until the table is asked for anew.
  void AddLocalData(const gamelogic::UserStatRating& gained);
  // The player's own row. Behind those that are listed, his place is an estimate.
  const UserRating& CurrentUser() const { return _currentUser; }
  int PlacesGained() const { return _placesGained; }  // since he last looked, in the same league

 private:
  void FindOwnPlace();

  UserRating _currentUser;
  int _placesGained = 0;
  std::vector<League> _leaguesList;
};
