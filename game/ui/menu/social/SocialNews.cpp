#include "game/ui/menu/social/SocialNews.h"

#include "game/social/FriendsManager.h"
#include "game/social/net/SocialNetworkManager.h"
#include "game/startup/ConnectionManager.h"

using namespace engine;

void FollowFriends(const Object* owner, const std::function<void()>& refresh) {
  const auto follow = [&](auto&... events) { (events.Add(owner, [refresh](auto&&...) { refresh(); }), ...); };
  SocialNetworkManager& social = ConnectionManager::SocialNetworkManager();
  follow(social.OnConnectedEvent, social.OnDisconnectedEvent, social.OnFriendsListInitedOpDone,
         social.OnFriendInboxRequestAcceptanceOpDone, social.OnFriendInboxRequestRejectionOpDone,
         social.OnFriendRemovalOpDone, social.OnFriendOutboxRequestSendOpDone, social.OnFriendPrivateMsgSendOpDone,
         social.OnOutboxFriendRequestAcceptedEvent, social.OnOutboxFriendRequestRejectedEvent,
         social.OnOutboxFriendRequestCanceledEvent, social.OnInboxFriendRequestReceivedEvent,
         social.OnInboxFriendRequestCanceledEvent, social.OnRemovedFromFriendsEvent,
         social.OnPrivateChatMsgReceivedEvent, social.OnFriendOnlineStatusChangedEvent);
  follow(FriendsManager::Instance().NotificationsManager.OnSomeChangesOccurred);
}
