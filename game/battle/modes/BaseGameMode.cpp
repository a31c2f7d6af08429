/*
 * Runs what battle modes have in common: their states, the score, the spawning of the local player
 * and the question of who is an enemy. InitializationData has to come first, since it sets the
 * local player and the score that later steps use. Start begins play and catches up with the state
 * found on joining, and the server's events then start the following states. Finish applies the
 * results and begins a chain that shows the result and the MVP and then leaves the room. If Finish
 * comes before Start, a player sees this chain from Start.
 */
#include "game/battle/modes/BaseGameMode.h"

#include "game/assets/audio/SoundManager.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/contracts/BaseCombatUnit.h"
#include "game/battle/contracts/BattleLifecycle.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/GameGlobalRoutineHost.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IThirdLookBattlePlayer.h"
#include "game/battle/control/aim/PlayerVisibilityManager.h"
#include "game/battle/control/cameras/BattleCameraManager.h"
#include "game/battle/modes/IGameModeUI.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/battle/units/drops/DroppedWeaponController.h"
#include "game/core/config/Configuration.h"
#include "game/core/utils/GameModeTypeUtils.h"
#include "game/maps/settings/RoomSettings.h"
#include "game/net/battle/modes/BaseGameModeUniqueEvent.h"
#include "game/net/battle/modes/ModeResponses.h"
#include "game/net/battle/modes/ModeStateEvents.h"
#include "game/net/battle/state/GameState.h"
#include "game/profile/user/LocalUser.h"
#include "game/uikit/GlobalUIFaderV2.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;
using namespace battle;

// The respawn delay is turned from seconds into milliseconds: a delay of 3 gives 3000.
BaseGameMode::BaseGameMode(GameModeType type, IBattle& battle)
    : _battle(&battle),
      _type(type),
      _invulnerabilityDurMSec(Configuration::RespawnDelay * 1000),
      _playerVisibilityManager(std::make_unique<::PlayerVisibilityManager>()) {}

BaseGameMode::~BaseGameMode() = default;

bool BaseGameMode::IsAllAgainstAllMode() const {
  return GameModeTypeUtils::IsAllAgainstAllMode(_type);
}

int BaseGameMode::SecondsUntil(int battleTime) {
  // Rounds up, so a countdown shows 1 until the time is reached: 1200 ms ahead gives 2, and 200 ms
  // gives 1. Times a second or more in the past give a negative number. The subtraction is done in
  // double, so it can't overflow an int.
  return static_cast<int>(std::ceil((static_cast<double>(battleTime) - BattleTimeMSec()) / 1000));
}

// --- Life cycle

void BaseGameMode::InitializationData(const BaseGameModeData& gameModeData, const ScoreDataDataContract& scoresData) {
  LogLifecycle("Init game mode data. gameModeData={0}", gameModeData);
  _localPlayer = _battle->LocalPlayer();
  // The score needs the local player's team, so the player must be fetched first.
  _gameScore = std::make_unique<::GameScore>(_type, _localPlayer->Team());
  UpdateScore(scoresData, true);
  _gameScore->LocalPlayerStartData = {LocalUser::Level(), LocalUser::Exp(), LocalUser::MinExp(), LocalUser::MaxExp()};
  _playerVisibilityManager->Init(*_localPlayer, *this, *_battle);
  // Only stored here. CatchUp reads it when Start runs.
  _joinState = gameModeData.GameModeStateData;
  // Ending the earlier subscriptions keeps a repeated call from registering the handlers twice.
  // They are added after the first UpdateScore, so filling in the initial score doesn't trigger
  // them.
  _subscriptions.End();
  _localPlayer->OnTeamChangedEvent.Add(_subscriptions, [this](auto&&...) { OnLocalPlayerTeamChangedEvent(); });
  const auto onScored = [this](auto&&...) { AnnounceRemainingScore(); };
  _gameScore->OnPlayerGameScoreUpdatedEvent.Add(_subscriptions, onScored);
  _gameScore->OnUpdateTeamScoreEvent.Add(_subscriptions, onScored);
}

void BaseGameMode::InitGameModeUIController(IGameModeUI& gameModeUICtrl) {
  _gameModeUICtrl = &gameModeUICtrl;
  gameModeUICtrl.InitGameModeData(*this);
}

void BaseGameMode::SetStartTime(int startTime) {
  _startTime = startTime;
  LogLifecycle("Set game mode start time. GameModeType={0}, StartTime={1}", _type, _startTime);
}

void BaseGameMode::Start() {
  LogLifecycle("Start game mode. GameModeType={0}, StartTime={1}", _type, _startTime);
  if (_hasEnded) {  // the battle has ended while the client was loading
    // Delayed, because the end leaves the room, which destroys the battle while it is still being set up.
    _battle->RoutineHost().WaitSomeSeconds(0.5f, {this, &BaseGameMode::ShowEnd});
    return;
  }
  // Gives the player a deadline for his first spawn. If he is still dead when it passes,
  // CustomUpdate sends the request for him.
  UpdateAutoSpawnTimer();
  _isPlaying = true;
  Show(&IGameModeUI::ShowBattleLoadingPopup);
  CatchUp();
  OnGameModeStartedEvent();
}

void BaseGameMode::CatchUp() {
  // Without a stored state, the mode stays as it is until an event of the server starts one. The
  // same goes for a stored state of None, which is checked below.
  if (_joinState.Empty() || _hasEnded) return;
  const ModeStateDataDC joined = ReadJoinState(_joinState);
  Log::Info("[{0}.ProcessJoinGameModeState] joinGameModeStateData={1}", TypeName(), _joinState);
  if (joined.CurrentGameModeState != GameModeState::None) ProcessJoinGameModeState(joined);
}

void BaseGameMode::CustomUpdate() {
  _playerVisibilityManager->Update();
  if (_localPlayer->IsDead() && _localPlayerAutoSpawnTimeMSec && BattleTimeMSec() > *_localPlayerAutoSpawnTimeMSec) {
    // The timer must go before the request is sent, because a failed request sets a new one for
    // the next attempt. In the reverse order, that new timer would be deleted.
    RemoveAutoSpawnTimer();
    SendSpawnRequest();
  }
  if (_curState == GameModeState::Warmup) ShowWarmupTime();
}

void BaseGameMode::Finish(const PlayersScoresDataContract* playerScores, const TeamScoresDataContract* teamScores) {
  // Set first, so that a Start which is still to come shows the end and doesn't begin play.
  _hasEnded = true;
  // Start is never called for a spectator, but he sees the end, too.
  const bool hasSeenPlay = _isPlaying || _battle->RoomSettings().IsSpectator;
  // A client that joins a finished battle gets the results later. BattleManager then calls ApplyResults.
  if (_isPlaying || playerScores) ApplyResults(playerScores, teamScores);
  if (hasSeenPlay && Configuration::NeedShowMvp && _gameModeUICtrl) _gameModeUICtrl->PrepareMvpDisplay();
  Log::Info("[BattleManager] World finished! Kill All Players and process game finishing data!");
  _battle->KillAllPlayers(true);
  _battle->BattleCameraController()->AdjustToArea();
  LogLifecycle("BATTLE IS FINISHED! GameModeType={0}", _type);
  _isPlaying = false;
  // A player whose Start has not run yet sees nothing here, as Start will show him the end.
  if (hasSeenPlay) ShowEnd();
}

void BaseGameMode::ApplyResults(const PlayersScoresDataContract* playerScores,
                                const TeamScoresDataContract* teamScores) {
  if (playerScores) {
    for (const auto& [userID, results] : playerScores->Scores) _gameScore->AddPlayerBattleResultsData(results);
  } else {
    Log::Error("[BattleManager.SetEndGameScore] PlayersScoresDataContract is null!");
  }
  // The server's final points replace those counted locally. A team missing from the message keeps
  // its local points, and modes without teams leave the loop at once.
  for (const BattleTeam team : {BattleTeam::Swat, BattleTeam::Terror}) {
    if (IsAllAgainstAllMode()) break;
    if (teamScores && teamScores->Scores.contains(team)) {
      _gameScore->ReplaceTeamPoints(team, teamScores->Scores.at(team));
    } else {
      Log::Error("[ReplaceLocalTeamPointWithPointsFromServer] Can't find team {0} in TeamScoresDataContract.Scores",
                 team);
    }
  }
  // Comes after the loops, so that the results of all listed players and the final team points are
  // in place.
  _gameScore->ApplyServerBattleResultsData();
}

void BaseGameMode::PlayEndSound() const {
  const auto play = [](GameSoundEventType sound) { SoundManager::Instance().PlayGameEvent(sound); };
  if (IsAllAgainstAllMode()) {
    // Without teams, only the first place counts as a win. A user who is not on the scoreboard
    // hears nothing.
    const ScorePlayer* const own = _gameScore->GetPlayer(LocalUser::UserID());
    if (own) play(own->Position == 1 ? GameSoundEventType::TeamWon : GameSoundEventType::TeamLost);
    return;
  }
  const BattleTeam winner = _gameScore->GetTeamModeWinnerTeam();
  // The own team is compared first. For a player who belongs to a team, a winner of None then
  // means a draw.
  play(winner == _localPlayer->Team() ? GameSoundEventType::TeamWon
       : winner == BattleTeam::None   ? GameSoundEventType::ZeroSumGame
                                      : GameSoundEventType::TeamLost);
}

// Runs on each change of the score and plays a call when the leader has only a few kills or points
// to go. Outside a running round it returns early and leaves _leftToWin as it was.
void BaseGameMode::AnnounceRemainingScore() {
  using enum GameSoundEventType;
  static constexpr GameSoundEventType kKills[] = {OneKillLeft, TwoKillLeft, ThreeKillLeft};
  static constexpr GameSoundEventType kPoints[] = {PointsLeftOne, PointsLeftTwo, PointsLeftThree, PointsLeftFour,
                                                   PointsLeftFive};
  if (!_isPlaying || _curState != GameModeState::Round) return;
  std::span<const GameSoundEventType> calls = kPoints;
  int left = _battle->RoomSettings().FragLimit;
  if (IsAllAgainstAllMode()) {
    calls = kKills;
    // Counts the kills of all players, because the scoreboard is sorted by points.
    int mostKills = 0;
    for (const auto& player : _gameScore->Teams().front().Players()) mostKills = std::max(mostKills, player->Kills);
    left -= mostKills;
  } else {
    // The team that is ahead decides how much is left, whichever side the local player is on.
    left -= std::max(_gameScore->GetTeamPoints(BattleTeam::Swat), _gameScore->GetTeamPoints(BattleTeam::Terror));
    // In most modes, a kill brings 50 points, so the last few points are never reached one by one.
    const RewardData* const kill =
        left > 0 ? BattleServerConfigsController::RewardsConfig().GetReward(RewardType::Kill) : nullptr;
    // If a kill brings more than one point, the rest is counted in kills, rounded up. With 50
    // points a kill and 120 points left, (120 + 49) / 50 gives 3 kills, and 100 points left give
    // 2. A worth of 0 or 1 keeps the calls for single points.
    if (const int worth = kill ? static_cast<int>(kill->TeamPoint) : 0; worth > 1) {
      calls = kKills;
      left = (left + worth - 1) / worth;
    }
  }
  // Remembers the last value, so that a change of the score which leaves it the same isn't
  // announced again. The call is also skipped if the limit has been reached or if more is left
  // than there are calls for.
  if (std::exchange(_leftToWin, left) == left || left <= 0 || left > std::ssize(calls)) return;
  // The calls are sorted from one upwards, so 1 left is at index 0.
  SoundManager::Instance().PlayGameEvent(calls[left - 1]);
}

void BaseGameMode::ShowEnd() {
  GlobalUIFaderV2::Instance().Unfade();  // the screen may have been darkened for a spawn that will not happen now
  PlayEndSound();
  const Callback<> next(this, &BaseGameMode::OnShortsResultsHidden);
  if (_gameModeUICtrl) {
    _gameModeUICtrl->ShowBattleResultPopup(next);
  } else {
    // Without a UI, the chain goes on a frame later and not within this call. So
    // OnGameModeFinishedEvent below still runs before the room is left.
    _battle->RoutineHost().WaitSomeFrames(1, next);
  }
  Log::Info("[{0}.Finish] currentState={1}", TypeName(), CurrentState());
  OnGameModeFinishedEvent();
}

void BaseGameMode::OnShortsResultsHidden() {
  // The UI is tested again because Clean may have cleared it while the result was on screen. The
  // chain then goes straight on to leaving the room.
  if (!Configuration::NeedShowMvp || !_gameModeUICtrl) return OnMvpIsShown();
  _gameModeUICtrl->ShowMvpDisplay({this, &BaseGameMode::OnMvpIsShown});
}

void BaseGameMode::OnMvpIsShown() {
  PopupManagerV2::Instance().DestroyAllPopupsInAllLayer(PopupPriority::Low);
  if (_battle) _battle->LeaveRoomByTimeout();
}

// Ends the reactions to the score and the team, and forgets the UI. Show and ShowWarmupTime test
// the pointer and do nothing from then on.
void BaseGameMode::Clean() {
  _subscriptions.End();
  _gameModeUICtrl = nullptr;
}

// --- States

ModeStateDataDC BaseGameMode::ReadJoinState(const Dictionary& state) {
  return ReadRecord<ModeStateDataDC>(state);
}

void BaseGameMode::ProcessStartEquipmentChoosingEvent(const StartEquipmentChoosingStateEvent& ev) {
  // The event is handed on as well, while a client that joins in this state passes null instead.
  // StartEquipmentChoosing must therefore work without an event, and the same holds for
  // StartRound.
  StartEquipmentChoosing(StateEndTimeOf(ev), &ev);
}

void BaseGameMode::ProcessStartWarmupEvent(const StartWarmupStateEvent& ev) {
  StartWarmup(StateEndTimeOf(ev));
}

void BaseGameMode::ProcessStartRoundEvent(const StartRoundStateEvent& ev) {
  StartRound(StateEndTimeOf(ev), &ev);
}

void BaseGameMode::ProcessJoinGameModeState(const ModeStateDataDC& joined) {
  // A client can join in one of these three states. Another one is logged, and the current state
  // stays unchanged.
  switch (joined.CurrentGameModeState) {
    case GameModeState::EquipmentChoosing:
      return StartEquipmentChoosing(joined.WhenCurStateWillFinish, nullptr);
    case GameModeState::Warmup:
      return StartWarmup(joined.WhenCurStateWillFinish);
    case GameModeState::Round:
      return StartRound(joined.WhenCurStateWillFinish, nullptr);
    default:
      Log::Error("[{0}.ProcessJoinGameModeState] Unknown game mode state '{1}'!", TypeName(),
                 joined.CurrentGameModeState);
  }
}

void BaseGameMode::ChangeCurrentState(GameModeState newState, int whenStateWillFinish) {
  // The handlers for the old state run before the fields change, so they still see its state and
  // end time. At the first change there is no old state to finish.
  if (_curState != GameModeState::None) {
    Log::Info("[{0}.On{1}Finished]", TypeName(), _curState);
    OnStateFinished(_curState);
  }
  _curState = newState;
  _whenCurrentStateWillFinish = whenStateWillFinish;
}

void BaseGameMode::OnStateFinished(GameModeState state) {
  switch (state) {
    case GameModeState::None:
      return;
    case GameModeState::EquipmentChoosing:
      return OnEquipmentChoosingFinishedEvent();
    case GameModeState::Warmup:
      Show(&IGameModeUI::HideWarmupMessage);
      return OnWarmupFinishedEvent();
    case GameModeState::Round:
      return OnRoundFinishedEvent();
    case GameModeState::EndRound:
      return OnEndRoundFinishedEvent();
    case GameModeState::TeamSwapping:
      return OnTeamSwappingFinishedEvent();
  }
}

int BaseGameMode::StateEndTimeOf(const BaseGameModeStateEvent& ev) {
  // The end time is worked out before the new state is started, so a message without one throws
  // and leaves the current state untouched.
  if (!ev.WhenStateWillFinish) throw WireError("the state has no end");
  return *ev.WhenStateWillFinish;
}

bool BaseGameMode::IsStateEndKillingAll() const {
  constexpr int kClockToleranceMSec = 500;
  const bool isKillingState = _curState == GameModeState::Warmup || _curState == GameModeState::EndRound;
  // The client's clock may run slightly behind the server's, so the last 500 ms before the end
  // count as the end, too. For a state that ends at 60000, this is true from 59501 on.
  return isKillingState && BattleTimeMSec() > _whenCurrentStateWillFinish - kClockToleranceMSec;
}

void BaseGameMode::LogState(const char* step) const {
  // Widened to 64 bits before the subtraction, so that a far end time can't overflow.
  Log::Info("[{0}.{1}] currentState={2}, stateDur={3}, round={4}", TypeName(), step, _curState,
            int64_t{_whenCurrentStateWillFinish} - BattleTimeMSec(), _currentRound);
}

void BaseGameMode::Show(void (IGameModeUI::*what)()) const {
  if (_gameModeUICtrl) (*_gameModeUICtrl.*what)();
}

void BaseGameMode::ShowWarmupTime() const {
  if (_gameModeUICtrl) _gameModeUICtrl->UpdateWarmupMessageTimerLabel(SecondsToCurrentStateFinishing());
}

void BaseGameMode::ProcessUpdateWarmupTimeEvent(const UpdateWarmupTimeEvent& ev) {
  // Only the end time moves. The warmup goes on and is not started again, so no handler for a
  // finished state runs.
  _whenCurrentStateWillFinish = ev.WarmupWillFinishTime;
  LogState("ProcessUpdateWarmupTimeEvent");
  ShowWarmupTime();
}

// --- Messages of the server

void BaseGameMode::UpdateScore(const ScoreDataDataContract& scoreData, bool isInit) {
  for (const auto& [actorID, score] : scoreData.PlayerScores) {
    // A number outside 0 to 255 can't be an actor and is treated like an unknown player: it is
    // logged, and the other records are still read.
    const IBattlePlayer* const player = std::in_range<uint8_t>(actorID) ? _battle->GetPlayer(actorID) : nullptr;
    if (!player) {
      Log::Error("[{0}.UpdateScore] Can't find player with actorID '{1}'!", TypeName(), actorID);
      continue;
    }
    // Players who join later are added when they first spawn, or by a score record with their team.
    if (score.Team.value_or(-1) >= 0 && (isInit || !_gameScore->ContainsPlayer(player->UserID()))) {
      _gameScore->AddPlayer(player->Profile(), static_cast<BattleTeam>(*score.Team));
    }
    _gameScore->UpdatePlayerGameScore(player->UserID(), score);
  }
  // Team points are optional in the record. If they are missing, the current ones stay.
  if (IsAllAgainstAllMode() || !scoreData.TeamScores) return;
  for (const auto& [team, points] : scoreData.TeamScores->Scores) _gameScore->SetTeamPoints(team, points);
}

void BaseGameMode::ProcessResetScoreEvent() {
  _gameScore->ResetPlayersScores();
}

// Logs the event and leaves the current state as it is. The three handlers after it do the same
// with their messages.
void BaseGameMode::ProcessStartEndRoundEvent(const StartEndRoundStateEvent& ev) {
  Log::Error("[{0}.ProcessStartEndRoundEvent] This state isn't supported by game mode! GameModeType={1}, ev={2}",
             TypeName(), _type, ev);
}

void BaseGameMode::ProcessStartTeamSwappingEvent(const StartTeamSwappingStateEvent& ev) {
  Log::Error("[{0}.ProcessStartTeamSwappingEvent] This state isn't supported by game mode! GameModeType={1}, ev={2}",
             TypeName(), _type, ev);
}

void BaseGameMode::ProcessGameModeUniqueOperationResponse(const GameModeUniqueOperationResponse& r) {
  Log::Error("[{0}.ProcessGameModeUniqueOperationResponse] Isn't supported by game mode! GameModeType={1}, r={2}",
             TypeName(), _type, r);
}

void BaseGameMode::ProcessGameModeUniqueEvent(const BaseGameModeUniqueEvent& ev) {
  Log::Error("[{0}.ProcessGameModeUniqueEvent] Isn't supported by game mode! GameModeType={1}, ev={2}", TypeName(),
             _type, ev);
}

// --- Spawns, deaths and changes of team

void BaseGameMode::ProcessPlayerSpawn(IBattlePlayer* player, const SpawnDC*, bool success) {
  // A failed spawn changes neither the score nor the visibility.
  if (!player || !success) return;
  _gameScore->OnPlayerSpawned(player->Profile(), player->Team());
  // What was remembered during the last life no longer applies after a new spawn.
  if (player->IsLocalPlayer()) _playerVisibilityManager->ForgetAll();
}

void BaseGameMode::ProcessPlayerDeath(IBattlePlayer&, IBattlePlayer& victim, KillerType, std::optional<uint8_t>,
                                      std::optional<int>) {
  // Only the local player is spawned by this client, so the deaths of others don't touch the
  // timer.
  if (victim.IsLocalPlayer()) UpdateAutoSpawnTimer();
}

void BaseGameMode::ProcessPlayerTeamChanging(ActorId actorID, BattleTeam newTeam) {
  IBattlePlayer* const player = _battle->GetPlayer(actorID);
  if (!player) return;
  // The player and the score get the new team before UpdateTargets runs, so that it works with the
  // new sides.
  player->SetTeam(newTeam);
  _gameScore->ChangePlayerTeam(player->UserID(), newTeam);
  _battle->UpdateTargets();
}

// Sets up the colliders of the other players anew for the changed sides. The cast gives null for a
// player of another kind, who is skipped.
void BaseGameMode::OnLocalPlayerTeamChangedEvent() {
  for (const Ref<IBattlePlayer>& player : _battle->BattlePlayers()) {
    if (auto* const other = dynamic_cast<IThirdLookBattlePlayer*>(player.Get())) other->SetupCapsuleCollider();
  }
}

// --- Spawning the local player

void BaseGameMode::SendSpawnRequest() {
  // If the player has chosen another kit, he begins with its main weapon.
  if (std::exchange(_prevSelectedKitSlot, _localPlayer->SelectedKitSlot) != _localPlayer->SelectedKitSlot) {
    _localPlayer->ResetLastMainWpnSlotIndex();
  }
  // Try again soon. The respawn popup is already closed, so the player has no button for another request.
  if (!_battle->SendSpawnRequest(_localPlayer->SelectedKitSlot, _localPlayer->LastMainWpnSlotIndex)) {
    // CustomUpdate acts on this time: if the request fails at 20000, the next one goes out after
    // 21000, provided that the player is still dead.
    _localPlayerAutoSpawnTimeMSec = BattleTimeMSec() + 1000;
  }
}

void BaseGameMode::FadeAndSpawn() {
  Show(&IGameModeUI::DestroyCurrentComposedPopupIfExist);
  GlobalUIFaderV2::Instance().Fade();
  // The request waits until the screen is dark. The qualified name calls the version of this
  // class, even if a derived mode has its own.
  _battle->RoutineHost().WaitSomeSeconds(Configuration::FaderInDuration,
                                         {this, [this] { BaseGameMode::SendSpawnRequest(); }});
}

bool BaseGameMode::CanPlayerSendSpawnRequest(const IBattlePlayer& player) const {
  return player.IsDead();
}

void BaseGameMode::UpdateAutoSpawnTimer() {
  _localPlayerAutoSpawnTimeMSec = BattleTimeMSec() + LocalPlayerAutoSpawnDelayMSec();
}

int BaseGameMode::TimeTillAutoSpawnMSec() const {
  // The result is 0 both without a timer and when the time has already passed, so it can't tell
  // the two apart.
  return _localPlayerAutoSpawnTimeMSec ? std::max(0, *_localPlayerAutoSpawnTimeMSec - BattleTimeMSec()) : 0;
}

float BaseGameMode::CalculateAutoSpawnProgress() const {
  // Runs down from 1 to 0, not up: with a delay of 10000 ms and 2500 ms left, it is 0.25. The
  // delay must not be 0.
  return static_cast<float>(TimeTillAutoSpawnMSec()) / LocalPlayerAutoSpawnDelayMSec();
}

// --- Enemies. In modes without teams, a unit's only friend is its owner.

bool BaseGameMode::ArePlayersEnemies(const IBattlePlayer& player1, const IBattlePlayer& player2) const {
  // Without teams, the local player compared with himself is the one pair that is not hostile.
  if (IsAllAgainstAllMode()) return !player1.IsLocalPlayer() || !player2.IsLocalPlayer();
  return player1.Team() != player2.Team();
}

bool BaseGameMode::AreEnemies(const BaseCombatUnit& gameCombatUnit1, const BaseCombatUnit& gameCombatUnit2) const {
  if (!IsAllAgainstAllMode()) return gameCombatUnit1.Team() != gameCombatUnit2.Team();
  const IBattlePlayer* const owner = gameCombatUnit1.UnitOwner();
  // A unit without an owner is an enemy to all. Otherwise the owner stands in for his unit, so two
  // units of the same owner are friends.
  return !owner || IsPlayerEnemyForCombatUnit(*owner, gameCombatUnit2);
}

bool BaseGameMode::IsPlayerEnemyForCombatUnit(const IBattlePlayer& player, const BaseCombatUnit& gameCombatUnit) const {
  if (!IsAllAgainstAllMode()) return player.Team() != gameCombatUnit.Team();
  const IBattlePlayer* const owner = gameCombatUnit.UnitOwner();
  // Owners are compared by actor ID, not by object.
  return !owner || owner->ActorID() != player.ActorID();
}

bool BaseGameMode::IsEnemyForLocalPlayer(const BaseCombatUnit& gameCombatUnit) const {
  // Asks the battle for the local player and not _localPlayer, so the answer doesn't depend on
  // InitializationData having set that field.
  return IsPlayerEnemyForCombatUnit(*_battle->LocalPlayer(), gameCombatUnit);
}

bool BaseGameMode::IsPlayerEnemyForLocalPlayer(const IBattlePlayer& player) const {
  return ArePlayersEnemies(*_battle->LocalPlayer(), player);
}

std::unique_ptr<DroppedWeaponController> BaseGameMode::CreateDroppedWeaponController(IBattle& battle) const {
  return std::make_unique<DroppedWeaponController>(battle);
}
