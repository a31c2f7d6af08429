#pragma once

#include <deque>
#include <string>

#include "engine/base/Enum.h"
#include "game/core/singletons/Singleton.h"
#include "game/core/types/BattleTeam.h"

// Chat lines about players who join or leave a battle. No screen shows them; testers find them in the log.
class BattleChat : public Singleton<BattleChat> {
 public:
  ENGINE_NESTED_ENUM(MessageType, uint8_t, JOINED = 255, LEAVE = 254, PUBLIC = 253, INFO = 252, ACHIEVEMENT = 251,
                     PRIVATE = 250, TEAM = 249, COMMAND = 248, BATTLE = 247, SYSTEM = 246);
  struct ChatMessage {
    std::string user, message;
    MessageType type = MessageType::SYSTEM;
    int16_t team = 0;  // 0: no team
    float time = 0;    // seconds of game time
  };

  static void UserJoined(const std::string& userName, BattleTeam team);
  static void UserLeave(const std::string& userName);

  static constexpr size_t kMaxStoredLines = 200;
  const std::deque<ChatMessage>& Messages() const { return _messages; }  // oldest first

 private:
  void Add(ChatMessage message);
  std::deque<ChatMessage> _messages;
};
