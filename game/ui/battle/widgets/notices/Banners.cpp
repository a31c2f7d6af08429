/*
 * Fills the HUD's banners with text, colours and sounds, and makes them visible by activating
 * their objects. Most of them build on a shared base, which either keeps a banner until it is
 * hidden or ties its life to the end of the fade tween. The panels with a timer remember the
 * number shown last, so that labels change only when the visible second changes. The countdown of
 * a mode updates itself each frame from the battle clock, while the warm-up timer relies on its
 * caller for the remaining seconds.
 */
#include "game/ui/battle/widgets/notices/Banners.h"

#include "engine/audio/Sound.h"
#include "engine/base/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/assets/audio/SoundManager.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/modes/score/ScoreTeam.h"
#include "game/core/services/BadWordFilter.h"
#include "game/ui/battle/widgets/VisitCard.h"
#include "game/uikit/motion/Tweens.h"

using namespace engine;

ENGINE_DESCRIBE(BannerBase) {
  is.Fields<&BannerBase::_locLabel, &BannerBase::_tweenAlpha, &BannerBase::_background, &BannerBase::_glows>();
}
ENGINE_DESCRIBE(WarmupMessage) {
  is.Base<BannerBase>();
  is.Fields<&WarmupMessage::_timerPanel, &WarmupMessage::_beReadyPanel, &WarmupMessage::_countingDownLabel,
            &WarmupMessage::_playTweenAlphaWhenEnabled>();
}
ENGINE_DESCRIBE(RoundBeginningMessage) {
  is.Base<BannerBase>();
}
ENGINE_DESCRIBE(ObjectiveMessage) {
  is.Base<BannerBase>();
  is.Fields<&ObjectiveMessage::_worthPanel, &ObjectiveMessage::_worthLabel>();
}
ENGINE_DESCRIBE(ModeCountdownPanel) {
  is.Fields<&ModeCountdownPanel::_locLabel, &ModeCountdownPanel::_edge, &ModeCountdownPanel::_goodColor,
            &ModeCountdownPanel::_badColor>();
}
ENGINE_DESCRIBE(WinnerTeamMsgPanel) {
  is.Base<BannerBase>();
  is.Fields<&WinnerTeamMsgPanel::_blueTeamWinBackColor, &WinnerTeamMsgPanel::_redTeamWinBackColor,
            &WinnerTeamMsgPanel::_bleuTeamGlowsColor, &WinnerTeamMsgPanel::_redTeamGlowsColor,
            &WinnerTeamMsgPanel::_victorySound, &WinnerTeamMsgPanel::_defeatSound, &WinnerTeamMsgPanel::_drawSound,
            &WinnerTeamMsgPanel::_reasonLabel>();
}
ENGINE_DESCRIBE(GunGameMsgPanel) {
  is.Base<BannerBase>();
  is.Fields<&GunGameMsgPanel::_levelUpColor, &GunGameMsgPanel::_levelDownColor, &GunGameMsgPanel::_glowLeveUpColor,
            &GunGameMsgPanel::_glowLevelDownColor, &GunGameMsgPanel::_weaponLabel, &GunGameMsgPanel::_weaponOutline>();
}
ENGINE_DESCRIBE(GunGameBecomeLeaderPanel) {
  is.Base<BannerBase>();
  is.Fields<&GunGameBecomeLeaderPanel::_cardTex, &GunGameBecomeLeaderPanel::_userNameLabel>();
}

// Rewinds the tween before playing it, so a banner that is shown again starts its fade from the
// beginning.
void BannerBase::Appear() {
  Owner().SetActive(true);
  _tweenAlpha->JumpTo(0);
  _tweenAlpha->PlayForward();
}

void BannerBase::ShowTemporarily() {
  _isTemporary = true;
  Appear();
  _tweenAlpha->AddOnFinished({this, &BannerBase::Hide});
}

// Hides a temporary message, because it would be out of date when the HUD is shown again.
void BannerBase::OnDisable() {
  // If a parent was deactivated, this object's own active flag is still set, and the banner would
  // come back with the parent. Hide clears the flag.
  if (_isTemporary) Hide();
}

void BannerBase::Say(std::string_view term, const Color& back, const Color& glow) {
  _locLabel->SetTerm(term);
  _background->SetColor(back);
  for (const Ref<Image>& image : _glows) image->SetColor(glow);
}

void WarmupMessage::Show() {
  // The exchange reads the flag and clears it in one step. Later calls only activate the object,
  // so they do not restart the fade.
  std::exchange(_playTweenAlphaWhenEnabled, false) ? Appear() : Owner().SetActive(true);
}

void WarmupMessage::UpdateTimerLabel(int secToCurStateFinishing) {
  const int seconds = std::max(0, secToCurStateFinishing);
  // An empty optional is not equal to any number, so the first call always fills the labels, even
  // with 0.
  if (std::exchange(_shownSeconds, seconds) == seconds) return;
  // The panels exclude each other: 4 seconds still use the timer panel, and 3 to 0 use the other
  // one.
  _timerPanel->SetActive(seconds >= 4);
  _beReadyPanel->SetActive(seconds < 4);
  _locLabel->SetParameter("VALUE", ToText(seconds));
  _countingDownLabel->SetText(ToText(seconds));
}

void RoundBeginningMessage::Show(int currentRound, int totalRounds) {
  ShowTemporarily();
  // A total of 0 or less means that the number of rounds is not limited, which selects a term of
  // its own.
  _locLabel->SetTerm(totalRounds > 0 ? "HUD/txtRound" : "HUD/txtRoundWithoutEnd");
  _locLabel->SetParameter("CURRENT", ToText(currentRound));
  _locLabel->SetParameter("TOTAL", ToText(totalRounds));
}

void ObjectiveMessage::Show(std::string_view term) {
  _locLabel->SetTerm(term);
  // Hides the second line of an earlier message. ShowKillValue must therefore be called after
  // Show, not before it.
  _worthPanel->SetActive(false);
  ShowTemporarily();
}

void ObjectiveMessage::ShowKillValue(std::string_view term, int killPoints, int pointsToWin) {
  _worthPanel->SetActive(true);
  _worthLabel->SetTerm(term);
  _worthLabel->SetParameter("KILL", ToText(killPoints));
  _worthLabel->SetParameter("LIMIT", ToText(pointsToWin));
}

void ModeCountdownPanel::Show(std::string_view term, int whenWillFinish, bool isGood) {
  _whenWillFinish = whenWillFinish;
  // Forgets the last number, because the new term needs its SEC parameter even if the same number
  // of seconds is left as before.
  _shownSeconds.reset();
  _locLabel->SetTerm(term);
  _edge->SetColor(isGood ? _goodColor : _badColor);
  Owner().SetActive(true);
  // Fills in the seconds at once instead of in the next frame, and hides the panel again if the
  // finish time has already passed.
  OnFrame();
}

void ModeCountdownPanel::OnFrame() {
  const int left = _whenWillFinish - BattleTimeMSec();
  if (left < 0) return Hide();
  // Rounds up, so the label reaches 0 only when no time is left: 1001 ms give 2, 1000 ms and 1 ms
  // give 1.
  const int seconds = (left + 999) / 1000;
  if (std::exchange(_shownSeconds, seconds) != seconds) _locLabel->SetParameter("SEC", ToText(seconds));
}

void WinnerTeamMsgPanel::Show(BattleTeam winnerTeam, BattleTeam localPlayerTeam, bool hard) {
  Appear();
  // Appear has just activated this object, so IsActive can only be false here because of a parent.
  // The jump to the end of the tween makes the banner fully shown when the parent returns.
  if (hard && !Owner().IsActive()) GetComponent<TweenAlphaV3>()->JumpTo(1);
  const bool hasWon = winnerTeam == localPlayerTeam;
  hasWon ? Say("Battlescreens/txtYouWon", _blueTeamWinBackColor, _bleuTeamGlowsColor)
         : Say(winnerTeam == BattleTeam::None ? "Battlescreens/txtDraw" : "Battlescreens/txtYouLose",
               _redTeamWinBackColor, _redTeamGlowsColor);
  PlaySound(winnerTeam, localPlayerTeam);
}

void WinnerTeamMsgPanel::PlaySound(BattleTeam winnerTeam, BattleTeam localPlayerTeam) const {
  // The draw is tested first, so it is not taken for a victory if the local player has no team
  // either.
  const Ref<Sound>& sound = winnerTeam == BattleTeam::None  ? _drawSound
                            : winnerTeam == localPlayerTeam ? _victorySound
                                                            : _defeatSound;
  // A result without an assigned sound stays silent.
  if (sound) SoundManager::PlayClip(SoundManager::Instance().UIEffectsSource(), sound.Get(), AudioPlayMode::Play);
}

void WinnerTeamMsgPanel::Explain(std::string_view term) {
  _reasonLabel->Owner().SetActive(!term.empty());
  if (!term.empty()) _reasonLabel->SetTerm(term);
}

void GunGameMsgPanel::Show(int stage, std::string_view weaponTerm, Sprite* outline) {
  ShowTemporarily();
  _weaponLabel->SetTerm(weaponTerm);
  // Without an outline the image is disabled, and its sprite is cleared too, so the previous
  // weapon does not remain.
  _weaponOutline->SetEnabled(outline != nullptr);
  _weaponOutline->SetSprite(outline);
  // Stores the new stage while comparing it with the old one. After stage 2, Show(3) is a level
  // up, and a second Show(3) is a level down because 3 is not greater than 3.
  stage > std::exchange(_userStage, stage) ? Say("Battlescreens/txtLevelUp", _levelUpColor, _glowLeveUpColor)
                                           : Say("Battlescreens/txtLevelDown", _levelDownColor, _glowLevelDownColor);
}

void GunGameBecomeLeaderPanel::Show(const ScorePlayer& bestPlayer) {
  ShowTemporarily();
  // The name is chosen by a player, so it passes the word filter before it is displayed.
  _userNameLabel->SetText(BadWordFilter::Check(bestPlayer.UserName, true));
  ShowVisitCard(*_cardTex, bestPlayer.CardID);
}
