#pragma once

#include <string>
#include <vector>

#include "game/progression/tracks/SeasonsManager.h"

// A season pass as the player sees it: the free line and the paid one over the same season points. It reads what he has
// at each question, and is made anew for every use.
class GroupedSeasonPass {
 public:
  GroupedSeasonPass(const SeasonData& common, const SeasonData& legendary);

  const SeasonData* Common;
  const SeasonData* Legendary;
  bool IsOpened() const { return SeasonsManager::GetUserSeason(Common->ID) != nullptr; }
  bool IsLegendaryOwned() const { return SeasonsManager::GetUserSeason(Legendary->ID) != nullptr; }

  std::string NameLocKey() const;
  std::string InfoDescLocKey() const;
  std::string InfoRewardMainItemsListLocKey() const;
  std::string AboutLocKey() const;

  int64_t TimeToEndSeason() const;
  bool IsSeasonOver() const { return TimeToEndSeason() < 0; }

  // --- ranks: the different thresholds that season points reach, from 1
  int RanksCount() const { return static_cast<int>(_ranks.size()); }
  int CurrentRank() const;  // how many are reached; the first one is free
  bool IsMaxRanked() const { return CurrentRank() == RanksCount(); }
  int RankOf(int neededPoints) const;
  // Of the way from the current rank to the next one: 1 at the top.
  float CurrentStepProgress() const;
  int PointsInRank() const;   // gained since the current one
  int PointsOfRank() const;   // from it to the next one; 0 at the top
  int MissingPoints() const;  // to the next one
  int UntakenStepsCount() const;

  // A rank that the player has reached since he was last told of one; 0 when there is none. It counts as told.
  int GetNewUnlockedStep() const;

 private:
  static int UntakenStepsOf(const SeasonData& season);

  std::vector<int> _ranks;
};
