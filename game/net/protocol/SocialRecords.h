#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/wire/Record.h"
#include "game/core/types/GameModeType.h"
#include "game/net/protocol/SocialProtocol.h"

// What travels between the client and the social server. The texts are for the log and for error popups, so they do not
// show what players write to each other.
namespace social {

// --- Records inside of others

// Another user as the lists of friends and of friend requests hold him.
struct FriendEntry {
  int UserId = 0;
  std::string Name;
  int16_t UserLevel = 0;
  int Trophy = 0;
  int State = 0;  // a UserOnlineStatus, a byte elsewhere; requests lack it

  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<FriendEntry>& is);
};

// What a player shows the other members of a squad.
struct SquadProfile {
  std::string Name;
  std::string Tag;  // of the clan, empty without one
  int CardId = 0, LogoId = 0;
  int16_t UserLevel = 0;
  int ClanLogoId = 0;
  static void Describe(engine::ClassBuilder<SquadProfile>& is);
};

// A member in the answer to whoever joins.
struct SquadPlayerEntry {
  int UserId = 0;
  std::string Name;
  int Team = 0;
  std::string Tag;
  int CardId = 0, LogoId = 0;
  int16_t UserLevel = 0;
  int Trophy = 0;
  int ClanLogoId = 0;
  static void Describe(engine::ClassBuilder<SquadPlayerEntry>& is);
};

using Entries = std::vector<engine::Dictionary>;  // undecoded: a bad one must not spoil the others

// --- Events

struct EventBase {
  int UserID = 0;    // whom the event is about
  int64_t Time = 0;  // on the server's clock, for comparing
  static void Describe(engine::ClassBuilder<EventBase>& is);
};

// The other user accepted the local user's friend request.
struct AcceptFriendEvent : EventBase {
  static constexpr EventCode Code = EventCode::AcceptFriend;
};

struct DeclineFriendEvent : EventBase {
  static constexpr EventCode Code = EventCode::DeclineFriend;
};

// A friend ended the friendship.
struct RemoveFriendEvent : EventBase {
  static constexpr EventCode Code = EventCode::RemoveFriend;
};

// The other user withdrew his friend request.
struct RemoveInboxEvent : EventBase {
  static constexpr EventCode Code = EventCode::RemoveInbox;
};

// Another user asks the local one to be friends.
struct AddFriendEvent : EventBase {
  static constexpr EventCode Code = EventCode::AddFriend;
  std::optional<engine::Dictionary> Friend;  // a FriendEntry
  static void Describe(engine::ClassBuilder<AddFriendEvent>& is);
};

struct PrivateChatMsgEvent : EventBase {
  static constexpr EventCode Code = EventCode::PrivateChat;
  std::string Message;
  static void Describe(engine::ClassBuilder<PrivateChatMsgEvent>& is);
};

struct ChangePlayerStateEvent : EventBase {
  static constexpr EventCode Code = EventCode::ChangePlayerState;
  UserOnlineStatus State = UserOnlineStatus::Offline;
  static void Describe(engine::ClassBuilder<ChangePlayerStateEvent>& is);
};

struct ChangeTeamSquadEvent : EventBase {
  static constexpr EventCode Code = EventCode::ChangeTeamSquad;
  int TeamId = 0;
  static void Describe(engine::ClassBuilder<ChangeTeamSquadEvent>& is);
};

struct ChatSquadEvent : EventBase {
  static constexpr EventCode Code = EventCode::ChatMessageSquad;
  int SquadId = 0;
  std::string Message;
  static void Describe(engine::ClassBuilder<ChatSquadEvent>& is);
};

struct KickSquadEvent : EventBase {
  static constexpr EventCode Code = EventCode::KickFromSquad;
  int SquadId = 0;
  int FromUserId = 0;  // who kicked
  static void Describe(engine::ClassBuilder<KickSquadEvent>& is);
};

struct Invite2SquadEvent : EventBase {
  static constexpr EventCode Code = EventCode::Invite2Squad;
  int SquadId = 0;
  int InviterId = 0;
  std::string Name, Tag;  // the inviter's, and that of his clan
  static void Describe(engine::ClassBuilder<Invite2SquadEvent>& is);
};

struct LeaveSquadEvent : EventBase {
  static constexpr EventCode Code = EventCode::LeaveSquad;
  int SquadId = 0;
  static void Describe(engine::ClassBuilder<LeaveSquadEvent>& is);
};

struct JoinSquadEvent : EventBase {
  static constexpr EventCode Code = EventCode::JoinSquad;
  int SquadId = 0;
  int CardId = 0, LogoId = 0;
  int16_t UserLevel = 0;
  std::string Name, ClanTag;
  int ClanLogoId = 0;
  int TeamId = 0;
  int Trophies = 0;
  static void Describe(engine::ClassBuilder<JoinSquadEvent>& is);
};

struct ChangeOptionSquadEvent : EventBase {
  static constexpr EventCode Code = EventCode::ChangeOptionSquad;
  SquadLobbyType LobbyType = SquadLobbyType::Open;
  GameModeType Mode = GameModeType::NONE;
  std::string Map;  // system name
  static void Describe(engine::ClassBuilder<ChangeOptionSquadEvent>& is);
};

// The battle server has room for the squad.
struct BattleSquadReadyEvent : EventBase {
  static constexpr EventCode Code = EventCode::ReadyBattleSquad;
  int SquadId = 0;
  int BattleSquadId = 0;
  std::string BattleServerInfoJson;  // see ServerConfig::TryParseServerInfo
  static void Describe(engine::ClassBuilder<BattleSquadReadyEvent>& is);
};

// --- Answers. A refusal may lack every key.

// To the creation of a squad, a chat line, and the start of its battle.
struct OperationSquadResponse {
  int SquadID = 0;
  SquadLobbyType SquadType = SquadLobbyType::NotInited;
  GameModeType GameMode = GameModeType::NONE;
  std::string MapName;

  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<OperationSquadResponse>& is);
};

struct JoinSquadResponse {
  int SquadId = 0;
  std::optional<Entries> Players;  // of SquadPlayerEntry
  SquadLobbyType LobbyType = SquadLobbyType::Open;
  GameModeType Mode = GameModeType::NONE;
  std::string Map;
  int SquadOwnerID = 0;
  static void Describe(engine::ClassBuilder<JoinSquadResponse>& is);
};

struct LeaveSquadResponse {
  int SquadId = 0;
  static void Describe(engine::ClassBuilder<LeaveSquadResponse>& is);
};

struct Invite2SquadResponse {
  int UserId = 0;  // who was invited
  static void Describe(engine::ClassBuilder<Invite2SquadResponse>& is);
};

struct KickFromSquadResponse {
  int UserId = 0;  // who was kicked
  static void Describe(engine::ClassBuilder<KickFromSquadResponse>& is);
};

struct OperationChangeTeamSquadResponse {
  int UserId = 0;
  int TeamId = 0;
  static void Describe(engine::ClassBuilder<OperationChangeTeamSquadResponse>& is);
};

// To everything about friends that names one other user.
struct OperationFriendResponse {
  int UserId = 0;
  static void Describe(engine::ClassBuilder<OperationFriendResponse>& is);
};

struct AddFriendRequestResponse : OperationFriendResponse {
  std::optional<engine::Dictionary> Friend;  // a FriendEntry
  static void Describe(engine::ClassBuilder<AddFriendRequestResponse>& is);
};

struct FriendlyListResponse {
  std::optional<Entries> Friends;
  std::optional<Entries> InboxRequests;   // of users who asked the local one
  std::optional<Entries> OutboxRequests;  // of users whom he asked
  static void Describe(engine::ClassBuilder<FriendlyListResponse>& is);
};

}  // namespace social
