#include "game/battle/modes/rounds/PickWeaponGameMode.h"

#include "engine/base/Log.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/modes/GameModeFactory.h"
#include "game/battle/units/drops/DroppedWeaponController.h"
#include "game/net/battle/modes/ModeStateEvents.h"
#include "game/net/battle/modes/ModeStates.h"

using namespace engine;
using namespace battle;

namespace {

const GameModeFactory::Row<PickWeaponGameMode, PickWeaponGameModeAI> pickWeaponModeRow(GameModeType::PICK_WEAPON);

constexpr RoundsRules kPickWeaponRounds{.KillCamera = RoundsRules::KillCamera::OfBombOnVictim};

}  // namespace

PickWeaponGameMode::PickWeaponGameMode(IBattle& battle)
    : RoundsGameMode(GameModeType::PICK_WEAPON, battle, kPickWeaponRounds) {
  const auto* const config =
      BattleServerConfigsController::GameModeConfigs().GetConfig<GameModeConfigs::PickWeaponModeConfig>(Type());
  if (config) {
    _equipmentChoosingDurationMSec = config->ModeStateDurMSec_EquipmentChoosing;
  } else {
    Log::Error("[PickWeaponGameMode.ctor] Has no game mode config!");
  }
}

std::unique_ptr<DroppedWeaponController> PickWeaponGameMode::CreateDrops(IBattle& battle) const {
  return std::make_unique<DroppedWeaponControllerWithAutoPicking>(battle);
}

RoundsGameMode::JoinedRound PickWeaponGameMode::ReadJoinedRound(const Dictionary& state) const {
  const auto joined = ReadRecord<PickWeaponModeStateDataDC>(state);
  return {joined.CurrentRound, joined.LastRoundWinnerTeam, joined.WasLastRoundInFirstHalf};
}

// If `ev` is null, the player has joined late, and has received the weapons with the game state.
void PickWeaponGameMode::PrepareRound(const BaseGameModeStateEvent* ev) {
  const auto* const choosing = dynamic_cast<const PickWeaponStartEquipmentChoosingStateEvent*>(ev);
  if (choosing) Drops().InitDroppedWeaponsFromServerDataAsync(choosing->PlacedWeaponsData);
}
