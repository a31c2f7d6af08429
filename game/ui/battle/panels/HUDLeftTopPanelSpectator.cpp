/*
 * Runs the spectator's panel. Init binds it to the battle and subscribes to changes of the
 * followed player; from then on both that event and a timer in OnPhysicsStep lead to Fill, which
 * refreshes the health bars and the two text labels. The panel also answers the radar's questions
 * about friends and enemies. Questions about two given fighters or units go to the game mode,
 * while those about the local player are decided by team alone.
 */
#include "game/ui/battle/panels/HUDLeftTopPanelSpectator.h"

#include "engine/base/Time.h"
#include "engine/ui/Text.h"
#include "game/battle/bots/spectator/BattleManagerSpectator.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/maps/settings/RoomSettings.h"
#include "game/ui/battle/panels/PlayerText.h"
#include "game/ui/battle/panels/radar/HUDRadarPanelV2.h"
#include "game/ui/battle/panels/scores/BaseHUDScoresV2.h"
#include "game/ui/battle/widgets/HUDHealthBarsV2.h"
#include "game/ui/battle/widgets/IHUDManager.h"

using namespace engine;

ENGINE_DESCRIBE(HUDLeftTopPanelSpectator) {
  using P = HUDLeftTopPanelSpectator;
  is.Fields<&P::_healthBars, &P::_radarPanel, &P::_playerInfoLabel, &P::_additionalInfoLabel>();
  // OnScoreButtonClick is not listed, because InstantiateHUDScores attaches it in code.
  is.Methods<&P::OnMenuButtonClick>();
}

void HUDLeftTopPanelSpectator::Init(IBattle& battle) {
  // Comes first, because the relationship methods dereference `_battle`, and the radar receives
  // this panel as their provider below. Until it is set, OnPhysicsStep does nothing.
  _battle = &battle;
  _radarPanel->ShowAllPoints = true;
  _radarPanel->Init(*battle.LocalPlayer(), battle.RoomSettings().Map->SystemName, *this);
  _radarPanel->Follow(battle);
  InstantiateHUDScores();

  // The cast to a reference throws if the battle is not a BattleManagerSpectator, so this panel
  // works only with a spectator's battle.
  auto& watched = dynamic_cast<BattleManagerSpectator&>(battle);
  watched.OnSpectatingPlayerChangedEvent.Add(this, &HUDLeftTopPanelSpectator::SetSpectatingPlayer);
  // The event reports only later changes, so the current player is set here.
  SetSpectatingPlayer(watched.SpectatingPlayer());
}

void HUDLeftTopPanelSpectator::InstantiateHUDScores() {
  BaseHUDScoresV2* const scores = IBattleUI::Current()->HUD()->InstantiateHUDScoresPanelCopy(Owner(), false);
  if (scores) scores->SetOnClickHandler({this, &HUDLeftTopPanelSpectator::OnScoreButtonClick});
}

void HUDLeftTopPanelSpectator::SetSpectatingPlayer(IBattlePlayer& player) {
  // Null if the player is not a ThirdLookBattlePlayer; FillInfo then skips the player's data.
  _spectatingPlayer = dynamic_cast<ThirdLookBattlePlayer*>(&player);
  // With nobody to follow, the bars and the player's text are hidden, but the label with the ping
  // and server stays.
  _healthBars->Owner().SetActive(!player.IsLocalPlayer());
  _playerInfoLabel->Owner().SetActive(!player.IsLocalPlayer());
  _healthBars->Init(player);
  Fill();
}

void HUDLeftTopPanelSpectator::Fill() {
  _healthBars->UpdateFully();
  FillInfo();
}

void HUDLeftTopPanelSpectator::OnPhysicsStep() {
  constexpr float kFillIntervalSeconds = 0.1f;  // if the numbers changed more often, nobody could read them
  // A fill at 12.0 s allows the next one in the first step from 12.1 s on. SetSpectatingPlayer
  // calls Fill directly, so a newly followed player appears without this wait.
  if (!_battle || Time::Now() < _nextFillTime) return;
  _nextFillTime = Time::Now() + kFillIntervalSeconds;
  Fill();
}

void HUDLeftTopPanelSpectator::FillInfo() {
  const auto& connection = BattleServerConnectionController::Instance();
  // Written before the check below, so that it is also refreshed while nobody is followed. The
  // server ID is 0 if there is no server info.
  _additionalInfoLabel->SetText(Format("MyPing={0}\nServerID={1}", connection.Ping(),
                                       connection.CurrentServerInfo ? connection.CurrentServerInfo->ID : 0));
  if (!_spectatingPlayer) return;
  const ThirdLookBattlePlayer& player = *_spectatingPlayer;
  const PlayerProfile& profile = player.Profile();
  // The text is joined from two Format calls, and the placeholders of each start again at {0}. The
  // team appears twice, as a value and as its number in brackets.
  _playerInfoLabel->SetText(
      Format("U={0} A={1}\nN={2} Ct={3}\nT={4}({5})\nLvl={6} Lg={7}\nIsDead={8}", profile.UserID, profile.ActorID,
             PlayerText::Name(profile.UserName), PlayerText::Name(profile.ClanTag), player.Team(),
             static_cast<int>(player.Team()), profile.Level, profile.League, player.IsDead()) +
      Format("\nApproximateSpeedInUnitsInSec={0:0.00}\nApproximateFirerateInSec={1:0.00}\nCurrentFirerateInSec={2:0.00}"
             "\nPing={3}",
             player.ApproximateSpeed.MetresPerSecond(), player.ApproximateFirerate.ApproximateFirerateInSec(),
             player.ApproximateFirerate.CurrentFirerateInSec(), player.Ping));
}

void HUDLeftTopPanelSpectator::OnMenuButtonClick() {
  if (IBattleUI* const ui = IBattleUI::Current()) ui->ShowGameMenuPopup();
}

void HUDLeftTopPanelSpectator::OnScoreButtonClick() {
  if (IBattleUI* const ui = IBattleUI::Current()) ui->ShowTabScorePopup();
}

// --- Friends and enemies

bool HUDLeftTopPanelSpectator::ArePlayersEnemies(const IBattlePlayer& player1, const IBattlePlayer& player2) const {
  return _battle->GameMode().ArePlayersEnemies(player1, player2);
}

bool HUDLeftTopPanelSpectator::AreEnemies(const BaseCombatUnit& unit1, const BaseCombatUnit& unit2) const {
  return _battle->GameMode().AreEnemies(unit1, unit2);
}

bool HUDLeftTopPanelSpectator::IsPlayerEnemyForCombatUnit(const IBattlePlayer& player,
                                                          const BaseCombatUnit& unit) const {
  return _battle->GameMode().IsPlayerEnemyForCombatUnit(player, unit);
}

// Does not ask the game mode or look at the local player's team: every team except Terror counts
// as friendly.
bool HUDLeftTopPanelSpectator::IsEnemyForLocalPlayer(const BaseCombatUnit& unit) const {
  return unit.Team() == BattleTeam::Terror;
}

bool HUDLeftTopPanelSpectator::IsPlayerEnemyForLocalPlayer(const IBattlePlayer& player) const {
  return player.Team() == BattleTeam::Terror;
}
