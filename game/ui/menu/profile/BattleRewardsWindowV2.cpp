/*
 * Shows a user's medals in a grid with details of the selected one. Open brings up the window and
 * passes it a user id. FillUser then fills the grid at once for the local player, or requests
 * another user's medals and fills it when the reply arrives. Both paths go through Fill, which
 * selects the first medal, and OnMedalItemClicked keeps the highlight and the details on the same
 * achievement.
 */
#include "game/ui/menu/profile/BattleRewardsWindowV2.h"

#include <algorithm>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/diagnostics/GameError.h"
#include "game/core/utils/UtilsText.h"
#include "game/profile/items/Medal.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/widgets/SmallWidgets.h"
#include "game/uikit/GUIHelperV2.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/UIUtils.h"

using namespace engine;

namespace {

// The result can be null, in which case the grid item uses the fog colour of COMMON.
const Medal* MedalOf(const Achievement& achievement) {
  return MedalsList::Instance().GetMedal(achievement.Reward.id, MedalSlotType::None);
}

}  // namespace

// --- BattleRewardScrollViewItemV2

ENGINE_DESCRIBE(BattleRewardScrollViewItemV2) {
  using Self = BattleRewardScrollViewItemV2;
  is.Fields<&Self::_achTex, &Self::_progressBar, &Self::_fog, &Self::_lockedState, &Self::_selectedState>();
  is.Methods<&Self::OnItemClicked>();
}

void BattleRewardScrollViewItemV2::Fill(const Achievement& achievement, bool isLocalReward,
                                        Callback<int> onItemClicked) {
  _achievement = achievement.ID;
  _onItemClicked = std::move(onItemClicked);
  // Another user's listed medals all count as earned, whatever IsCompleted says. An unfinished
  // medal of the local player is drawn faint and gets the locked mark.
  const bool isEarned = !isLocalReward || achievement.IsCompleted;
  _achTex->SetSprite(SpriteAtlasCache::Sign(achievement.IconName()));
  // Replaces only the alpha, so the tint stays, and an item that was faint becomes opaque again
  // when it is reused.
  _achTex->SetColor(_achTex->GetColor().WithAlpha(isEarned ? 1 : 0.2f));
  const Medal* const medal = MedalOf(achievement);
  const Color fog = UIUtils::GetBattleRewardsRarityColorForFog(medal ? medal->RarityType : ItemRarityType::COMMON);
  _fog->SetColor(fog.WithAlpha(isEarned ? 0.8f : 0.15f));
  _lockedState->SetActive(!isEarned);
  _progressBar->SetFillAmount(Clamp01(achievement.Progress()));
  SetSelectedState(false);
}

// --- BattleRewardInfoHoverV2

ENGINE_DESCRIBE(BattleRewardInfoHoverV2) {
  using Self = BattleRewardInfoHoverV2;
  is.Fields<&Self::_nameLabel, &Self::_descLocLabel, &Self::_progressBarText, &Self::_medalTex, &Self::_progressBar,
            &Self::_progress, &Self::_receivedState>();
}

void BattleRewardInfoHoverV2::Fill(const Achievement& achievement, bool isLocalReward) {
  _nameLabel->SetTerm(achievement.Name());
  _nameLabel->GetComponent<Text>()->SetColor(UIUtils::GetAchievementRankTextColor(achievement.Grade).WithAlpha(1));
  _descLocLabel->SetTerm(achievement.Description());
  GUIHelperV2::FillMedal(MedalsList::Instance().GetMedal(achievement.Reward.id, MedalSlotType::None), *_medalTex);
  // Progress is shown for the local player only, although the bar and text below are filled in
  // both cases.
  _progress->SetActive(isLocalReward);
  _progressBar->SetFillAmount(Clamp01(achievement.Progress()));
  // The value is capped at the goal: 120 with a goal of 100 is shown as 100.
  _progressBarText->SetText(Format("{0} / {1}",
                                   Utils::GetMoneyFormattedStr(std::min(achievement.Value, achievement.MaxValue)),
                                   Utils::GetMoneyFormattedStr(achievement.MaxValue)));
  _receivedState->SetActive(isLocalReward && achievement.HasTakenReward);
}

// --- BattleRewardsWindowV2

ENGINE_DESCRIBE(BattleRewardsWindowV2) {
  using Self = BattleRewardsWindowV2;
  is.Base<WindowBaseV2>();
  is.Fields<&Self::_grid, &Self::_info, &Self::_waiting>();
}

void BattleRewardsWindowV2::Open(int userID) {
  WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  // Without a windows manager, or if Show returns no window of this type, Open does nothing.
  auto* const window =
      windows ? dynamic_cast<BattleRewardsWindowV2*>(windows->Show(WindowType::BattleRewards)) : nullptr;
  if (window) window->FillUser(userID);
}

bool BattleRewardsWindowV2::IsLocal() const {
  // An id of 0 also means the local player.
  return _userID == 0 || _userID == LocalUser::UserID();
}

void BattleRewardsWindowV2::FillUser(int userID) {
  _userID = userID;
  // The id is kept even while the window is inactive, but nothing is filled or requested then.
  if (!Owner().IsActive()) return;
  _waiting->SetActive(!IsLocal());
  // For another user this empties the grid and hides the details, so the previous user's medals
  // are not visible during the wait.
  Fill(IsLocal() ? AchievementManager::Instance().MedalsByGroups() : std::vector<const Achievement*>());
  if (IsLocal()) return;
  const auto onMedals = [this, userID](const std::vector<const Achievement*>* medals) {
    WindowsManagerV2& windows = *WindowsManagerV2::Instance();
    // Drops late replies. If user 5 is opened and then user 7, the reply for 5 finds 7 in _userID
    // and cannot replace the newer medals. The second check keeps a late failure from moving the
    // player out of another window.
    if (userID != _userID || windows.ComingWindow() != this) return;
    _waiting->SetActive(false);
    // Null means that the request failed, while an empty list is a valid answer and gives an empty
    // grid.
    if (medals) return Fill(*medals);
    ShowGameError(GameError::Of(ErrorInfo::CODE::TRY_AGAIN));
    windows.ShowPrevWindow();
  };
  AchievementManager::Instance().GetUserMedals(userID, {this, onMedals});
}

void BattleRewardsWindowV2::Fill(const std::vector<const Achievement*>& medals) {
  FillList(_grid, static_cast<int>(medals.size()), [&](int index, BattleRewardScrollViewItemV2& item) {
    item.Fill(*medals[index], IsLocal(), {this, &BattleRewardsWindowV2::OnMedalItemClicked});
  });
  ScrollToTop(*_grid);
  // An empty list has no first medal to select, so the details are hidden instead.
  _info->Owner().SetActive(!medals.empty());
  if (!medals.empty()) OnMedalItemClicked(medals.front()->ID);
}

void BattleRewardsWindowV2::OnMedalItemClicked(int achievement) {
  // Each item found is set on every click, which clears the old highlight without having to
  // remember it.
  for (BattleRewardScrollViewItemV2* const item :
       _grid->Owner().GetComponentsInChildren<BattleRewardScrollViewItemV2>(false))
    item->SetSelectedState(item->AchievementID() == achievement);
  _info->Fill(*AchievementManager::Instance().Find(achievement), IsLocal());
}
