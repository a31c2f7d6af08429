/*
 * Edits a text with keyboard, clipboard and pointer, and shows caret and selection as two images
 * on the text widget. The text is held twice, as UTF-8 in _text and as code points in _characters,
 * which the caret and the anchor index; Set updates both and keeps the two positions in range.
 * Typing, pasting and deleting go through Replace into Set, which raises OnChanged. While focused,
 * each frame handles clipboard, keys, typed text and return in this order, then places the caret.
 */
#include "engine/ui/InputField.h"

#include "engine/base/Time.h"
#include "engine/device/SystemActions.h"
#include "engine/input/Devices.h"
#include "engine/input/NativeDevices.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Theme.h"

namespace engine {

ENGINE_DESCRIBE(InputField) {
  is.Base<Selectable>();
  is.Fields<&InputField::_text, &InputField::_characterLimit, &InputField::_isMultiline, &InputField::_keepsFocus,
            &InputField::_textPart, &InputField::_placeholder>();
}

// Whether the field gets the focus when its screen opens. Not on touch screens, because the on-screen keyboard would
// cover the screen.
static bool HasFocusFromStart(const InputField& field) {
  return field.IsDefault() && !Devices::HasTouchScreen();
}

void InputField::OnEnable() {
  Selectable::OnEnable();
  // _characters is not among the described fields, so it is derived from _text again here.
  _characters = ToCharacters(_text);
  if (_textPart) _textPart->SetWraps(_isMultiline);
  ShowText();
  if (!HasFocusFromStart(*this)) return;
  StartRoutine([this]() -> Routine {
    co_await NextFrame();  // the field must not receive the key that has opened the screen
    Activate();
    // OnFocusChanged puts the caret at the end, so an anchor at 0 selects the whole line and
    // typing replaces it.
    if (!_isMultiline) _anchor = 0;
  });
}

void InputField::SetParts(Text* text, Text* placeholder) {
  _textPart = text;
  _placeholder = placeholder;
  ShowText();
}

void InputField::Deactivate() {
  // Without this check, the call could take the focus from another control.
  if (IsFocused()) Pointer::SetFocus(nullptr);
}
bool InputField::OnBack() {
  if (!IsFocused()) return false;
  Deactivate();
  // True uses up the back key. A field that was focused from the start returns false, so the same
  // key press also closes the screen.
  return !HasFocusFromStart(*this);
}

// --- the text

void InputField::SetText(std::string_view text) {
  Set(ToCharacters(text), true);
}
void InputField::SetTextQuietly(std::string_view text) {
  Set(ToCharacters(text), false);
}

// Brings any new text into its permitted form: a pasted "a\r\nb" becomes "a b" in a single-line
// field, because the line break turns into a space and other control characters are dropped. The
// limit is applied last, and _characters is rebuilt from the truncated result so that both forms
// match. Without a difference to the old text, nothing is shown or raised.
void InputField::Set(std::u32string text, bool raises) {
  if (!_isMultiline) std::ranges::replace(text, U'\n', U' ');
  std::erase_if(text, [](char32_t c) { return c < U' ' && c != U'\n'; });
  std::string written = ToUtf8(text);
  if (_characterLimit > 0) written = CutUtf16(written, static_cast<size_t>(_characterLimit));
  _characters = ToCharacters(written);
  const int length = static_cast<int>(_characters.size());
  _caret = std::min(_caret, length);
  _anchor = std::min(_anchor, length);
  if (written == _text) return;
  _text = std::move(written);
  ShowText();
  // Passes a copy, because a handler may set the text again while others still read the argument.
  if (raises) OnChanged(std::string(_text));
}

// Replaces the characters from `from` up to but not including `to`. With from == to it inserts,
// and with an empty `typed` it deletes.
void InputField::Replace(int from, int to, std::string_view typed) {
  std::u32string text = _characters;
  std::u32string added = ToCharacters(typed);
  // Truncates the inserted text at the limit, not the end of the old text.
  if (_characterLimit > 0) {
    const std::u32string kept = text.substr(0, from) + text.substr(to);
    // With a limit of 10 and 6 units kept, 4 units may be inserted. The text can already exceed a
    // limit that was lowered later; the comparison then gives 0 where the unsigned difference
    // would wrap around.
    const size_t used = CountUtf16(ToUtf8(kept)), limit = static_cast<size_t>(_characterLimit);
    added = ToCharacters(CutUtf16(ToUtf8(added), limit > used ? limit - used : 0));
  }
  text.replace(from, to - from, added);
  const int caret = from + static_cast<int>(added.size());
  // Must precede Set, whose handlers may change the text and with it the caret.
  _caret = _anchor = std::min<int>(caret, static_cast<int>(text.size()));
  _blink = 0;
  Set(std::move(text), true);
}

void InputField::ShowText() {
  if (_textPart) _textPart->SetText(_text);
  if (_placeholder) _placeholder->Owner().SetActive(_text.empty());
}

// --- the keyboard

void InputField::OnFocusChanged(bool isFocused) {
  if (isFocused) {
    // A field that cannot be used gives the focus back at once, before text input starts.
    if (!IsUsable()) return Deactivate();
    Devices::StartText();
    _blink = 0;
    _anchor = _caret = static_cast<int>(_characters.size());
    return;
  }
  Devices::StopText();
  // Drops the selection. ShowCaret then hides both images and scrolls the text back to its
  // beginning.
  _anchor = _caret;
  ShowCaret();
  OnEndEdit(std::string(_text));
}

void InputField::OnFrame() {
  if (!IsFocused()) return;
  _blink += Time::UnscaledDelta();
  HandleClipboard();
  HandleKeys();
  const auto type = [this](std::string_view text) {
    Replace(std::min(_caret, _anchor), std::max(_caret, _anchor), text);
  };
  // The focus is checked again before each step, because a handler of OnChanged may have moved it.
  if (const std::string typed = Devices::TypedText(); !typed.empty() && IsFocused()) type(typed);
  // Handle return after the text, because the last letter and this key may be pressed within one slow frame.
  const bool isReturn = Devices::WasKeyTyped("return") || Devices::WasKeyPressed("keypad enter");
  if (isReturn && IsFocused()) {
    if (_isMultiline) {
      type("\n");
    } else {
      // A copy, so that OnSubmit gets the submitted text even if a handler changes the field when
      // the focus is lost.
      const std::string text = _text;
      if (!_keepsFocus) Deactivate();
      OnSubmit(text);
    }
  }
  if (IsFocused()) ShowCaret();
}

void InputField::MoveCaret(int to, bool selects) {
  _caret = Clamp(to, 0, static_cast<int>(_characters.size()));
  if (!selects) _anchor = _caret;
  // Restarts the blinking, so the caret is visible right after each move.
  _blink = 0;
}

namespace {

// Includes keys released in this frame, because a short press can begin and end within one slow frame.
bool IsHeld(const char* key) {
  const auto is = [&](const std::string& side) {
    return Devices::IsKeyDown(side + key) || Devices::WasKeyReleased(side + key);
  };
  return is("left ") || is("right ");
}

}  // namespace

int InputField::CharacterBeside(int step) const {
  const int length = static_cast<int>(_characters.size());
  const auto isBlank = [&](int i) { return _characters[i] == U' ' || _characters[i] == U'\n'; };
  int at = _caret;
  // The index of the character that the step would cross: at caret 5, this is 5 to the right and 4
  // to the left.
  const auto next = [&] { return step > 0 ? at : at - 1; };
  const auto hasNext = [&] { return next() >= 0 && next() < length; };
  // With control held, the loops skip blanks first and then the word behind them. In "one two",
  // going left from 7 stops at 4, then at 0; going right from 0 stops at 3, then at 7.
  if (!IsHeld("ctrl")) return hasNext() ? at + step : at;
  while (hasNext() && isBlank(next())) at += step;
  while (hasNext() && !isBlank(next())) at += step;
  return at;
}

void InputField::HandleKeys() {
  const bool selects = IsHeld("shift");
  const int from = std::min(_caret, _anchor), to = std::max(_caret, _anchor);
  const int length = static_cast<int>(_characters.size());
  // Without shift, an arrow key reduces a selection to its end on that side: for 2 to 5, left goes
  // to 2 and right to 5.
  if (Devices::WasKeyTyped("left")) MoveCaret(selects || from == to ? CharacterBeside(-1) : from, selects);
  if (Devices::WasKeyTyped("right")) MoveCaret(selects || from == to ? CharacterBeside(1) : to, selects);
  if (Devices::WasKeyTyped("home")) MoveCaret(0, selects);
  if (Devices::WasKeyTyped("end")) MoveCaret(length, selects);
  // Without a selection, deletes what the caret would cross, so a whole word while control is
  // held.
  if (Devices::WasKeyTyped("backspace")) Replace(from == to ? CharacterBeside(-1) : from, to, {});
  if (Devices::WasKeyTyped("delete")) Replace(from, from == to ? CharacterBeside(1) : to, {});
  if (_isMultiline && _textPart) {
    const float line = _textPart->LineHeight();
    // CaretPlace gives the lower end of the line. With a line height of 20, 30 up hits the middle
    // of the line above, and 10 down the middle of the line below.
    const float lines = (Devices::WasKeyTyped("up") ? 1.5f : 0.0f) - (Devices::WasKeyTyped("down") ? 0.5f : 0.0f);
    if (lines != 0) {
      const Vec2 place = _textPart->CaretPlace(_caret) + Vec2{0, line * lines};
      // CaretAt expects a position on the screen, as pointer events deliver it.
      const Vec3 onScreen = _textPart->Owner().TransformPoint({place.x, place.y, 0});
      MoveCaret(_textPart->CaretAt({onScreen.x, onScreen.y}), selects);
    }
  }
}

void InputField::HandleClipboard() {
  if (!IsHeld("ctrl")) return;
  const auto key = [](char letter) { return NativeDevices::KeyWithLabel(letter); };
  const int from = std::min(_caret, _anchor), to = std::max(_caret, _anchor);
  const bool cuts = Devices::WasKeyPressed(key('x'));
  if (Devices::WasKeyPressed(key('a'))) {
    _anchor = 0;
    _caret = static_cast<int>(_characters.size());
  }
  if ((cuts || Devices::WasKeyPressed(key('c'))) && from != to) {
    // The positions count code points, so the part is taken from _characters; in the UTF-8 text
    // they would point to wrong bytes.
    Clipboard::Get().SetText(ToUtf8(std::u32string_view(_characters).substr(from, to - from)));
    if (cuts) Replace(from, to, {});
  }
  if (Devices::WasKeyTyped(key('v'))) Replace(from, to, Clipboard::Get().Text());
}

// --- the pointer

void InputField::OnPointerDown(const PointerEvent& event) {
  Selectable::OnPointerDown(event);
  // Runs after the base class, so the caret moves only if the field has the focus by then. The
  // press also sets the anchor, from which OnDrag extends the selection.
  if (IsFocused() && _textPart) MoveCaret(_textPart->CaretAt(event.position), false);
}
void InputField::OnDrag(const PointerEvent& event) {
  if (IsFocused() && _textPart) MoveCaret(_textPart->CaretAt(event.position), true);
}

// Scrolls a text that is larger than the field, so that the caret is visible. Without focus, the text starts at its
// beginning.
void InputField::KeepCaretInView() {
  const Rect area = _textPart->Rectangle().LocalRect();
  const auto placeOf = [&](int character) { return _textPart->CaretPlace(character) - Vec2{area.x, area.y}; };
  const Vec2 caret = placeOf(_caret), end = placeOf(static_cast<int>(_characters.size()));
  Vec2 scrolled;
  if (IsFocused() && _isMultiline) {
    // Moves only as far as needed to show the caret's line. In an area 100 high with lines of 20,
    // a caret at -30 needs at least 30.
    scrolled.y = Clamp(_scrolled.y, -caret.y, area.height - _textPart->LineHeight() - caret.y);
    scrolled.y = Clamp(scrolled.y, 0.0f, std::max(0.0f, -end.y));
  } else if (IsFocused()) {
    scrolled.x = Clamp(_scrolled.x, caret.x - area.width, caret.x);
    // Limits the scrolling to the end of the text, so that no gap stays behind after deleting. A
    // text that fits is not scrolled.
    scrolled.x = Clamp(scrolled.x, 0.0f, std::max(0.0f, end.x - area.width));
  }
  if (scrolled == _scrolled) return;
  const Vec2 move = scrolled - _scrolled;
  // Moves by the difference, which keeps the position that the widget had before any scrolling.
  _textPart->Rectangle().SetAnchoredPosition(_textPart->Rectangle().AnchoredPosition() + Vec2{-move.x, move.y});
  _scrolled = scrolled;
}

void InputField::ShowCaret() {
  if (!_textPart) return;
  KeepCaretInView();
  const auto part = [&](Ref<Image>& image, const char* name, const Color& color) {
    if (image) return;
    // As children of the text widget, the images move along when it scrolls.
    image = &SceneObject::Create(name, &_textPart->Owner()).AddComponent<Image>();
    image->SetColor(color);
    image->SetPointerTarget(false);
  };
  part(_selectionImage, "Selection", Theme::Current().accent.WithAlpha(0.35f));
  part(_caretImage, "Caret", Theme::Current().accent);
  const Vec2 caret = _textPart->CaretPlace(_caret), anchor = _textPart->CaretPlace(_anchor);
  const float height = _textPart->LineHeight();
  const Rect area = _textPart->Rectangle().LocalRect();
  const auto place = [&](Image& image, Vec2 from, float width) {
    image.Rectangle().SetAnchor({0, 0});
    image.Rectangle().SetPivot({0, 0});
    image.Rectangle().SetSizeDelta({width, height});
    // Caret places are local coordinates of the text; subtracting the corner of its rectangle
    // makes them relative to the anchor at the lower left.
    image.Rectangle().SetAnchoredPosition(from - Vec2{area.x, area.y});
  };
  place(*_caretImage, caret, 2);
  if (IsFocused()) Devices::SetCaretArea(_caretImage->Rectangle().ScreenRect());
  _caretImage->Owner().SetActive(IsFocused() && std::fmod(_blink, 1.0f) < 0.55f);
  // If the selection spans several lines, only its part on the caret's line is shown.
  const float start = anchor.y == caret.y ? std::min(anchor.x, caret.x) : anchor.y > caret.y ? area.x : caret.x;
  // With the anchor on a higher line, the shown part runs from the left edge to the caret; with
  // the anchor on a lower line, from the caret to the right edge.
  const float end = anchor.y == caret.y  ? std::max(anchor.x, caret.x)
                    : anchor.y > caret.y ? caret.x
                                         : area.x + area.width;
  place(*_selectionImage, {start, caret.y}, end - start);
  _selectionImage->Owner().SetActive(IsFocused() && _caret != _anchor);
}

}  // namespace engine
