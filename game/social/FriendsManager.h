#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "game/core/singletons/Singleton.h"
#include "game/net/protocol/SocialRecords.h"
#include "game/social/Friend.h"
#include "game/social/FriendsNotificationsManager.h"

// The local user's friends, and the friend requests in both directions.
//
// SocialNetworkManager updates it with the Process methods, one for each reply or event. They return what the windows
// need; null or false means that nothing changed, and the log has the reason.
class FriendsManager : public Singleton<FriendsManager> {
 public:
  static constexpr int MAX_FRIENDS_COUNT = 50;

  template <class T>
  using List = std::vector<std::unique_ptr<T>>;
  const List<Friend>& Friends() const { return _friends; }
  const List<InboxFriendRequest>& InboxRequests() const { return _inboxFriendRequest; }
  const List<OutboxFriendRequest>& OutboxRequests() const { return _outboxFriendRequest; }
  Friend* FindFriend(int friendID) const;  // null if the user is not a friend
  bool IsFriend(int userID) const { return FindFriend(userID) != nullptr; }
  bool HaveInboxRequest(int userID) const;
  bool HaveOutboxRequest(int userID) const;
  // Returns false for the local user, for friends, and for users who have not answered an earlier request.
  bool CanSendFriendRequest(int userID) const;
  bool CanAddOneMoreFriend() const { return _friends.size() < MAX_FRIENDS_COUNT; }
  bool IsInited() const { return _isInited; }  // whether the server's list has arrived

  FriendsNotificationsManager NotificationsManager;

  // Replaces all lists. Skips invalid entries.
  void InitFriendsList(const social::FriendlyListResponse& data);
  void Clean();

  bool AddLocalUserMessageToFriendConversation(int friendID, const std::string& localUserMsg);

  // Process replies to the local user's operations. An answered request is always removed from its list.
  std::unique_ptr<InboxFriendRequest> ProcessInboxRequestAcceptance(const social::OperationFriendResponse& data);
  std::unique_ptr<InboxFriendRequest> ProcessInboxRequestRejection(const social::OperationFriendResponse& data);
  std::unique_ptr<Friend> ProcessFriendRemoval(const social::OperationFriendResponse& data);
  bool ProcessOutboxRequestSending(const social::AddFriendRequestResponse& data);
  std::unique_ptr<OutboxFriendRequest> ProcessOutboxRequestCancellation(const social::OperationFriendResponse& data);

  // Process events caused by other users.
  std::pair<std::unique_ptr<OutboxFriendRequest>, Friend*> ProcessOutboxRequestAcceptance(
      const social::AcceptFriendEvent& data);
  std::unique_ptr<OutboxFriendRequest> ProcessOutboxRequestRejection(const social::DeclineFriendEvent& data);
  InboxFriendRequest* ProcessInboxRequestReception(const social::AddFriendEvent& data);
  std::unique_ptr<InboxFriendRequest> ProcessInboxRequestCancellation(const social::RemoveInboxEvent& data);
  std::unique_ptr<Friend> ProcessRemovingFromFriends(const social::RemoveFriendEvent& data);
  // Adds the new line at the end of the friend's chat.
  Friend* ProcessPrivateMessageReception(const social::PrivateChatMsgEvent& data);
  // Returns the friend whose state has changed. Also null if the user is no friend, but has a pending request.
  Friend* ProcessFriendOnlineStatusChanging(const social::ChangePlayerStateEvent& data);

 private:
  Friend* MakeFriend(const Player& request);  // null if the user is already a friend

  List<Friend> _friends;
  List<InboxFriendRequest> _inboxFriendRequest;
  List<OutboxFriendRequest> _outboxFriendRequest;
  bool _isInited = false;
};
