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

// The two toggles that choose the recipients: the player's team or all players.
class ChatTargetToggles : public engine::Component {
 public:
  engine::Event<bool> OnChanged;  // true if the recipients are the player's team

  void OnCreate() override;
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<ChatTargetToggles>& is);

 private:
  engine::Ref<engine::Toggle> _teamToggle, _allToggle;
};

// The chat's history and the input field. Used by the panel and by the popup.
class BattleChatView : public engine::Component {
 public:
  void OnChatMessage(const BattleChatMessage& message);
  int NewMsgCount() const { return _newMsgCount; }  // messages of other players since the view was hidden
  engine::InputField& Input() const { return *_msgInput; }
  // Sends the text to the recipients that are chosen in the current battle's chat.
  static void Send(const std::string& text);

  void OnCreate() override;
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<BattleChatView>& is);

 private:
  void SendLine();

  engine::Ref<engine::InputField> _msgInput;
  engine::Ref<engine::Toggle> _dontDisterbedToggle;
  engine::Ref<BaseBattleChatMessageV2> _msgItem;  // the template of a row; inactive
  bool _isNewestOnTop = false;

  std::vector<engine::Ref<BaseBattleChatMessageV2>> _chatMsgItems;
  size_t _shownCount = 0;  // number of messages since the view was shown; selects the row to reuse
  int _newMsgCount = 0;
};
