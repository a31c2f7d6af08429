/*
 * Maps the state records of the battle modes to the numbered keys under which their fields travel
 * in a Dictionary. A Describe function lists the fields that map one to one to a key. ReadRest and
 * WriteRest cover what such a list can't express: nested values, and entries whose presence
 * depends on another field. ReadRest tests fields that Describe lists, so those must be decoded
 * before it runs. Derived records take over the keys of their base and number their own after
 * them, so a new key in a base can collide with its derived records.
 */
#include "game/net/battle/modes/ModeStates.h"

#include "engine/base/Log.h"

using namespace engine;

namespace battle {

namespace {

// The coordinates are numbered from 1, not from 0 like most records here.
constexpr uint8_t kPositionKey = 1, kCoordinateKeys[] = {1, 2, 3};
constexpr uint8_t kPointsKey = 1, kBombUnitKey = 3;

}  // namespace

// --- places on the map

ENGINE_DESCRIBE(PlaceDC) {
  // Key 1 is left free for Position, which ReadRest and WriteRest handle as a nested dictionary.
  is.Key<&PlaceDC::Index>(0);
  is.Key<&PlaceDC::Radius>(2);
}
void PlaceDC::ReadRest(const Dictionary& table) {
  const auto position = table.Get<Dictionary>(kPositionKey);
  Position = {position.Get<float>(kCoordinateKeys[0]), position.Get<float>(kCoordinateKeys[1]),
              position.Get<float>(kCoordinateKeys[2])};
}
void PlaceDC::WriteRest(Dictionary& table) const {
  Dictionary position;
  position.Set(kCoordinateKeys[0], Position.x);
  position.Set(kCoordinateKeys[1], Position.y);
  position.Set(kCoordinateKeys[2], Position.z);
  // A Position of (4, 0, 7.5) is sent as {1: {1: 4, 2: 0, 3: 7.5}}.
  table.Set(kPositionKey, position);
}

ENGINE_DESCRIBE(PlacesCommonDataDC) {
  is.Key<&PlacesCommonDataDC::Places>(0);
}

// --- control points

ENGINE_DESCRIBE(ControlPointStateData) {
  is.Key<&ControlPointStateData::Index>(0);
  // Team, CurrentState and Progress are plain fields, not std::optional, so after decoding nobody
  // can tell a missing entry from one that holds the default value.
  is.OptionalKey<&ControlPointStateData::Team>(1);
  is.OptionalKey<&ControlPointStateData::CurrentState>(2);
  is.OptionalKey<&ControlPointStateData::Progress>(3);
}

ENGINE_DESCRIBE(ControlPointsModeStateDataDC) {
  // This record doesn't derive from ModeStateDataDC and declares its state and finish time itself.
  // Key 1 between them belongs to the points.
  is.Key<&ControlPointsModeStateDataDC::CurrentGameModeState>(0);
  is.Key<&ControlPointsModeStateDataDC::WhenCurStateWillFinish>(2);
}
void ControlPointsModeStateDataDC::ReadRest(const Dictionary& table) {
  // Outside a round the map stays as it was, which is empty for a new record.
  if (CurrentGameModeState != GameModeState::Round) return;
  ControlPointsState = table.Get<std::map<uint8_t, ControlPointStateData>>(kPointsKey);
}
void ControlPointsModeStateDataDC::WriteRest(Dictionary& table) const {
  // Must test the same state as ReadRest. Points that are still in the map in another state are
  // not sent.
  if (CurrentGameModeState == GameModeState::Round) table.Set(kPointsKey, ControlPointsState);
}

// --- the gun game

ENGINE_DESCRIBE(GunGameModeStateDataDC) {
  // Own keys of the modes derived from ModeStateDataDC start at 2.
  is.Base<ModeStateDataDC>();
  is.OptionalKey<&GunGameModeStateDataDC::WeaponIndices>(2);
  is.OptionalKey<&GunGameModeStateDataDC::KillsCounts>(3);
}

// --- the money bag

ENGINE_DESCRIBE(MoneyBagModeCommonDataDC) {
  is.Key<&MoneyBagModeCommonDataDC::MoneyBagPosition>(0);
  is.Key<&MoneyBagModeCommonDataDC::MoveArcHeight>(1);
  is.Key<&MoneyBagModeCommonDataDC::BotPatrollingRadius>(2);
}

ENGINE_DESCRIBE(MoneyBagModeStateDataDC) {
  is.Base<ModeStateDataDC>();
  is.OptionalKey<&MoneyBagModeStateDataDC::CandidateTeamForVictory>(2);
  is.OptionalKey<&MoneyBagModeStateDataDC::FreeCoins>(3);
  is.OptionalKey<&MoneyBagModeStateDataDC::PickedCoinsOwners>(4);
  is.Key<&MoneyBagModeStateDataDC::CurrentRound>(5);
}

// --- rounds

ENGINE_DESCRIBE(PickWeaponModeStateDataDC) {
  is.Base<ModeStateDataDC>();
  is.Key<&PickWeaponModeStateDataDC::CurrentRound>(2);
  is.OptionalKey<&PickWeaponModeStateDataDC::WasLastRoundInFirstHalf>(3);
  is.OptionalKey<&PickWeaponModeStateDataDC::LastRoundWinnerTeam>(4);
}

ENGINE_DESCRIBE(BombModeStateDataDC) {
  using Self = BombModeStateDataDC;
  is.Base<ModeStateDataDC>();
  is.Key<&Self::CurrentRound>(2);
  is.OptionalKey<&Self::BombBattleUnitID>(kBombUnitKey).TakesAnyNumber();
  is.OptionalKey<&Self::CurrentBombState>(4);
  // Kept as an undecoded Dictionary because its layout depends on CurrentBombState. Whoever uses
  // it picks the matching record below.
  is.OptionalKey<&Self::BombCurrentStateData>(5);
  is.OptionalKey<&Self::WasLastRoundInFirstHalf>(6);
  is.OptionalKey<&Self::LastRoundWinnerTeam>(7);
}
void BombModeStateDataDC::ReadRest(const Dictionary&) {
  // Without a state, nothing tells which record the data belong to, so they are dropped. A message
  // with key 5 but no key 4 ends up with an empty dictionary.
  if (!CurrentBombState) BombCurrentStateData = {};
}

ENGINE_DESCRIBE(DroppedBombStateData) {
  is.OptionalKey<&DroppedBombStateData::BombDropDirection>(0);
  is.OptionalKey<&DroppedBombStateData::DroppedByPlayerRequest>(1);
  is.OptionalKey<&DroppedBombStateData::PreviousBearerActorID>(2);
}
ENGINE_DESCRIBE(PickedBombStateData) {
  is.Key<&PickedBombStateData::BearerActorID>(0);
}
ENGINE_DESCRIBE(PlantingBombStateData) {
  is.Key<&PlantingBombStateData::BearerActorID>(0);
  is.Key<&PlantingBombStateData::WhenPlantingWillFinishMSec>(1);
}
ENGINE_DESCRIBE(PlantedBombStateData) {
  is.Key<&PlantedBombStateData::WhenBombWillExplodeMSec>(0);
  is.Key<&PlantedBombStateData::PlantedBombPosition>(1);
  is.Key<&PlantedBombStateData::PlantedBombRotation>(2);
}
ENGINE_DESCRIBE(DefusingBombStateData) {
  // Keys 0 to 2 mean the same as for a planted bomb, so the defuser starts at 3.
  is.Base<PlantedBombStateData>();
  is.Key<&DefusingBombStateData::DefuserActorID>(3);
  is.Key<&DefusingBombStateData::WhenDefusingWillFinishMSec>(4);
}
ENGINE_DESCRIBE(EndedBombStateData) {
  is.Key<&EndedBombStateData::BombPos>(0);
}
ENGINE_DESCRIBE(PlacedBombStateData) {
  is.Key<&PlacedBombStateData::WhenBombWillExplodeMSec>(0);
  is.OptionalKey<&PlacedBombStateData::BombBattleUnitData>(1);
}
ENGINE_DESCRIBE(PlacedBombDefusingStateData) {
  // The base ends at key 1, so the defuser has key 2 here but key 3 in DefusingBombStateData. The
  // two defusing records can't be decoded as each other.
  is.Base<PlacedBombStateData>();
  is.Key<&PlacedBombDefusingStateData::DefuserActorID>(2);
  is.Key<&PlacedBombDefusingStateData::WhenDefusingWillFinishMSec>(3);
}

}  // namespace battle
