#pragma once

#include "engine/base/Enum.h"

// Codes of the clan server's protocol.
namespace clan {

// Operations and events use the same numbers. Those from UpgradeClan on are actions that the web server has approved
// and signed.
ENGINE_ENUM(OperationCode, uint8_t, Squad = 99, UnJoin = 100, ChatMsg = 200, ChangeState = 201, GetStates = 202,
            UpgradeClan = 242, ChangeLogo = 243, ChangeAccess = 244, BlueprintDonate = 245, BlueprintRequest = 246,
            ChangeDescription = 247, ChangeNameTag = 248, Leave = 249, ChangeMemberLevel = 250, Remove = 251,
            DeclineInvite = 252, AcceptInvite = 253, AddInvite = 254, Join = 255);

// The keys of all tables. In events, AuthID is the acting user.
ENGINE_ENUM(ParameterCode, uint8_t, ClanId = 1, Signature = 2, ClanLevel = 7, Players = 8, ServerIpV4 = 9, RoomId = 10,
            MemberMaxCount = 87, InviterId = 88, InvitedId = 89, Trophy = 90, MemberLevel = 91, MemberId = 92,
            BPCount = 93, BPMaxCount = 94, BPRequestId = 95, BPId = 96, Tag = 97, Name = 98, Description = 99,
            Message = 100, AccessType = 101, AccessLevel = 102, AccessTrophy = 103, UserLevel = 104, Logo = 105,
            ApplicationVersion = 235, Time = 239, AuthKey = 240, AuthID = 241, Data = 250, Code = 251);

}  // namespace clan

// The ranks of a clan's members, in ascending order of their permissions.
ENGINE_ENUM(MemberAccessLevel, int32_t, None, Visitor, User, Moder, Admin, Owner);

// How players can join a clan.
ENGINE_ENUM(ClanAccessType, int32_t, Any = -1, Disable, ByInvite, Open);
