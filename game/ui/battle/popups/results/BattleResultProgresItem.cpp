#include "game/ui/battle/popups/results/BattleResultProgresItem.h"

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Tween.h"
#include "game/profile/user/LocalUser.h"
#include "game/progression/levels/SEventsManager.h"
#include "game/ui/battle/popups/results/BattleRewards.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/UIUtils.h"

using namespace engine;
using ExpBar = BattleResultProgresItem;

ENGINE_DESCRIBE(BattleResultProgresItem) {
  using B = ExpBar;
  is.Fields<&B::_curRankImage, &B::_nextRankImage, &B::_blueSlider, &B::_yellowSlider, &B::_curLevelLabel,
            &B::_nextLevelLabel, &B::_expSliderLabel, &B::_expLvlLabel, &B::_glowTween, &B::_newLevelGo>();
}

void ExpBar::Fill(const PlayerBattleStartData& localPlayerBattleStartData, float addExp) {
  _start = localPlayerBattleStartData;
  _gain = static_cast<int>(addExp);
  _expSliderLabel->SetText(UIUtils::AddSign(_gain));
  _curRankImage->SetSprite(SpriteAtlasCache::Sign(UIUtils::GetUserRankIconSpriteName(_start.Level)));
  _nextRankImage->SetSprite(SpriteAtlasCache::Sign(UIUtils::GetUserRankIconSpriteName(_start.Level + 1)));
  _curLevelLabel->SetText(ToText(_start.Level));
  _nextLevelLabel->SetText(ToText(_start.Level + 1));
  _nextRankImage->Owner().SetActive(HasNextLevel());
  _nextLevelLabel->Owner().SetActive(HasNextLevel());
  _hasShownGain = false;
  StartAmountChanging();
}

// Starts the animation again if it was interrupted, because popups that cover the results hide the bars for a while.
void ExpBar::OnEnable() {
  if (!_hasShownGain) StartAmountChanging();
}

void ExpBar::StartAmountChanging() {
  _routine.Stop();
  FillBlueSliderValue(_start.CurrentExp);
  FillYellowSliderValue(_start.CurrentExp);
  _newLevelGo->SetActive(false);
  if (IsActiveAndEnabled() && _gain > 0) _routine = StartRoutine(AnimateBars());
}

Routine ExpBar::AnimateBars() {
  // Experience per second; the animation of each bar takes at most a second.
  const float perSecond = std::max(_gain, 60);
  const int target = _start.CurrentExp + _gain;
  for (const auto fill : {&ExpBar::FillBlueSliderValue, &ExpBar::FillYellowSliderValue}) {
    for (float gained = 0; gained < _gain; gained += perSecond * Time::Delta()) {
      (this->*fill)(_start.CurrentExp + static_cast<int>(gained));
      co_await NextFrame();
    }
    (this->*fill)(target);
    if (fill != &ExpBar::FillBlueSliderValue) continue;
    _glowTween->ResetToBeginning();
    _glowTween->PlayForward();
  }
  _newLevelGo->SetActive(HasNextLevel() && target >= _start.MaxExp);
  _hasShownGain = true;
}

bool ExpBar::HasNextLevel() const {
  return !SEventsManager::Instance().IsLastLevel(_start.Level);
}

float ExpBar::FractionOfLevel(int exp) const {
  return std::min(UserLevelPanelInfoViewVosk::GetProgress(_start.MinExp, exp, _start.MaxExp - _start.MinExp), 1.0f);
}

void ExpBar::FillBlueSliderValue(int exp) {
  _blueSlider->SetFillAmount(FractionOfLevel(exp));
}

void ExpBar::FillYellowSliderValue(int exp) {
  _yellowSlider->SetFillAmount(FractionOfLevel(exp));
  // Experience beyond the level is not shown, because it counts for the next level.
  const int needed = _start.MaxExp - _start.MinExp;
  _expLvlLabel->SetText(Format("<color=#d1f0ffff>{0}</color> / {1}", std::min(exp - _start.MinExp, needed), needed));
}

ENGINE_DESCRIBE(UserLevelPanelInfoViewVosk) {
  using V = UserLevelPanelInfoViewVosk;
  is.Fields<&V::_previousProgressValue, &V::_currentProgressValue, &V::_totalExperienceText, &V::_experienceText,
            &V::_rankLevel>();
}

void UserLevelPanelInfoViewVosk::Fill(const TotalRewardsValues& totalRewardsValues, const RewardData& premiumKoefs) {
  const float gain =
      (LocalUser::HavePremium() ? totalRewardsValues.WithPremium(premiumKoefs) : totalRewardsValues).TotalExp;
  const int minExp = LocalUser::MinExp(), exp = LocalUser::Exp(), span = LocalUser::MaxExp() - minExp;
  if (_currentProgressValue) _currentProgressValue->SetFillAmount(GetProgress(minExp, exp, span));
  if (_previousProgressValue)
    _previousProgressValue->SetFillAmount(GetProgress(minExp, exp - static_cast<int>(gain), span));
  if (_totalExperienceText) _totalExperienceText->SetText(Format("{0} xp", gain));
  if (_experienceText) _experienceText->SetText(Format("{0} / {1}", exp - minExp, span));
  if (_rankLevel) _rankLevel->SetText(Format("| Rank {0}", LocalUser::Level()));
}

float UserLevelPanelInfoViewVosk::GetProgress(int minExp, int currentExp, int levelExp) {
  return currentExp < minExp || levelExp < 1 ? 0 : static_cast<float>(currentExp - minExp) / levelExp;
}
