#include "game/ui/menu/profile/AchievementViews.h"

#include <algorithm>
#include <set>
#include <tuple>

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "game/core/utils/UtilsText.h"
#include "game/profile/catalogue/Purchase.h"
#include "game/profile/items/Medal.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/menu/PreHomeSteps.h"
#include "game/ui/menu/lobby/LobbyBadge.h"
#include "game/uikit/GUIHelperV2.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/popups/ItemRewardPopups.h"
#include "game/uikit/popups/RewardPopupV2.h"
#include "game/uikit/views/ItemCardView.h"
#include "game/uikit/views/RewardLook.h"

using namespace engine;

namespace {

// Shows the claimed reward. Chests are left out, because they are opened automatically.
void ShowTaken(const Reward& reward) {
  if (reward.kind == Reward::Kind::Chest) return;
  PopupManagerV2& popups = PopupManagerV2::Instance();
  if (reward.kind == Reward::Kind::Currency) {
    if (auto* const popup = popups.Show<RewardPopupV2>()) popup->Fill(reward.count, reward.Currency());
  } else if (auto* const popup = popups.Show<BuyedItemRewardPopup>()) {
    popup->Fill(reward);
  }
}

}  // namespace

// --- AchievementsTabItemViewV2

ENGINE_DESCRIBE(AchievementsTabItemViewV2) {
  using Self = AchievementsTabItemViewV2;
  is.Fields<&Self::_body, &Self::_icon, &Self::_progress, &Self::_name, &Self::_description, &Self::_needLevel,
            &Self::_value, &Self::_reward, &Self::_progressBar, &Self::_takeBtn, &Self::_takenState,
            &Self::_lockedState, &Self::_new>();
  is.Methods<&Self::OnTakeRewardClicked>();
}

void AchievementsTabItemViewV2::Fill(const Achievement& achievement, bool markNew, Callback<int> onTake) {
  _achievement = achievement.ID;
  _onTake = std::move(onTake);
  const bool isLocked = achievement.IsLocked(), isInProgress = !isLocked && !achievement.HasTakenReward;
  _body->SetAlpha(isInProgress ? 1 : 0.55f);
  _icon->SetSprite(SpriteAtlasCache::Sign(achievement.IconName()));
  _name->SetTerm(achievement.Name());
  _description->SetTerm(achievement.Description());
  _progressBar->SetActive(isInProgress);
  _progress->SetFillAmount(Clamp01(achievement.Progress()));
  _value->SetText(isInProgress
                      ? Format("{0} / {1}",
                               Utils::GetMoneyFormattedStr(std::clamp(achievement.Value, 0, achievement.MaxValue)),
                               Utils::GetMoneyFormattedStr(achievement.MaxValue))
                      : "");
  ShowReward(*_reward, achievement.Reward);
  _takeBtn->SetActive(achievement.CanTakeReward());
  _takenState->SetActive(achievement.HasTakenReward);
  _lockedState->SetActive(isLocked);
  _needLevel->SetParameter("LEVEL", ToText(achievement.UserLvl));
  _new->SetActive(markNew && achievement.UserLvl == LocalUser::Level());
}

// --- AchievementsListView

ENGINE_DESCRIBE(AchievementsListView) {
  is.Fields<&AchievementsListView::_grid>();
}

void AchievementsListView::Fill(const std::vector<const Achievement*>& achievements, bool markNew, Callback<> refill) {
  _refill = std::move(refill);
  FillList(_grid, static_cast<int>(achievements.size()), [&](int index, AchievementsTabItemViewV2& row) {
    row.Fill(*achievements[index], markNew, {this, &AchievementsListView::OnTake});
  });
}

void AchievementsListView::OnTake(int achievement) {
  const auto onAnswer = [this, achievement](bool isTaken) {
    if (isTaken) ShowTaken(AchievementManager::Instance().Find(achievement)->Reward);
    _refill();
  };
  AchievementManager::Instance().GetAchievementReward(achievement, {this, onAnswer});
}

// --- CompleteAchievementsPopupV2

ENGINE_DESCRIBE(CompleteAchievementsPopupV2) {
  is.Base<PopupInfoV2>();
  is.Fields<&CompleteAchievementsPopupV2::_grid>();
}

void CompleteAchievementsPopupV2::OnEnable() {
  PopupInfoV2::OnEnable();
  Fill();
}

void CompleteAchievementsPopupV2::Fill() {
  std::vector<const Achievement*> done = AchievementManager::Instance().SimpleActiveAchievements();
  std::erase_if(done, [](const Achievement* each) { return !each->CanTakeReward(); });
  if (done.empty()) return Destroy();
  constexpr float kTopPadding = 8, kRowHeight = 108, kGap = 6;
  constexpr size_t kMaxVisibleRows = 4;
  const float rows = static_cast<float>(std::min(done.size(), kMaxVisibleRows));
  _grid->Owner().GetComponent<LayoutElement>()->SetPreferredSize({-1, kTopPadding + rows * (kRowHeight + kGap) - kGap});
  _grid->Fill(done, false, {this, &CompleteAchievementsPopupV2::Fill});
}

// --- NewMedalPopupV2

ENGINE_DESCRIBE(NewMedalPopupV2) {
  using Self = NewMedalPopupV2;
  is.Base<PopupInfoV2>();
  is.Fields<&Self::_achNameLocLabel, &Self::_description, &Self::_medalTexture>();
  is.Methods<&Self::OnContinueBtnClicked>();
}

void NewMedalPopupV2::OnCreate() {
  for (const Achievement* each : AchievementManager::Instance().MedalsToTake()) _queue.push_back(each->ID);
}

void NewMedalPopupV2::OnEnable() {
  PopupInfoV2::OnEnable();
  Fill();
}

void NewMedalPopupV2::Fill() {
  std::erase_if(_queue, [](int id) {
    const Achievement* const medal = AchievementManager::Instance().Find(id);
    return !medal || !medal->CanTakeReward();
  });
  if (_queue.empty()) return Destroy();
  const Achievement& achievement = *AchievementManager::Instance().Find(_queue.front());
  _achNameLocLabel->SetTerm(achievement.Name());
  _description->SetTerm(achievement.Description());
  GUIHelperV2::FillMedal(MedalsList::Instance().GetMedal(achievement.Reward.id, MedalSlotType::None), *_medalTexture);
}

// Continues even if the server refuses this medal, because the popup will offer it again next time.
void NewMedalPopupV2::OnContinueBtnClicked() {
  if (_queue.empty()) return Destroy();
  const int shown = _queue.front();
  const auto next = [this, shown](bool) {
    std::erase(_queue, shown);
    Fill();
  };
  AchievementManager& manager = AchievementManager::Instance();
  const Achievement* const achievement = manager.Find(shown);
  // The profile may have been loaded again, and contain the medal already.
  if (!achievement || !achievement->CanTakeReward()) return next(false);
  manager.GetAchievementReward(shown, {this, next});
}

// --- GEAchievementsPanel and AchievementsWindowV2

ENGINE_DESCRIBE(GEAchievementsPanel) {
  is.Fields<&GEAchievementsPanel::_grid>();
}

// Fills the list in this order: rewards to claim, open achievements by progress, locked ones by level, and claimed
// ones.
void GEAchievementsPanel::Rebuild() {
  const AchievementManager& manager = AchievementManager::Instance();
  std::vector<const Achievement*> achievements = manager.SimpleActiveAchievements();
  std::ranges::stable_sort(achievements, {}, [](const Achievement* each) {
    return std::tuple(!each->IsCompleted, each->IsLocked() ? each->UserLvl : 0, -each->Progress());
  });
  std::ranges::copy(manager.CompleteSimpleAchievements(), std::back_inserter(achievements));
  const bool haveNew = manager.GetNewSimpleAchievementsCount() > 0;
  AchievementManager::SetInspectedNewSimpleAchievments();
  _grid->Fill(achievements, haveNew, {this, &GEAchievementsPanel::Rebuild});
}

ENGINE_DESCRIBE(AchievementsWindowV2) {
  is.Base<WindowBaseV2>();
  is.Fields<&AchievementsWindowV2::_current, &AchievementsWindowV2::_complete>();
}

void AchievementsWindowV2::Fill() {
  const AchievementManager& manager = AchievementManager::Instance();
  std::vector<const Achievement*> current = manager.SimpleActiveAchievements();
  std::ranges::stable_sort(current, {},
                           [](const Achievement* each) { return std::pair(!each->IsCompleted, each->UserLvl); });
  std::vector<const Achievement*> complete = manager.CompleteSimpleAchievements();
  std::ranges::sort(complete, {}, &Achievement::CodeID);
  const bool haveNew = manager.GetNewSimpleAchievementsCount() > 0;
  AchievementManager::SetInspectedNewSimpleAchievments();
  _current->Fill(current, haveNew, {this, &AchievementsWindowV2::Fill});
  _complete->Fill(complete, false, {});
}

// --- popups that open before the lobby

namespace {

Routine ProcessAchievementsRewardPopups() {
  if (!AchievementManager::Instance().MedalsToTake().empty())
    co_await PreHomeSteps::UntilClosed(PopupManagerV2::Instance().Show<NewMedalPopupV2>());
}

// Lists the rewards to claim. A claimed chest is opened at once, and then the other rewards are listed again.
Routine ShowRewardsToClaim() {
  AchievementManager& achievements = AchievementManager::Instance();
  PopupManagerV2& popups = PopupManagerV2::Instance();
  for (bool hasChest = true; std::exchange(hasChest, false) && achievements.RewardsCount() > 0;) {
    const Ref<PopupInfoV2> popup = popups.Show<CompleteAchievementsPopupV2>();
    Subscriptions claims;
    achievements.OnAchievementRewardTaken.Add(
        claims, [&](const Achievement& claimed) { hasChest |= claimed.Reward.kind == Reward::Kind::Chest; });
    while (Purchase::IsAnyPending() || (popup && !popup->IsDestroyed())) {
      // The player may have claimed several rewards. The popup handles the replies, so it must stay open until then.
      if (hasChest && !Purchase::IsAnyPending()) popup->Destroy();
      co_await NextFrame();
    }
    if (!hasChest) co_return;
    // The chest cannot be opened below another popup, such as the one that shows the other reward.
    while (popups.HaveAnyOpenedPopup()) co_await NextFrame();
    co_await PreHomeSteps::Run(PreHomeStep::StuckChests);
  }
}

// Announces each achievement once per start of the game. The badge remains until the reward is claimed.
Routine ProcessDoneSimpleAchievements() {
  static std::set<std::pair<int, int>> announced;  // user id and achievement id
  bool isNews = false;
  for (const Achievement* each : AchievementManager::Instance().SimpleActiveAchievements()) {
    if (each->CanTakeReward()) isNews |= announced.emplace(LocalUser::UserID(), each->ID).second;
  }
  if (isNews) co_await ShowRewardsToClaim();
}

// The number on the quest button: the rewards to claim, and 1 if the current level has unlocked any achievements. These
// are not counted one by one, because a new player would otherwise start with eight.
[[maybe_unused]] const bool areOnBadge = LobbyBadge::Add(LobbyBadge::Kind::Quests, [] {
  const AchievementManager& achievements = AchievementManager::Instance();
  return achievements.RewardsCount() + std::min(achievements.GetNewSimpleAchievementsCount(), 1);
});
[[maybe_unused]] const bool showsMedals =
    PreHomeSteps::Add(PreHomeStep::AchievementsRewards, &ProcessAchievementsRewardPopups);
[[maybe_unused]] const bool paysAchievements =
    PreHomeSteps::Add(PreHomeStep::DoneSimpleAchievements, &ProcessDoneSimpleAchievements);

}  // namespace
