#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/progression/tracks/SeasonsManager.h"

class Card;
class Medal;

// A season pass. It has two lines of rewards, a free and a paid one, and both use the same season points. The class
// stores no progress: each call reads the player's current state.
class GroupedSeasonPass {
 public:
  GroupedSeasonPass(const SeasonData& common, const SeasonData& legendary);

  const SeasonData* Common;
  const SeasonData* Legendary;
  bool IsOpened() const { return SeasonsManager::GetUserSeason(Common->ID) != nullptr; }
  bool IsLegendaryOwned() const { return SeasonsManager::GetUserSeason(Legendary->ID) != nullptr; }

  // The season's own card and medal: the first ones among its rewards, preferably of the paid line. May be null.
  Card* GetSesaonCard() const;
  Medal* GetSeasonMedal() const;

  std::string NameLocKey() const;
  std::string InfoTitleLocKey() const;
  std::string InfoDescLocKey() const;
  std::string InfoRewardItemsListLocKey() const;
  std::string InfoRewardMainItemsListLocKey() const;
  std::string AboutLocKey() const;

  int64_t TimeToEndSeason() const;
  bool IsSeasonOver() const { return TimeToEndSeason() < 0; }

  // --- Ranks, starting at 1. There is one for each number of points that unlocks a reward of either line.
  int RanksCount() const { return static_cast<int>(_ranks.size()); }
  int CurrentRank() const;  // the highest reached rank; rank 1 needs 0 points
  bool IsMaxRanked() const { return CurrentRank() == RanksCount(); }
  int RankOf(int neededPoints) const;
  // Fraction (0 to 1) of the points between the current rank and the next one. 1 at the last rank.
  float CurrentStepProgress() const;
  int PointsInRank() const;   // points gained since the current rank was reached
  int PointsOfRank() const;   // points between the current rank and the next one; 0 at the last rank
  int MissingPoints() const;  // points missing to the next rank; 0 at the last one
  int UntakenStepsCount() const;

  // The current rank if it has risen since the previous call, otherwise 0.
  int GetNewUnlockedStep() const;

 private:
  static int UntakenStepsOf(const SeasonData& season);
  std::optional<int> FirstItem(CCItemType type) const;  // its id
  int Points() const;

  std::vector<int> _ranks;
};
