#pragma once

#include <map>
#include <memory>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

class Friend;

// Counts unread private messages, and raises an event when badges about friends change.
class FriendsNotificationsManager : public engine::Object {
 public:
  ENGINE_NESTED_ENUM(EventType, int32_t, None, NewMessages, MessagesHaveBeenSeen, InboxRequestsCountChanged);
  // The type, and the id of the friend whose messages changed.
  engine::Event<EventType, int> OnSomeChangesOccurred;

  // Subscribes to the social connection. Idempotent.
  void Subscribe();
  void Unsubscribe() { _subscriptions.End(); }
  void Clean() { _newMessagesCount.clear(); }

  int GetNewMessagesCount() const;
  int GetNewMessagesCount(int userID) const;
  int GetUserWithNewMessages() const;  // id of a friend with unread messages; 0: none
  void OnChatWithUserHasBeenSeen(int userID);

 private:
  void CountMessage(const Friend& other);

  std::map<int, int> _newMessagesCount;  // by the friend's id
  engine::Subscriptions _subscriptions;
};
