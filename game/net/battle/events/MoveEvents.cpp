/*
 * Reads and writes the messages about movement and animation. Plain fields are handled by the key
 * descriptions, while ReadRest and WriteRest deal with what has no single key: a rotation that
 * comes in two forms, and the snapshot's byte array, which holds the moves of many fighters. The
 * two halves of each pair must agree on keys and layout.
 */
#include "game/net/battle/events/MoveEvents.h"

#include "engine/base/Log.h"
#include "game/net/battle/PackedValues.h"

using namespace engine;

namespace battle {

ENGINE_DESCRIBE(MoveEvent) {
  is.Key<&MoveEvent::ActorNr>(ParameterKey::ActorNr);
  is.Key<&MoveEvent::Position>(11);
  is.Key<&MoveEvent::Timestamp>(27);
  // Rotation is listed without a key because ReadRest and WriteRest handle it.
  is.Fields<&MoveEvent::Rotation>();
  is.OptionalKey<&MoveEvent::Ping>(81);
}

constexpr uint8_t kPackedRotationKey = 12, kRotationXKey = 4, kRotationYKey = 5;

// The packed form wins if it is present. Otherwise x and y are taken as sent, and z is 0.
void MoveEvent::ReadRest(const Dictionary& table) {
  Rotation = table.Has(kPackedRotationKey) ? PackedAngles::FromBits(table.Get<int>(kPackedRotationKey)).Degrees()
                                           : Vec3{table.Get<float>(kRotationXKey), table.Get<float>(kRotationYKey), 0};
}
// Only the packed form is written, so a rotation that arrived with exact angles is rounded when it
// is sent on.
void MoveEvent::WriteRest(Dictionary& table) const {
  table.Set(kPackedRotationKey, PackedAngles(Rotation).Bits());
}

ENGINE_DESCRIBE(SnapshotEvent) {
  using Self = SnapshotEvent;
  is.Fields<&Self::ActorIDs, &Self::MoveDatas>();
  is.OptionalKey<&Self::TickIDDelta>(1);
  is.OptionalKey<&Self::TickID>(2);
}

constexpr uint8_t kEntriesKey = 0;

void SnapshotEvent::ReadRest(const Dictionary& table) {
  if (table.Has(kEntriesKey)) {
    const auto array = table.Get<Array>(kEntriesKey);
    const std::span<const uint8_t> bytes = array.Numbers<uint8_t>();
    // Integer division ignores the bytes of an incomplete last entry, so the loop stays within the
    // array.
    const size_t count = bytes.size() / SIZE_OF_ONE_ENTRY;
    ActorIDs.resize(count);
    MoveDatas.resize(count);
    int position = 0;
    for (size_t i = 0; i < count; ++i) {
      ActorIDs[i] = bytes[position++];
      // Moves `position` past the data it has read, so that the next pass starts at the actor
      // number of the next entry.
      MoveDatas[i] = Serializer::Deserialize_MoveData(bytes, position);
    }
  }
  // A wrong combination of ticks is only logged. The event keeps its moves, so a user of the event
  // must still check which tick is set.
  if (!TickID && !TickIDDelta) {
    Log::Error(
        "[SnapshotEvent.ctor] Error! Server has not sent TickIDDelta or TickID but at least one of them must be! "
        "TickID=, ");
  } else if (TickID && TickIDDelta) {
    Log::Error(
        "[SnapshotEvent.ctor] Error! Server has sent both TickIDDelta and TickID but must be only one! TickID={0}, {1}",
        *TickID, *TickIDDelta);
  }
}
void SnapshotEvent::WriteRest(Dictionary& table) const {
  // The buffer is sized by ActorIDs. If MoveDatas is shorter, at() throws; surplus moves are not
  // written.
  std::vector<uint8_t> bytes(ActorIDs.size() * SIZE_OF_ONE_ENTRY);
  int position = 0;
  for (size_t i = 0; i < ActorIDs.size(); ++i) {
    bytes[position++] = ActorIDs[i];
    Serializer::Serialize_MoveData(MoveDatas.at(i), bytes, position);
  }
  table.Set(kEntriesKey, ByteArray(bytes));
}

ENGINE_DESCRIBE(AnimationStateEvent) {
  is.Key<&AnimationStateEvent::ActorNr>(ParameterKey::ActorNr);
  is.Key<&AnimationStateEvent::State>(1);
  is.Key<&AnimationStateEvent::TimeStamp>(2);
}

// The table uses 60 and 58 where the flat form has 1 and 2, and its 64-bit time is cut down to an
// int.
AnimationStateEvent AnimationStateEvent::Deserialize(const Dictionary& parameters) {
  if (!parameters.Has(ParameterKey::Data)) return ReadRecord<AnimationStateEvent>(parameters);
  const auto table = parameters.Get<Table>(ParameterKey::Data);
  return {.ActorNr = ActorOf(table, parameters),
          .State = table.Get<uint8_t>(60),
          .TimeStamp = static_cast<int>(table.Get<int64_t>(58))};
}

ENGINE_DESCRIBE(UpdatePlayerSpeedMovementMultiplierEvent) {
  is.Key<&UpdatePlayerSpeedMovementMultiplierEvent::ActorNr>(ParameterKey::ActorNr).TravelsAs<int>();
  is.OptionalKey<&UpdatePlayerSpeedMovementMultiplierEvent::TotalSpeedMultiplier>(11);
}

}  // namespace battle
