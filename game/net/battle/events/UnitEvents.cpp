/*
 * Ties the battle-unit events to the numbered keys of their messages and reads those whose unit id
 * can arrive in more than one integer type. The Describe functions map members to keys. The
 * Deserialize functions go through ReadWithUnitID, which brings the id to a short before
 * ReadRecord fills the record. That path takes the first described field for the id, so the order
 * of the lines matters in those records.
 */
#include "game/net/battle/events/UnitEvents.h"

#include "engine/base/Log.h"

using namespace engine;

namespace battle {

namespace {

// Reads a record whose first field is the unit's id, which may be sent as a byte or a short. Throws WireError if the id
// has any other type.
template <class Record>
Record ReadWithUnitID(Dictionary parameters) {
  const ClassInfo& type = ClassOf<Record>();
  // Looked up in the class description because the key differs between records:
  // BattleUnitBrokenEvent has its id under 0, BattleUnitMoveEvent under 1.
  const int key = type.Fields().front().key;
  const Value id = parameters.At(key);
  if (id.Is<uint8_t>()) {
    // Widening keeps the number: a byte 200 becomes the short 200, which is the type of the id
    // member.
    parameters.Set(key, int16_t{id.As<uint8_t>()});
  } else if (!id.Is<int16_t>()) {
    throw WireError(Format("[{0}.ctor] Unknown UnitID type '{1}'! lumenIDObj={2}", type.Name(), id.Type(), id));
  }
  return ReadRecord<Record>(parameters);
}

}  // namespace

ENGINE_DESCRIBE(LaunchGrenadeBattleUnitEvent) {
  is.Key<&LaunchGrenadeBattleUnitEvent::ActorNr>(0);
  is.Key<&LaunchGrenadeBattleUnitEvent::GrenadeSlotIndex>(1);
}

ENGINE_DESCRIBE(LaunchRemoteExplosiveBattleUnitBlowEvent) {
  is.Key<&LaunchRemoteExplosiveBattleUnitBlowEvent::ActorNr>(0);
  is.Key<&LaunchRemoteExplosiveBattleUnitBlowEvent::GrenadeSlotIndex>(1);
}

ENGINE_DESCRIBE(BattleUnitAddedEvent) {
  is.Base<BattleUnitDataContract>();
}

ENGINE_DESCRIBE(BattleUnitActivateEvent) {
  is.Key<&BattleUnitActivateEvent::UnitID>(1);
}

ENGINE_DESCRIBE(BattleUnitMoveEvent) {
  using Self = BattleUnitMoveEvent;
  // Must stay first. With ActorNr in front, ReadWithUnitID would check and convert key 11 instead
  // of the id.
  is.Key<&Self::UnitID>(1);
  is.Key<&Self::ActorNr>(11);
  is.OptionalKey<&Self::Position>(3);
  is.OptionalKey<&Self::Rotation>(4);
  is.Key<&Self::Timestamp>(14);
}

BattleUnitMoveEvent BattleUnitMoveEvent::Deserialize(const Dictionary& parameters) {
  return ReadWithUnitID<BattleUnitMoveEvent>(parameters);
}

ENGINE_DESCRIBE(BattleUnitShotEvent) {
  using Self = BattleUnitShotEvent;
  is.Key<&Self::UnitID>(1);
  is.Key<&Self::ShotOrigin>(9);
  is.Key<&Self::HitPoint>(5);
  is.OptionalKey<&Self::HitNormal>(15);
  is.OptionalKey<&Self::WeaponType>(7);
  is.OptionalKey<&Self::ShotTarget>(8);
  is.Key<&Self::ActorNr>(11);
}

ENGINE_DESCRIBE(BattleUnitSpecialShotEvent) {
  // Comes before ActorNr although its key is higher, because Deserialize takes the first field for
  // the id.
  is.Key<&BattleUnitSpecialShotEvent::UnitWhoMadeShot>(1);
  is.Key<&BattleUnitSpecialShotEvent::ActorNr>(0);
}

BattleUnitSpecialShotEvent BattleUnitSpecialShotEvent::Deserialize(const Dictionary& parameters) {
  const int key = ClassOf<BattleUnitSpecialShotEvent>().Fields().front().key;
  const Value& id = parameters.At(key);
  Dictionary named = parameters;
  // An id that is neither a short nor a byte becomes 0 here, so ReadWithUnitID doesn't throw over
  // its type as it does for the other records. With a string under key 1, for example, the event
  // is read with UnitWhoMadeShot 0.
  if (!id.Is<int16_t>() && !id.Is<uint8_t>()) named.Set(key, int16_t{0});
  return ReadWithUnitID<BattleUnitSpecialShotEvent>(named);
}

ENGINE_DESCRIBE(BattleUnitBlowEvent) {
  using Self = BattleUnitBlowEvent;
  is.Key<&Self::UnitID>(1);
  is.Key<&Self::HitPoint>(2);
  is.OptionalKey<&Self::ShotTargets>(3);
  is.OptionalKey<&Self::NextTimeToBlow>(4);
}

ENGINE_DESCRIBE(BattleUnitBrokenEvent) {
  is.Key<&BattleUnitBrokenEvent::UnitID>(0);
}

BattleUnitBrokenEvent BattleUnitBrokenEvent::Deserialize(const Dictionary& parameters) {
  return ReadWithUnitID<BattleUnitBrokenEvent>(parameters);
}

ENGINE_DESCRIBE(BattleUnitDestroyedEvent) {
  is.Key<&BattleUnitDestroyedEvent::UnitID>(1);
  is.OptionalKey<&BattleUnitDestroyedEvent::DestroyReason>(2);
}

BattleUnitDestroyedEvent BattleUnitDestroyedEvent::Deserialize(const Dictionary& parameters) {
  return ReadWithUnitID<BattleUnitDestroyedEvent>(parameters);
}

ENGINE_DESCRIBE(BattleUnitRemovedEvent) {
  is.Key<&BattleUnitRemovedEvent::UnitID>(1);
}

BattleUnitRemovedEvent BattleUnitRemovedEvent::Deserialize(const Dictionary& parameters) {
  return ReadWithUnitID<BattleUnitRemovedEvent>(parameters);
}

ENGINE_DESCRIBE(AllBattleUnitsRemovedEvent) {
  is.OptionalKey<&AllBattleUnitsRemovedEvent::ExceptionsBattleUnitIDs>(0);
}

}  // namespace battle
