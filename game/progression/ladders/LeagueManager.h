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

// A range of trophies with a name and a badge.
struct League {
  int Index = 0;                         // 1 is the lowest league
  int MasterIndex = 0;                   // the server's index: 15 is the lowest league
  int MinTrophies = 0, MaxTrophies = 0;  // the maximum is exclusive, and 0 means unlimited
  std::string NameTerm() const;
  std::string IconName() const;  // name of a vector icon, see Signs

  std::vector<UserRating> Users;  // the top players when the table was last loaded
  int TotalUsersCount = 0;
};

// All leagues, the lowest first, and the table of their best players.
class LeagueManager : public Singleton<LeagueManager> {
 public:
  void Init(const JSON_LEAGUEVALUE& json);
  const std::vector<League>& LeaguesList() const { return _leaguesList; }
  // The league for this number of trophies, or null.
  const League* CalculateLeague(int trophies) const;
  const League* GetLeagueByItsIndex(int index) const;
  const League* GetNextLeague(const League& league) const { return GetLeagueByItsIndex(league.Index + 1); }
  const League* GetPreviousLeague(const League& league) const { return GetLeagueByItsIndex(league.Index - 1); }

  // --- the table of the best players; each refresh loads it from the server
  static constexpr int MAX_USERS_COUNT_IN_LEAGUE = 100;
  void RefreshLeaguesUsersInfo(engine::Callback<bool> done);  // `done` receives whether the table was loaded
  void Take(const JSON_Leagues& table);
  // Adds the result of a battle to the local player's row. The next load of the table replaces the row.
  void AddLocalData(const gamelogic::UserStatRating& gained);
  // The local player's row. Its place is an estimate if the player is not among the listed ones.
  const UserRating& CurrentUser() const { return _currentUser; }
  // Places gained since the previous load; 0 after a change of league.
  int PlacesGained() const { return _placesGained; }

 private:
  void FindOwnPlace();

  UserRating _currentUser;
  int _placesGained = 0;
  std::vector<League> _leaguesList;
};
