#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

class BaseBattleChatMessageV2;
struct BattleChatMessage;
namespace engine {
class InputField;
class Toggle;
}  // namespace engine

// The two toggles that choose whom the player writes to. They show the chat's choice whenever they wake.
class ChatTargetToggles : public engine::Component {
 public:
  engine::Event<bool> OnChanged;  // with whether it is the team

  void OnCreate() override;
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<ChatTargetToggles>& is);

 private:
  engine::Ref<engine::Toggle> _teamToggle, _allToggle;
};

// The chat's history, and the field for a new line. The panel and the popup are both made of it.
class BattleChatView : public engine::Component {
 public:
  void OnChatMessage(const BattleChatMessage& message);
  int NewMsgCount() const { return _newMsgCount; }  // from the others, since it fell asleep
  engine::InputField& Input() const { return *_msgInput; }
  // Through the running battle's chat.
  static void Send(const std::string& text);

  void OnCreate() override;
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<BattleChatView>& is);

 private:
  void SendLine();

  engine::Ref<engine::InputField> _msgInput;
  engine::Ref<engine::Toggle> _dontDisterbedToggle;
  engine::Ref<BaseBattleChatMessageV2> _msgItem;  // sleeps; its copies stand beside it
  bool _isNewestOnTop = false;

  std::vector<engine::Ref<BaseBattleChatMessageV2>> _chatMsgItems;
  size_t _shownCount = 0;  // since it woke: the rows are used in turn
  int _newMsgCount = 0;
};
