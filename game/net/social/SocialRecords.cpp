/*
 * Ties the fields of the friend and squad records to the keys of the social servers' tables, and
 * describes the records as text. A description block names the key of each field and whether it
 * may be missing; ReadRest and WriteRest handle the fields that need a conversion of their own.
 * Events begin with the fields of EventBase, and their ToString puts the text of the base at the
 * end. Nested players and friends are printed straight from their tables, so keys without a field
 * show up too.
 */
#include "game/net/social/SocialRecords.h"

#include "engine/base/Format.h"

using namespace engine;
using Key = social::ParameterCode;

namespace social {

namespace {

// Takes the place of chat messages in the texts, so that what players write to each other does not
// appear there.
constexpr const char* kHidden = "***";

// Some servers send names and maps as numbers.
std::string TextOf(const Dictionary& table, Key key) {
  const Value* value = table.Find(key);
  return value && !value->IsNull() ? value->ToString() : "";
}

// Tables may have keys of other types. These give the zero value instead of being converted, so
// that printing a table also works with unexpected keys.
Key KeyOf(const Value& key) {
  return key.Is<uint8_t>() ? key.As<Key>() : Key{};
}

std::string TextOf(const Dictionary& entry) {
  std::string text;
  // The arguments are used out of order: first the name of the key, then the raw key in brackets,
  // then the value.
  for (const auto& [key, value] : entry) text += Format("{2}[{0}]:{1} ", key, value, KeyOf(key));
  return text;
}

// Prints "null" for a friend that was not sent, which differs from an empty table, where nothing
// follows the title.
std::string TextOf(const std::optional<Dictionary>& entry) {
  return "Friend:\n" + (entry ? TextOf(*entry) : "null");
}

std::string TextOf(const char* title, const std::optional<Entries>& entries) {
  std::string text = Format("{0}:\n", title);
  if (!entries) return text + "null";
  // Numbers start at 1 and are padded on the right to three places, so the entries line up: entry
  // 7 begins with "#7" and two spaces.
  for (size_t i = 0; i < entries->size(); ++i) text += Format("#{0, -3}{1}\n", i + 1, TextOf((*entries)[i]));
  return text;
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
  // The result is dropped: the call is here to insist on the key. TextOf alone would turn a
  // missing name into an empty one without notice.
  table.At(Key::Name);
  Name = TextOf(table, Key::Name);
}
void FriendEntry::WriteRest(Dictionary& table) const {
  // Written even if it is empty, because ReadRest insists on the key.
  table.Set(Key::Name, Name);
}

// Tag is the one key that may be missing here. In SquadPlayerEntry, the card, logo, level and clan
// logo may be missing too, so a table that is valid there can be incomplete here.
ENGINE_DESCRIBE(SquadProfile) {
  is.Key<&SquadProfile::Name>(Key::Name);
  is.OptionalKey<&SquadProfile::Tag>(Key::Tag);
  is.Key<&SquadProfile::CardId>(Key::CardId);
  is.Key<&SquadProfile::LogoId>(Key::LogoId);
  is.Key<&SquadProfile::UserLevel>(Key::UserLevel);
  is.Key<&SquadProfile::ClanLogoId>(Key::ClanLogoId);
}

// Id, name and team are enough for a player; the remaining keys are extras that a table may leave
// out.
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
std::string EventBase::ToString() const {
  return Format("[EventBase: UserID={0} Time={1}]", UserID, Time);
}

std::string AcceptFriendEvent::ToString() const {
  // The base is named explicitly, since a plain ToString() would call this same function without
  // end. The other events do the same. This text and the next three differ in nothing but the name
  // in front.
  return Format("[AcceptFriendEvent: base:{0}]", EventBase::ToString());
}
std::string DeclineFriendEvent::ToString() const {
  return Format("[DeclineFriendEvent: base:{0}]", EventBase::ToString());
}
std::string RemoveFriendEvent::ToString() const {
  return Format("[RemoveFriendEvent: base:{0}]", EventBase::ToString());
}
std::string RemoveInboxEvent::ToString() const {
  return Format("[RemoveInboxEvent: base:{0}]", EventBase::ToString());
}

ENGINE_DESCRIBE(AddFriendEvent) {
  is.Base<EventBase>();
  // The friend stays a raw table and may be missing. The key is the one under which
  // FriendlyListResponse has its whole list; here it holds a single friend.
  is.OptionalKey<&AddFriendEvent::Friend>(Key::Friends);
}
std::string AddFriendEvent::ToString() const {
  return Format("[AddFriendEvent: base:{0} Friend:{1}]", EventBase::ToString(), TextOf(Friend));
}

ENGINE_DESCRIBE(PrivateChatMsgEvent) {
  is.Base<EventBase>();
  is.Key<&PrivateChatMsgEvent::Message>(Key::Message);
}
std::string PrivateChatMsgEvent::ToString() const {
  // The mask replaces the message, but the text still tells who and when through the base part.
  return Format("[PrivateChatMsgEvent: Message={0}, base:{1}]", kHidden, EventBase::ToString());
}

ENGINE_DESCRIBE(ChangePlayerStateEvent) {
  is.Base<EventBase>();
  is.Key<&ChangePlayerStateEvent::State>(Key::State);
}
std::string ChangePlayerStateEvent::ToString() const {
  // The D format prints the number of the state instead of its name.
  return Format("[ChangePlayerStateEvent: State={0:D}, base:{1}]", State, EventBase::ToString());
}

// There is no squad id among the keys: the event tells just the user, through the base, and the
// new team.
ENGINE_DESCRIBE(ChangeTeamSquadEvent) {
  is.Base<EventBase>();
  is.Key<&ChangeTeamSquadEvent::TeamId>(Key::Team);
}
std::string ChangeTeamSquadEvent::ToString() const {
  return Format("[ChangeTeamSquadEvent: TeamId={0}, base:{1}]", TeamId, EventBase::ToString());
}

ENGINE_DESCRIBE(ChatSquadEvent) {
  is.Base<EventBase>();
  is.Key<&ChatSquadEvent::SquadId>(Key::SquadId);
  is.Key<&ChatSquadEvent::Message>(Key::Message);
}
std::string ChatSquadEvent::ToString() const {
  // The squad id is printed, the message is masked as in PrivateChatMsgEvent.
  return Format("[ChatSquadEvent: SquadID={0}, Message={1}, base:{2}]", SquadId, kHidden, EventBase::ToString());
}

ENGINE_DESCRIBE(KickSquadEvent) {
  is.Base<EventBase>();
  is.Key<&KickSquadEvent::SquadId>(Key::SquadId);
  // The key has another name than the field. FromUserId is a second user id, apart from the UserID
  // of the base, and the two must not be mixed up.
  is.Key<&KickSquadEvent::FromUserId>(Key::AuthID);
}
std::string KickSquadEvent::ToString() const {
  return Format("[KickSquadEvent: SquadID={0} FromUserId={1} base:{2}]", SquadId, FromUserId, EventBase::ToString());
}

// The inviter has a key of its own besides the user of the base. Name and tag may be missing, so
// code that shows the invitation has to cope without them.
ENGINE_DESCRIBE(Invite2SquadEvent) {
  is.Base<EventBase>();
  is.Key<&Invite2SquadEvent::SquadId>(Key::SquadId);
  is.Key<&Invite2SquadEvent::InviterId>(Key::InviterId);
  is.OptionalKey<&Invite2SquadEvent::Name>(Key::Name);
  is.OptionalKey<&Invite2SquadEvent::Tag>(Key::Tag);
}
std::string Invite2SquadEvent::ToString() const {
  return Format("[Invite2SquadEvent: SquadID={0}, InviterId={1}, Name={2}, Tag={3}, base:{4}]", SquadId, InviterId,
                Name, Tag, EventBase::ToString());
}

ENGINE_DESCRIBE(LeaveSquadEvent) {
  is.Base<EventBase>();
  is.Key<&LeaveSquadEvent::SquadId>(Key::SquadId);
}
std::string LeaveSquadEvent::ToString() const {
  return Format("[LeaveSquadEvent: SquadID={0} base:{1}]", SquadId, EventBase::ToString());
}

// Besides the base, the squad id is the one required key. The others may be missing, so their
// fields can be left without a value from the server.
ENGINE_DESCRIBE(JoinSquadEvent) {
  is.Base<EventBase>();
  is.Key<&JoinSquadEvent::SquadId>(Key::SquadId);
  is.OptionalKey<&JoinSquadEvent::CardId>(Key::CardId);
  is.OptionalKey<&JoinSquadEvent::LogoId>(Key::LogoId);
  is.OptionalKey<&JoinSquadEvent::UserLevel>(Key::UserLevel);
  is.OptionalKey<&JoinSquadEvent::Name>(Key::Name);
  // Three fields are named differently from their keys: ClanTag, TeamId and Trophies come from
  // Tag, Team and Trophy.
  is.OptionalKey<&JoinSquadEvent::ClanTag>(Key::Tag);
  is.OptionalKey<&JoinSquadEvent::ClanLogoId>(Key::ClanLogoId);
  is.OptionalKey<&JoinSquadEvent::TeamId>(Key::Team);
  is.OptionalKey<&JoinSquadEvent::Trophies>(Key::Trophy);
}
std::string JoinSquadEvent::ToString() const {
  // Trophies is read but does not appear in this text.
  return Format(
      "[JoinSquadEvent: SquadID={0} CardId={1} LogoId={2} Name={3} ClanTag={4} TeamId={5} UserLevel:{6} base:{7}]",
      SquadId, CardId, LogoId, Name, ClanTag, TeamId, UserLevel, EventBase::ToString());
}

// The three options are required together, so an event that changes one of them still has to carry
// the other two.
ENGINE_DESCRIBE(ChangeOptionSquadEvent) {
  is.Base<EventBase>();
  is.Key<&ChangeOptionSquadEvent::LobbyType>(Key::LobbyType);
  is.Key<&ChangeOptionSquadEvent::Mode>(Key::Mode);
  is.Key<&ChangeOptionSquadEvent::Map>(Key::Map);
}
std::string ChangeOptionSquadEvent::ToString() const {
  return Format("[ChangeOptionSquadEvent: LobbyType:{0:D}, Mode:{1:D}, Map:{2}, base:{3}]", LobbyType, Mode, Map,
                EventBase::ToString());
}

ENGINE_DESCRIBE(BattleSquadReadyEvent) {
  is.Base<EventBase>();
  is.Key<&BattleSquadReadyEvent::SquadId>(Key::SquadId);
  is.Key<&BattleSquadReadyEvent::BattleSquadId>(Key::BattleSquadId);
  // Despite the name of the key, the value is the description of the battle server as JSON text,
  // and it is kept unparsed.
  is.Key<&BattleSquadReadyEvent::BattleServerInfoJson>(Key::ServerId);
}
std::string BattleSquadReadyEvent::ToString() const {
  return Format("[BattleSquadReadyEvent: SquadID={0}, BattleSquadId={1}, ServerInfoJson:{2}  base:{3}]", SquadId,
                BattleSquadId, BattleServerInfoJson, EventBase::ToString());
}

// --- answers

ENGINE_DESCRIBE(OperationSquadResponse) {
  is.OptionalKey<&OperationSquadResponse::SquadID>(Key::SquadId);
  is.OptionalKey<&OperationSquadResponse::SquadType>(Key::LobbyType);
  is.OptionalKey<&OperationSquadResponse::GameMode>(Key::Mode);
}
void OperationSquadResponse::ReadRest(const Dictionary& table) {
  MapName = TextOf(table, Key::Map);
}
void OperationSquadResponse::WriteRest(Dictionary& table) const {
  // ReadRest turns a missing map into an empty name. Leaving out the empty name here keeps it
  // missing when the answer is written again.
  if (!MapName.empty()) table.Set(Key::Map, MapName);
}
std::string OperationSquadResponse::ToString() const {
  return Format("[OperationSquadResponse] SquadID={0}, SquadType={1}, GameMode={2}, MapName={3}", SquadID, SquadType,
                GameMode, MapName);
}

ENGINE_DESCRIBE(JoinSquadResponse) {
  is.OptionalKey<&JoinSquadResponse::SquadId>(Key::SquadId);
  is.OptionalKey<&JoinSquadResponse::Players>(Key::Players);
  is.OptionalKey<&JoinSquadResponse::LobbyType>(Key::LobbyType);
  is.OptionalKey<&JoinSquadResponse::Mode>(Key::Mode);
  is.OptionalKey<&JoinSquadResponse::Map>(Key::Map);
  is.OptionalKey<&JoinSquadResponse::SquadOwnerID>(Key::OwnerId);
}
std::string JoinSquadResponse::ToString() const {
  // Tells a missing list from an empty one: the first prints "null", the second just a line break.
  std::string players = Players ? "\n" : "null";
  for (const Dictionary& player : Players.value_or(Entries())) {
    // The raw key comes first here and its name in brackets, the reverse of what TextOf prints.
    for (const auto& [key, value] : player) players += Format("{0}[{2}]:{1} ", key, value, KeyOf(key));
    players += "\n";
  }
  return Format("[JoinSquadResponse] SquadId={0}, LobbyType={1:D}, Mode={2:D}, Map={3}, SquadOwnerID={4}, Players={5}",
                SquadId, LobbyType, Mode, Map, SquadOwnerID, players);
}

ENGINE_DESCRIBE(LeaveSquadResponse) {
  is.OptionalKey<&LeaveSquadResponse::SquadId>(Key::SquadId);
}
std::string LeaveSquadResponse::ToString() const {
  return Format("[LeaveSquadResponse] SquadId = {0} ", SquadId);
}

ENGINE_DESCRIBE(Invite2SquadResponse) {
  is.OptionalKey<&Invite2SquadResponse::UserId>(Key::UserId);
}
std::string Invite2SquadResponse::ToString() const {
  return Format("[Invite2SquadResponse] UserId = {0} ", UserId);
}

ENGINE_DESCRIBE(KickFromSquadResponse) {
  is.OptionalKey<&KickFromSquadResponse::UserId>(Key::UserId);
}
std::string KickFromSquadResponse::ToString() const {
  return Format("[KickFromSquadResponse] UserId = {0} ", UserId);
}

ENGINE_DESCRIBE(OperationChangeTeamSquadResponse) {
  is.OptionalKey<&OperationChangeTeamSquadResponse::UserId>(Key::UserId);
  is.OptionalKey<&OperationChangeTeamSquadResponse::TeamId>(Key::Team);
}
std::string OperationChangeTeamSquadResponse::ToString() const {
  return Format("[OperationChangeTeamSquadResponse] UserId = {0} TeamId = {1}", UserId, TeamId);
}

ENGINE_DESCRIBE(OperationFriendResponse) {
  is.OptionalKey<&OperationFriendResponse::UserId>(Key::UserId);
}
std::string OperationFriendResponse::ToString() const {
  return Format("[OperationFriendResponse] UserId = {0} ", UserId);
}

ENGINE_DESCRIBE(AddFriendRequestResponse) {
  // The user id comes from the base and is optional there, so this answer may lack both the user
  // and the friend.
  is.Base<OperationFriendResponse>();
  is.OptionalKey<&AddFriendRequestResponse::Friend>(Key::Friends);
}
std::string AddFriendRequestResponse::ToString() const {
  return Format("[AddFriendRequestResponse] {0} {1}", TextOf(Friend), OperationFriendResponse::ToString());
}

// The three lists are independent of each other, and one may be missing while the others are
// present.
ENGINE_DESCRIBE(FriendlyListResponse) {
  is.OptionalKey<&FriendlyListResponse::Friends>(Key::Friends);
  is.OptionalKey<&FriendlyListResponse::InboxRequests>(Key::InboxRequests);
  is.OptionalKey<&FriendlyListResponse::OutboxRequests>(Key::OutboxRequests);
}
std::string FriendlyListResponse::ToString() const {
  // A missing list is printed as "null" after its title, while an empty one leaves the title
  // alone.
  return Format("[FriendlyListResponse] {0}", TextOf("Friends", Friends) + TextOf("InboxRequests", InboxRequests) +
                                                  TextOf("OutboxRequests", OutboxRequests));
}

}  // namespace social
