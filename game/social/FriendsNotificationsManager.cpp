/*
 * Counts unread private messages per friend and turns the events of SocialNetworkManager into
 * calls of OnSomeChangesOccurred, which get the user's id, or 0 for a change in the inbox
 * requests. A received message raises the sender's counter; seeing the chat or losing the friend
 * sets it back to zero but keeps the entry.
 */
#include "game/social/FriendsNotificationsManager.h"

#include <algorithm>

#include "game/social/FriendsManager.h"
#include "game/social/net/SocialNetworkManager.h"

void FriendsNotificationsManager::Subscribe() {
  // InitFriendsList calls this for every list it gets. Without ending the earlier subscriptions,
  // each handler would be added again and one message would count as two.
  _subscriptions.End();
  SocialNetworkManager& server = SocialNetworkManager::Instance();
  const auto countRequests = [this](InboxFriendRequest&) {
    OnSomeChangesOccurred(EventType::InboxRequestsCountChanged, 0);
  };
  server.OnInboxFriendRequestReceivedEvent.Add(_subscriptions, countRequests);
  server.OnInboxFriendRequestCanceledEvent.Add(_subscriptions, countRequests);
  server.OnFriendInboxRequestAcceptanceOpDone.Add(_subscriptions, countRequests);
  server.OnFriendInboxRequestRejectionOpDone.Add(_subscriptions, countRequests);
  // A sent message is announced like a received one, but raises no counter.
  server.OnFriendPrivateMsgSendOpDone.Add(
      _subscriptions, [this](Friend& to, const auto&) { OnSomeChangesOccurred(EventType::NewMessages, to.UserID); });
  server.OnPrivateChatMsgReceivedEvent.Add(_subscriptions, [this](Friend& from, const auto&) { CountMessage(from); });
  const auto forget = [this](Friend& gone) { OnChatWithUserHasBeenSeen(gone.UserID); };
  server.OnFriendRemovalOpDone.Add(_subscriptions, forget);
  server.OnRemovedFromFriendsEvent.Add(_subscriptions, forget);
  // Forget friends who were removed while the connection was lost.
  std::erase_if(_newMessagesCount, [](const auto& each) { return !FriendsManager::Instance().IsFriend(each.first); });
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

int FriendsNotificationsManager::GetUserWithNewMessages() const {
  // Entries stay in the map at zero after the chat was seen, so finding one is not enough.
  const auto found = std::ranges::find_if(_newMessagesCount, [](const auto& each) { return each.second > 0; });
  return found == _newMessagesCount.end() ? 0 : found->first;
}

void FriendsNotificationsManager::OnChatWithUserHasBeenSeen(int userID) {
  const auto found = _newMessagesCount.find(userID);
  // A user without an entry has had no message counted, so no event is raised.
  if (found == _newMessagesCount.end()) return;
  found->second = 0;
  OnSomeChangesOccurred(EventType::MessagesHaveBeenSeen, userID);
}
