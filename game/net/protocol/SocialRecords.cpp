/*
 * Maps the records of the social protocol to tables keyed by ParameterCode, for reading and for
 * writing. A description names the key of a field; where a server may send text as a number,
 * ReadRest and WriteRest move the value by hand. Events take the user and time from EventBase and
 * may add their own keys, while their Code, which RaiseRecord and MessageOf use, travels outside
 * the table. A key need not resemble its field's name, and changing one here changes the messages
 * themselves.
 */
#include "game/net/protocol/SocialRecords.h"

#include "engine/base/Format.h"

using namespace engine;
using SocialKey = social::ParameterCode;

namespace social {

namespace {

// Returns the value as text, because some servers send names and maps as numbers.
std::string TextOf(const Dictionary& table, SocialKey key) {
  // A missing key and a null both give an empty text, so callers cannot tell them from a name that
  // is really empty. A number 7 becomes "7".
  const Value* value = table.Find(key);
  return value && !value->IsNull() ? value->ToString() : "";
}

}  // namespace

// --- records within others

ENGINE_DESCRIBE(FriendEntry) {
  is.Key<&FriendEntry::UserId>(SocialKey::UserId);
  is.Key<&FriendEntry::UserLevel>(SocialKey::UserLevel);
  is.Key<&FriendEntry::Trophy>(SocialKey::Trophy);
  // Friend requests come without a state; the default 0 is also the number of
  // UserOnlineStatus::Offline.
  is.OptionalKey<&FriendEntry::State>(SocialKey::State);
}
void FriendEntry::ReadRest(const Dictionary& table) {
  // The result is dropped: the call is here only for what At does about a missing name, which
  // TextOf would turn into an empty text.
  table.At(SocialKey::Name);
  Name = TextOf(table, SocialKey::Name);
}
void FriendEntry::WriteRest(Dictionary& table) const {
  table.Set(SocialKey::Name, Name);
}

ENGINE_DESCRIBE(SquadProfile) {
  is.Key<&SquadProfile::Name>(SocialKey::Name);
  is.OptionalKey<&SquadProfile::Tag>(SocialKey::Tag);
  is.Key<&SquadProfile::CardId>(SocialKey::CardId);
  is.Key<&SquadProfile::LogoId>(SocialKey::LogoId);
  is.Key<&SquadProfile::UserLevel>(SocialKey::UserLevel);
  is.Key<&SquadProfile::ClanLogoId>(SocialKey::ClanLogoId);
}

ENGINE_DESCRIBE(SquadPlayerEntry) {
  is.Key<&SquadPlayerEntry::UserId>(SocialKey::UserId);
  is.Key<&SquadPlayerEntry::Name>(SocialKey::Name);
  is.Key<&SquadPlayerEntry::Team>(SocialKey::Team);
  is.OptionalKey<&SquadPlayerEntry::Tag>(SocialKey::Tag);
  is.OptionalKey<&SquadPlayerEntry::CardId>(SocialKey::CardId);
  is.OptionalKey<&SquadPlayerEntry::LogoId>(SocialKey::LogoId);
  is.OptionalKey<&SquadPlayerEntry::UserLevel>(SocialKey::UserLevel);
  is.OptionalKey<&SquadPlayerEntry::Trophy>(SocialKey::Trophy);
  is.OptionalKey<&SquadPlayerEntry::ClanLogoId>(SocialKey::ClanLogoId);
}

// --- events

ENGINE_DESCRIBE(EventBase) {
  is.Key<&EventBase::UserID>(SocialKey::UserId);
  is.Key<&EventBase::Time>(SocialKey::Time);
}

ENGINE_DESCRIBE(AddFriendEvent) {
  is.Base<EventBase>();
  // FriendlyListResponse uses the same key for a whole list, but here its value is a single table.
  is.OptionalKey<&AddFriendEvent::Friend>(SocialKey::Friends);
}

ENGINE_DESCRIBE(PrivateChatMsgEvent) {
  is.Base<EventBase>();
  // Secret, because the texts of records reach the log and error popups, which must not show chat.
  is.Key<&PrivateChatMsgEvent::Message>(SocialKey::Message).Secret();
}

ENGINE_DESCRIBE(ChangePlayerStateEvent) {
  is.Base<EventBase>();
  is.Key<&ChangePlayerStateEvent::State>(SocialKey::State);
}

ENGINE_DESCRIBE(ChangeTeamSquadEvent) {
  is.Base<EventBase>();
  is.Key<&ChangeTeamSquadEvent::TeamId>(SocialKey::Team);
}

ENGINE_DESCRIBE(ChatSquadEvent) {
  is.Base<EventBase>();
  is.Key<&ChatSquadEvent::SquadId>(SocialKey::SquadId);
  is.Key<&ChatSquadEvent::Message>(SocialKey::Message).Secret();
}

ENGINE_DESCRIBE(KickSquadEvent) {
  is.Base<EventBase>();
  is.Key<&KickSquadEvent::SquadId>(SocialKey::SquadId);
  // UserId is already taken by the kicked member in EventBase, so the one who kicked comes under
  // AuthID.
  is.Key<&KickSquadEvent::FromUserId>(SocialKey::AuthID);
}

ENGINE_DESCRIBE(Invite2SquadEvent) {
  is.Base<EventBase>();
  is.Key<&Invite2SquadEvent::SquadId>(SocialKey::SquadId);
  is.Key<&Invite2SquadEvent::InviterId>(SocialKey::InviterId);
  is.OptionalKey<&Invite2SquadEvent::Name>(SocialKey::Name);
  is.OptionalKey<&Invite2SquadEvent::Tag>(SocialKey::Tag);
}

ENGINE_DESCRIBE(LeaveSquadEvent) {
  is.Base<EventBase>();
  is.Key<&LeaveSquadEvent::SquadId>(SocialKey::SquadId);
}

ENGINE_DESCRIBE(JoinSquadEvent) {
  is.Base<EventBase>();
  is.Key<&JoinSquadEvent::SquadId>(SocialKey::SquadId);
  is.OptionalKey<&JoinSquadEvent::CardId>(SocialKey::CardId);
  is.OptionalKey<&JoinSquadEvent::LogoId>(SocialKey::LogoId);
  is.OptionalKey<&JoinSquadEvent::UserLevel>(SocialKey::UserLevel);
  is.OptionalKey<&JoinSquadEvent::Name>(SocialKey::Name);
  is.OptionalKey<&JoinSquadEvent::ClanTag>(SocialKey::Tag);
  is.OptionalKey<&JoinSquadEvent::ClanLogoId>(SocialKey::ClanLogoId);
  is.OptionalKey<&JoinSquadEvent::TeamId>(SocialKey::Team);
  is.OptionalKey<&JoinSquadEvent::Trophies>(SocialKey::Trophy);
}

ENGINE_DESCRIBE(ChangeOptionSquadEvent) {
  is.Base<EventBase>();
  is.Key<&ChangeOptionSquadEvent::LobbyType>(SocialKey::LobbyType);
  is.Key<&ChangeOptionSquadEvent::Mode>(SocialKey::Mode);
  is.Key<&ChangeOptionSquadEvent::Map>(SocialKey::Map);
}

ENGINE_DESCRIBE(BattleSquadReadyEvent) {
  is.Base<EventBase>();
  is.Key<&BattleSquadReadyEvent::SquadId>(SocialKey::SquadId);
  is.Key<&BattleSquadReadyEvent::BattleSquadId>(SocialKey::BattleSquadId);
  // Despite the key's name, the value is a text that describes the battle server in JSON, not a
  // numeric id.
  is.Key<&BattleSquadReadyEvent::BattleServerInfoJson>(SocialKey::ServerId);
}

// --- responses

ENGINE_DESCRIBE(OperationSquadResponse) {
  // All keys are optional, since a refused request may come back without them; SquadType then
  // stays NotInited.
  is.OptionalKey<&OperationSquadResponse::SquadID>(SocialKey::SquadId);
  is.OptionalKey<&OperationSquadResponse::SquadType>(SocialKey::LobbyType);
  is.OptionalKey<&OperationSquadResponse::GameMode>(SocialKey::Mode);
  // Listed without a key, because ReadRest and WriteRest handle this field under SocialKey::Map.
  is.Fields<&OperationSquadResponse::MapName>();
}
void OperationSquadResponse::ReadRest(const Dictionary& table) {
  MapName = TextOf(table, SocialKey::Map);
}
void OperationSquadResponse::WriteRest(Dictionary& table) const {
  // An empty name leaves the key out, and ReadRest turns the absence back into an empty name.
  if (!MapName.empty()) table.Set(SocialKey::Map, MapName);
}

ENGINE_DESCRIBE(JoinSquadResponse) {
  is.OptionalKey<&JoinSquadResponse::SquadId>(SocialKey::SquadId);
  is.OptionalKey<&JoinSquadResponse::Players>(SocialKey::Players);
  // Without this key the type stays Open, whereas OperationSquadResponse falls back to NotInited.
  is.OptionalKey<&JoinSquadResponse::LobbyType>(SocialKey::LobbyType);
  is.OptionalKey<&JoinSquadResponse::Mode>(SocialKey::Mode);
  is.OptionalKey<&JoinSquadResponse::Map>(SocialKey::Map);
  is.OptionalKey<&JoinSquadResponse::SquadOwnerID>(SocialKey::OwnerId);
}

ENGINE_DESCRIBE(LeaveSquadResponse) {
  is.OptionalKey<&LeaveSquadResponse::SquadId>(SocialKey::SquadId);
}

ENGINE_DESCRIBE(Invite2SquadResponse) {
  is.OptionalKey<&Invite2SquadResponse::UserId>(SocialKey::UserId);
}

ENGINE_DESCRIBE(KickFromSquadResponse) {
  is.OptionalKey<&KickFromSquadResponse::UserId>(SocialKey::UserId);
}

ENGINE_DESCRIBE(OperationChangeTeamSquadResponse) {
  is.OptionalKey<&OperationChangeTeamSquadResponse::UserId>(SocialKey::UserId);
  is.OptionalKey<&OperationChangeTeamSquadResponse::TeamId>(SocialKey::Team);
}

ENGINE_DESCRIBE(OperationFriendResponse) {
  is.OptionalKey<&OperationFriendResponse::UserId>(SocialKey::UserId);
}

ENGINE_DESCRIBE(AddFriendRequestResponse) {
  is.Base<OperationFriendResponse>();
  is.OptionalKey<&AddFriendRequestResponse::Friend>(SocialKey::Friends);
}

ENGINE_DESCRIBE(FriendlyListResponse) {
  // Each list is optional on its own, so an absent list differs from one that is present but
  // empty.
  is.OptionalKey<&FriendlyListResponse::Friends>(SocialKey::Friends);
  is.OptionalKey<&FriendlyListResponse::InboxRequests>(SocialKey::InboxRequests);
  is.OptionalKey<&FriendlyListResponse::OutboxRequests>(SocialKey::OutboxRequests);
}

}  // namespace social
