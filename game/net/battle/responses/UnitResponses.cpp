/*
 * Maps the keys of the server's answers about grenades, battle units and killstreaks to fields.
 * Each description begins with its base and so takes over the base's fields. DecodeResponse
 * applies the whole description after a success, but only that of the Refusal type after a
 * refusal.
 */
#include "game/net/battle/responses/UnitResponses.h"

using namespace engine;

namespace battle {

ENGINE_DESCRIBE(LaunchGrenadeBattleUnitResponse) {
  is.Base<ActionResponse>();
  is.Key<&LaunchGrenadeBattleUnitResponse::GrenadeSlotIndex>(1);
  is.OptionalKey<&LaunchGrenadeBattleUnitResponse::BotActorNr>(0);
}

ENGINE_DESCRIBE(ThrowGrenadeBattleUnitThrowTrajectoryResponse) {
  is.Base<ActionResponse>();
  // The slot is key 2 here, but key 1 in the answers about launching a grenade and blowing up an
  // explosive.
  is.Key<&ThrowGrenadeBattleUnitThrowTrajectoryResponse::GrenadeSlotIndex>(2);
  is.OptionalKey<&ThrowGrenadeBattleUnitThrowTrajectoryResponse::GrenadeUsedCount>(3);
  is.OptionalKey<&ThrowGrenadeBattleUnitThrowTrajectoryResponse::BotActorNr>(0);
}

ENGINE_DESCRIBE(LaunchRemoteExplosiveBattleUnitBlowResponse) {
  is.Base<ActionResponse>();
  is.OptionalKey<&LaunchRemoteExplosiveBattleUnitBlowResponse::BotActorNr>(0);
  is.Key<&LaunchRemoteExplosiveBattleUnitBlowResponse::GrenadeSlotIndex>(1);
}

ENGINE_DESCRIBE(BattleUnitActivateResponse) {
  is.Base<ActionResponse>();
  is.Key<&BattleUnitActivateResponse::UnitID>(1);
  is.OptionalKey<&BattleUnitActivateResponse::BotActorNr>(0);
}

ENGINE_DESCRIBE(BattleUnitBlowResponse) {
  using Self = BattleUnitBlowResponse;
  is.Base<ActionResponse>();
  is.Key<&Self::UnitID>(1);
  is.Key<&Self::BlowPos>(2);
  // If the key is missing, the list stays empty.
  is.OptionalKey<&Self::ShotTargets>(3);
  is.OptionalKey<&Self::NextTimeToBlow>(4);
  is.OptionalKey<&Self::BotActorNr>(0);
}

ENGINE_DESCRIBE(PickProvisionBattleUnitResponse) {
  is.Base<ActionResponse>();
  is.OptionalKey<&PickProvisionBattleUnitResponse::BotActorID>(0);
  is.Key<&PickProvisionBattleUnitResponse::ProvisionBattleUnitID>(1);
}

ENGINE_DESCRIBE(LaunchKillstreakResponse) {
  using Self = LaunchKillstreakResponse;
  is.Base<ActionResponse>();
  is.Key<&Self::KillstreakSlotIndex>(7);
  is.OptionalKey<&Self::BotActorID>(14);
  // These have no keys, because they come from the response's return code and message; OnRefused
  // fills them.
  is.Fields<&Self::ResponseReturnCode, &Self::DebugMessage>();
}

// Keeps the reason instead of logging it. It does not run after a success, so ResponseReturnCode
// then stays Ok.
void LaunchKillstreakResponse::OnRefused(const ClassInfo&, const OperationResponse& response) {
  ResponseReturnCode = ReturnCode{response.returnCode};
  DebugMessage = response.debugMessage;
}

ENGINE_DESCRIBE(KillstreakVerdict) {
  is.Base<ActionResponse>();
  is.OptionalKey<&KillstreakVerdict::BotActorID>(14);
}

// Key 7 is required here but is not part of KillstreakVerdict, so a refusal can be read without
// it.
ENGINE_DESCRIBE(ActivateKillstreakResponse) {
  using Self = ActivateKillstreakResponse;
  is.Base<KillstreakVerdict>();
  is.Key<&Self::KillstreakSlotIndex>(7);
  is.OptionalKey<&Self::TimeOfFinishing>(20);
  is.OptionalKey<&Self::Rewards>(2);
}

ENGINE_DESCRIBE(FinishKillstreakResponse) {
  is.Base<ActionResponse>();
  is.Key<&FinishKillstreakResponse::KillstreakID>(1);
  is.OptionalKey<&FinishKillstreakResponse::BotActorID>(14);
}

}  // namespace battle
