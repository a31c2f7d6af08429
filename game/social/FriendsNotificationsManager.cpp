#include "game/social/FriendsNotificationsManager.h"

#include "game/social/Friend.h"
#include "game/social/net/SocialNetworkManager.h"

void FriendsNotificationsManager::Subscribe() {
  _subscriptions.End();
  SocialNetworkManager& server = SocialNetworkManager::Instance();
  const auto countRequests = [this](InboxFriendRequest&) {
    OnSomeChangesOccurred(EventType::InboxRequestsCountChanged, 0);
  };
  server.OnInboxFriendRequestReceivedEvent.Add(_subscriptions, countRequests);
  server.OnInboxFriendRequestCanceledEvent.Add(_subscriptions, countRequests);
  server.OnFriendInboxRequestAcceptanceOpDone.Add(_subscriptions, countRequests);
  server.OnFriendInboxRequestRejectionOpDone.Add(_subscriptions, countRequests);
  const auto countMessage = [this](Friend& other, const auto&) { CountMessage(other); };
  server.OnFriendPrivateMsgSendOpDone.Add(_subscriptions, countMessage);
  server.OnPrivateChatMsgReceivedEvent.Add(_subscriptions, countMessage);
}

void FriendsNotificationsManager::CountMessage(const Friend& other) {
  ++_newMessagesCount[other.UserID];
  OnSomeChangesOccurred(EventType::NewMessages, other.UserID);
}

int FriendsNotificationsManager::GetNewMessagesCount() const {
  int sum = 0;
  for (const auto& [userID, count] : _newMessagesCount) sum += count;
  return sum;
}

int FriendsNotificationsManager::GetNewMessagesCount(int userID) const {
  const auto found = _newMessagesCount.find(userID);
  return found == _newMessagesCount.end() ? 0 : found->second;
}

void FriendsNotificationsManager::OnChatWithUserHasBeenSeen(int userID) {
  const auto found = _newMessagesCount.find(userID);
  if (found == _newMessagesCount.end()) return;
  found->second = 0;
  OnSomeChangesOccurred(EventType::MessagesHaveBeenSeen, userID);
}
