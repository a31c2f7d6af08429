#include "game/battle/modes/score/GameScore.h"

#include "engine/base/Log.h"
#include "game/core/types/BattleUnitType.h"
#include "game/core/utils/GameModeTypeUtils.h"
#include "game/net/battle/events/CombatEvents.h"
#include "game/net/battle/state/Scores.h"
#include "game/social/BattleChat.h"

using namespace engine;

GameScore::GameScore(GameModeType gameMode, BattleTeam localPlayerTeam) {
  if (GameModeTypeUtils::IsAllAgainstAllMode(gameMode)) {
    _teams.emplace_back(localPlayerTeam);
  } else {
    _teams.emplace_back(BattleTeam::Swat);
    _teams.emplace_back(BattleTeam::Terror);
  }
}

GameScore::~GameScore() = default;

// --- Queries

const ScoreTeam* GameScore::GetTeam(BattleTeam team) const {
  if (_teams.size() == 1) return &_teams.front();
  const auto found = std::ranges::find(_teams, team, &ScoreTeam::Team);
  return found != _teams.end() ? &*found : nullptr;
}

ScorePlayer* GameScore::GetPlayer(UserId userID) const {
  for (const ScoreTeam& team : _teams) {
    if (ScorePlayer* const player = team.GetPlayer(userID)) return player;
  }
  return nullptr;
}

BattleTeam GameScore::GetPlayerTeam(UserId userID) const {
  const ScorePlayer* const player = GetPlayer(userID);
  return player ? player->Team : BattleTeam{0};
}

int GameScore::GetTeamPoints(BattleTeam team) const {
  const ScoreTeam* const found = GetTeam(team);
  return found ? found->Point : 0;
}

int GameScore::GetTeamPlayersCount(BattleTeam team, bool onlyNotDead) const {
  const ScoreTeam* const found = GetTeam(team);
  if (!found) return 0;
  return std::ranges::count_if(found->Players(), [&](const auto& player) { return !(onlyNotDead && player->IsDead); });
}

int GameScore::GetLocalPlayerPlaceInTeam(BattleTeam localPlayerTeam) const {
  const ScoreTeam* const found = GetTeam(localPlayerTeam);
  return found ? found->GetLocalPlayerPlaceInTeam() : -1;
}

BattleTeam GameScore::GetTeamModeWinnerTeam() const {
  const int swat = GetTeamPoints(BattleTeam::Swat), terror = GetTeamPoints(BattleTeam::Terror);
  return swat > terror ? BattleTeam::Swat : terror > swat ? BattleTeam::Terror : BattleTeam::None;
}

// --- Players

ScorePlayer* GameScore::AddPlayer(const PlayerProfile& profile, BattleTeam team) {
  if (ContainsPlayer(profile.UserID)) return nullptr;
  ScoreTeam* const joined = TeamOf(team);
  if (!joined) {
    Log::Error("[GameScore.AddPlayer] There is no team {0} for user {1}.", team, profile.UserID);
    return nullptr;
  }
  const auto player = std::make_shared<ScorePlayer>(profile, team);
  joined->AddPlayer(player);
  BattleChat::UserJoined(player->UserName, team);
  OnAddPlayerEvent(*player);
  return player.get();
}

void GameScore::OnPlayerSpawned(const PlayerProfile& profile, BattleTeam team) {
  ChangePlayerTeam(profile.UserID, team);
  ScorePlayer* const known = GetPlayer(profile.UserID);
  SetDead(known ? known : AddPlayer(profile, team), false);
}

void GameScore::ChangePlayerTeam(UserId userID, BattleTeam team) {
  const ScorePlayer* const known = GetPlayer(userID);
  if (!known || known->Team == team || !TeamOf(team)) return;
  const std::shared_ptr<ScorePlayer> player = TeamOf(known->Team)->RemovePlayer(userID);
  OnRemovePlayerEvent(*player);
  player->Team = team;
  BattleChat::UserJoined(player->UserName, team);
  TeamOf(team)->AddPlayer(player);
}

void GameScore::OnPlayerKilled(UserId userID) {
  SetDead(GetPlayer(userID), true);
}

void GameScore::SetDead(ScorePlayer* player, bool isDead) {
  if (!player) return;
  player->IsDead = isDead;
  OnPlayerDeathStateUpdatedEvent(*player);
}

void GameScore::OnPlayerHasLeftTheBattle(UserId userID) {
  for (ScoreTeam& team : _teams) {
    const auto player = team.RemovePlayer(userID);
    if (!player) continue;
    BattleChat::UserLeave(player->UserName);
    OnPlayerLeftTheBattleEvent(*player);
  }
}

// --- Scores

void GameScore::UpdatePlayerGameScore(UserId userID, const battle::ScoreStats& stats) {
  ScorePlayer* const player = GetPlayer(userID);
  if (!player) {
    return Log::Error(
        "[GameScore] UpdatePlayerGameScore. Can not update user game score. Player with authID = {0} does not exists.",
        userID);
  }
  player->Update(stats);
  TeamOf(player->Team)->SortPlayersList();
  OnPlayerGameScoreUpdatedEvent(*player);
}

void GameScore::UpdatePlayerPing(UserId userID, int ping) {
  if (ScorePlayer* const player = GetPlayer(userID)) player->Ping = ping;
}

void GameScore::SetTeamPoints(BattleTeam team, int points) {
  if (!TeamOf(team)) return;
  ReplaceTeamPoints(team, points);
  OnUpdateTeamScoreEvent(team, points);
}

void GameScore::ResetPlayersScores() {
  for (ScoreTeam& team : _teams) {
    for (const auto& player : team.Players()) player->Reset();
    team.SortPlayersList();
  }
  OnPlayersScoresHasBeenResetedEvent();
}

void GameScore::ResetTeamsScores() {
  for (ScoreTeam& team : _teams) team.Point = 0;
  OnTeamsScoresHasBeenResetedEvent();
}

// --- The kill table

const std::list<FragKill>& GameScore::Frags() {
  // Event handlers may call this method and change the list, so restart the search after each deletion.
  for (;;) {
    const auto expired = std::ranges::find_if(_frags, &FragKill::CanBeDeleted);
    if (expired == _frags.end()) return _frags;
    DeleteFrag(expired);
  }
}

void GameScore::DeleteFrag(std::list<FragKill>::const_iterator frag) {
  std::list<FragKill> deleted;
  deleted.splice(deleted.end(), _frags, frag);
  OnDeleteFragEvent(deleted.front());
}

void GameScore::AddFrag(const FragKill& frag) {
  Frags();
  const bool isBomb = frag.KillerType == battle::KillerType::BattleUnit &&
                      frag.KillerDamageSourceInnerType == static_cast<uint8_t>(BattleUnitType::BombInBombGameMode);
  const bool isRealKill = !frag.IsSuicide() && ContainsPlayer(frag.VictimUserID);
  if (frag.IsKilledALocalPlayer() && (isBomb || isRealKill)) {
    OnLocalPlayerDeathFragAddedEvent(frag);
  } else if (!isBomb && frag.IsKillerALocalPlayer() && !frag.IsSuicide()) {
    OnLocalPlayerKillFragAddedEvent(frag);
  }

  std::list<FragKill> batch;
  const bool isAssist = frag.FType == FragKill::FragType::Assist;
  if (isAssist) batch.push_back(frag.WithoutAssistant());
  if (!isAssist || !frag.IsSuicide()) batch.push_back(frag);
  if (_frags.size() >= MAX_KILLTABLE_ITEMS_COUNT) {
    for (size_t i = 0; i < batch.size() && !_frags.empty(); ++i) {
      DeleteFrag(std::ranges::min_element(_frags, {}, &FragKill::timeToDelete));
    }
  }
  const FragKill* const added[] = {&batch.front(), &batch.back()};
  const std::span<const FragKill* const> entries(added, batch.size());
  _frags.splice(_frags.end(), batch);
  for (const FragKill* const entry : entries) _personalScores.OnFrag(*entry);
  OnAddFragEvent(entries);
}

// --- The results at the end of the battle

const battle::PlayerBattleResultsData* GameScore::FindResults(UserId userID) const {
  const auto found =
      std::ranges::find(_playersBattleResultsData, int{userID}, &battle::PlayerBattleResultsData::UserID);
  return found != _playersBattleResultsData.end() ? &*found : nullptr;
}

const battle::PlayerBattleResultsData* GameScore::GetBattleResultsData(UserId userID) const {
  const battle::PlayerBattleResultsData* const results = FindResults(userID);
  if (!results) Log::Error("ERROR! [GameScore.GetBattleResultsData] Have no battle results data for {0}", userID);
  return results;
}

void GameScore::AddPlayerBattleResultsData(const battle::PlayerBattleResultsData& data) {
  std::erase_if(_playersBattleResultsData, [&](const auto& earlier) { return earlier.UserID == data.UserID; });
  _playersBattleResultsData.push_back(data);
}

void GameScore::ReplaceTeamPoints(BattleTeam team, int points) {
  if (ScoreTeam* const found = TeamOf(team)) found->Point = points;
}

void GameScore::ApplyServerBattleResultsData() {
  for (ScoreTeam& team : _teams) {
    std::erase_if(team._players, [&](const auto& player) { return !HaveBattleResultsData(player->UserID); });
    for (const auto& player : team.Players()) player->Update(*FindResults(player->UserID));
    team.SortPlayersList();
  }
}
