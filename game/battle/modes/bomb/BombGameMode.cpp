#include "game/battle/modes/bomb/BombGameMode.h"

#include "engine/base/Log.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/modes/GameModeFactory.h"
#include "game/battle/modes/IGameModeUI.h"
#include "game/battle/modes/bomb/IBombGameModeUI.h"
#include "game/net/battle/modes/BombEvents.h"
#include "game/net/battle/modes/ModeStateEvents.h"
#include "game/net/battle/state/GameState.h"

using namespace engine;
using namespace battle;

namespace {

const GameModeFactory::Row<BombGameMode, BombGameModeAI> bombModeRow(GameModeType::BOMB);

using BombModeConfig = GameModeConfigs::BombModeConfig;

// Returns the server's configuration of the mode. Without one, nobody can plant, pick or defuse, but the rounds can
// still be played.
const BombModeConfig& ConfigOfBombMode() {
  static const BombModeConfig kNone{};
  const auto* const config =
      BattleServerConfigsController::GameModeConfigs().GetConfig<BombModeConfig>(GameModeType::BOMB);
  if (!config) Log::Error("[BombGameMode.ctor] Has no game mode config!");
  return config ? *config : kNone;
}

constexpr RoundsRules kBombRounds{
    .SpawnsWhileChoosing = false, .WaitingPopupDelay = 4, .KillCamera = RoundsRules::KillCamera::OfBombOnKiller};

BombPlay::Parameters ParametersOf(const BombModeConfig& config) {
  return {.distToPickDroppedBomb = config.DistToPickDroppedBomb,
          .minDefusingDistance = config.MinDefusingDistance,
          .delayBeforePickBombAfterDropMSec = config.DelayBeforePickBombAfterDropMSec,
          .plantingDurationMSec = config.PlantingDurationMSec,
          .defusingDurationMSec = config.DefusingDurationMSec};
}

}  // namespace

BombRoundsGameMode::BombRoundsGameMode(GameModeType type, IBattle& battle, const RoundsRules& rules,
                                       const BombPlay::Parameters& parameters, int totalRoundsCount)
    : RoundsGameMode(type, battle, rules), _totalRoundsCount(totalRoundsCount), _bomb(battle, parameters) {
  // When the bomb is planted, the round's timer counts down to the explosion. Check the state, because the event is
  // also raised for a player who joins after the end of the round.
  _bomb.OnBombHasBeenPlantedEvent.Add(this, [this](IBattlePlayer*, int explodesAt) {
    if (CurrentState() == GameModeState::Round) SetWhenCurrentStateWillFinish(explodesAt);
  });
  _bomb.OnBombHasBeenExplodedEvent.Add(this, [this] { _bombRoundEndTerm = "Battlescreens/txtBombExploded"; });
  _bomb.OnBombHasBeenDefusedEvent.Add(this, [this](auto&&...) { _bombRoundEndTerm = "Battlescreens/txtBombDefused"; });
}

IBombGameModeUI* BombRoundsGameMode::BombUI() const {
  return dynamic_cast<IBombGameModeUI*>(_gameModeUICtrl.Get());
}

std::string_view BombRoundsGameMode::TermOfTeam(BattleTeam team) const {
  return team == BattleTeam::Swat ? "Battlescreens/txtYourTeamCT" : "Battlescreens/txtYourTeamT";
}

void BombRoundsGameMode::InitializationData(const BaseGameModeData& gameModeData,
                                            const ScoreDataDataContract& scoresData) {
  RoundsGameMode::InitializationData(gameModeData, scoresData);
  _bomb.Init(gameModeData.GameModeCommonData);
}

void BombRoundsGameMode::InitGameModeUIController(IGameModeUI& gameModeUICtrl) {
  RoundsGameMode::InitGameModeUIController(gameModeUICtrl);
  _bomb.SetUI(BombUI());
}

void BombRoundsGameMode::CustomUpdate() {
  RoundsGameMode::CustomUpdate();
  const GameModeState state = CurrentState();
  if (state == GameModeState::Round || state == GameModeState::EquipmentChoosing || state == GameModeState::EndRound) {
    _bomb.CustomUpdate();
  }
}

// --- Rounds

void BombRoundsGameMode::PrepareRound(const BaseGameModeStateEvent* ev) {
  // This event removes the smoke and fire of the last round. Raise it only once per round, because players may already
  // have thrown new grenades when the state Round begins.
  if (SpawnsIn(CurrentState())) _newRounds(CurrentRound());
  _bombRoundEndTerm = {};
  if (const auto* const round = dynamic_cast<const BombStartRoundStateEvent*>(ev)) {
    _bomb.BeginRound(round->BombBattleUnitData ? &*round->BombBattleUnitData : nullptr, round->BombBearerActorID);
  } else if (const auto* const choosing = dynamic_cast<const CS_BombStartEquipmentChoosingStateEvent*>(ev)) {
    _bomb.BeginRound(choosing->BombBattleUnitData ? &*choosing->BombBattleUnitData : nullptr,
                     choosing->BombBearerActorID);
  } else if (const auto* const fast = dynamic_cast<const CS_BombFastStartRoundStateEvent*>(ev)) {
    if (fast->BombBattleUnitData) _bomb.BeginRound(&*fast->BombBattleUnitData, {}, StateEndTimeOf(*fast));
  }
}

void BombRoundsGameMode::OnStateFinished(GameModeState state) {
  if (state == GameModeState::Round || state == GameModeState::EndRound) _bomb.EndRound();
  RoundsGameMode::OnStateFinished(state);
}

RoundsGameMode::JoinedRound BombRoundsGameMode::ReadJoinedRound(const Dictionary& state) const {
  const auto joined = ReadRecord<BombModeStateDataDC>(state);
  return {joined.CurrentRound, joined.LastRoundWinnerTeam, joined.WasLastRoundInFirstHalf};
}

void BombRoundsGameMode::ProcessJoinGameModeState(const ModeStateDataDC& joined) {
  RoundsGameMode::ProcessJoinGameModeState(joined);
  RestoreBombOnJoin();
}

void BombRoundsGameMode::RestoreBombOnJoin() {
  _bomb.Join(ReadRecord<BombModeStateDataDC>(JoinState()));
}

// --- Messages of the server

void BombRoundsGameMode::ProcessGameModeUniqueOperationResponse(const GameModeUniqueOperationResponse& r) {
  if (!_bomb.ProcessResponse(r)) RoundsGameMode::ProcessGameModeUniqueOperationResponse(r);
}

void BombRoundsGameMode::ProcessGameModeUniqueEvent(const BaseGameModeUniqueEvent& ev) {
  if (const auto* const bomb = dynamic_cast<const BombBaseUniqueEvent*>(&ev)) return _bomb.ProcessUniqueEvent(*bomb);
  RoundsGameMode::ProcessGameModeUniqueEvent(ev);
}

void BombRoundsGameMode::ProcessPlayerSpawn(IBattlePlayer* player, const SpawnDC* spawnData, bool success) {
  RoundsGameMode::ProcessPlayerSpawn(player, spawnData, success);
  if (!success || !player || !player->IsLocalPlayer() || CurrentState() == GameModeState::Warmup) return;
  if (IBombGameModeUI* const ui = BombUI()) ui->ShowPlantPointPointer();
}

void BombRoundsGameMode::ProcessPlayerDeath(IBattlePlayer& killer, IBattlePlayer& victim, KillerType killerType,
                                            std::optional<uint8_t> killerDamageSourceInnerType,
                                            std::optional<int> killerDamageSourceDataBaseID) {
  RoundsGameMode::ProcessPlayerDeath(killer, victim, killerType, killerDamageSourceInnerType,
                                     killerDamageSourceDataBaseID);
  IBombGameModeUI* const ui = BombUI();
  if (ui && victim.IsLocalPlayer()) ui->HidePlantPointPointer();
}

// --- The mode without a shop

BombGameMode::BombGameMode(IBattle& battle)
    : BombRoundsGameMode(GameModeType::BOMB, battle, kBombRounds, ParametersOf(ConfigOfBombMode()),
                         2 * ConfigOfBombMode().HalfRoundsCount) {}
