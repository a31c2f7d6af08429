#pragma once

#include <vector>

#include "game/social/Player.h"

// A user who asks the local one to be friends, and one whom he asked.
class InboxFriendRequest : public Player {};
class OutboxFriendRequest : public Player {};

// One line of a private chat.
struct FriendChatMessage {
  int SenderID = 0;
  std::string Text;
};

class Friend : public Player {
 public:
  Friend() = default;
  explicit Friend(const Player& request) : Player(request) {}

  // The private chat, oldest line first. It lasts as long as the friend's record.
  const std::vector<FriendChatMessage>& Conversation() const { return _conversation; }
  const FriendChatMessage& AddMessage(FriendChatMessage message) {
    return _conversation.emplace_back(std::move(message));
  }
  const FriendChatMessage* GetLastMessageFromLocalUser() const;  // or null

 private:
  std::vector<FriendChatMessage> _conversation;
};
