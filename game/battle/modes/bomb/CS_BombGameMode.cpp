#include "game/battle/modes/bomb/CS_BombGameMode.h"

#include "engine/base/Log.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/modes/GameModeFactory.h"
#include "game/battle/units/drops/DroppedWeaponController.h"
#include "game/net/battle/events/CombatEvents.h"
#include "game/net/battle/modes/ModeStateEvents.h"
#include "game/net/battle/state/PlayerRecords.h"

using namespace engine;
using namespace battle;

namespace {

const GameModeFactory::Row<CS_BombGameMode, CS_BombGameModeAI> buyBombRow(GameModeType::CS_BOMB);
const GameModeFactory::Row<CS_BombFastGameMode, CS_BombFastGameModeAI> fastBombRow(GameModeType::CS_BOMB_FAST);

constexpr RoundsRules kBuyRounds{.WaitingPopupDelay = 2}, kFastRounds{.WaitingPopupDelay = 4};
constexpr float kPlantSampleDistance = 3;

// Returns the server's configuration of the mode. Without one, nobody can buy or defuse, but the rounds can still be
// played.
template <class Config>
const Config& ConfigOfBuyBomb(GameModeType type) {
  static const Config kNone{};
  const auto* const config = BattleServerConfigsController::GameModeConfigs().GetConfig<Config>(type);
  if (!config) Log::Error("[CS_BombGameMode.ctor] Has no game mode config! GameModeType={0}", type);
  return config ? *config : kNone;
}

const GameModeConfigs::CS_BombGameModeConfig& BuyBombConfig() {
  return ConfigOfBuyBomb<GameModeConfigs::CS_BombGameModeConfig>(GameModeType::CS_BOMB);
}

const GameModeConfigs::CS_BombFastGameModeConfig& FastBombConfig() {
  return ConfigOfBuyBomb<GameModeConfigs::CS_BombFastGameModeConfig>(GameModeType::CS_BOMB_FAST);
}

}  // namespace

CS_BombRoundsGameMode::CS_BombRoundsGameMode(GameModeType type, IBattle& battle, const RoundsRules& rules,
                                             const BombPlay::Parameters& parameters, int totalRoundsCount,
                                             const InGameShop::Config& swat, const InGameShop::Config& terror,
                                             const Times& times)
    : BombRoundsGameMode(type, battle, rules, parameters, totalRoundsCount),
      _times(times),
      _shop(battle, swat, terror, InGameShop::BuyingCondition::InBuyArea) {}

std::unique_ptr<DroppedWeaponController> CS_BombRoundsGameMode::CreateDrops(IBattle& battle) const {
  return std::make_unique<RestrictedDroppedWeaponControllerWithAutoPicking>(battle);
}

void CS_BombRoundsGameMode::PrepareRound(const BaseGameModeStateEvent* ev) {
  if (CurrentState() == GameModeState::EquipmentChoosing) {
    _shop.TimeWhenPurchasingWillFinish = WhenCurrentStateWillFinish() + _times.additionalPurchasingMSec;
  }
  BombRoundsGameMode::PrepareRound(ev);
}

void CS_BombRoundsGameMode::ProcessJoinGameModeState(const ModeStateDataDC& joined) {
  BombRoundsGameMode::ProcessJoinGameModeState(joined);
  if (joined.Money) _localPlayer->ResetGameModeMoney(*joined.Money);
}

// --- Spawns and deaths. The server decides with which weapons a player spawns.

void CS_BombRoundsGameMode::SendSpawnRequest() {
  _localPlayer->ResetLastMainWpnSlotIndex();
  BombRoundsGameMode::SendSpawnRequest();
}

void CS_BombRoundsGameMode::ProcessPlayerSpawn(IBattlePlayer* player, const SpawnDC* spawnData, bool success) {
  BombRoundsGameMode::ProcessPlayerSpawn(player, spawnData, success);
  if (player && spawnData && success) _shop.ProcessPlayerSpawn(*player, *spawnData);
}

void CS_BombRoundsGameMode::ProcessPlayerDeath(IBattlePlayer& killer, IBattlePlayer& victim, KillerType killerType,
                                               std::optional<uint8_t> killerDamageSourceInnerType,
                                               std::optional<int> killerDamageSourceDataBaseID) {
  BombRoundsGameMode::ProcessPlayerDeath(killer, victim, killerType, killerDamageSourceInnerType,
                                         killerDamageSourceDataBaseID);
  _shop.ProcessPlayerDeath(victim, killerType);
}

void CS_BombRoundsGameMode::ProcessGameModeUniqueOperationResponse(const GameModeUniqueOperationResponse& r) {
  if (!_shop.ProcessResponse(r)) BombRoundsGameMode::ProcessGameModeUniqueOperationResponse(r);
}

void CS_BombRoundsGameMode::ProcessGameModeUniqueEvent(const BaseGameModeUniqueEvent& ev) {
  if (!_shop.ProcessUniqueEvent(ev)) BombRoundsGameMode::ProcessGameModeUniqueEvent(ev);
}

// --- The mode with a carried bomb and defuse kits

CS_BombGameMode::CS_BombGameMode(IBattle& battle)
    : CS_BombRoundsGameMode(
          GameModeType::CS_BOMB, battle, kBuyRounds,
          {.distToPickDroppedBomb = BuyBombConfig().DistToPickDroppedBomb,
           .minDefusingDistance = BuyBombConfig().MinDefusingDistance,
           .delayBeforePickBombAfterDropMSec = BuyBombConfig().DelayBeforePickBombAfterDropMSec,
           .plantingDurationMSec = BuyBombConfig().PlantingDurationMSec,
           .defusingDurationMSec = BuyBombConfig().DefusingDurationMSec,
           .plantSampleDistance = kPlantSampleDistance,
           .allSeeTheDroppedBomb = true},
          2 * BuyBombConfig().HalfRoundsCount, BuyBombConfig().InGameShopSwat, BuyBombConfig().InGameShopTerror,
          {BuyBombConfig().ModeStateDurMSec_EquipmentChoosing, BuyBombConfig().AdditionalPurchasingTimeMSec}),
      _firstRoundMoneyAmount(BuyBombConfig().FirstRoundMoneyAmount),
      _kits(battle, BuyBombConfig().MinDistToPickDroppedDefuseKit) {}

void CS_BombGameMode::PrepareRound(const BaseGameModeStateEvent* ev) {
  const bool isFirst = CurrentState() == GameModeState::EquipmentChoosing && CurrentRound() == 1;
  if (isFirst && ev) Shop().ResetGameModeMoneyForAllPlayers(_firstRoundMoneyAmount);
  CS_BombRoundsGameMode::PrepareRound(ev);
}

void CS_BombGameMode::RestoreBombOnJoin() {
  CS_BombRoundsGameMode::RestoreBombOnJoin();
  _kits.Join();
}

void CS_BombGameMode::OnStateFinished(GameModeState state) {
  if (state == GameModeState::TeamSwapping) Shop().ResetGameModeMoneyForAllPlayers(_firstRoundMoneyAmount);
  CS_BombRoundsGameMode::OnStateFinished(state);
}

void CS_BombGameMode::CustomUpdate() {
  CS_BombRoundsGameMode::CustomUpdate();
  if (CurrentState() == GameModeState::Round || CurrentState() == GameModeState::EndRound) _kits.CustomUpdate();
}

void CS_BombGameMode::ProcessGameModeUniqueOperationResponse(const GameModeUniqueOperationResponse& r) {
  if (!_kits.ProcessResponse(r)) CS_BombRoundsGameMode::ProcessGameModeUniqueOperationResponse(r);
}

void CS_BombGameMode::ProcessGameModeUniqueEvent(const BaseGameModeUniqueEvent& ev) {
  if (!_kits.ProcessUniqueEvent(ev)) CS_BombRoundsGameMode::ProcessGameModeUniqueEvent(ev);
}

// --- The mode with a bomb that is planted from the start

CS_BombFastGameMode::CS_BombFastGameMode(IBattle& battle)
    : CS_BombRoundsGameMode(
          GameModeType::CS_BOMB_FAST, battle, kFastRounds,
          {.minDefusingDistance = FastBombConfig().MinDefusingDistance,
           .defusingDurationMSec = FastBombConfig().DefusingDurationMSec},
          FastBombConfig().OnePhaseRoundCount * FastBombConfig().MaxPhasesCount, FastBombConfig().InGameShopSwat,
          FastBombConfig().InGameShopTerror,
          {FastBombConfig().ModeStateDurMSec_EquipmentChoosing, FastBombConfig().AdditionalPurchasingTimeMSec}) {}

std::string_view CS_BombFastGameMode::TermOfTeam(BattleTeam team) const {
  return team == BattleTeam::Swat ? "HUD/txtObjectiveDefuse" : "HUD/txtObjectiveGuardBomb";
}

// In this mode, the join record contains the bomb's battle unit instead of its position. Converts the record to the
// form of the other bomb modes.
void CS_BombFastGameMode::RestoreBombOnJoin() {
  auto state = ReadRecord<BombModeStateDataDC>(JoinState());
  const auto place = [](const PlacedBombStateData& placed) {
    PlantedBombStateData planted{.WhenBombWillExplodeMSec = placed.WhenBombWillExplodeMSec};
    if (placed.BombBattleUnitData) {
      planted.PlantedBombPosition = placed.BombBattleUnitData->Position.value_or(Vec3());
      if (placed.BombBattleUnitData->Rotation) planted.PlantedBombRotation = *placed.BombBattleUnitData->Rotation;
    }
    return planted;
  };
  if (state.CurrentBombState == BombState::Planted) {
    state.BombCurrentStateData = WriteRecord(place(ReadRecord<PlacedBombStateData>(state.BombCurrentStateData)));
  } else if (state.CurrentBombState == BombState::Defusing) {
    const auto placed = ReadRecord<PlacedBombDefusingStateData>(state.BombCurrentStateData);
    state.BombCurrentStateData =
        WriteRecord(DefusingBombStateData{place(placed), placed.DefuserActorID, placed.WhenDefusingWillFinishMSec});
  }
  Bomb().Join(state);
}
