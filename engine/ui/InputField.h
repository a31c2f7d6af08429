#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

namespace engine {

// A text input field with caret, selection, clipboard and length limit. If it is the default control, it gets the focus
// when its screen opens, and the back key also closes the screen.
class InputField : public Selectable, public DragHandler, public BackHandler {
 public:
  const std::string& GetText() const { return _text; }
  void SetText(std::string_view text);  // truncated to the limit; raises OnChanged if the text differs
  void SetTextQuietly(std::string_view text);

  // In UTF-16 units, as the servers count; 0: no limit.
  int CharacterLimit() const { return _characterLimit; }
  void SetCharacterLimit(int limit) { _characterLimit = limit; }
  bool IsMultiline() const { return _isMultiline; }
  void SetMultiline(bool multiline) { _isMultiline = multiline; }
  // Whether the field keeps the focus after the player has pressed return, for example in a chat.
  void SetKeepsFocus(bool keeps) { _keepsFocus = keeps; }

  // Gives the field the keyboard focus, or removes it.
  void Activate() { Pointer::SetFocus(this); }
  void Deactivate();

  Event<const std::string&> OnChanged;
  Event<const std::string&> OnSubmit;   // raised when the player presses return
  Event<const std::string&> OnEndEdit;  // raised when the field has lost the focus

  Text* TextPart() const { return _textPart.Get(); }
  // Sets the widgets for the text and for the placeholder, which is visible while the text is empty.
  void SetParts(Text* text, Text* placeholder);

  void OnPointerDown(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  bool OnBack() override;
  static void Describe(ClassBuilder<InputField>& is);

 protected:
  void OnEnable() override;
  void OnFrame() override;
  void OnFocusChanged(bool isFocused) override;

 private:
  // These functions count characters as code points.
  void Set(std::u32string text, bool raises);
  void Replace(int from, int to, std::string_view typed);
  void MoveCaret(int to, bool selects);
  // The caret's next position in this direction: one character away, or one word while control is held.
  int CharacterBeside(int step) const;
  void HandleKeys();
  void HandleClipboard();
  void ShowText();
  void ShowCaret();
  void KeepCaretInView();

  std::string _text;
  int _characterLimit = 0;
  bool _isMultiline = false, _keepsFocus = false;
  Ref<Text> _textPart, _placeholder;

  std::u32string _characters;
  int _caret = 0, _anchor = 0;  // the selection lies between them
  float _blink = 0;             // seconds since the caret moved
  Vec2 _scrolled;               // how far a long text is scrolled to the left and up
  Ref<Image> _caretImage, _selectionImage;
};

}  // namespace engine
