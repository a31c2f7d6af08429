#pragma once

#include "engine/base/Enum.h"

// Codes of the social server's protocol: squads, friends, private chat and online status.
namespace social {

ENGINE_ENUM(OperationCode, uint8_t, ChangeSquadOption = 192, ChangeTeamSquad = 193, ChatMessageSquad = 194,
            GetStateSquad = 195, KickFromSquad = 196, Invite2Squad = 197, LeaveSquad = 198, JoinSquad = 199,
            CreateSquad = 200, ReadyBattleSquad = 201, ChangeState = 210, PrivateChatMessage = 245,
            RemoveOutboxRequest = 250, RemoveFriend = 251, AddFriendRequest = 252, DeclineFriendRequest = 253,
            AcceptFriendRequest = 254, FriendList = 255);

// Some events have the same number as an unrelated operation.
ENGINE_ENUM(EventCode, uint8_t, ChangePlayerState = 90, AddFriend = 100, AcceptFriend = 101, DeclineFriend = 102,
            RemoveFriend = 103, PrivateChat = 105, RemoveInbox = 106, ChangeOptionSquad = 193, ChatMessageSquad = 194,
            ChangeTeamSquad = 195, KickFromSquad = 196, Invite2Squad = 197, LeaveSquad = 198, JoinSquad = 199,
            ReadyBattleSquad = 201);

// The keys of all tables. AuthID is also the user who kicked a squad member.
ENGINE_ENUM(ParameterCode, uint8_t, ClanId = 1, State = 7, Players = 8, ServerIpV4 = 9, RoomId = 10, SquadId = 11,
            UserId = 12, ServerId = 13, Data = 14, BattleSquadId = 15, Team = 16, LobbyType = 17, Mode = 18, Map = 19,
            Friends = 20, InboxRequests = 21, OutboxRequests = 22, OwnerId = 87, InviterId = 88, Trophy = 90, Tag = 97,
            Name = 98, Message = 100, UserLevel = 104, CardId = 105, LogoId = 106, ClanLogoId = 107,
            ApplicationVersion = 235, Time = 239, AuthKey = 240, AuthID = 241);

ENGINE_ENUM(ReturnCode, int16_t, Ok = 0, AuthNotExist = -1, AuthNotFull = -2, AuthInvalid = -3, SystemError = -5,
            UnkownOperation = -10, InvalidOperation = -11, UserNotFound = -20, SquadAlreadyExist = -50,
            SquadNotExist = -51, SquadMemberLimit = -52);

// Open: the squad joins a ranked battle. Private: the owner assigns the members to teams for a battle of their own.
ENGINE_ENUM(SquadLobbyType, int32_t, NotInited = -1, Open, Private);

}  // namespace social

ENGINE_ENUM(UserOnlineStatus, uint8_t, Offline, Online, InBattle);
