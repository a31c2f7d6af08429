#include "game/net/protocol/ClanRecords.h"

#include "engine/base/Format.h"

using namespace engine;
using Key = clan::ParameterCode;

namespace clan {

ENGINE_DESCRIBE(EventBase) {
  is.Key<&EventBase::UserID>(Key::AuthID);
  is.Key<&EventBase::Time>(Key::Time);
}

ENGINE_DESCRIBE(EvJoin) {
  is.Base<EventBase>();
  is.OptionalKey<&EvJoin::ClanID>(Key::ClanId);
  is.OptionalKey<&EvJoin::Name>(Key::Name);
  is.OptionalKey<&EvJoin::Trophies>(Key::Trophy);
  is.OptionalKey<&EvJoin::MemberLevel>(Key::MemberLevel);
  is.OptionalKey<&EvJoin::UserLevel>(Key::UserLevel);
}

ENGINE_DESCRIBE(EvAcceptInvite) {
  is.Base<EventBase>();
  is.Key<&EvAcceptInvite::MemberID>(Key::InvitedId);
  is.Key<&EvAcceptInvite::Trophies>(Key::Trophy);
  is.Key<&EvAcceptInvite::Name>(Key::Name);
  is.Key<&EvAcceptInvite::MemberLevel>(Key::MemberLevel);
  is.Key<&EvAcceptInvite::UserLevel>(Key::UserLevel);
}

ENGINE_DESCRIBE(EvAddInvite) {
  is.Base<EventBase>();
  is.Key<&EvAddInvite::InvitedId>(Key::InvitedId);
  is.Key<&EvAddInvite::Trophy>(Key::Trophy);
  is.Key<&EvAddInvite::Name>(Key::Name);
  is.Key<&EvAddInvite::UserLvl>(Key::UserLevel);
}

ENGINE_DESCRIBE(EvDeclineInvite) {
  is.Base<EventBase>();
  is.Key<&EvDeclineInvite::InviterId>(Key::InviterId);
  is.Key<&EvDeclineInvite::InvitedId>(Key::InvitedId);
}

ENGINE_DESCRIBE(EvRemove) {
  is.Base<EventBase>();
  is.Key<&EvRemove::MemberID>(Key::MemberId);
  is.Key<&EvRemove::Name>(Key::Name);
}

ENGINE_DESCRIBE(EvChangeMemberLevel) {
  is.Base<EventBase>();
  is.Key<&EvChangeMemberLevel::MemberId>(Key::MemberId);
  is.Key<&EvChangeMemberLevel::MemberLevel>(Key::MemberLevel);
}

ENGINE_DESCRIBE(EvLeave) {
  is.Base<EventBase>();
  is.Key<&EvLeave::Name>(Key::Name);
}

ENGINE_DESCRIBE(EvChangeNameTag) {
  is.Base<EventBase>();
  is.Key<&EvChangeNameTag::Name>(Key::Name);
  is.Key<&EvChangeNameTag::Tag>(Key::Tag);
}

ENGINE_DESCRIBE(EvChangeDescription) {
  is.Base<EventBase>();
  is.Key<&EvChangeDescription::Description>(Key::Description);
}

ENGINE_DESCRIBE(EvBlueprintRequest) {
  is.Base<EventBase>();
  is.Key<&EvBlueprintRequest::RequestId>(Key::BPRequestId);
  is.Key<&EvBlueprintRequest::BlueprintId>(Key::BPId);
  is.Key<&EvBlueprintRequest::MaxCount>(Key::BPMaxCount);
}

ENGINE_DESCRIBE(EvDonateBlueprint) {
  is.Base<EventBase>();
  is.Key<&EvDonateBlueprint::RequestId>(Key::BPRequestId);
  is.Key<&EvDonateBlueprint::Count>(Key::BPCount);
}

ENGINE_DESCRIBE(EvChangeAccess) {
  is.Base<EventBase>();
  is.Key<&EvChangeAccess::AccessType>(Key::AccessType);
  is.Key<&EvChangeAccess::AccessLevel>(Key::AccessLevel);
  is.Key<&EvChangeAccess::AccessTrophy>(Key::AccessTrophy);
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

ENGINE_DESCRIBE(EvChatMessage) {
  is.Base<EventBase>();
  is.Key<&EvChatMessage::Message>(Key::Message).Secret();
  is.OptionalKey<&EvChatMessage::Name>(Key::Name);
}

ENGINE_DESCRIBE(EvChangeState) {
  is.Base<EventBase>();
  is.Key<&EvChangeState::RoomId>(Key::RoomId);
  is.Key<&EvChangeState::ServerIpV4>(Key::ServerIpV4);
}

// --- responses

ENGINE_DESCRIBE(GetStatesItemResponse) {
  is.OptionalKey<&GetStatesItemResponse::MemberId>(Key::MemberId);
  is.OptionalKey<&GetStatesItemResponse::RoomId>(Key::RoomId);
  is.OptionalKey<&GetStatesItemResponse::ServerIpv4>(Key::ServerIpV4);
}

ENGINE_DESCRIBE(GetStatesResponse) {
  is.OptionalKey<&GetStatesResponse::States>(Key::Players);
}

ENGINE_DESCRIBE(LocalUserJoinRequestAcceptedResponse) {
  is.OptionalKey<&LocalUserJoinRequestAcceptedResponse::ClanID>(Key::ClanId);
}

}  // namespace clan
