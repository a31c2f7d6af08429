#include "game/ui/menu/progress/DailyRewardPopupV2.h"

#include "engine/text/Localisation.h"
#include "game/progression/tracks/SeasonsManager.h"
#include "game/ui/menu/PreHomeSteps.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/progress/RewardPopups.h"
#include "game/ui/menu/progress/StepTrack.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

ENGINE_DESCRIBE(DailyRewardPopupV2) {
  using Self = DailyRewardPopupV2;
  is.Base<PopupInfoV2>();
  is.Fields<&Self::_days, &Self::_toLobbyBtn, &Self::_takeRewardBtn>();
  is.Methods<&Self::OnToLobbyBtnClicked, &Self::OnTakeRewardBtnClicked>();
}

namespace {

void ShowDailyReward(const Reward& reward) {
  if (reward.kind == Reward::Kind::Chest) return;  // chests are opened automatically, in a window of their own
  if (auto* const popup = PopupManagerV2::Instance().Show<SeasonPassRewardPopupV2>()) popup->Fill(reward);
}

}  // namespace

void DailyRewardPopupV2::OnEnable() {
  PopupInfoV2::OnEnable();
  Fill();
}

void DailyRewardPopupV2::Fill() {
  const SeasonData* const season = SeasonsManager::Instance().Get(SeasonsManager::DAILY_REWARD_SEASON_ID);
  const auto* const own = SeasonsManager::GetUserSeason(SeasonsManager::DAILY_REWARD_SEASON_ID);
  const int today = own ? own->s : 1;
  const bool canTake = SeasonsManager::Instance().DailyBonus();
  FillList(_days, season ? static_cast<int>(season->RewardItems.size()) : 0, [&](int index, StepTileView& tile) {
    const SeasonData::RewardItem& day = season->RewardItems[index];
    const bool isToday = day.StepIndex == today;
    tile.Fill({.look = LookOf(day.reward),
               .threshold = Localisation::Translate("Popups/txtDay", {{"VALUE", ToText(day.StepIndex)}}),
               .state = day.StepIndex < today || (isToday && !canTake) ? StepState::Taken
                        : isToday                                      ? StepState::Ready
                                                                       : StepState::Locked},
              isToday ? Callback<>(this, &DailyRewardPopupV2::OnTakeRewardBtnClicked) : Callback<>());
  });
  _takeRewardBtn->SetActive(canTake);
  _toLobbyBtn->SetActive(!canTake);
}

void DailyRewardPopupV2::OnTakeRewardBtnClicked() {
  // A profile that was loaded meanwhile may show that the bonus is claimed already.
  SeasonsManager& seasons = SeasonsManager::Instance();
  const SeasonData::RewardItem* const bonus = seasons.DailyBonus();
  if (!bonus) return Destroy();
  // The player may close this popup before the reply.
  const auto onReply = [popup = Ref<DailyRewardPopupV2>(this), reward = bonus->reward](bool isTaken) {
    if (popup && !popup->IsDestroyed()) return isTaken ? popup->Destroy(REWARD_TAKEN, reward) : popup->Destroy();
    if (isTaken) ShowDailyReward(reward);
  };
  seasons.TakeDailyBonusStepReward({WindowsManagerV2::Instance(), onReply});
}

namespace {

Routine ProcessDailyBonusesPopups() {
  if (!SeasonsManager::Instance().DailyBonus()) co_return;
  auto* const days = PopupManagerV2::Instance().Show<DailyRewardPopupV2>();
  if (!days) co_return;
  days->AddDestroyEventListener(days, [](const std::string&, const std::any& taken) {
    if (const auto* const reward = std::any_cast<Reward>(&taken)) ShowDailyReward(*reward);
  });
  co_await PreHomeSteps::UntilClosed(days);
  while (PopupManagerV2::Instance().HaveAnyOpenedPopup()) co_await NextFrame();
}
[[maybe_unused]] const bool paysDaily = PreHomeSteps::Add(PreHomeStep::DailyBonuses, &ProcessDailyBonusesPopups);

}  // namespace
