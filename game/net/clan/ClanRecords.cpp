#include "game/net/clan/ClanRecords.h"

#include "engine/base/Format.h"

using namespace engine;
using Key = clan::ParameterCode;

namespace clan {

ENGINE_DESCRIBE(EventBase) {
  is.Key(Key::AuthID, "UserID", &EventBase::UserID);
  is.Key(Key::Time, "Time", &EventBase::Time);
}
std::string EventBase::ToString() const {
  return Format("[EventBase: UserID={0} Time={1}]", UserID, Time);
}

ENGINE_DESCRIBE(EvJoin) {
  is.Base<EventBase>();
  is.OptionalKey(Key::ClanId, "ClanID", &EvJoin::ClanID);
  is.OptionalKey(Key::Name, "Name", &EvJoin::Name);
  is.OptionalKey(Key::Trophy, "Trophies", &EvJoin::Trophies);
  is.OptionalKey(Key::MemberLevel, "MemberLevel", &EvJoin::MemberLevel);
  is.OptionalKey(Key::UserLevel, "UserLevel", &EvJoin::UserLevel);
}
std::string EvJoin::ToString() const {
  return Format(
      "[EvJoin] ClanID={0}, Name={1}, UserLevel={2}, MemberID={3}, Trophies={4}, MemberLevel={5:D}, base:{6}]", ClanID,
      Name, UserLevel, MemberID, Trophies, MemberLevel, EventBase::ToString());
}

ENGINE_DESCRIBE(EvAcceptInvite) {
  is.Base<EventBase>();
  is.Key(Key::InvitedId, "MemberID", &EvAcceptInvite::MemberID);
  is.Key(Key::Trophy, "Trophies", &EvAcceptInvite::Trophies);
  is.Key(Key::Name, "Name", &EvAcceptInvite::Name);
  is.Key(Key::MemberLevel, "MemberLevel", &EvAcceptInvite::MemberLevel);
  is.Key(Key::UserLevel, "UserLevel", &EvAcceptInvite::UserLevel);
}
std::string EvAcceptInvite::ToString() const {
  return Format("[EvAcceptInvite: MemberID={0}, Trophies={1}, Name={2} UserLevel={3}, MemberLevel={4:D}, base:{5}]",
                MemberID, Trophies, Name, UserLevel, MemberLevel, EventBase::ToString());
}

ENGINE_DESCRIBE(EvAddInvite) {
  is.Base<EventBase>();
  is.Key(Key::InvitedId, "InvitedId", &EvAddInvite::InvitedId);
  is.Key(Key::Trophy, "Trophy", &EvAddInvite::Trophy);
  is.Key(Key::Name, "Name", &EvAddInvite::Name);
  is.Key(Key::UserLevel, "UserLvl", &EvAddInvite::UserLvl);
}
std::string EvAddInvite::ToString() const {
  return Format("[EvAddInvite: InvitedId={0}, Trophy={1}, Name={2}, UserLvl={3}, base:{4}]", InvitedId, Trophy, Name,
                UserLvl, EventBase::ToString());
}

ENGINE_DESCRIBE(EvDeclineInvite) {
  is.Base<EventBase>();
  is.Key(Key::InviterId, "InviterId", &EvDeclineInvite::InviterId);
  is.Key(Key::InvitedId, "InvitedId", &EvDeclineInvite::InvitedId);
}
std::string EvDeclineInvite::ToString() const {
  return Format("[EvDeclineInvite: InviterId={0}, InvitedId={1}, base:{2}]", InviterId, InvitedId,
                EventBase::ToString());
}

ENGINE_DESCRIBE(EvRemove) {
  is.Base<EventBase>();
  is.Key(Key::MemberId, "MemberID", &EvRemove::MemberID);
  is.Key(Key::Name, "Name", &EvRemove::Name);
}
std::string EvRemove::ToString() const {
  return Format("[EvRemove: Name:{0} MemberId:{1} base:{2}]", Name, MemberID, EventBase::ToString());
}

ENGINE_DESCRIBE(EvChangeMemberLevel) {
  is.Base<EventBase>();
  is.Key(Key::MemberId, "MemberId", &EvChangeMemberLevel::MemberId);
  is.Key(Key::MemberLevel, "MemberLevel", &EvChangeMemberLevel::MemberLevel);
}
std::string EvChangeMemberLevel::ToString() const {
  return Format("[EvChangeMemberLevel: MembertId={0}, MemberLevel int={1:D}, MemberLevel={2}, base:{3}]", MemberId,
                MemberLevel, MemberLevel, EventBase::ToString());
}

ENGINE_DESCRIBE(EvLeave) {
  is.Base<EventBase>();
  is.Key(Key::Name, "Name", &EvLeave::Name);
}
std::string EvLeave::ToString() const {
  return Format("[EvLeave: Name:{0} base:{1}]", Name, EventBase::ToString());
}

ENGINE_DESCRIBE(EvChangeNameTag) {
  is.Base<EventBase>();
  is.Key(Key::Name, "Name", &EvChangeNameTag::Name);
  is.Key(Key::Tag, "Tag", &EvChangeNameTag::Tag);
}
std::string EvChangeNameTag::ToString() const {
  return Format("[EvChangeNameTag: Name={0}, Tag={1}, base:{2}]", Name, Tag, EventBase::ToString());
}

ENGINE_DESCRIBE(EvChangeDescription) {
  is.Base<EventBase>();
  is.Key(Key::Description, "Description", &EvChangeDescription::Description);
}
std::string EvChangeDescription::ToString() const {
  return Format("[EvChangeDescription: Description={0}, base:{1}]", Description, EventBase::ToString());
}

ENGINE_DESCRIBE(EvBlueprintRequest) {
  is.Base<EventBase>();
  is.Key(Key::BPRequestId, "RequestId", &EvBlueprintRequest::RequestId);
  is.Key(Key::BPId, "BlueprintId", &EvBlueprintRequest::BlueprintId);
  is.Key(Key::BPMaxCount, "MaxCount", &EvBlueprintRequest::MaxCount);
}
std::string EvBlueprintRequest::ToString() const {
  return Format("[EvBlueprintRequest: RequestId={0}, BlueprintId={1}, MaxCount={2}, base:{3}]", RequestId, BlueprintId,
                MaxCount, EventBase::ToString());
}

ENGINE_DESCRIBE(EvDonateBlueprint) {
  is.Base<EventBase>();
  is.Key(Key::BPRequestId, "RequestId", &EvDonateBlueprint::RequestId);
  is.Key(Key::BPCount, "Count", &EvDonateBlueprint::Count);
}
std::string EvDonateBlueprint::ToString() const {
  return Format("[EvDonateBlueprint: RequestId={0}, Count={1}, base:{2}]", RequestId, Count, EventBase::ToString());
}

ENGINE_DESCRIBE(EvChangeAccess) {
  is.Base<EventBase>();
  is.Key(Key::AccessType, "AccessType", &EvChangeAccess::AccessType);
  is.Key(Key::AccessLevel, "AccessLevel", &EvChangeAccess::AccessLevel);
  is.Key(Key::AccessTrophy, "AccessTrophy", &EvChangeAccess::AccessTrophy);
}
std::string EvChangeAccess::ToString() const {
  return Format("[EvChangeAccess: AccessType={0:D}, AccessLevel={1}, AccessTrophy={2} base:{3}]", AccessType,
                AccessLevel, AccessTrophy, EventBase::ToString());
}

ENGINE_DESCRIBE(EvChangeLogo) {
  is.Base<EventBase>();
  is.Key(Key::Logo, "Logo", &EvChangeLogo::Logo);
}

ENGINE_DESCRIBE(EvUpgradeClan) {
  is.Base<EventBase>();
  is.Key(Key::ClanLevel, "ClanLevel", &EvUpgradeClan::ClanLevel);
  is.Key(Key::MemberMaxCount, "MemberMaxCount", &EvUpgradeClan::MemberMaxCount);
}
std::string EvUpgradeClan::ToString() const {
  return Format("[EvUpgradeClan: ClanLevel={0}, MemberMaxCount={1} base:{2}]", ClanLevel, MemberMaxCount,
                EventBase::ToString());
}

ENGINE_DESCRIBE(EvChatMessage) {
  is.Base<EventBase>();
  is.Key(Key::Message, "Message", &EvChatMessage::Message);
}

ENGINE_DESCRIBE(EvChangeState) {
  is.Base<EventBase>();
  is.Key(Key::RoomId, "RoomId", &EvChangeState::RoomId);
  is.Key(Key::ServerIpV4, "ServerIpV4", &EvChangeState::ServerIpV4);
}
std::string EvChangeState::ToString() const {
  return Format("[EvChangeState: RoomId={0}, ServerIpV4={1}, base:{2}]", RoomId, ServerIpV4, EventBase::ToString());
}

std::string EvUnjoin::ToString() const {
  return Format("[EvUnjoin: base:{0}]", EventBase::ToString());
}

// --- answers

ENGINE_DESCRIBE(GetStatesItemResponse) {
  is.OptionalKey(Key::MemberId, "MemberId", &GetStatesItemResponse::MemberId);
  is.OptionalKey(Key::RoomId, "RoomId", &GetStatesItemResponse::RoomId);
  is.OptionalKey(Key::ServerIpV4, "ServerIpv4", &GetStatesItemResponse::ServerIpv4);
}
std::string GetStatesItemResponse::ToString() const {
  return Format("[GetStatesItemResponse] MemberId: {0}, RoomId:{1}, ServerIpv4: {2}", MemberId, RoomId, ServerIpv4);
}

ENGINE_DESCRIBE(GetStatesResponse) {
  is.OptionalKey(Key::Players, "States", &GetStatesResponse::States);
}
std::string GetStatesResponse::ToString() const {
  return Format("[GetStatesResponse] States.Count={0}", States.size());
}

ENGINE_DESCRIBE(LocalUserJoinRequestAcceptedResponse) {
  is.OptionalKey(Key::ClanId, "ClanID", &LocalUserJoinRequestAcceptedResponse::ClanID);
}
std::string LocalUserJoinRequestAcceptedResponse::ToString() const {
  return Format("[LocalUserJoinRequestAcceptedResponse] ClanID: {0}", ClanID);
}

}  // namespace clan
