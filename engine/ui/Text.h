#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/ui/Graphic.h"

namespace engine {

ENGINE_ENUM(TextAlign, uint8_t, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight);
// What becomes of a text that is larger than its rectangle.
ENGINE_ENUM(TextOverflow, uint8_t, Show, Cut, Ellipsis);
ENGINE_ENUM(FontFace, uint8_t, Regular, Bold, Title);

// A text. Marks change a part of it: <color=#RRGGBB> or <color=#RRGGBBAA> or a colour's name, <size=20>, <b>, and
// <link=id> for a part that LinkAt finds; each ends with its </mark>. <lt> is a "<" that begins none. What is
// no mark stands as it is.
class Text : public Graphic {
 public:
  const std::string& GetText() const { return _text; }
  void SetText(std::string_view text);
  bool IsRich() const { return _isRich; }
  void SetRich(bool rich);  // false: marks are text too, as names and chat lines from other players want it

  // For what a player wrote, within a text that has marks: it will read as it is.
  static std::string WithoutMarks(std::string_view text);
  void SetUpperCase(bool isUpperCase);  // shown in capitals

  float FontSize() const { return _fontSize; }  // canvas units
  void SetFontSize(float size);
  FontFace Face() const { return _face; }
  void SetFace(FontFace face);
  TextAlign Align() const { return _align; }
  void SetAlign(TextAlign align);
  bool Wraps() const { return _wraps; }
  void SetWraps(bool wraps);
  TextOverflow Overflow() const { return _overflow; }
  void SetOverflow(TextOverflow overflow);
  // Shrinks the text, down to this size, until it fits its rectangle without breaking a word; 0: it keeps its size.
  float BestFitMinSize() const { return _bestFitMinSize; }
  void SetBestFitMinSize(float size);
  float LineSpacing() const { return _lineSpacing; }  // a factor
  void SetLineSpacing(float spacing);

  // The id of the link there, or an empty text. A text that shall hear clicks must be a pointer target first.
  std::string LinkAt(Vec2 screenPoint);
  // The character before which a caret comes to stand. Characters are counted without the marks.
  int CaretAt(Vec2 screenPoint);
  // Where a caret before this character stands: its lower end, from the rectangle's pivot.
  Vec2 CaretPlace(int character);
  float LineHeight() const;

  Vec2 PreferredSize(float maxWidth) override;
  static void Describe(ClassBuilder<Text>& is);
  Text();
  ~Text() override;

 protected:
  void Draw(Painter& painter) override;

 private:
  struct Layout;
  // The lines as they stand in a rectangle of this size.
  const Layout& Arrange(Vec2 size);
  void Change();

  std::string _text;
  bool _isRich = true, _wraps = true, _isUpperCase = false;
  FontFace _face = FontFace::Regular;
  TextAlign _align = TextAlign::Left;
  TextOverflow _overflow = TextOverflow::Show;
  float _fontSize = 24, _bestFitMinSize = 0, _lineSpacing = 1;
  std::unique_ptr<Layout> _layout;
};

// Keeps the text of its object in the player's language.
//
//   _timeLeft->SetParameter("VALUE", "12:30");   // for "Ends in {[VALUE]}"
class LocalisedText : public Component {
 public:
  static LocalisedText& Of(Text& text);  // added where it has none

  const std::string& Term() const { return _term; }
  void SetTerm(std::string_view term);
  // Shows at once; a parameter that the text does not name changes nothing. Marks in the value are plain text.
  void SetParameter(std::string_view name, std::string_view value);
  void SetMarkedParameter(std::string_view name, std::string_view value);  // for a value of the game's own
  void Refresh();

  static void Describe(ClassBuilder<LocalisedText>& is);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  std::string _term;
  std::vector<std::pair<std::string, std::string>> _parameters;
};

}  // namespace engine
