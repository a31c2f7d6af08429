#pragma once

#include <string>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "game/battle/contracts/Ids.h"
#include "game/core/types/BattleTeam.h"

// This folder has the battle's chat and its panels.

class IBattlePlayer;
class IBattlePlayersList;

// A message in the battle's chat. It is for all players if TargetTeam and TargetActorID are 0.
struct BattleChatMessage {
  ActorId SenderActorID;
  std::string SenderNickName;
  BattleTeam SenderTeam{0};
  std::string Text;
  BattleTeam TargetTeam{0};
  ActorId TargetActorID;
  // The local player's team when the message arrived.
  BattleTeam LocalPlayerTeam{0};
  ActorId LocalPlayerActorID;

  bool IsOwn() const { return SenderActorID == LocalPlayerActorID; }
};

// Sends the player's messages to the battle server, and stores the latest messages that he may read. His own are stored
// when the server sends them back, like all others.
class BattleChatManager : public engine::Object {
 public:
  ENGINE_NESTED_ENUM(MsgTargetMode, int32_t, All, Team);
  static constexpr size_t MAX_HISTORY_SIZE = 15;
  static constexpr int kMaxSentLength = 60, kMaxReceivedLength = 120;  // UTF-16 units

  // These two settings are kept for the next battle.
  static inline MsgTargetMode SelectedBattleMsgTargetMode = MsgTargetMode::Team;
  static inline bool DontDisturbed = false;  // ignores the messages of other players

  // Receives messages until it is destroyed.
  BattleChatManager(const IBattlePlayersList& players, const IBattlePlayer& localPlayer);
  static BattleChatManager* Current();  // null outside of a battle, and for a spectator
  bool HasTeam() const;                 // false in modes without teams, where all players receive each message

  // Sends the text without parts in square brackets. Returns false if nothing is left, or if there is no connection.
  bool SendChatMessage(std::string_view msgText);
  const std::vector<BattleChatMessage>& History() const { return _history; }  // oldest first
  engine::Event<const BattleChatMessage&> OnChatMessageReceivedEvent;

 private:
  void OnChatMessage(uint8_t senderActorID, const std::string& text, uint8_t targetTeam, uint8_t targetActorID);

  engine::Ref<const IBattlePlayersList> _battlePlayersCtrl;
  engine::Ref<const IBattlePlayer> _localPlayer;
  std::vector<BattleChatMessage> _history;
};
