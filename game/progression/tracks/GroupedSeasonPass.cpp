#include "game/progression/tracks/GroupedSeasonPass.h"

#include <algorithm>

#include "engine/json/Json.h"
#include "engine/storage/Preferences.h"
#include "game/core/AccountKey.h"
#include "game/core/config/UnixTime.h"
#include "game/profile/items/Card.h"
#include "game/profile/items/Medal.h"
#include "game/profile/user/LocalUser.h"

using namespace engine;

namespace {

struct SeasonStepDataPrefs {
  int SeasonIndex = 0, LastStep = 0;
  static void Describe(ClassBuilder<SeasonStepDataPrefs>& is) {
    is.Fields<&SeasonStepDataPrefs::SeasonIndex, &SeasonStepDataPrefs::LastStep>();
  }
};

}  // namespace

GroupedSeasonPass::GroupedSeasonPass(const SeasonData& common, const SeasonData& legendary)
    : Common(&common), Legendary(&legendary) {
  for (const SeasonData* season : {Common, Legendary}) {
    for (const SeasonData::RewardItem& step : season->RewardItems) _ranks.push_back(step.NeededSeasonPointsCount);
  }
  std::ranges::sort(_ranks);
  const auto repeated = std::ranges::unique(_ranks);
  _ranks.erase(repeated.begin(), repeated.end());
}

std::optional<int> GroupedSeasonPass::FirstItem(CCItemType type) const {
  for (const SeasonData* season : {Legendary, Common}) {
    for (const SeasonData::RewardItem& step : season->RewardItems) {
      if (step.reward.kind == Reward::Kind::Item && step.reward.itemType == type) return step.reward.id;
    }
  }
  return std::nullopt;
}

Card* GroupedSeasonPass::GetSesaonCard() const {
  const std::optional<int> id = FirstItem(CCItemType::CARD);
  return id ? CardList::Instance().GetCard(*id) : nullptr;
}

Medal* GroupedSeasonPass::GetSeasonMedal() const {
  const std::optional<int> id = FirstItem(CCItemType::MEDAL);
  return id ? MedalsList::Instance().GetMedal(*id, MedalSlotType::None) : nullptr;
}

std::string GroupedSeasonPass::NameLocKey() const {
  return Format("Seasons/name_{0}", Common->ID);
}

std::string GroupedSeasonPass::InfoTitleLocKey() const {
  return Format("Seasons/infoTitle_{0}", Legendary->ID);
}

std::string GroupedSeasonPass::InfoDescLocKey() const {
  return Format("Seasons/infoDesc_{0}", Legendary->ID);
}

std::string GroupedSeasonPass::InfoRewardItemsListLocKey() const {
  return Format("Seasons/infoRewardItems_{0}", Legendary->ID);
}

std::string GroupedSeasonPass::InfoRewardMainItemsListLocKey() const {
  return Format("Seasons/infoMainRewardItems_{0}", Legendary->ID);
}

std::string GroupedSeasonPass::AboutLocKey() const {
  return Format("Seasons/txtAboutBattlePassDesc_{0}", Legendary->ID);
}

int64_t GroupedSeasonPass::TimeToEndSeason() const {
  return Common->EndDate - UnixTime::CurrentPHPTime();
}

int GroupedSeasonPass::RankOf(int neededPoints) const {
  return static_cast<int>(std::ranges::upper_bound(_ranks, neededPoints) - _ranks.begin());
}

// Returns 0 until the player has opened this pass, because the stored points are still those of the previous season.
int GroupedSeasonPass::Points() const {
  return IsOpened() ? LocalUser::SeasonPoints() : 0;
}

int GroupedSeasonPass::CurrentRank() const {
  return RankOf(Points());
}

int GroupedSeasonPass::PointsInRank() const {
  const int rank = CurrentRank();
  return Points() - (rank == 0 ? 0 : _ranks[rank - 1]);
}

int GroupedSeasonPass::MissingPoints() const {
  return IsMaxRanked() ? 0 : _ranks[CurrentRank()] - Points();
}

int GroupedSeasonPass::PointsOfRank() const {
  return IsMaxRanked() ? 0 : PointsInRank() + MissingPoints();
}

float GroupedSeasonPass::CurrentStepProgress() const {
  return IsMaxRanked() ? 1 : static_cast<float>(PointsInRank()) / static_cast<float>(PointsOfRank());
}

int GroupedSeasonPass::UntakenStepsOf(const SeasonData& season) {
  const SeasonsManager::UserSeason* const own = SeasonsManager::GetUserSeason(season.ID);
  if (!own) return 0;
  return static_cast<int>(std::ranges::count_if(season.RewardItems, [&](const SeasonData::RewardItem& step) {
    return step.StepIndex >= own->s && step.NeededSeasonPointsCount <= LocalUser::SeasonPoints();
  }));
}

int GroupedSeasonPass::UntakenStepsCount() const {
  return UntakenStepsOf(*Common) + UntakenStepsOf(*Legendary);
}

int GroupedSeasonPass::GetNewUnlockedStep() const {
  if (!IsOpened()) return 0;
  const std::string key = AccountKey::Of(Format("SeasonUnlockStep_{0}", LocalUser::UserID()));
  const SeasonStepDataPrefs now{Common->ID, CurrentRank()};
  const std::string stored = Preferences::GetString(key, "");
  const std::string text = ToJson(now);
  if (stored == text) return 0;
  Preferences::SetString(key, text);
  // Announce the rank only if the stored one belongs to the same season. The first call and the beginning of a season
  // announce nothing.
  try {
    const bool hasRisen = !stored.empty() && FromJson<SeasonStepDataPrefs>(stored).SeasonIndex == now.SeasonIndex;
    return hasRisen ? now.LastStep : 0;
  } catch (const JsonError&) {
    return 0;
  }
}
