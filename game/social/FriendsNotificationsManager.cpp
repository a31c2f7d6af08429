#include "game/social/FriendsNotificationsManager.h"

#include "game/social/Friend.h"
#include "game/social/net/SocialNetworkManager.h"

void FriendsNotificationsManager::Subscribe() {
  _subscription = std::make_unique<engine::Object>();
  SocialNetworkManager& server = SocialNetworkManager::Instance();
  const auto countRequests = [this](InboxFriendRequest&) {
    OnSomeChangesOccurred(EventType::InboxRequestsCountChanged, 0);
  };
  server.OnInboxFriendRequestReceivedEvent.Add(_subscription.get(), countRequests);
  server.OnInboxFriendRequestCanceledEvent.Add(_subscription.get(), countRequests);
  server.OnFriendInboxRequestAcceptanceOpDone.Add(_subscription.get(), countRequests);
  server.OnFriendInboxRequestRejectionOpDone.Add(_subscription.get(), countRequests);
  const auto countMessage = [this](Friend& other, const auto&) { CountMessage(other); };
  server.OnFriendPrivateMsgSendOpDone.Add(_subscription.get(), countMessage);
  server.OnPrivateChatMsgReceivedEvent.Add(_subscription.get(), countMessage);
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
