#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

namespace engine {

// A text that the player writes: with caret, selection, clipboard, and a length limit.
class InputField : public Selectable, public DragHandler {
 public:
  const std::string& GetText() const { return _text; }
  void SetText(std::string_view text);  // cut to the limit; raises OnChanged for a new text
  void SetTextQuietly(std::string_view text);

  // In UTF-16 units, as the servers count; 0: no limit.
  int CharacterLimit() const { return _characterLimit; }
  void SetCharacterLimit(int limit);
  bool IsMultiline() const { return _isMultiline; }
  void SetMultiline(bool multiline);

  // Takes the keyboard, or gives it back.
  void Activate();
  void Deactivate();

  Event<const std::string&> OnChanged;
  Event<const std::string&> OnSubmit;   // return
  Event<const std::string&> OnEndEdit;  // it lost the keyboard, for whatever reason

  Text* TextPart() const { return _textPart.Get(); }
  // The placeholder shows while the text is empty.
  void SetParts(Text* text, Text* placeholder);

  void OnPointerDown(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  static void Describe(ClassBuilder<InputField>& is);

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  void OnFocusChanged(bool isFocused) override;

 private:
  void Set(std::string text, bool raises);
  void Insert(std::string_view typed);
  void Erase(int from, int to);
  void MoveCaret(int to, bool selects);
  bool HandleKeys();
  void Show();

  std::string _text;
  int _characterLimit = 0;
  bool _isMultiline = false;
  Ref<Text> _textPart, _placeholder;

  int _caret = 0, _anchor = 0;  // code points; the selection lies between them
  float _blink = 0;
  Ref<Image> _caretImage, _selectionImage;
};

}  // namespace engine
