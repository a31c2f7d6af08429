#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/wire/Record.h"
#include "game/net/protocol/ClanProtocol.h"

// The clan server's events for the online members of a clan, and its responses.
namespace clan {

struct EventBase {
  int UserID = 0;    // the user who acted, or whom the event is about
  int64_t Time = 0;  // date of the event, in seconds since 1970 by the clan server's clock
  static void Describe(engine::ClassBuilder<EventBase>& is);
};

// The common fields of events about a new member.
struct IClanMemberInfoContainer : EventBase {
  std::string Name;
  int MemberID = 0;
  int Trophies = 0;
  MemberAccessLevel MemberLevel = MemberAccessLevel::None;
  int UserLevel = 0;
};

// A user joined the clan. The event's user is the new member.
struct EvJoin : IClanMemberInfoContainer {
  static constexpr OperationCode Code = OperationCode::Join;
  int ClanID = 0;
  void ReadRest(const engine::Dictionary&) { MemberID = UserID; }
  static void Describe(engine::ClassBuilder<EvJoin>& is);
};

// The event's user accepted another user's request to join.
struct EvAcceptInvite : IClanMemberInfoContainer {
  static constexpr OperationCode Code = OperationCode::AcceptInvite;
  static void Describe(engine::ClassBuilder<EvAcceptInvite>& is);
};

// A user requests to join the clan.
struct EvAddInvite : EventBase {
  static constexpr OperationCode Code = OperationCode::AddInvite;
  int InvitedId = 0;
  int Trophy = 0;
  std::string Name;
  int16_t UserLvl = 0;
  static void Describe(engine::ClassBuilder<EvAddInvite>& is);
};

struct EvDeclineInvite : EventBase {
  static constexpr OperationCode Code = OperationCode::DeclineInvite;
  int InviterId = 0;
  int InvitedId = 0;
  static void Describe(engine::ClassBuilder<EvDeclineInvite>& is);
};

// The event's user removed a member.
struct EvRemove : EventBase {
  static constexpr OperationCode Code = OperationCode::Remove;
  int MemberID = 0;
  std::string Name;
  static void Describe(engine::ClassBuilder<EvRemove>& is);
};

struct EvChangeMemberLevel : EventBase {
  static constexpr OperationCode Code = OperationCode::ChangeMemberLevel;
  int MemberId = 0;
  MemberAccessLevel MemberLevel = MemberAccessLevel::None;
  static void Describe(engine::ClassBuilder<EvChangeMemberLevel>& is);
};

struct EvLeave : EventBase {
  static constexpr OperationCode Code = OperationCode::Leave;
  std::string Name;
  static void Describe(engine::ClassBuilder<EvLeave>& is);
};

struct EvChangeNameTag : EventBase {
  static constexpr OperationCode Code = OperationCode::ChangeNameTag;
  std::string Name;
  std::string Tag;
  static void Describe(engine::ClassBuilder<EvChangeNameTag>& is);
};

struct EvChangeDescription : EventBase {
  static constexpr OperationCode Code = OperationCode::ChangeDescription;
  std::string Description;
  static void Describe(engine::ClassBuilder<EvChangeDescription>& is);
};

// A member requests copies of a blueprint from the others.
struct EvBlueprintRequest : EventBase {
  static constexpr OperationCode Code = OperationCode::BlueprintRequest;
  int RequestId = 0;
  int BlueprintId = 0;
  int MaxCount = 0;
  static void Describe(engine::ClassBuilder<EvBlueprintRequest>& is);
};

struct EvDonateBlueprint : EventBase {
  static constexpr OperationCode Code = OperationCode::BlueprintDonate;
  int RequestId = 0;
  int Count = 0;
  static void Describe(engine::ClassBuilder<EvDonateBlueprint>& is);
};

struct EvChangeAccess : EventBase {
  static constexpr OperationCode Code = OperationCode::ChangeAccess;
  ClanAccessType AccessType = ClanAccessType::Disable;
  int AccessLevel = 0;  // minimum level to join
  int AccessTrophy = 0;
  static void Describe(engine::ClassBuilder<EvChangeAccess>& is);
};

struct EvChangeLogo : EventBase {
  static constexpr OperationCode Code = OperationCode::ChangeLogo;
  int Logo = 0;
  static void Describe(engine::ClassBuilder<EvChangeLogo>& is);
};

struct EvUpgradeClan : EventBase {
  static constexpr OperationCode Code = OperationCode::UpgradeClan;
  int ClanLevel = 0;
  int MemberMaxCount = 0;
  static void Describe(engine::ClassBuilder<EvUpgradeClan>& is);
};

struct EvChatMessage : EventBase {
  static constexpr OperationCode Code = OperationCode::ChatMsg;
  std::string Message;
  std::string Name;  // the sender's name
  static void Describe(engine::ClassBuilder<EvChatMessage>& is);
};

// A member is online. RoomId is the member's battle room, or 0.
struct EvChangeState : EventBase {
  static constexpr OperationCode Code = OperationCode::ChangeState;
  int RoomId = 0;
  int ServerIpV4 = 0;  // see ServerConfig::ServerIPToInt
  static void Describe(engine::ClassBuilder<EvChangeState>& is);
};

// A member went offline.
struct EvUnjoin : EventBase {
  static constexpr OperationCode Code = OperationCode::UnJoin;
};

// --- Responses

// The battle room of a member.
struct GetStatesItemResponse {
  int MemberId = 0;
  int RoomId = 0;
  int ServerIpv4 = 0;
  static void Describe(engine::ClassBuilder<GetStatesItemResponse>& is);
};

struct GetStatesResponse {
  std::vector<GetStatesItemResponse> States;  // only of members who are online
  static void Describe(engine::ClassBuilder<GetStatesResponse>& is);
};

// A member of the clan accepted the local user's request to join.
struct LocalUserJoinRequestAcceptedResponse {
  int ClanID = 0;
  static void Describe(engine::ClassBuilder<LocalUserJoinRequestAcceptedResponse>& is);
};

}  // namespace clan
