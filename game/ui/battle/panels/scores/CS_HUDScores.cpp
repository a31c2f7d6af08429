/*
 * Adds a row of player cards for each team to the bomb score panel. Score changes refill the cards
 * at once through UpdateScores, while deaths and removed players only set _isStale, which the next
 * UpdateTimer turns into a single refill.
 */
#include "game/ui/battle/panels/scores/CS_HUDScores.h"

#include "engine/ui/Image.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/battle/widgets/VisitCard.h"

using namespace engine;

ENGINE_DESCRIBE(TeamPlayersItem) {
  using I = TeamPlayersItem;
  is.Fields<&I::_goAlive, &I::_goDead, &I::_cardTex, &I::_frameTex, &I::_blueTeamLabelColor, &I::_yellowTeamLabelColor,
            &I::_playerColor>();
}
ENGINE_DESCRIBE(CS_HUDScores) {
  is.Base<HUDBombScoresV2>();
  is.Fields<&CS_HUDScores::_myTeamListGrid, &CS_HUDScores::_enemyTeamListGrid>();
}

void TeamPlayersItem::Fill(const ScorePlayer& player, bool isOwn) {
  ShowVisitCard(*_cardTex, player.CardID);
  // The local player's own colour takes precedence over the colour of his team.
  _frameTex->SetColor(isOwn                             ? _playerColor
                      : player.Team == BattleTeam::Swat ? _blueTeamLabelColor
                                                        : _yellowTeamLabelColor);
  _goAlive->SetActive(!player.IsDead);
  _goDead->SetActive(player.IsDead);
}

void CS_HUDScores::Init(IBattle& battle) {
  HUDBombScoresV2::Init(battle);
  for (auto* const event : {&Score().OnPlayerDeathStateUpdatedEvent, &Score().OnRemovePlayerEvent}) {
    // This loop runs on every Init, even with the same battle, so the old handler is removed first
    // to keep just one per event.
    event->RemoveReceiver(*this);
    event->Add(this, [this](const ScorePlayer&) { _isStale = true; });
  }
}

// Also updates the fighters' cards if they are out of date. The event handlers do not update them directly, because a
// player who changes teams has no team at that moment.
void CS_HUDScores::UpdateTimer() {
  HUDBombScoresV2::UpdateTimer();
  // The flag is cleared as it is read, so several events between two ticks cost one update.
  if (std::exchange(_isStale, false) && HasBattle()) UpdateScores();
}

void CS_HUDScores::UpdateScores() {
  HUDBombScoresV2::UpdateScores();
  // A player without a team is treated as Swat, as in HUDScoresV2::UpdateScores.
  FillPlayers(Score(), Battle().LocalPlayer()->Team() == BattleTeam::Terror ? BattleTeam::Terror : BattleTeam::Swat);
}

void CS_HUDScores::FillPlayers(const GameScore& score, BattleTeam mine) {
  const auto fill = [](const ListOf<TeamPlayersItem>& grid, const ScoreTeam* team, bool isBestLast) {
    // If the team is missing, its cards stay as they are.
    if (!team) return;
    const auto& players = team->Players();
    const int count = static_cast<int>(players.size());
    FillList(grid, count, [&](int index, TeamPlayersItem& card) {
      // Reverses the order for the player's own team. With 5 players, card 0 shows players[4] and
      // card 4 shows players[0], while the enemy cards keep the order of the list.
      const ScorePlayer& player = *players[isBestLast ? count - 1 - index : index];
      card.Fill(player, player.UserID == LocalUser::UserID());
    });
  };
  fill(_myTeamListGrid, score.GetTeam(mine), true);
  fill(_enemyTeamListGrid, score.GetTeam(ScoreTeam::GetOpositeTeamColor(mine)), false);
}
