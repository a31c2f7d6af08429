#include "game/ui/menu/profile/AchievementViews.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/utils/UtilsText.h"
#include "game/profile/items/Medal.h"
#include "game/ui/menu/PreHomeSteps.h"
#include "game/uikit/GUIHelperV2.h"
#include "game/uikit/ItemRewardPopups.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/views/ItemCardView.h"
#include "game/uikit/views/RewardLook.h"

using namespace engine;

namespace {

// A chest opens by itself; all else is shown.
void ShowTaken(const Achievement& achievement) {
  if (achievement.Reward.kind == Reward::Kind::Chest) return;
  if (auto* const popup = PopupManagerV2::Instance().Show<BuyedItemRewardPopup>()) popup->Fill(achievement.Reward);
}

}  // namespace

// --- a row

ENGINE_DESCRIBE(AchievementsTabItemViewV2) {
  using Self = AchievementsTabItemViewV2;
  is.Fields<&Self::_icon, &Self::_progress, &Self::_name, &Self::_description, &Self::_value, &Self::_reward,
            &Self::_takeBtn>();
  is.Methods<&Self::OnTakeRewardClicked>();
}

void AchievementsTabItemViewV2::Fill(const Achievement& achievement, Callback<int> onTake) {
  _achievement = achievement.ID;
  _onTake = std::move(onTake);
  _icon->SetSprite(SpriteAtlasCache::Sign(achievement.IconName()));
  _name->SetTerm(achievement.Name());
  _description->SetTerm(achievement.Description());
  _progress->SetFillAmount(Clamp01(achievement.Progress()));
  _value->SetText(Format("{0} / {1}", Utils::GetMoneyFormattedStr(achievement.Value),
                         Utils::GetMoneyFormattedStr(achievement.MaxValue)));
  ShowReward(*_reward, achievement.Reward);
  _takeBtn->SetActive(achievement.CanTakeReward());
}

// --- what waits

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
  FillList(_grid, static_cast<int>(done.size()), [&](int index, AchievementsTabItemViewV2& row) {
    row.Fill(*done[index], {this, &CompleteAchievementsPopupV2::OnGetAchievementRewardBtnClicked});
  });
}

void CompleteAchievementsPopupV2::OnGetAchievementRewardBtnClicked(int achievement) {
  AchievementManager::Instance().GetAchievementReward(achievement,
                                                      {this, [this, achievement](bool isTaken) {
                                                         if (isTaken)
                                                           ShowTaken(*AchievementManager::Instance().Find(achievement));
                                                         Fill();
                                                       }});
}

// --- medals

ENGINE_DESCRIBE(NewMedalPopupV2) {
  using Self = NewMedalPopupV2;
  is.Base<PopupInfoV2>();
  is.Fields<&Self::_achNameLocLabel, &Self::_description, &Self::_medalTexture>();
  is.Methods<&Self::OnContinueBtnClicked>();
}

void NewMedalPopupV2::OnEnable() {
  PopupInfoV2::OnEnable();
  _queue.clear();
  for (const Achievement* each : AchievementManager::Instance().MedalsToTake()) _queue.push_back(each->ID);
  Fill();
}

void NewMedalPopupV2::Fill() {
  if (_queue.empty()) return Destroy();
  const Achievement& achievement = *AchievementManager::Instance().Find(_queue.front());
  _achNameLocLabel->SetTerm(achievement.Name());
  _description->SetTerm(achievement.Description());
  GUIHelperV2::FillMedal(MedalsList::Instance().GetMedal(achievement.Reward.id, MedalSlotType::None), *_medalTexture);
}

// The next one comes also when the servers refuse this one: it will be offered again.
void NewMedalPopupV2::OnContinueBtnClicked() {
  if (_queue.empty()) return Destroy();
  const int shown = _queue.front();
  const auto next = [this, shown](bool) {
    std::erase(_queue, shown);
    Fill();
  };
  AchievementManager::Instance().GetAchievementReward(shown, {this, next});
}

// --- the window

ENGINE_DESCRIBE(AchievementsWindowV2) {
  is.Base<WindowBaseV2>();
  is.Fields<&AchievementsWindowV2::_grid, &AchievementsWindowV2::_medals>();
}

void AchievementsWindowV2::OnEnable() {
  Fill();
}

void AchievementsWindowV2::Fill() {
  const AchievementManager& manager = AchievementManager::Instance();
  const auto fill = [this](const auto& list, const std::vector<const Achievement*>& achievements) {
    FillList(list, static_cast<int>(achievements.size()), [&](int index, AchievementsTabItemViewV2& row) {
      row.Fill(*achievements[index], {this, &AchievementsWindowV2::OnTake});
    });
  };
  fill(_grid, manager.SimpleActiveAchievements());
  fill(_medals, manager.MedalsByGroups());
}

void AchievementsWindowV2::OnTake(int achievement) {
  AchievementManager::Instance().GetAchievementReward(achievement,
                                                      {this, [this, achievement](bool isTaken) {
                                                         if (isTaken)
                                                           ShowTaken(*AchievementManager::Instance().Find(achievement));
                                                         Fill();
                                                       }});
}

// --- before the lobby

namespace {

Routine ProcessAchievementsRewardPopups() {
  if (!AchievementManager::Instance().MedalsToTake().empty())
    co_await PreHomeSteps::UntilClosed(PopupManagerV2::Instance().Show<NewMedalPopupV2>());
}

Routine ProcessDoneSimpleAchievements() {
  if (AchievementManager::Instance().RewardsCount() > 0)
    co_await PreHomeSteps::UntilClosed(PopupManagerV2::Instance().Show<CompleteAchievementsPopupV2>());
}

[[maybe_unused]] const bool showsMedals =
    PreHomeSteps::Add(PreHomeStep::AchievementsRewards, &ProcessAchievementsRewardPopups);
[[maybe_unused]] const bool paysAchievements =
    PreHomeSteps::Add(PreHomeStep::DoneSimpleAchievements, &ProcessDoneSimpleAchievements);

}  // namespace
