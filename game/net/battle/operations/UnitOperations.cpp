/*
 * Binds the fields of the requests declared in the header to the numeric keys under which they
 * travel. A key number has a meaning only within one operation: BotActorID is 0 for grenades, 13
 * for moves, shots and blows, and 14 for killstreaks. The three requests about reached units take
 * their keys from one common base.
 */
#include "game/net/battle/operations/UnitOperations.h"

using namespace engine;

namespace battle {

ENGINE_DESCRIBE(LaunchGrenadeBattleUnitRequest) {
  is.Key<&LaunchGrenadeBattleUnitRequest::GrenadeSlotIndex>(1);
  is.OptionalKey<&LaunchGrenadeBattleUnitRequest::BotActorID>(0);
}

// Adds a key for which the record has no field, next to the keys from the description above.
void LaunchGrenadeBattleUnitRequest::WriteRest(Dictionary& table) const {
  table.Set(2, true);  // always true, but the server expects the key
}

ENGINE_DESCRIBE(ThrowGrenadeBattleUnitThrowTrajectoryRequest) {
  using Self = ThrowGrenadeBattleUnitThrowTrajectoryRequest;
  is.Key<&Self::GrenadeID>(1);
  is.Key<&Self::GrenadeSlotIndex>(2);
  is.Key<&Self::ThrowingOriginData>(4);
  is.OptionalKey<&Self::BotActorID>(0);
}

ENGINE_DESCRIBE(LaunchRemoteExplosiveGrenadeBlowRequest) {
  is.OptionalKey<&LaunchRemoteExplosiveGrenadeBlowRequest::BotActorID>(0);
  is.Key<&LaunchRemoteExplosiveGrenadeBlowRequest::GrenadeSlotIndex>(1);
}

ENGINE_DESCRIBE(BattleUnitMoveRequest) {
  using Self = BattleUnitMoveRequest;
  // Key 14 is the time here, but the bot in the killstreak requests; the two shot requests have
  // their time under 6.
  is.Key<&Self::Timestamp>(14);
  is.Key<&Self::UnitID>(1);
  is.OptionalKey<&Self::Position>(3);
  is.OptionalKey<&Self::Rotation>(4);
  is.OptionalKey<&Self::BotActorID>(13);
}

ENGINE_DESCRIBE(BattleUnitShotRequest) {
  using Self = BattleUnitShotRequest;
  is.Key<&Self::ShotOrigin>(9);
  is.Key<&Self::HitPoint>(5);
  // A single target. BattleUnitBlowRequest uses the same number for a list of targets.
  is.Key<&Self::ShotTarget>(8);
  is.Key<&Self::Timestamp>(6);
  is.Key<&Self::UnitID>(1);
  is.OptionalKey<&Self::WeaponType>(7);
  is.OptionalKey<&Self::HitNormal>(15);
  is.OptionalKey<&Self::BotActorID>(13);
}

ENGINE_DESCRIBE(BattleUnitSpecialShotRequest) {
  using Self = BattleUnitSpecialShotRequest;
  is.Key<&Self::ShotOrigin>(9);
  is.Key<&Self::HitPoint>(5);
  is.Key<&Self::Timestamp>(6);
  // Bound with Key although the field is a std::optional, unlike BotActorID below.
  is.Key<&Self::MoveTrajectory>(20);
  is.Key<&Self::Rotation>(4);
  is.Key<&Self::UnitID>(1);
  is.OptionalKey<&Self::BotActorID>(13);
}

ENGINE_DESCRIBE(BattleUnitBlowRequest) {
  using Self = BattleUnitBlowRequest;
  is.Key<&Self::BlowPoint>(5);
  is.Key<&Self::UnitID>(1);
  is.OptionalKey<&Self::BlowTargets>(8);
  is.OptionalKey<&Self::ThrowOriginDataForChildBattleUnit>(41);
  is.OptionalKey<&Self::BotActorID>(13);
}

ENGINE_DESCRIBE(BattleUnitActivateRequest) {
  is.Key<&BattleUnitActivateRequest::UnitID>(1);
  is.OptionalKey<&BattleUnitActivateRequest::BotActorID>(0);
}

ENGINE_DESCRIBE(BattleUnitUtilizeRequest) {
  is.Key<&BattleUnitUtilizeRequest::UnitID>(1);
  is.OptionalKey<&BattleUnitUtilizeRequest::BotActorID>(0);
}

// The three records below include this description, so a key changed here changes in all three
// operations.
ENGINE_DESCRIBE(ReachedUnitRequest) {
  is.OptionalKey<&ReachedUnitRequest::BotActorID>(0);
  is.Key<&ReachedUnitRequest::UnitID>(1);
}

ENGINE_DESCRIBE(TakeSupplyCaseBattleUnitDropRequest) {
  is.Base<ReachedUnitRequest>();
}

ENGINE_DESCRIBE(PickProvisionBattleUnitRequest) {
  is.Base<ReachedUnitRequest>();
}

ENGINE_DESCRIBE(EnterDeathAreaRequest) {
  is.Base<ReachedUnitRequest>();
}

ENGINE_DESCRIBE(LaunchKillstreakRequest) {
  is.Key<&LaunchKillstreakRequest::Index>(7);
  is.OptionalKey<&LaunchKillstreakRequest::BotActorID>(14);
}

ENGINE_DESCRIBE(ActivateKillstreakRequest) {
  using Self = ActivateKillstreakRequest;
  is.Key<&Self::Index>(7);
  is.OptionalKey<&Self::Position>(16);
  is.OptionalKey<&Self::Rotation>(17);
  is.OptionalKey<&Self::AdditionalByteValue>(25);
  is.OptionalKey<&Self::BotActorID>(14);
}

// Identifies the killstreak by its ID under key 1, whereas launching and activating use the slot
// under key 7.
ENGINE_DESCRIBE(FinishKillstreakRequest) {
  is.Key<&FinishKillstreakRequest::ID>(1);
  is.OptionalKey<&FinishKillstreakRequest::BotActorID>(14);
}

}  // namespace battle
