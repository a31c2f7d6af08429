/*
 * Counts down the end of a battle with a number, replayed tweens and a sound for each second. The
 * physics step watches the game mode until five seconds or less are left, then hands over to a
 * timer of its own that runs in OnFrame. The end of the mode stops both.
 */
#include "game/ui/battle/widgets/notices/BattleEndingCountdownV2.h"

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/ui/Text.h"
#include "engine/ui/Tween.h"
#include "game/assets/audio/SoundManager.h"
#include "game/battle/modes/rounds/RoundsGameMode.h"

using namespace engine;

ENGINE_DESCRIBE(BattleEndingCountdownV2) {
  is.Base<BaseHUDObjectV2>();
  is.Fields<&BattleEndingCountdownV2::_view, &BattleEndingCountdownV2::_label>();
}

void BattleEndingCountdownV2::Init(IGameMode& gameMode) {
  const bool hasRounds = dynamic_cast<const RoundsGameMode*>(&gameMode);
  // Without a stored mode OnPhysicsStep does nothing, so the countdown does not start by itself in
  // modes with rounds.
  _gameMode = hasRounds ? nullptr : &gameMode;
  gameMode.OnGameModeFinishedEvent.Add(this, &BattleEndingCountdownV2::OnGameModeFinished);
}

void BattleEndingCountdownV2::OnPhysicsStep() {
  if (!_gameMode || _gameMode->CurrentState() != GameModeState::Round) return;
  const int seconds = _gameMode->SecondsToCurrentStateFinishing();
  if (seconds > 5) return;
  // Dropping the mode ends the watching, so the countdown starts at most once for each Init.
  _gameMode = nullptr;
  if (seconds > 0) Show(static_cast<float>(seconds));
}

void BattleEndingCountdownV2::Show(float durationSec) {
  _secondsLeft = durationSec;
  _view->SetActive(true);
  StartAnimation(CeilToInt(durationSec));
}

void BattleEndingCountdownV2::OnFrame() {
  if (_secondsLeft <= 0) return;
  const int shown = CeilToInt(_secondsLeft);
  _secondsLeft -= Time::Delta();
  if (_secondsLeft <= 0) return ResetView();
  // A new number is due when the rounded-up value changes: going from 4.02 to 3.99 seconds
  // replaces 5 by 4. The return above keeps 0 from being shown.
  if (CeilToInt(_secondsLeft) != shown) StartAnimation(CeilToInt(_secondsLeft));
}

// Shows the number with a sound, which is a single tick.
void BattleEndingCountdownV2::StartAnimation(int seconds) {
  SoundManager::Instance().PlayGameEvent(GameSoundEventType::BattleEndingCountdown);
  _label->SetText(ToText(seconds));
  for (Tween* const tween : _view->GetComponents<Tween>()) Replay(*tween);
}

void BattleEndingCountdownV2::ResetView() {
  _secondsLeft = 0;
  _view->SetActive(false);
}

void BattleEndingCountdownV2::OnGameModeFinished() {
  // Stops the sound of a running countdown. This does not affect the sound for the end of the battle, because it only
  // starts in the next frame.
  if (_secondsLeft > 0) SoundManager::Instance().StopAllFromPool();
  ResetView();
  _gameMode = nullptr;
}
