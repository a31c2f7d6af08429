#pragma once

#include <string>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "game/battle/contracts/Ids.h"
#include "game/core/types/BattleTeam.h"

// This folder is the battle's chat, and the panels in which it is read and written.

class IBattlePlayer;
class IBattlePlayersList;

// A team or an actor that is 0 is nobody in particular.
struct BattleChatMessage {
  ActorId SenderActorID;
  std::string SenderNickName;
  BattleTeam SenderTeam{0};
  std::string Text;
  BattleTeam TargetTeam{0};
  ActorId TargetActorID;
  // As they were when it arrived.
  BattleTeam LocalPlayerTeam{0};
  ActorId LocalPlayerActorID;

  bool IsOwn() const { return SenderActorID == LocalPlayerActorID; }
};

// Sends what the player writes to the battle server, and keeps the latest lines that were meant for him. His own come
// back from the server like any other.
class BattleChatManager : public engine::Object {
 public:
  ENGINE_NESTED_ENUM(MsgTargetMode, int32_t, All, Team);
  static constexpr size_t MAX_HISTORY_SIZE = 15;
  static constexpr int kMaxSentLength = 60, kMaxReceivedLength = 120;  // UTF-16 units

  // The two settings last from one battle to the next.
  static inline MsgTargetMode SelectedBattleMsgTargetMode = MsgTargetMode::Team;
  static inline bool DontDisturbed = false;  // the player hears only himself

  // The chat listens for as long as the manager lives.
  BattleChatManager(const IBattlePlayersList& players, const IBattlePlayer& localPlayer);
  static BattleChatManager* Current();  // the running battle's; a spectator has none
  bool HasTeam() const;                 // the player; where all fight against all, everybody hears him

  // False when nothing went out: there is no connection, or the text is all marks.
  bool SendChatMessage(std::string_view msgText);
  const std::vector<BattleChatMessage>& History() const { return _history; }  // the oldest first
  engine::Event<const BattleChatMessage&> OnChatMessageReceivedEvent;

 private:
  void OnChatMessage(uint8_t senderActorID, const std::string& text, uint8_t targetTeam, uint8_t targetActorID);

  engine::Ref<const IBattlePlayersList> _battlePlayersCtrl;
  engine::Ref<const IBattlePlayer> _localPlayer;
  std::vector<BattleChatMessage> _history;
};
