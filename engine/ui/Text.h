#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/ui/Graphic.h"

namespace engine {

ENGINE_ENUM(TextAlign, uint8_t, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight);
// What happens to a text that does not fit into its rectangle.
ENGINE_ENUM(TextOverflow, uint8_t, Show, Cut, Ellipsis);
ENGINE_ENUM(FontFace, uint8_t, Regular, Bold, Title);

// A text with optional markup: <color=#RRGGBB>, <color=#RRGGBBAA> or <color=NAME>, <size=20>, <b>, and <link=id> for
// LinkAt. Each mark ends with its closing tag, such as </b>. Write <lt> for a "<" that does not start a mark. Unknown
// marks are shown as text.
class Text : public Graphic {
 public:
  const std::string& GetText() const { return _text; }
  void SetText(std::string_view text);
  bool IsRich() const { return _isRich; }
  void SetRich(bool rich);  // false: shows marks as text; use it for names and chat messages of other players

  // Escapes marks in text written by players, so that it can be inserted into a text with markup.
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
  // The minimum font size. If it is set, the text shrinks down to it until it fits its rectangle without breaking a
  // word. 0: the text does not shrink.
  float BestFitMinSize() const { return _bestFitMinSize; }
  void SetBestFitMinSize(float size);
  float LineSpacing() const { return _lineSpacing; }  // factor of the normal line height
  void SetLineSpacing(float spacing);

  // Returns the id of the link at this point, or an empty string. To receive clicks, the text must be a pointer target.
  std::string LinkAt(Vec2 screenPoint);
  // Returns the caret position nearest to this point, as the index of the character after it. Marks are not counted.
  int CaretAt(Vec2 screenPoint);
  // Returns the lower end of the caret before this character, relative to the pivot of the rectangle.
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
  // Returns the layout of the lines for a rectangle of this size.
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

// Translates the text of its object into the player's language, and updates it when the language changes.
//
//   _timeLeft->SetParameter("VALUE", "12:30");   // for "Ends in {[VALUE]}"
class LocalisedText : public Component {
 public:
  static LocalisedText& Of(Text& text);  // returns the component on the text's object; adds it if there is none

  const std::string& Term() const { return _term; }
  void SetTerm(std::string_view term);
  // Updates the text immediately. Parameters that the text does not contain are ignored. Marks in `value` are shown as
  // plain text.
  void SetParameter(std::string_view name, std::string_view value);
  // Like SetParameter, but shows the marks in `value` as formatting. Such a value must not come from players.
  void SetMarkedParameter(std::string_view name, std::string_view value);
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
