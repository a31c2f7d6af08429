/*
 * Connects a view's refresh function to groups of events about friends, squads and clans. The
 * three public functions differ in the events they list; FollowAll does the subscribing for them.
 * A view that shows data changed by an event outside its group won't be refreshed, so new events
 * have to be added here.
 */
#include "game/ui/menu/social/SocialNews.h"

#include "game/social/FriendsManager.h"
#include "game/social/SquadController.h"
#include "game/social/SquadInvitationManager.h"
#include "game/social/net/SocialNetworkManager.h"
#include "game/social/net/clan/ClanNetworkManager.h"
#include "game/startup/ConnectionManager.h"

using namespace engine;

namespace {

// The fold expression adds one receiver to each event in turn. The generic lambda accepts whatever
// arguments an event carries and drops them, so events of different signatures fit in one call.
// Each receiver holds its own copy of refresh.
template <class... Events>
void FollowAll(const Object* owner, const std::function<void()>& refresh, Events&... events) {
  (events.Add(owner, [refresh](auto&&...) { refresh(); }), ...);
}

}  // namespace

void FollowFriends(const Object* owner, const std::function<void()>& refresh) {
  SocialNetworkManager& social = ConnectionManager::SocialNetworkManager();
  // Covers results of the player's own operations as well as events caused by others. The last
  // entry reports changes in unread messages, which is how marking a chat as read refreshes the
  // window.
  FollowAll(owner, refresh, social.OnConnectedEvent, social.OnDisconnectedEvent, social.OnFriendsListInitedOpDone,
            social.OnFriendInboxRequestAcceptanceOpDone, social.OnFriendInboxRequestRejectionOpDone,
            social.OnFriendRemovalOpDone, social.OnFriendOutboxRequestSendOpDone, social.OnFriendPrivateMsgSendOpDone,
            social.OnOutboxFriendRequestAcceptedEvent, social.OnOutboxFriendRequestRejectedEvent,
            social.OnOutboxFriendRequestCanceledEvent, social.OnInboxFriendRequestReceivedEvent,
            social.OnInboxFriendRequestCanceledEvent, social.OnRemovedFromFriendsEvent,
            social.OnPrivateChatMsgReceivedEvent, social.OnFriendOnlineStatusChangedEvent,
            FriendsManager::Instance().NotificationsManager.OnSomeChangesOccurred);
}

void FollowSquad(const Object* owner, const std::function<void()>& refresh) {
  SquadController& squads = SquadController::Instance();
  SquadInvitationManager& invitations = ConnectionManager::SquadInvitationManager();
  // Invitations have their own manager, so its two events are listed next to those of the squad.
  FollowAll(owner, refresh, squads.OnLocalUserCreatedNewSquadEvent, squads.OnLocalUserJoinedEvent,
            squads.OnNewMemberJoinedEvent, squads.OnMemberLeftEvent, squads.OnMemberHasBeenKickedEvent,
            squads.OnMemberTeamChangedEvent, squads.OnMemberProfileChangedEvent, squads.OnSquadMapHasBeenChangedEvent,
            invitations.OnSentInvitationAddedEvent, invitations.OnSentInvitationRemovedEvent);
}

void FollowClanPresence(const Object* owner, const std::function<void()>& refresh) {
  ClanNetworkManager& clan = ConnectionManager::ClanNetworkManager();
  FollowAll(owner, refresh, clan.OnInviteAcceptedEvent, clan.OnNewMemberJoinedEvent, clan.OnClanMemberLeftEvent,
            clan.OnClanMemberRemovedEvent, clan.OnMemberStateChangedEvent, clan.OnMembersStatesUpdatedEvent);
}
