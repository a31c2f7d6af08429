#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/wire/Record.h"
#include "game/core/types/GameModeType.h"
#include "game/net/protocol/SocialProtocol.h"

// Records that the client and the social server exchange. Their ToString texts go to the log and to error popups, so
// they must not include chat messages.
namespace social {

// --- Records within others

// Another user, as stored in the lists of friends and friend requests.
struct FriendEntry {
  int UserId = 0;
  std::string Name;
  int16_t UserLevel = 0;
  int Trophy = 0;
  int State = 0;  // a UserOnlineStatus, sent as an int; missing in friend requests

  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<FriendEntry>& is);
};

// The data of a player that other squad members can see.
struct SquadProfile {
  std::string Name;
  std::string Tag;  // the clan's tag; empty without a clan
  int CardId = 0, LogoId = 0;
  int16_t UserLevel = 0;
  int ClanLogoId = 0;
  static void Describe(engine::ClassBuilder<SquadProfile>& is);
};

// A squad member, in the response to a player who joins the squad.
struct SquadPlayerEntry {
  int UserId = 0;
  std::string Name;
  int Team = 0;
  std::string Tag;
  int CardId = 0, LogoId = 0;
  int16_t UserLevel = 0;
  int Trophy = 0;
  int ClanLogoId = 0;
  bool operator==(const SquadPlayerEntry&) const = default;
  static void Describe(engine::ClassBuilder<SquadPlayerEntry>& is);
};

// A list whose records are decoded one by one, so that a damaged record does not affect the others.
using Entries = std::vector<engine::Dictionary>;

// --- Events

struct EventBase {
  int UserID = 0;    // the user whom the event is about
  int64_t Time = 0;  // server time; only for comparisons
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

// The other user withdrew a friend request.
struct RemoveInboxEvent : EventBase {
  static constexpr EventCode Code = EventCode::RemoveInbox;
};

// Another user sent the local user a friend request.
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
  int FromUserId = 0;  // the user who kicked the member
  static void Describe(engine::ClassBuilder<KickSquadEvent>& is);
};

struct Invite2SquadEvent : EventBase {
  static constexpr EventCode Code = EventCode::Invite2Squad;
  int SquadId = 0;
  int InviterId = 0;
  std::string Name, Tag;  // the inviter's name, and the tag of the inviter's clan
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

// A battle server has reserved a room for the squad.
struct BattleSquadReadyEvent : EventBase {
  static constexpr EventCode Code = EventCode::ReadyBattleSquad;
  int SquadId = 0;
  int BattleSquadId = 0;
  std::string BattleServerInfoJson;  // see ServerConfig::TryParseServerInfo
  static void Describe(engine::ClassBuilder<BattleSquadReadyEvent>& is);
};

// --- Responses. If a request is refused, any key may be missing.

// Response to creating a squad, sending a chat message, and starting the squad's battle.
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
  std::optional<Entries> Players;  // SquadPlayerEntry records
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
  int UserId = 0;  // the invited user
  static void Describe(engine::ClassBuilder<Invite2SquadResponse>& is);
};

struct KickFromSquadResponse {
  int UserId = 0;  // the kicked user
  static void Describe(engine::ClassBuilder<KickFromSquadResponse>& is);
};

struct OperationChangeTeamSquadResponse {
  int UserId = 0;
  int TeamId = 0;
  static void Describe(engine::ClassBuilder<OperationChangeTeamSquadResponse>& is);
};

// Response to all friend operations on one other user.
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
  std::optional<Entries> InboxRequests;   // from other users to the local one
  std::optional<Entries> OutboxRequests;  // from the local user to others
  static void Describe(engine::ClassBuilder<FriendlyListResponse>& is);
};

}  // namespace social
