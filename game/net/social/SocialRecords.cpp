#include "game/net/social/SocialRecords.h"

#include "engine/base/Format.h"

using namespace engine;
using Key = social::ParameterCode;

namespace social {

namespace {

constexpr const char* kHidden = "***";

// Some servers send names and maps as numbers.
std::string TextOf(const Dictionary& table, Key key) {
  const Value* value = table.Find(key);
  return value && !value->IsNull() ? value->ToString() : "";
}

Key KeyOf(const Value& key) {
  return key.Is<uint8_t>() ? key.As<Key>() : Key{};
}

std::string TextOf(const Dictionary& entry) {
  std::string text;
  for (const auto& [key, value] : entry) text += Format("{2}[{0}]:{1} ", key, value, KeyOf(key));
  return text;
}

std::string TextOf(const std::optional<Dictionary>& entry) {
  return "Friend:\n" + (entry ? TextOf(*entry) : "null");
}

std::string TextOf(const char* title, const std::optional<Entries>& entries) {
  std::string text = Format("{0}:\n", title);
  if (!entries) return text + "null";
  for (size_t i = 0; i < entries->size(); ++i) text += Format("#{0, -3}{1}\n", i + 1, TextOf((*entries)[i]));
  return text;
}

}  // namespace

// --- records inside of others

ENGINE_DESCRIBE(FriendEntry) {
  is.Key(Key::UserId, "UserId", &FriendEntry::UserId);
  is.Key(Key::UserLevel, "UserLevel", &FriendEntry::UserLevel);
  is.Key(Key::Trophy, "Trophy", &FriendEntry::Trophy);
  is.OptionalKey(Key::State, "State", &FriendEntry::State);
}
void FriendEntry::ReadRest(const Dictionary& table) {
  table.At(Key::Name);
  Name = TextOf(table, Key::Name);
}
void FriendEntry::WriteRest(Dictionary& table) const {
  table.Set(Key::Name, Name);
}

ENGINE_DESCRIBE(SquadProfile) {
  is.Key(Key::Name, "Name", &SquadProfile::Name);
  is.OptionalKey(Key::Tag, "Tag", &SquadProfile::Tag);
  is.Key(Key::CardId, "CardId", &SquadProfile::CardId);
  is.Key(Key::LogoId, "LogoId", &SquadProfile::LogoId);
  is.Key(Key::UserLevel, "UserLevel", &SquadProfile::UserLevel);
  is.Key(Key::ClanLogoId, "ClanLogoId", &SquadProfile::ClanLogoId);
}

ENGINE_DESCRIBE(SquadPlayerEntry) {
  is.Key(Key::UserId, "UserId", &SquadPlayerEntry::UserId);
  is.Key(Key::Name, "Name", &SquadPlayerEntry::Name);
  is.Key(Key::Team, "Team", &SquadPlayerEntry::Team);
  is.OptionalKey(Key::Tag, "Tag", &SquadPlayerEntry::Tag);
  is.OptionalKey(Key::CardId, "CardId", &SquadPlayerEntry::CardId);
  is.OptionalKey(Key::LogoId, "LogoId", &SquadPlayerEntry::LogoId);
  is.OptionalKey(Key::UserLevel, "UserLevel", &SquadPlayerEntry::UserLevel);
  is.OptionalKey(Key::Trophy, "Trophy", &SquadPlayerEntry::Trophy);
  is.OptionalKey(Key::ClanLogoId, "ClanLogoId", &SquadPlayerEntry::ClanLogoId);
}

// --- events

ENGINE_DESCRIBE(EventBase) {
  is.Key(Key::UserId, "UserID", &EventBase::UserID);
  is.Key(Key::Time, "Time", &EventBase::Time);
}
std::string EventBase::ToString() const {
  return Format("[EventBase: UserID={0} Time={1}]", UserID, Time);
}

std::string AcceptFriendEvent::ToString() const {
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
  is.OptionalKey(Key::Friends, "Friend", &AddFriendEvent::Friend);
}
std::string AddFriendEvent::ToString() const {
  return Format("[AddFriendEvent: base:{0} Friend:{1}]", EventBase::ToString(), TextOf(Friend));
}

ENGINE_DESCRIBE(PrivateChatMsgEvent) {
  is.Base<EventBase>();
  is.Key(Key::Message, "Message", &PrivateChatMsgEvent::Message);
}
std::string PrivateChatMsgEvent::ToString() const {
  return Format("[PrivateChatMsgEvent: Message={0}, base:{1}]", kHidden, EventBase::ToString());
}

ENGINE_DESCRIBE(ChangePlayerStateEvent) {
  is.Base<EventBase>();
  is.Key(Key::State, "State", &ChangePlayerStateEvent::State);
}
std::string ChangePlayerStateEvent::ToString() const {
  return Format("[ChangePlayerStateEvent: State={0:D}, base:{1}]", State, EventBase::ToString());
}

ENGINE_DESCRIBE(ChangeTeamSquadEvent) {
  is.Base<EventBase>();
  is.Key(Key::Team, "TeamId", &ChangeTeamSquadEvent::TeamId);
}
std::string ChangeTeamSquadEvent::ToString() const {
  return Format("[ChangeTeamSquadEvent: TeamId={0}, base:{1}]", TeamId, EventBase::ToString());
}

ENGINE_DESCRIBE(ChatSquadEvent) {
  is.Base<EventBase>();
  is.Key(Key::SquadId, "SquadId", &ChatSquadEvent::SquadId);
  is.Key(Key::Message, "Message", &ChatSquadEvent::Message);
}
std::string ChatSquadEvent::ToString() const {
  return Format("[ChatSquadEvent: SquadID={0}, Message={1}, base:{2}]", SquadId, kHidden, EventBase::ToString());
}

ENGINE_DESCRIBE(KickSquadEvent) {
  is.Base<EventBase>();
  is.Key(Key::SquadId, "SquadId", &KickSquadEvent::SquadId);
  is.Key(Key::AuthID, "FromUserId", &KickSquadEvent::FromUserId);
}
std::string KickSquadEvent::ToString() const {
  return Format("[KickSquadEvent: SquadID={0} FromUserId={1} base:{2}]", SquadId, FromUserId, EventBase::ToString());
}

ENGINE_DESCRIBE(Invite2SquadEvent) {
  is.Base<EventBase>();
  is.Key(Key::SquadId, "SquadId", &Invite2SquadEvent::SquadId);
  is.Key(Key::InviterId, "InviterId", &Invite2SquadEvent::InviterId);
  is.OptionalKey(Key::Name, "Name", &Invite2SquadEvent::Name);
  is.OptionalKey(Key::Tag, "Tag", &Invite2SquadEvent::Tag);
}
std::string Invite2SquadEvent::ToString() const {
  return Format("[Invite2SquadEvent: SquadID={0}, InviterId={1}, Name={2}, Tag={3}, base:{4}]", SquadId, InviterId,
                Name, Tag, EventBase::ToString());
}

ENGINE_DESCRIBE(LeaveSquadEvent) {
  is.Base<EventBase>();
  is.Key(Key::SquadId, "SquadId", &LeaveSquadEvent::SquadId);
}
std::string LeaveSquadEvent::ToString() const {
  return Format("[LeaveSquadEvent: SquadID={0} base:{1}]", SquadId, EventBase::ToString());
}

ENGINE_DESCRIBE(JoinSquadEvent) {
  is.Base<EventBase>();
  is.Key(Key::SquadId, "SquadId", &JoinSquadEvent::SquadId);
  is.OptionalKey(Key::CardId, "CardId", &JoinSquadEvent::CardId);
  is.OptionalKey(Key::LogoId, "LogoId", &JoinSquadEvent::LogoId);
  is.OptionalKey(Key::UserLevel, "UserLevel", &JoinSquadEvent::UserLevel);
  is.OptionalKey(Key::Name, "Name", &JoinSquadEvent::Name);
  is.OptionalKey(Key::Tag, "ClanTag", &JoinSquadEvent::ClanTag);
  is.OptionalKey(Key::ClanLogoId, "ClanLogoId", &JoinSquadEvent::ClanLogoId);
  is.OptionalKey(Key::Team, "TeamId", &JoinSquadEvent::TeamId);
  is.OptionalKey(Key::Trophy, "Trophies", &JoinSquadEvent::Trophies);
}
std::string JoinSquadEvent::ToString() const {
  return Format(
      "[JoinSquadEvent: SquadID={0} CardId={1} LogoId={2} Name={3} ClanTag={4} TeamId={5} UserLevel:{6} base:{7}]",
      SquadId, CardId, LogoId, Name, ClanTag, TeamId, UserLevel, EventBase::ToString());
}

ENGINE_DESCRIBE(ChangeOptionSquadEvent) {
  is.Base<EventBase>();
  is.Key(Key::LobbyType, "LobbyType", &ChangeOptionSquadEvent::LobbyType);
  is.Key(Key::Mode, "Mode", &ChangeOptionSquadEvent::Mode);
  is.Key(Key::Map, "Map", &ChangeOptionSquadEvent::Map);
}
std::string ChangeOptionSquadEvent::ToString() const {
  return Format("[ChangeOptionSquadEvent: LobbyType:{0:D}, Mode:{1:D}, Map:{2}, base:{3}]", LobbyType, Mode, Map,
                EventBase::ToString());
}

ENGINE_DESCRIBE(BattleSquadReadyEvent) {
  is.Base<EventBase>();
  is.Key(Key::SquadId, "SquadId", &BattleSquadReadyEvent::SquadId);
  is.Key(Key::BattleSquadId, "BattleSquadId", &BattleSquadReadyEvent::BattleSquadId);
  is.Key(Key::ServerId, "BattleServerInfoJson", &BattleSquadReadyEvent::BattleServerInfoJson);
}
std::string BattleSquadReadyEvent::ToString() const {
  return Format("[BattleSquadReadyEvent: SquadID={0}, BattleSquadId={1}, ServerInfoJson:{2}  base:{3}]", SquadId,
                BattleSquadId, BattleServerInfoJson, EventBase::ToString());
}

// --- answers

ENGINE_DESCRIBE(OperationSquadResponse) {
  is.OptionalKey(Key::SquadId, "SquadID", &OperationSquadResponse::SquadID);
  is.OptionalKey(Key::LobbyType, "SquadType", &OperationSquadResponse::SquadType);
  is.OptionalKey(Key::Mode, "GameMode", &OperationSquadResponse::GameMode);
}
void OperationSquadResponse::ReadRest(const Dictionary& table) {
  MapName = TextOf(table, Key::Map);
}
void OperationSquadResponse::WriteRest(Dictionary& table) const {
  if (!MapName.empty()) table.Set(Key::Map, MapName);
}
std::string OperationSquadResponse::ToString() const {
  return Format("[OperationSquadResponse] SquadID={0}, SquadType={1}, GameMode={2}, MapName={3}", SquadID, SquadType,
                GameMode, MapName);
}

ENGINE_DESCRIBE(JoinSquadResponse) {
  is.OptionalKey(Key::SquadId, "SquadId", &JoinSquadResponse::SquadId);
  is.OptionalKey(Key::Players, "Players", &JoinSquadResponse::Players);
  is.OptionalKey(Key::LobbyType, "LobbyType", &JoinSquadResponse::LobbyType);
  is.OptionalKey(Key::Mode, "Mode", &JoinSquadResponse::Mode);
  is.OptionalKey(Key::Map, "Map", &JoinSquadResponse::Map);
  is.OptionalKey(Key::OwnerId, "SquadOwnerID", &JoinSquadResponse::SquadOwnerID);
}
std::string JoinSquadResponse::ToString() const {
  std::string players = Players ? "\n" : "null";
  for (const Dictionary& player : Players.value_or(Entries())) {
    for (const auto& [key, value] : player) players += Format("{0}[{2}]:{1} ", key, value, KeyOf(key));
    players += "\n";
  }
  return Format("[JoinSquadResponse] SquadId={0}, LobbyType={1:D}, Mode={2:D}, Map={3}, SquadOwnerID={4}, Players={5}",
                SquadId, LobbyType, Mode, Map, SquadOwnerID, players);
}

ENGINE_DESCRIBE(LeaveSquadResponse) {
  is.OptionalKey(Key::SquadId, "SquadId", &LeaveSquadResponse::SquadId);
}
std::string LeaveSquadResponse::ToString() const {
  return Format("[LeaveSquadResponse] SquadId = {0} ", SquadId);
}

ENGINE_DESCRIBE(Invite2SquadResponse) {
  is.OptionalKey(Key::UserId, "UserId", &Invite2SquadResponse::UserId);
}
std::string Invite2SquadResponse::ToString() const {
  return Format("[Invite2SquadResponse] UserId = {0} ", UserId);
}

ENGINE_DESCRIBE(KickFromSquadResponse) {
  is.OptionalKey(Key::UserId, "UserId", &KickFromSquadResponse::UserId);
}
std::string KickFromSquadResponse::ToString() const {
  return Format("[KickFromSquadResponse] UserId = {0} ", UserId);
}

ENGINE_DESCRIBE(OperationChangeTeamSquadResponse) {
  is.OptionalKey(Key::UserId, "UserId", &OperationChangeTeamSquadResponse::UserId);
  is.OptionalKey(Key::Team, "TeamId", &OperationChangeTeamSquadResponse::TeamId);
}
std::string OperationChangeTeamSquadResponse::ToString() const {
  return Format("[OperationChangeTeamSquadResponse] UserId = {0} TeamId = {1}", UserId, TeamId);
}

ENGINE_DESCRIBE(OperationFriendResponse) {
  is.OptionalKey(Key::UserId, "UserId", &OperationFriendResponse::UserId);
}
std::string OperationFriendResponse::ToString() const {
  return Format("[OperationFriendResponse] UserId = {0} ", UserId);
}

ENGINE_DESCRIBE(AddFriendRequestResponse) {
  is.Base<OperationFriendResponse>();
  is.OptionalKey(Key::Friends, "Friend", &AddFriendRequestResponse::Friend);
}
std::string AddFriendRequestResponse::ToString() const {
  return Format("[AddFriendRequestResponse] {0} {1}", TextOf(Friend), OperationFriendResponse::ToString());
}

ENGINE_DESCRIBE(FriendlyListResponse) {
  is.OptionalKey(Key::Friends, "Friends", &FriendlyListResponse::Friends);
  is.OptionalKey(Key::InboxRequests, "InboxRequests", &FriendlyListResponse::InboxRequests);
  is.OptionalKey(Key::OutboxRequests, "OutboxRequests", &FriendlyListResponse::OutboxRequests);
}
std::string FriendlyListResponse::ToString() const {
  return Format("[FriendlyListResponse] {0}", TextOf("Friends", Friends) + TextOf("InboxRequests", InboxRequests) +
                                                  TextOf("OutboxRequests", OutboxRequests));
}

}  // namespace social
