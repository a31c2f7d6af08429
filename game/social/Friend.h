#pragma once

#include <vector>

#include "game/profile/user/Player.h"

// A friend request to the local user (inbox), and one that the local user sent (outbox). Both describe the other user.
class InboxFriendRequest : public Player {};
class OutboxFriendRequest : public Player {};

// A line of a private chat.
struct FriendChatMessage {
  int SenderID = 0;
  std::string Text;
};

class Friend : public Player {
 public:
  Friend() = default;
  explicit Friend(const Player& request) : Player(request) {}

  // The latest lines of the private chat are kept, up to this number, oldest first. They are lost when the friendship
  // or the game ends.
  static constexpr size_t kMaxStoredLines = 200;
  const std::vector<FriendChatMessage>& Conversation() const { return _conversation; }
  const FriendChatMessage& AddMessage(FriendChatMessage message) {
    if (_conversation.size() == kMaxStoredLines) _conversation.erase(_conversation.begin());
    return _conversation.emplace_back(std::move(message));
  }
  const FriendChatMessage* GetLastMessageFromLocalUser() const;  // null if there is none
  void TakeConversationOf(Friend& earlier) { _conversation = std::move(earlier._conversation); }

 private:
  std::vector<FriendChatMessage> _conversation;
};
