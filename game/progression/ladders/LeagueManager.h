#pragma once

#include <string>
#include <vector>

#include "game/core/singletons/Singleton.h"

struct JSON_LEAGUEVALUE;

// A span of trophies with a name and a badge.
struct League {
  int Index = 0;                         // from 1, the lowest
  int MasterIndex = 0;                   // how the servers count them: 15 is the lowest
  int MinTrophies = 0, MaxTrophies = 0;  // the maximum is the next one's; 0: none
  std::string NameTerm() const;
  std::string IconName() const;  // of its sign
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

 private:
  std::vector<League> _leaguesList;
};
