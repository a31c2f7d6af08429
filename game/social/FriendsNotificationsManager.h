#pragma once

#include <map>
#include <memory>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

class Friend;

// Counts the lines of private chats that the player has not seen, and tells when the badges of the friends windows
// change.
class FriendsNotificationsManager : public engine::Object {
 public:
  ENGINE_NESTED_ENUM(EventType, int32_t, None, NewMessages, MessagesHaveBeenSeen, InboxRequestsCountChanged);
  // What changed, and whose messages.
  engine::Event<EventType, int> OnSomeChangesOccurred;

  // Follows the social connection, however often it is called.
  void Subscribe();
  void Unsubscribe() { _subscriptions.End(); }
  void Clean() { _newMessagesCount.clear(); }

  int GetNewMessagesCount() const;
  int GetNewMessagesCount(int userID) const;
  int GetUserWithNewMessages() const;  // 0: none
  void OnChatWithUserHasBeenSeen(int userID);

 private:
  void CountMessage(const Friend& other);

  std::map<int, int> _newMessagesCount;  // by friend
  engine::Subscriptions _subscriptions;
};
