#pragma once

#include "engine/scene/SceneObject.h"

struct BattleChatMessage;
namespace engine {
class Text;
}

// One line of the chat: sender, recipients and text.
class BaseBattleChatMessageV2 : public engine::Component {
 public:
  void Fill(const BattleChatMessage& message);
  static void Describe(engine::ClassBuilder<BaseBattleChatMessageV2>& is);

 private:
  engine::Ref<engine::Text> _label;
  engine::Color _localUserSenderColor = engine::Color::FromBytes(0xFF, 0xDC, 0x50);
  engine::Color _teammateSenderColor = engine::Color::FromBytes(0x4C, 0xC3, 0xFF);
  engine::Color _enemySenderColor = engine::Color::FromBytes(0xFF, 0x6A, 0x59);
  engine::Color _targetAllColor, _targetTeamColor = _teammateSenderColor;
};
using HUDChatMsgItemViewV2 = BaseBattleChatMessageV2;
