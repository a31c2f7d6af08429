/*
 * Shows amounts, medals and the reward list, and animates the first two. RewardAmountsView rounds
 * the totals and passes each to a PopupRewardItem, which hides zeros and counts up frame by frame.
 * Medals fade in one after another, with a delay that their owner sets after filling them. Both
 * animations remember when they are complete, so that switching tabs or hiding a view does not
 * replay them.
 */
#include "game/ui/battle/popups/results/RewardViews.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/battle/config/BattleRewardsConfig.h"
#include "game/uikit/SpriteAtlasCache.h"

using namespace engine;

// --- Amounts

ENGINE_DESCRIBE(PopupRewardItem) {
  is.Fields<&PopupRewardItem::_rewardValue, &PopupRewardItem::_premiumLabel, &PopupRewardItem::_hasPlus,
            &PopupRewardItem::_countsSeconds>();
}

void PopupRewardItem::SetRewardValue(int value, bool isPremium) {
  _value = value;
  Owner().SetActive(value != 0);
  // Matters for items that do not count or have finished counting. While a count is running, the
  // next frame replaces this text.
  Show(value);
  if (_premiumLabel) _premiumLabel->SetActive(isPremium);
}

void PopupRewardItem::OnEnable() {
  // A finished count is not repeated, but an interrupted one starts again from 0. If
  // _countsSeconds is 0, the item never counts, and OnFrame does not reach its division.
  if (_countedSeconds >= _countsSeconds) return;
  _countedSeconds = 0;
  Show(0);
}

void PopupRewardItem::OnFrame() {
  if (_countedSeconds >= _countsSeconds) return;
  // The limit makes the last step end exactly at _countsSeconds, where the full value is shown and
  // the counting stops.
  _countedSeconds = std::min(_countedSeconds + Time::Delta(), _countsSeconds);
  const float left = 1 - _countedSeconds / _countsSeconds;
  // The square makes the number rise fast and then slow down. Halfway to 100, left is 0.5, and 100
  // - 25 shows 75.
  Show(_value - static_cast<int>(_value * left * left));
}

void PopupRewardItem::Show(int value) {
  // A negative value brings its own sign, so it gets no plus.
  _rewardValue->SetText(Format(_hasPlus && value >= 0 ? "+{0}" : "{0}", value));
}

ENGINE_DESCRIBE(RewardAmountsView) {
  using V = RewardAmountsView;
  is.Fields<&V::_expLabel, &V::_vcurLabel, &V::_rcurLabel, &V::_pcurLabel, &V::_scurLabel, &V::_acurLabel>();
}

void RewardAmountsView::Fill(const TotalRewardsValues& amounts, bool isPremium) {
  // TotalTCur has no label in this row.
  const std::pair<Ref<PopupRewardItem>, float> shown[] = {
      {_expLabel, amounts.TotalExp},   {_vcurLabel, amounts.TotalVCur}, {_rcurLabel, amounts.TotalRCur},
      {_pcurLabel, amounts.TotalPCur}, {_scurLabel, amounts.TotalSCur}, {_acurLabel, amounts.TotalACur}};
  for (const auto& [item, amount] : shown) {
    // An amount below 1, such as 0.5, becomes 0 and hides its item.
    if (item) item->SetRewardValue(static_cast<int>(std::floor(amount)), isPremium);
  }
}

// --- Medals

ENGINE_DESCRIBE(BattleResultsMedalItemV2) {
  using M = BattleResultsMedalItemV2;
  is.Fields<&M::_icon, &M::_rewardNameLocLabel, &M::_rewardCountLabel, &M::_group>();
}

void BattleResultsMedalItemV2::Fill(const MedalRewardData& mrd) {
  const std::string& sign = BattleRewardsConfig::GetSpriteName(mrd.Type);
  Owner().SetActive(!sign.empty());
  if (sign.empty()) return;
  _icon->SetSprite(SpriteAtlasCache::Sign(sign));
  _rewardNameLocLabel->SetTerm(RewardHelper::GetNameLocalizationTerm(mrd.Type));
  // A single medal shows no count.
  _rewardCountLabel->Owner().SetActive(mrd.Count > 1);
  _rewardCountLabel->SetText(Format("<color=#FBC900FF>x{0}</color>", mrd.Count));
}

void BattleResultsMedalItemV2::OnEnable() {
  // The flag is set only in the last step of the animation, so a medal that is enabled before that
  // starts it again.
  if (!_hasArrived) StartRoutine(Arrive());
}

// Fades the medal in while it shrinks to its normal size.
Routine BattleResultsMedalItemV2::Arrive() {
  constexpr float kAnimationSeconds = 0.18f, kFirstScale = 1.8f;
  _group->SetAlpha(0);
  // Fill may enable the medal, and so start this routine, before ArriveAfter is called. Waiting
  // for a frame lets the new delay take effect.
  co_await NextFrame();
  co_await WaitSeconds(_arrivesAfter);
  Theme::OnSound("toggle", *this);
  for (float progress = 0; progress < 1;) {
    progress = std::min(progress + Time::Delta() / kAnimationSeconds, 1.0f);
    // The square makes the shrinking start slowly: at half the progress the scale is 1.8 - 0.8 *
    // 0.25 = 1.6.
    const float scale = Lerp(kFirstScale, 1.0f, progress * progress);
    _group->SetAlpha(progress);
    _icon->Owner().SetLocalScale({scale, scale, 1});
    // The comparison is exact because the last progress is limited to 1.
    _hasArrived = progress == 1;
    co_await NextFrame();
  }
}

// --- The reward list

ENGINE_DESCRIBE(BattleResultsMedalRewardItemViewV2) {
  using L = BattleResultsMedalRewardItemViewV2;
  is.Fields<&L::_rewardNameLocLabel, &L::_countLabel, &L::_amounts, &L::_takenPlaceLook>();
}

void BattleResultsMedalRewardItemViewV2::Fill(const MedalRewardData& mrd) {
  Owner().SetActive(mrd.Type != RewardType::DeathByKnife);
  _rewardNameLocLabel->SetTerm(RewardHelper::GetNameLocalizationTerm(mrd.Type));
  _countLabel->SetText(ToText(mrd.Count));
  // A medal is itself a set of totals, already multiplied by its count.
  _amounts->Fill(mrd);
  _takenPlaceLook->SetActive(mrd.IsTakenPlaceReward());
}

ENGINE_DESCRIBE(BattleResultsMedalsRewardsPanelV2) {
  is.Fields<&BattleResultsMedalsRewardsPanelV2::_grid>();
}

void BattleResultsMedalsRewardsPanelV2::Fill(std::vector<MedalRewardData> medalRewards) {
  // Sorts its own copy, so the caller's medals stay in the order of earning. The stable sort also
  // keeps that order among medals that compare as equal.
  std::stable_sort(medalRewards.begin(), medalRewards.end());
  FillList(_grid, std::ssize(medalRewards),
           [&](int index, BattleResultsMedalRewardItemViewV2& line) { line.Fill(medalRewards[index]); });
}
