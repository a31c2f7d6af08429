#include "game/net/protocol/SocialRecords.h"

#include "engine/base/Format.h"

using namespace engine;
using Key = social::ParameterCode;

namespace social {

namespace {

// Some servers send names and maps as numbers.
std::string TextOf(const Dictionary& table, Key key) {
  const Value* value = table.Find(key);
  return value && !value->IsNull() ? value->ToString() : "";
}

}  // namespace

// --- records inside of others

ENGINE_DESCRIBE(FriendEntry) {
  is.Key<&FriendEntry::UserId>(Key::UserId);
  is.Key<&FriendEntry::UserLevel>(Key::UserLevel);
  is.Key<&FriendEntry::Trophy>(Key::Trophy);
  is.OptionalKey<&FriendEntry::State>(Key::State);
}
void FriendEntry::ReadRest(const Dictionary& table) {
  table.At(Key::Name);
  Name = TextOf(table, Key::Name);
}
void FriendEntry::WriteRest(Dictionary& table) const {
  table.Set(Key::Name, Name);
}

ENGINE_DESCRIBE(SquadProfile) {
  is.Key<&SquadProfile::Name>(Key::Name);
  is.OptionalKey<&SquadProfile::Tag>(Key::Tag);
  is.Key<&SquadProfile::CardId>(Key::CardId);
  is.Key<&SquadProfile::LogoId>(Key::LogoId);
  is.Key<&SquadProfile::UserLevel>(Key::UserLevel);
  is.Key<&SquadProfile::ClanLogoId>(Key::ClanLogoId);
}

ENGINE_DESCRIBE(SquadPlayerEntry) {
  is.Key<&SquadPlayerEntry::UserId>(Key::UserId);
  is.Key<&SquadPlayerEntry::Name>(Key::Name);
  is.Key<&SquadPlayerEntry::Team>(Key::Team);
  is.OptionalKey<&SquadPlayerEntry::Tag>(Key::Tag);
  is.OptionalKey<&SquadPlayerEntry::CardId>(Key::CardId);
  is.OptionalKey<&SquadPlayerEntry::LogoId>(Key::LogoId);
  is.OptionalKey<&SquadPlayerEntry::UserLevel>(Key::UserLevel);
  is.OptionalKey<&SquadPlayerEntry::Trophy>(Key::Trophy);
  is.OptionalKey<&SquadPlayerEntry::ClanLogoId>(Key::ClanLogoId);
}

// --- events

ENGINE_DESCRIBE(EventBase) {
  is.Key<&EventBase::UserID>(Key::UserId);
  is.Key<&EventBase::Time>(Key::Time);
}

ENGINE_DESCRIBE(AddFriendEvent) {
  is.Base<EventBase>();
  is.OptionalKey<&AddFriendEvent::Friend>(Key::Friends);
}

ENGINE_DESCRIBE(PrivateChatMsgEvent) {
  is.Base<EventBase>();
  is.Key<&PrivateChatMsgEvent::Message>(Key::Message).Secret();
}

ENGINE_DESCRIBE(ChangePlayerStateEvent) {
  is.Base<EventBase>();
  is.Key<&ChangePlayerStateEvent::State>(Key::State);
}

ENGINE_DESCRIBE(ChangeTeamSquadEvent) {
  is.Base<EventBase>();
  is.Key<&ChangeTeamSquadEvent::TeamId>(Key::Team);
}

ENGINE_DESCRIBE(ChatSquadEvent) {
  is.Base<EventBase>();
  is.Key<&ChatSquadEvent::SquadId>(Key::SquadId);
  is.Key<&ChatSquadEvent::Message>(Key::Message).Secret();
}

ENGINE_DESCRIBE(KickSquadEvent) {
  is.Base<EventBase>();
  is.Key<&KickSquadEvent::SquadId>(Key::SquadId);
  is.Key<&KickSquadEvent::FromUserId>(Key::AuthID);
}

ENGINE_DESCRIBE(Invite2SquadEvent) {
  is.Base<EventBase>();
  is.Key<&Invite2SquadEvent::SquadId>(Key::SquadId);
  is.Key<&Invite2SquadEvent::InviterId>(Key::InviterId);
  is.OptionalKey<&Invite2SquadEvent::Name>(Key::Name);
  is.OptionalKey<&Invite2SquadEvent::Tag>(Key::Tag);
}

ENGINE_DESCRIBE(LeaveSquadEvent) {
  is.Base<EventBase>();
  is.Key<&LeaveSquadEvent::SquadId>(Key::SquadId);
}

ENGINE_DESCRIBE(JoinSquadEvent) {
  is.Base<EventBase>();
  is.Key<&JoinSquadEvent::SquadId>(Key::SquadId);
  is.OptionalKey<&JoinSquadEvent::CardId>(Key::CardId);
  is.OptionalKey<&JoinSquadEvent::LogoId>(Key::LogoId);
  is.OptionalKey<&JoinSquadEvent::UserLevel>(Key::UserLevel);
  is.OptionalKey<&JoinSquadEvent::Name>(Key::Name);
  is.OptionalKey<&JoinSquadEvent::ClanTag>(Key::Tag);
  is.OptionalKey<&JoinSquadEvent::ClanLogoId>(Key::ClanLogoId);
  is.OptionalKey<&JoinSquadEvent::TeamId>(Key::Team);
  is.OptionalKey<&JoinSquadEvent::Trophies>(Key::Trophy);
}

ENGINE_DESCRIBE(ChangeOptionSquadEvent) {
  is.Base<EventBase>();
  is.Key<&ChangeOptionSquadEvent::LobbyType>(Key::LobbyType);
  is.Key<&ChangeOptionSquadEvent::Mode>(Key::Mode);
  is.Key<&ChangeOptionSquadEvent::Map>(Key::Map);
}

ENGINE_DESCRIBE(BattleSquadReadyEvent) {
  is.Base<EventBase>();
  is.Key<&BattleSquadReadyEvent::SquadId>(Key::SquadId);
  is.Key<&BattleSquadReadyEvent::BattleSquadId>(Key::BattleSquadId);
  is.Key<&BattleSquadReadyEvent::BattleServerInfoJson>(Key::ServerId);
}

// --- answers

ENGINE_DESCRIBE(OperationSquadResponse) {
  is.OptionalKey<&OperationSquadResponse::SquadID>(Key::SquadId);
  is.OptionalKey<&OperationSquadResponse::SquadType>(Key::LobbyType);
  is.OptionalKey<&OperationSquadResponse::GameMode>(Key::Mode);
  is.Fields<&OperationSquadResponse::MapName>();
}
void OperationSquadResponse::ReadRest(const Dictionary& table) {
  MapName = TextOf(table, Key::Map);
}
void OperationSquadResponse::WriteRest(Dictionary& table) const {
  if (!MapName.empty()) table.Set(Key::Map, MapName);
}

ENGINE_DESCRIBE(JoinSquadResponse) {
  is.OptionalKey<&JoinSquadResponse::SquadId>(Key::SquadId);
  is.OptionalKey<&JoinSquadResponse::Players>(Key::Players);
  is.OptionalKey<&JoinSquadResponse::LobbyType>(Key::LobbyType);
  is.OptionalKey<&JoinSquadResponse::Mode>(Key::Mode);
  is.OptionalKey<&JoinSquadResponse::Map>(Key::Map);
  is.OptionalKey<&JoinSquadResponse::SquadOwnerID>(Key::OwnerId);
}

ENGINE_DESCRIBE(LeaveSquadResponse) {
  is.OptionalKey<&LeaveSquadResponse::SquadId>(Key::SquadId);
}

ENGINE_DESCRIBE(Invite2SquadResponse) {
  is.OptionalKey<&Invite2SquadResponse::UserId>(Key::UserId);
}

ENGINE_DESCRIBE(KickFromSquadResponse) {
  is.OptionalKey<&KickFromSquadResponse::UserId>(Key::UserId);
}

ENGINE_DESCRIBE(OperationChangeTeamSquadResponse) {
  is.OptionalKey<&OperationChangeTeamSquadResponse::UserId>(Key::UserId);
  is.OptionalKey<&OperationChangeTeamSquadResponse::TeamId>(Key::Team);
}

ENGINE_DESCRIBE(OperationFriendResponse) {
  is.OptionalKey<&OperationFriendResponse::UserId>(Key::UserId);
}

ENGINE_DESCRIBE(AddFriendRequestResponse) {
  is.Base<OperationFriendResponse>();
  is.OptionalKey<&AddFriendRequestResponse::Friend>(Key::Friends);
}

ENGINE_DESCRIBE(FriendlyListResponse) {
  is.OptionalKey<&FriendlyListResponse::Friends>(Key::Friends);
  is.OptionalKey<&FriendlyListResponse::InboxRequests>(Key::InboxRequests);
  is.OptionalKey<&FriendlyListResponse::OutboxRequests>(Key::OutboxRequests);
}

}  // namespace social
