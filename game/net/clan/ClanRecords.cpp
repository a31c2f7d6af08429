/*
 * Ties the clan's events and answers to the parameter codes under which their values are sent, and
 * gives many of them a text form. An event starts from EventBase, which supplies the user id and
 * the time, and adds its own values; its text ends with that of the base. The answers at the end
 * do not build on EventBase, so they have neither a user id nor a time. One code can serve several
 * records, sometimes for a field with another name.
 */
#include "game/net/clan/ClanRecords.h"

#include "engine/base/Format.h"

using namespace engine;
using Key = clan::ParameterCode;

namespace clan {

ENGINE_DESCRIBE(EventBase) {
  // The user id travels under AuthID. Both entries are plain keys, not optional ones, so an event
  // is expected to have them.
  is.Key<&EventBase::UserID>(Key::AuthID);
  is.Key<&EventBase::Time>(Key::Time);
}
std::string EventBase::ToString() const {
  return Format("[EventBase: UserID={0} Time={1}]", UserID, Time);
}

ENGINE_DESCRIBE(EvJoin) {
  is.Base<EventBase>();
  // The values that EvJoin adds are optional, unlike those of EvAcceptInvite, so code that handles
  // a join must cope with defaults.
  is.OptionalKey<&EvJoin::ClanID>(Key::ClanId);
  is.OptionalKey<&EvJoin::Name>(Key::Name);
  is.OptionalKey<&EvJoin::Trophies>(Key::Trophy);
  is.OptionalKey<&EvJoin::MemberLevel>(Key::MemberLevel);
  is.OptionalKey<&EvJoin::UserLevel>(Key::UserLevel);
}
std::string EvJoin::ToString() const {
  // The call at the end names EventBase because a bare ToString() would mean this same method and
  // would never return. The other events do the same.
  return Format(
      "[EvJoin] ClanID={0}, Name={1}, UserLevel={2}, MemberID={3}, Trophies={4}, MemberLevel={5:D}, base:{6}]", ClanID,
      Name, UserLevel, MemberID, Trophies, MemberLevel, EventBase::ToString());
}

ENGINE_DESCRIBE(EvAcceptInvite) {
  is.Base<EventBase>();
  // The new member is the one who was invited, so MemberID is filled from InvitedId. EvRemove and
  // EvChangeMemberLevel read theirs from MemberId instead.
  is.Key<&EvAcceptInvite::MemberID>(Key::InvitedId);
  is.Key<&EvAcceptInvite::Trophies>(Key::Trophy);
  is.Key<&EvAcceptInvite::Name>(Key::Name);
  is.Key<&EvAcceptInvite::MemberLevel>(Key::MemberLevel);
  is.Key<&EvAcceptInvite::UserLevel>(Key::UserLevel);
}
std::string EvAcceptInvite::ToString() const {
  // Placeholders count the arguments from 0, so {4:D} takes the fifth, MemberLevel, and prints it
  // as a number. After inserting an argument, renumber those that follow it.
  return Format("[EvAcceptInvite: MemberID={0}, Trophies={1}, Name={2} UserLevel={3}, MemberLevel={4:D}, base:{5}]",
                MemberID, Trophies, Name, UserLevel, MemberLevel, EventBase::ToString());
}

ENGINE_DESCRIBE(EvAddInvite) {
  is.Base<EventBase>();
  is.Key<&EvAddInvite::InvitedId>(Key::InvitedId);
  is.Key<&EvAddInvite::Trophy>(Key::Trophy);
  is.Key<&EvAddInvite::Name>(Key::Name);
  // The field has a shorter name than the code, but this is the same UserLevel entry that EvJoin
  // and EvAcceptInvite use.
  is.Key<&EvAddInvite::UserLvl>(Key::UserLevel);
}
std::string EvAddInvite::ToString() const {
  return Format("[EvAddInvite: InvitedId={0}, Trophy={1}, Name={2}, UserLvl={3}, base:{4}]", InvitedId, Trophy, Name,
                UserLvl, EventBase::ToString());
}

ENGINE_DESCRIBE(EvDeclineInvite) {
  is.Base<EventBase>();
  // Both sides of the invitation are sent in addition to the UserID of the base, so a reader does
  // not have to work out which side the user was on.
  is.Key<&EvDeclineInvite::InviterId>(Key::InviterId);
  is.Key<&EvDeclineInvite::InvitedId>(Key::InvitedId);
}
std::string EvDeclineInvite::ToString() const {
  return Format("[EvDeclineInvite: InviterId={0}, InvitedId={1}, base:{2}]", InviterId, InvitedId,
                EventBase::ToString());
}

ENGINE_DESCRIBE(EvRemove) {
  is.Base<EventBase>();
  // The removed member has an entry of its own. Do not take the UserID of the base for it.
  is.Key<&EvRemove::MemberID>(Key::MemberId);
  is.Key<&EvRemove::Name>(Key::Name);
}
std::string EvRemove::ToString() const {
  return Format("[EvRemove: Name:{0} MemberId:{1} base:{2}]", Name, MemberID, EventBase::ToString());
}

ENGINE_DESCRIBE(EvChangeMemberLevel) {
  is.Base<EventBase>();
  is.Key<&EvChangeMemberLevel::MemberId>(Key::MemberId);
  is.Key<&EvChangeMemberLevel::MemberLevel>(Key::MemberLevel);
}
std::string EvChangeMemberLevel::ToString() const {
  // The level is passed twice on purpose of the format: {1:D} prints its number and {2} its
  // default text, so both arguments have to stay.
  return Format("[EvChangeMemberLevel: MembertId={0}, MemberLevel int={1:D}, MemberLevel={2}, base:{3}]", MemberId,
                MemberLevel, MemberLevel, EventBase::ToString());
}

ENGINE_DESCRIBE(EvLeave) {
  is.Base<EventBase>();
  // Only a name is added here; the one id in this event is the UserID of the base.
  is.Key<&EvLeave::Name>(Key::Name);
}
std::string EvLeave::ToString() const {
  return Format("[EvLeave: Name:{0} base:{1}]", Name, EventBase::ToString());
}

ENGINE_DESCRIBE(EvChangeNameTag) {
  is.Base<EventBase>();
  // Neither entry is optional, so an event has to carry both the name and the tag, even if just
  // one of them is different.
  is.Key<&EvChangeNameTag::Name>(Key::Name);
  is.Key<&EvChangeNameTag::Tag>(Key::Tag);
}
std::string EvChangeNameTag::ToString() const {
  return Format("[EvChangeNameTag: Name={0}, Tag={1}, base:{2}]", Name, Tag, EventBase::ToString());
}

ENGINE_DESCRIBE(EvChangeDescription) {
  is.Base<EventBase>();
  is.Key<&EvChangeDescription::Description>(Key::Description);
}
std::string EvChangeDescription::ToString() const {
  return Format("[EvChangeDescription: Description={0}, base:{1}]", Description, EventBase::ToString());
}

ENGINE_DESCRIBE(EvBlueprintRequest) {
  is.Base<EventBase>();
  // This id links the request to its donations: EvDonateBlueprint sends it under the same code.
  // Changing the code in one of the two records would break the link.
  is.Key<&EvBlueprintRequest::RequestId>(Key::BPRequestId);
  is.Key<&EvBlueprintRequest::BlueprintId>(Key::BPId);
  is.Key<&EvBlueprintRequest::MaxCount>(Key::BPMaxCount);
}
std::string EvBlueprintRequest::ToString() const {
  return Format("[EvBlueprintRequest: RequestId={0}, BlueprintId={1}, MaxCount={2}, base:{3}]", RequestId, BlueprintId,
                MaxCount, EventBase::ToString());
}

ENGINE_DESCRIBE(EvDonateBlueprint) {
  is.Base<EventBase>();
  is.Key<&EvDonateBlueprint::RequestId>(Key::BPRequestId);
  // The amount of this donation, under a code other than the MaxCount of the request.
  is.Key<&EvDonateBlueprint::Count>(Key::BPCount);
}
std::string EvDonateBlueprint::ToString() const {
  return Format("[EvDonateBlueprint: RequestId={0}, Count={1}, base:{2}]", RequestId, Count, EventBase::ToString());
}

ENGINE_DESCRIBE(EvChangeAccess) {
  is.Base<EventBase>();
  // The three access settings travel together, so a receiver can replace all of them at once.
  is.Key<&EvChangeAccess::AccessType>(Key::AccessType);
  is.Key<&EvChangeAccess::AccessLevel>(Key::AccessLevel);
  is.Key<&EvChangeAccess::AccessTrophy>(Key::AccessTrophy);
}
std::string EvChangeAccess::ToString() const {
  return Format("[EvChangeAccess: AccessType={0:D}, AccessLevel={1}, AccessTrophy={2} base:{3}]", AccessType,
                AccessLevel, AccessTrophy, EventBase::ToString());
}

ENGINE_DESCRIBE(EvChangeLogo) {
  is.Base<EventBase>();
  is.Key<&EvChangeLogo::Logo>(Key::Logo);
}

ENGINE_DESCRIBE(EvUpgradeClan) {
  is.Base<EventBase>();
  is.Key<&EvUpgradeClan::ClanLevel>(Key::ClanLevel);
  is.Key<&EvUpgradeClan::MemberMaxCount>(Key::MemberMaxCount);
}
std::string EvUpgradeClan::ToString() const {
  return Format("[EvUpgradeClan: ClanLevel={0}, MemberMaxCount={1} base:{2}]", ClanLevel, MemberMaxCount,
                EventBase::ToString());
}

ENGINE_DESCRIBE(EvChatMessage) {
  is.Base<EventBase>();
  is.Key<&EvChatMessage::Message>(Key::Message);
}

ENGINE_DESCRIBE(EvChangeState) {
  is.Base<EventBase>();
  // GetStatesItemResponse uses the same two codes for a member's room and server, but there they
  // are optional.
  is.Key<&EvChangeState::RoomId>(Key::RoomId);
  is.Key<&EvChangeState::ServerIpV4>(Key::ServerIpV4);
}
std::string EvChangeState::ToString() const {
  return Format("[EvChangeState: RoomId={0}, ServerIpV4={1}, base:{2}]", RoomId, ServerIpV4, EventBase::ToString());
}

// There are no values to add, so the text is just that of the base in a named frame.
std::string EvUnjoin::ToString() const {
  return Format("[EvUnjoin: base:{0}]", EventBase::ToString());
}

// --- answers

ENGINE_DESCRIBE(GetStatesItemResponse) {
  // Each entry is optional: one that is not sent leaves its field at the default, so an item may
  // come without a room or a server.
  is.OptionalKey<&GetStatesItemResponse::MemberId>(Key::MemberId);
  is.OptionalKey<&GetStatesItemResponse::RoomId>(Key::RoomId);
  is.OptionalKey<&GetStatesItemResponse::ServerIpv4>(Key::ServerIpV4);
}
std::string GetStatesItemResponse::ToString() const {
  return Format("[GetStatesItemResponse] MemberId: {0}, RoomId:{1}, ServerIpv4: {2}", MemberId, RoomId, ServerIpv4);
}

ENGINE_DESCRIBE(GetStatesResponse) {
  is.OptionalKey<&GetStatesResponse::States>(Key::Players);
}
std::string GetStatesResponse::ToString() const {
  // Prints how many states there are, not the states themselves; each item has its own ToString
  // for that.
  return Format("[GetStatesResponse] States.Count={0}", States.size());
}

ENGINE_DESCRIBE(LocalUserJoinRequestAcceptedResponse) {
  is.OptionalKey<&LocalUserJoinRequestAcceptedResponse::ClanID>(Key::ClanId);
}
std::string LocalUserJoinRequestAcceptedResponse::ToString() const {
  return Format("[LocalUserJoinRequestAcceptedResponse] ClanID: {0}", ClanID);
}

}  // namespace clan
