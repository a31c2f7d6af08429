#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/ui/List.h"

namespace engine {
class Button;
class InputField;
class LocalisedText;
class ScrollView;
class Text;
}  // namespace engine

// A line of a talk.
class ChatLineView : public engine::Component {
 public:
  void Fill(const std::string& markedText, std::optional<int64_t> age);
  static void Describe(engine::ClassBuilder<ChatLineView>& is);

 private:
  engine::Ref<engine::Text> _label;
  engine::Ref<engine::LocalisedText> _age;
};

// A talk with the field for the player's next line: "Menu/Chat". It stays at the newest line, unless the player reads
// further up.
//
//   _chat->OnWritten = [](const std::string& text) { return SquadController::Instance().SendChatMessage(text); };
//   _chat->Fill(lines);   // all of them, after any change
class ChatView : public engine::Component {
 public:
  static constexpr size_t kShownLines = 100;  // the last ones
  struct Line {
    int senderID = 0;
    std::string sender;  // without one, the line tells what has happened
    std::string text;
    std::string title;                // of the sender, behind his name
    std::optional<int64_t> age = {};  // seconds; nothing where nobody knows
  };
  void Fill(const std::vector<Line>& lines);
  void ScrollToNewest();  // also when another talk begins

  // False keeps what the player has written in the field.
  std::function<bool(const std::string&)> OnWritten;
  void ClearInput();
  void Write();  // the keys go into the field from now on
  // `hintTerm` says what to write, or why nothing can be written.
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
  int _framesToNewest = 0;  // until the layout has settled
};
