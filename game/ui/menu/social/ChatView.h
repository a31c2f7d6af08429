#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/ui/List.h"
#include "game/net/protocol/SocialProtocol.h"

namespace engine {
class Button;
class InputField;
class LocalisedText;
class ScrollView;
class Text;
}  // namespace engine

// A line of a chat.
class ChatLineView : public engine::Component {
 public:
  void Fill(const std::string& markedText, std::optional<int64_t> age);
  static void Describe(engine::ClassBuilder<ChatLineView>& is);

 private:
  engine::Ref<engine::Text> _label;
  engine::Ref<engine::LocalisedText> _age;
};

// A chat with an input field, from the template "Menu/Chat". Scrolls to new lines, unless the player has scrolled up.
//
//   _chat->OnWritten = [](const std::string& text) { return SquadController::Instance().SendChatMessage(text); };
//   _chat->Fill(lines);   // all lines, after any change
class ChatView : public engine::Component {
 public:
  static constexpr size_t kShownLines = 100;  // only the newest lines are shown
  struct Line {
    int senderID = 0;
    std::string sender;  // empty for lines about events
    std::string text;
    std::string title;                // the sender's rank, shown after the name
    std::optional<int64_t> age = {};  // seconds; not shown if unknown
    // The sender's current status, shown after the rank. Offline: not shown.
    UserOnlineStatus status = UserOnlineStatus::Offline;
  };
  void Fill(const std::vector<Line>& lines);
  void ScrollToNewest();  // also call it when another conversation is shown

  // Sends a line. Return false to keep the text in the input field.
  std::function<bool(const std::string&)> OnWritten;
  void ClearInput();
  void Write();  // gives the input field the keyboard focus
  // `hintTerm` is the placeholder, or the reason why the field is disabled.
  void SetWritable(bool isWritable, std::string_view hintTerm);

  void OnSendBtnClicked();
  void OnCreate() override;
  void OnEnable() override { ScrollToNewest(); }
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<ChatView>& is);

 private:
  bool IsAtNewest() const;

  engine::ListOf<ChatLineView> _lines;
  engine::Ref<engine::ScrollView> _scroll;
  engine::Ref<engine::InputField> _msgInput;
  engine::Ref<engine::LocalisedText> _hint;
  engine::Ref<engine::Button> _sendMsg;
  engine::Ref<engine::SceneObject> _newest;
  std::string _lastText;
  size_t _linesCount = 0;
  int _framesToNewest = 0;  // scrolls for several frames, until the layout is final
};
