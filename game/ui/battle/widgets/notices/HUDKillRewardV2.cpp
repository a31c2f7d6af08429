/*
 * Shows earned medals one at a time from a queue. A single routine takes the medals from the
 * front: the first one appears in the centre, and each one that follows without a gap rolls in and
 * pushes out its predecessor. Two medal objects share this work, as the rolling one carries the
 * animation and the centre one then takes over its content. Disabling the widget drops the queue
 * and resets both.
 */
#include "game/ui/battle/widgets/notices/HUDKillRewardV2.h"

#include "engine/text/Localisation.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/assets/audio/SoundManager.h"
#include "game/battle/config/BattleRewardsConfig.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/motion/Tweens.h"

using namespace engine;

using MedalItem = BaseHUDKillRewardItemV2;

namespace {

std::string MedalName(RewardType type) {
  return ToUpper(Localisation::Translate(RewardHelper::GetNameLocalizationTerm(type)));
}

}  // namespace

ENGINE_DESCRIBE(BaseHUDKillRewardItemV2) {
  is.Base<BaseHUDObjectV2>();
  is.Fields<&BaseHUDKillRewardItemV2::_graphic, &BaseHUDKillRewardItemV2::_text,
            &BaseHUDKillRewardItemV2::_mainWidget>();
}
ENGINE_DESCRIBE(HUDKillRewardRollingItemV2) {
  is.Base<MedalItem>();
}
ENGINE_DESCRIBE(HUDKillRewardItemV2) {
  is.Base<MedalItem>();
  is.Fields<&HUDKillRewardItemV2::_rollingItem>();
}
ENGINE_DESCRIBE(HUDKillRewardV2) {
  is.Base<BaseHUDObjectV2>();
  is.Fields<&HUDKillRewardV2::AnimationInterval, &HUDKillRewardV2::_rewardItem>();
}

// --- One medal

void MedalItem::Activate(RewardType type) {
  // The tweens go back to their start because the last use may have left the medal moved away and
  // faded out.
  Owner().SetActive(true);
  GetComponent<TweenPositionV2>()->JumpTo(0);
  GetComponent<TweenAlphaV3>()->JumpTo(0);
  _mainWidget->SetAlpha(1);
  _graphic->SetSprite(SpriteAtlasCache::Sign(BattleRewardsConfig::GetSpriteName(type)));
}

void MedalItem::ImmidiateFill(RewardType type) {
  Activate(type);
  // Jumps to the end of the icon's tweens, so the medal is complete at once, without any
  // animation.
  for (Tween* const landing : _graphic->Owner().GetComponents<Tween>()) landing->JumpTo(1);
  _text->SetText(MedalName(type));
}

Routine MedalItem::FillWithActivation(RewardType type) {
  Activate(type);
  for (Tween* const landing : _graphic->Owner().GetComponents<Tween>()) {
    landing->SetDuration(HUDCentrMedalActivationDuration);
    Replay(*landing);
  }
  // The routine ends when the name is typed, not when the icon has landed. The landing takes 0.5
  // seconds and may still be running.
  co_await TypingRoutine(MedalName(type));
}

Routine MedalItem::TypingRoutine(std::string translatedText) {
  // Works on whole characters, because cutting the UTF-8 text by bytes could split a letter that
  // has several bytes.
  const std::u32string letters = ToCharacters(translatedText);
  for (size_t count = 1; count <= letters.size(); ++count) {
    _text->SetText(ToUtf8(std::u32string_view(letters).substr(0, count)));
    co_await WaitSeconds(HUDdelayBetweenCharTyping);
  }
}

void MedalItem::FadeOut(float seconds) {
  Tween& fade = *GetComponent<TweenAlphaV3>();
  fade.SetDuration(seconds);
  Replay(fade);
}

void MedalItem::Slide(float seconds) {
  Tween& slide = *GetComponent<TweenPositionV2>();
  slide.SetDuration(seconds);
  Replay(slide);
}

Routine MedalItem::SimpleDeactivate(float seconds) {
  FadeOut(seconds);
  // Waits exactly as long as the fade lasts, so that the object is switched off only once it is
  // invisible.
  co_await WaitSeconds(seconds);
  Owner().SetActive(false);
}

Routine MedalItem::ComplicateDeactivate(float seconds) {
  // Slide only starts its tween and does not wait, so the movement and the fade run at the same
  // time.
  Slide(seconds);
  co_await SimpleDeactivate(seconds);
}

void MedalItem::SetDefaultState() {
  Owner().SetActive(false);
}

Routine HUDKillRewardRollingItemV2::Roll(float rollDuration) {
  Slide(rollDuration);
  co_await WaitSeconds(rollDuration);
  SetDefaultState();
}

// The new medal is first typed out on the rolling item, then the old one leaves the centre, then
// the rolling item slides for 0.2 seconds and hides itself. Filling the centre item with the same
// medal makes the change unnoticeable and leaves it ready to be replaced by the next one.
Routine HUDKillRewardItemV2::RollFill(RewardType type) {
  co_await _rollingItem->FillWithActivation(type);
  co_await ComplicateDeactivate(HUDRollDuration);
  co_await _rollingItem->Roll(HUDRollDuration);
  ImmidiateFill(type);
}

void HUDKillRewardItemV2::SetDefaultState() {
  MedalItem::SetDefaultState();
  if (_rollingItem) _rollingItem->SetDefaultState();
}

// --- The queue

void HUDKillRewardV2::Add(RewardType type) {
  _medalsQueue.push_back(type);
  // While the routine runs, it picks up the new medal itself. A second routine would animate the
  // same two items at once.
  if (!_isShowing && Owner().IsActive()) StartRoutine(ShowQueue());
}

Routine HUDKillRewardV2::ShowQueue() {
  _isShowing = true;
  for (bool hasMedalOnCenter = false; !_medalsQueue.empty();) {
    const RewardType type = _medalsQueue.front();
    _medalsQueue.pop_front();
    if (!hasMedalOnCenter) {
      co_await _rewardItem->FillWithActivation(type);
    } else {
      if (type != RewardType::UseKillstrike) SoundManager::Instance().PlayGameEvent(GameSoundEventType::ShowMedal);
      co_await _rewardItem->RollFill(type);
    }
    co_await WaitSeconds(AnimationInterval);
    // Checked after the interval, so a medal that was added while this one was visible still rolls
    // over it.
    hasMedalOnCenter = !_medalsQueue.empty();
    // Fades out the last medal. A medal that is added during the fade appears like the first one, because the centre is
    // empty then.
    if (!hasMedalOnCenter) co_await _rewardItem->SimpleDeactivate(0.1f);
  }
  _isShowing = false;
}

void HUDKillRewardV2::OnDisable() {
  _medalsQueue.clear();
  StopAllRoutines();
  // The stopped routine can no longer reset the flag. If it stayed true, Add would never start the
  // queue again.
  _isShowing = false;
  if (_rewardItem) _rewardItem->SetDefaultState();
}
