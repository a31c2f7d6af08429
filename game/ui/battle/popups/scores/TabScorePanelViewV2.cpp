/*
 * Keeps a score table in step with a GameScore. Init subscribes to the score's events and fills
 * the table at once. After that an event only marks the table as stale, and OnLateFrame calls the
 * virtual Fill for it. The subclasses choose in Fill which team goes into which list, and share
 * FillPlayersList for the rows.
 */
#include "game/ui/battle/popups/scores/TabScorePanelViewV2.h"

#include "engine/base/Log.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Text.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/battle/modes/plain/GunGameGameMode.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/core/utils/GameModeTypeUtils.h"
#include "game/maps/settings/RoomSettings.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/battle/popups/BattleOutcome.h"
#include "game/ui/battle/widgets/TeamViewPanelV2.h"

using namespace engine;

ENGINE_DESCRIBE(TabScorePanelViewV2) {
  is.Fields<&TabScorePanelViewV2::_gameMode_MapName_Label>();
}

void TabScorePanelViewV2::Init(GameScore& score, const RoomSettingsResponse& roomSettings) {
  _score = &score;
  // Drops the subscriptions of an earlier Init, so that a second call neither doubles the handlers
  // nor keeps listening to the old score.
  _changes.End();
  // Adds one handler to every event passed in. It ignores the arguments, because Fill reads
  // everything from the score again.
  const auto follow = [this](auto&... events) { (events.Add(_changes, [this](auto&&...) { Refill(); }), ...); };
  follow(score.OnPlayerGameScoreUpdatedEvent, score.OnPlayersScoresHasBeenResetedEvent, score.OnAddPlayerEvent,
         score.OnRemovePlayerEvent, score.OnPlayerLeftTheBattleEvent, score.OnPlayerDeathStateUpdatedEvent,
         score.OnUpdateTeamScoreEvent, score.OnTeamsScoresHasBeenResetedEvent);
  // The label is optional: a template may leave it out.
  if (_gameMode_MapName_Label) _gameMode_MapName_Label->SetText(ModeAndMapLine(roomSettings));
  Fill(score);
}

void TabScorePanelViewV2::OnLateFrame() {
  // The flag is cleared before the fill, so a Refill called during Fill is kept for the next
  // frame.
  if (std::exchange(_isStale, false) && _score) Fill(*_score);
}

std::string TabScorePanelViewV2::ModeAndMapLine(const RoomSettingsResponse& room) {
  // Without a map the part after the dash is empty.
  const std::string line =
      Format("{0} - {1}", Localisation::Translate(GameModeTypeUtils::GameModeLocaliaztionTerm(room.GameMode)),
             room.Map ? Localisation::Translate(room.Map->NameLocTerm()) : "");
  if (!LocalUser::Permission().ServerInfo) return line;
  using Connection = BattleServerConnectionController;
  const auto server = Connection::HasInstance() ? Connection::Instance().CurrentServerInfo : nullptr;
  return Format("{0}. ROOM ID={1}, Level: {2}-{3}   Server{4}", line, room.RoomID, room.UserLvlMin, room.UserLvlMax,
                server ? "=" + server->Host() : ": null");
}

void TabScorePanelViewV2::FillPlayersList(const GameScore& gs, const Rows& grid, BattleTeam team) {
  const ScoreTeam* const listed = gs.GetTeam(team);
  // An unknown team is only logged, and the list keeps the rows it had.
  if (!listed) return Log::Error("[UITeamScoreFiller] FillPlayersList(). Team {0} does not exists.", team);
  FillList(grid, std::ssize(listed->Players()),
           [&](int index, TabScorePopupScrollItemV2& row) { row.Fill(*listed->Players()[index]); });
}

ENGINE_DESCRIBE(DMTabScorePanelViewV2) {
  is.Base<TabScorePanelViewV2>();
  is.Fields<&DMTabScorePanelViewV2::_grid>();
}

void DMTabScorePanelViewV2::Fill(const GameScore& score) {
  // Without teams, the players listed are those of the first team. The score must hold at least
  // one team here, as front() needs an element.
  FillPlayersList(score, _grid, score.Teams().front().Team);
}

ENGINE_DESCRIBE(GGTabScorePanelViewV2) {
  is.Base<DMTabScorePanelViewV2>();
}

void GGTabScorePanelViewV2::SetMode(const GunGameGameMode& mode) {
  _mode = &mode;
  // The mode may be set after Init has already filled the table, so the weapons are drawn again in
  // the next late frame.
  Refill();
}

void GGTabScorePanelViewV2::Fill(const GameScore& score) {
  // Must come first: it gives the rows their players, which the loop reads through PlayerData().
  DMTabScorePanelViewV2::Fill(score);
  for (auto* const row : _grid->Owner().GetComponentsInChildren<GGTabScorePopupScrollItemV2>()) {
    const ScorePlayer& player = *row->PlayerData();
    // Until SetMode is called, the weapon comes from the player's score entry.
    row->FillStage(_mode ? _mode->WeaponIDOf(player.ActorID) : player.GunGameWeaponID);
  }
}

ENGINE_DESCRIBE(TMTabScorePanelViewV2) {
  using P = TMTabScorePanelViewV2;
  is.Base<TabScorePanelViewV2>();
  is.Fields<&P::_blueTeamNameLoc, &P::_redTeamNameLoc, &P::_blueTeamListGrid, &P::_redTeamListGrid, &P::_myView,
            &P::_enemyView>();
}

void TMTabScorePanelViewV2::Fill(const GameScore& score) {
  // Everything below follows from the own team. For a Terror player the blue list and _myView get
  // Terror, and the red list and _enemyView get the opposite team.
  const BattleTeam own = BattleOutcome::OwnTeam(score), enemy = ScoreTeam::GetOpositeTeamColor(own);
  _blueTeamNameLoc->SetTerm(Format("Gui/txt_{0}", own));
  _redTeamNameLoc->SetTerm(Format("Gui/txt_{0}", enemy));
  FillPlayersList(score, _blueTeamListGrid, own);
  FillPlayersList(score, _redTeamListGrid, enemy);
  _myView->Fill(own == BattleTeam::Swat, true, score.GetTeamPoints(own));
  _enemyView->Fill(enemy == BattleTeam::Swat, false, score.GetTeamPoints(enemy));
}
