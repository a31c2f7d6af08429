/*
 * Maps the requests about a fighter to the parameter keys of their messages. Most requests are
 * fully covered by their Describe function. Two need more: MoveNewRequest packs its sequence
 * number and move into one byte array, and ShotRequest has its own Serialize, which trims a copy
 * before writing it. Key numbers hold for one request only; BotActorID, for example, has key 254
 * in a spawn, 24 in a move or shot and 0 in a reload.
 */
#include "game/net/battle/operations/FightOperations.h"

#include "engine/base/Format.h"

using namespace engine;

namespace battle {

ENGINE_DESCRIBE(SpawnRequest) {
  // Held as int16_t but sent as one byte, so a kit number must lie between 0 and 255.
  is.Key<&SpawnRequest::KitId>(ParameterKey::KitId).TravelsAs<uint8_t>();
  is.OptionalKey<&SpawnRequest::WeaponSlotIndex>(97);
  is.OptionalKey<&SpawnRequest::BotActorID>(254);
}

ENGINE_DESCRIBE(MoveRequest) {
  is.Key<&MoveRequest::Position>(11);
  is.Key<&MoveRequest::Rotation>(12);
  is.Key<&MoveRequest::Timestamp>(27);
  is.OptionalKey<&MoveRequest::Lag>(53);
  is.OptionalKey<&MoveRequest::Ping>(81);
  is.OptionalKey<&MoveRequest::Time>(16);
  is.OptionalKey<&MoveRequest::BotActorID>(24);
}

ENGINE_DESCRIBE(MoveNewRequest) {
  // These two are listed without keys because they share the byte array that ReadRest and
  // WriteRest handle.
  is.Fields<&MoveNewRequest::Sequence, &MoveNewRequest::Move>();
  is.OptionalKey<&MoveNewRequest::BotActorID>(1);
}

constexpr uint8_t kMoveBytesKey = 0;
// One byte for Sequence, then the packed move.
constexpr size_t kMoveBytesSize = 1 + MoveData::SIZE_OF;

void MoveNewRequest::ReadRest(const Dictionary& table) {
  const auto array = table.Get<Array>(kMoveBytesKey);
  const std::span<const uint8_t> bytes = array.Numbers<uint8_t>();
  // The size must match exactly, whether too short or too long. The check has to come first, since
  // indexing a span doesn't check bounds.
  if (bytes.size() != kMoveBytesSize) throw WireError(Format("[MoveNewRequest] {0} bytes are no move", bytes.size()));
  int position = 0;
  Sequence = bytes[position++];
  // The position is 1 here, so the move is read from right behind Sequence.
  Move = Serializer::Deserialize_MoveData(bytes, position);
}
void MoveNewRequest::WriteRest(Dictionary& table) const {
  std::array<uint8_t, kMoveBytesSize> bytes;
  int position = 0;
  bytes[position++] = Sequence;
  Serializer::Serialize_MoveData(Move, bytes, position);
  // On entry the table holds at most the bot's number. It is set aside, the byte array takes its
  // place, and the bot is added again: {1: 7} becomes {0: bytes, 1: 7}.
  const Dictionary bot = std::exchange(table, {{kMoveBytesKey, ByteArray(bytes)}});
  AddEntries(table, bot);
}

ENGINE_DESCRIBE(AnimateStateRequest) {
  is.Key<&AnimateStateRequest::State>(1);
  is.Key<&AnimateStateRequest::Time>(2);
  is.OptionalKey<&AnimateStateRequest::BotActorID>(3);
}

ENGINE_DESCRIBE(ShotRequest) {
  is.Key<&ShotRequest::Position>(11);
  is.Key<&ShotRequest::Timestamp>(27);
  is.Key<&ShotRequest::Rotation>(12);
  is.Key<&ShotRequest::WeaponSlotIndex>(106);
  is.OptionalKey<&ShotRequest::LookDir>(28);
  is.OptionalKey<&ShotRequest::ShotOrigin>(29);
  is.OptionalKey<&ShotRequest::ShotNumber>(30);
  is.OptionalKey<&ShotRequest::PlayerMotionStateMask>(31);
  is.OptionalKey<&ShotRequest::Targets>(86);
  is.OptionalKey<&ShotRequest::BotActorID>(24);
}

Dictionary ShotRequest::Serialize() const {
  // Work on a copy, so the caller's request keeps its walls, gates and incomplete spread data.
  ShotRequest sent = *this;
  // The four fields go together or not at all. If just PlayerMotionStateMask is missing, the other
  // three are removed too.
  if (!LookDir || !ShotOrigin || !ShotNumber || !PlayerMotionStateMask) {
    sent.LookDir = sent.ShotOrigin = std::nullopt;
    sent.ShotNumber.reset();
    sent.PlayerMotionStateMask.reset();
  }
  // Hits on a fighter, a wall and a gate leave one target. The list may end up empty.
  std::erase_if(sent.Targets, [](const ShotTarget& target) {
    return target.TargetType == ShotTargetType::GATES || target.TargetType == ShotTargetType::WALLS;
  });
  return WriteRecord(sent);
}

// Nothing here enforces the choice between the vectors and ThrowOriginData, so the code that fills
// the request must make it.
ENGINE_DESCRIBE(SpecialShotRequest) {
  using Self = SpecialShotRequest;
  is.OptionalKey<&Self::ShotOrigin>(2);
  is.OptionalKey<&Self::Rotation>(3);
  is.OptionalKey<&Self::Trajectory>(4);
  is.OptionalKey<&Self::Normal>(5);
  is.Key<&Self::WhenShotMadeTimestamp>(6);
  is.Key<&Self::WpnSlotIndex>(7);
  is.OptionalKey<&Self::ThrowOriginData>(11);
  is.OptionalKey<&Self::KillstreakID>(8);
  is.OptionalKey<&Self::BotActorID>(0);
}

ENGINE_DESCRIBE(LaunchColdWeaponRequest) {
  is.OptionalKey<&LaunchColdWeaponRequest::BotActorID>(0);
  is.OptionalKey<&LaunchColdWeaponRequest::IsQuickShot>(1);
}

ENGINE_DESCRIBE(SwitchWeaponRequest) {
  using Self = SwitchWeaponRequest;
  is.Key<&Self::WpnSlotIndexToSelect>(2);
  is.Key<&Self::WhenSwitchingWasStarted>(3);
  is.OptionalKey<&Self::IgnoreTimeDiff>(4);
  is.OptionalKey<&Self::BotActorID>(1);
}

ENGINE_DESCRIBE(ReloadWeaponRequest) {
  is.Key<&ReloadWeaponRequest::WpnID>(1);
  is.Key<&ReloadWeaponRequest::TimeWhenReloadingWasStarted>(2);
  is.OptionalKey<&ReloadWeaponRequest::BotActorID>(0);
}

ENGINE_DESCRIBE(DropWeaponRequest) {
  using Self = DropWeaponRequest;
  is.OptionalKey<&Self::BotActorID>(0);
  is.Key<&Self::DropDirection>(1);
  is.Key<&Self::SlotIndex>(2);
  is.Key<&Self::WhenDropWasStarted>(3);
}

ENGINE_DESCRIBE(PickDroppedWeaponRequest) {
  is.OptionalKey<&PickDroppedWeaponRequest::BotActorID>(0);
  is.Key<&PickDroppedWeaponRequest::DropID>(1);
}

ENGINE_DESCRIBE(WeaponPartRequest) {
  is.OptionalKey<&WeaponPartRequest::BotActorID>(0);
  is.Key<&WeaponPartRequest::WpnID>(1);
  is.Key<&WeaponPartRequest::WpnPartType>(2);
}

ENGINE_DESCRIBE(AttachWeaponPartRequest) {
  // Attaching and detaching have the same layout; the operation code alone tells them apart.
  is.Base<WeaponPartRequest>();
}

ENGINE_DESCRIBE(DetachWeaponPartRequest) {
  is.Base<WeaponPartRequest>();
}

ENGINE_DESCRIBE(ActivateBoosterRequest) {
  is.Key<&ActivateBoosterRequest::ID>(6);
  is.OptionalKey<&ActivateBoosterRequest::BotActorID>(11);
}

}  // namespace battle
