/*
 * Turns a string with marks into lines of letters, draws them, and maps points to letters and
 * back. Parse yields letters that refer to a list of styles, Break gives them positions and groups
 * them into lines, and Shorten drops or trims lines. Arrange runs these steps for one size and
 * keeps the result, which Draw, LinkAt and the caret methods share. PreferredSize works in the
 * same buffers, so it invalidates the arrangement. A setter must end in Change, which discards the
 * cached results.
 */
#include "engine/ui/Text.h"

#include <limits>

#include "engine/render/Painter.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Fonts.h"

namespace engine {

namespace {

constexpr float kUnlimited = std::numeric_limits<float>::max();
constexpr char32_t kEllipsis = U'\u2026';

// The style of a part of the text.
struct Style {
  float size = 0;  // 0: the size of the whole text
  FontFace face = FontFace::Regular;
  Color color;
  // If false, the letter is drawn in the colour of the whole graphic.
  bool hasColor = false;
  // Index into the list of links, or -1 outside a link.
  int link = -1;
};

struct Letter {
  char32_t code = 0;
  // Index into the list of styles, so entries there must keep their positions while letters exist.
  uint16_t style = 0;
  float x = 0;  // relative to the start of its line
};

struct Line {
  int first = 0, end = 0;  // range of letters, including the space or line break at the end
  float width = 0;         // without the space at the end
  float ascent = 0, height = 0;
};

bool IsBlank(char32_t c) {
  return c == U' ' || c == U'\n';
}
// Whether the character belongs to a script without spaces between words, where a line may break at any character.
bool IsIdeograph(char32_t c) {
  return (c >= 0x2e80 && c < 0xa000) || (c >= 0xac00 && c < 0xd7b0) || (c >= 0xf900 && c < 0xfb00) ||
         (c >= 0xff00 && c < 0xffef);
}

// Parses the markup of a text.
class MarkReader {
 public:
  // Both lists are filled by reference. `styles` must already hold the style of the whole text at
  // index 0, where `_current` starts.
  MarkReader(std::vector<Style>& styles, std::vector<std::string>& links) : _styles(styles), _links(links) {}

  uint16_t Current() const { return _current; }
  // Applies the mark between "<" and ">". Returns false if it is not a mark.
  bool Read(std::u32string_view mark) {
    const std::string text = ToUtf8(mark);
    if (text.starts_with('/')) return Close(std::string_view(text).substr(1));
    const size_t equals = text.find('=');
    const std::string name = text.substr(0, equals);
    std::string value = equals == std::string::npos ? "" : text.substr(equals + 1);
    // Quotes are optional: <link="a"> and <link=a> give the same id.
    std::erase(value, '"');
    // Starts from a copy of the enclosing style, so nested marks add up.
    Style style = _styles[_current];
    if (!Change(style, name, value)) return false;
    _open.emplace_back(name, _current);
    _styles.push_back(style);
    _current = static_cast<uint16_t>(_styles.size() - 1);
    return true;
  }

 private:
  bool Change(Style& style, std::string_view name, const std::string& value) {
    // The last index that fits into a uint16_t is 65535, so a list of 65536 styles is full.
    if (_styles.size() > UINT16_MAX) return false;
    if (name == "b" && value.empty()) {
      // Only the regular face has a bold counterpart. Other faces stay as they are, but the mark
      // still counts as read.
      if (style.face == FontFace::Regular) style.face = FontFace::Bold;
      return true;
    }
    if (name == "color") return style.hasColor = Color::Parse(value, style.color) || style.hasColor;
    if (name == "size") {
      // A value that does not start with a number gives 0, which the range check refuses.
      style.size = std::strtof(value.c_str(), nullptr);
      return style.size > 0 && style.size < 1000;
    }
    if (name != "link" || value.empty()) return false;
    style.link = static_cast<int>(_links.size());
    _links.push_back(value);
    return true;
  }
  bool Close(std::string_view name) {
    // Searches from the end to find the innermost open mark of this name.
    const auto opened =
        std::find_if(_open.rbegin(), _open.rend(), [&](const auto& open) { return open.first == name; });
    if (opened == _open.rend()) return false;
    _current = opened->second;
    // Also drops the marks opened inside this one. In "<b><size=30>x</b>y", the y returns to the
    // style before <b>, and a later </size> finds no open mark and is shown as text.
    _open.erase(opened.base() - 1, _open.end());
    return true;
  }

  std::vector<Style>& _styles;
  std::vector<std::string>& _links;
  uint16_t _current = 0;
  std::vector<std::pair<std::string, uint16_t>> _open;  // the open marks, each with the style to return to
};

}  // namespace

// The cached stages of the layout. `isParsed` covers the styles, links and letters; `isArranged`
// covers the lines for `size`. Each can be invalid without the other.
struct Text::Layout {
  std::vector<Style> styles;
  std::vector<std::string> links;
  std::vector<Letter> letters;
  bool isParsed = false;

  // The lines, as arranged for a rectangle of `size`.
  Vec2 size;
  bool isArranged = false;
  std::vector<Line> lines;
  // Factor on every font size, including those set by marks; below 1 only for best fit.
  float shrink = 1;
  Vec2 textSize;
  // Whether a line had to end where no break was allowed. Best fit treats this as not fitting.
  bool isWordBroken = false;

  // Cached preferred sizes: without a width limit, and for the last limit.
  struct Preferred {
    // -1 marks an entry without a known size.
    float maxWidth = -1;
    Vec2 size;
  } preferred[2];

  void Parse(const Text& text);
  void Capitalise();
  // Breaks the text into lines for this width.
  void Break(const Text& text, float maxWidth);
  void Close(const Text& text, int first, int end);
  void Shorten(const Text& text, Vec2 room);
  float SizeOf(const Text& text, const Letter& letter) const {
    const float ownSize = styles[letter.style].size;
    return (ownSize > 0 ? ownSize : text._fontSize) * shrink;
  }
};

void Text::Layout::Parse(const Text& text) {
  isParsed = true;
  // Index 0 is the style of the whole text, which the reader returns to when all marks are closed.
  styles.assign(1, {.face = text._face});
  links.clear();
  letters.clear();
  MarkReader marks(styles, links);
  const std::u32string characters = ToCharacters(text._text);
  for (size_t i = 0; i < characters.size(); ++i) {
    if (text._isRich && characters[i] == U'<') {
      if (characters.compare(i, 4, U"<lt>") == 0) {
        letters.push_back({U'<', marks.Current(), 0});
        // The loop itself skips the fourth character.
        i += 3;
        continue;
      }
      const size_t end = characters.find(U'>', i);
      // If this is not a mark, only the "<" becomes a letter and reading goes on right after it.
      // In "1 < 2 <b>x</b>", the first "<" pairs with the ">" of <b> and is refused, yet <b> is
      // still recognised.
      if (end != std::u32string::npos && marks.Read(std::u32string_view(characters).substr(i + 1, end - i - 1))) {
        i = end;
        continue;
      }
    }
    // Drops carriage returns, so that "\r\n" counts as a single line break.
    if (characters[i] != U'\r') letters.push_back({characters[i], marks.Current(), 0});
  }
  // Follows the parsing, so that names of marks and ids of links keep their case.
  if (text._isUpperCase) Capitalise();
}

void Text::Layout::Capitalise() {
  // Rebuilds the list, because one letter can become several, each with the style of the original.
  // Caret positions therefore count the capitals, not the characters of the source.
  for (Letter letter : std::exchange(letters, {})) {
    const std::u32string capitals =
        letter.code == U'\u00df' ? U"SS" : ToCharacters(ToUpper(ToUtf8(std::u32string_view(&letter.code, 1))));
    for (const char32_t capital : capitals) letters.push_back({capital, letter.style, 0});
  }
}

// --- lines

void Text::Layout::Close(const Text& text, int first, int end) {
  Line line{first, end};
  const auto measure = [&](float size, FontFace face) {
    const Fonts::Metrics& metrics = Fonts::Of(face);
    // The largest ascent and height in the line win, so mixed sizes share one baseline.
    line.ascent = std::max(line.ascent, metrics.ascent * size);
    line.height = std::max(line.height, (metrics.ascent + metrics.descent) * size * text._lineSpacing);
  };
  for (int i = first; i < end; ++i) {
    const Letter& letter = letters[i];
    const float size = SizeOf(text, letter);
    measure(size, styles[letter.style].face);
    // The last letter that is not blank sets the width, so spaces at the end do not shift centred
    // or right-aligned lines.
    if (!IsBlank(letter.code)) line.width = letter.x + Fonts::Advance(styles[letter.style].face, letter.code) * size;
  }
  // An empty line has no letters to measure. The font of the whole text gives it a height, which
  // also places the caret in an empty text.
  if (first == end) measure(text._fontSize * shrink, text._face);
  textSize = {std::max(textSize.x, line.width), textSize.y + line.height};
  lines.push_back(line);
}

// Fills each line with as many letters as fit. Needs parsed letters and the final `shrink`, as
// both determine the widths.
void Text::Layout::Break(const Text& text, float maxWidth) {
  lines.clear();
  textSize = {};
  isWordBroken = false;
  int first = 0, lastBreak = 0;  // `lastBreak` is the last letter before which the line may break
  float x = 0;
  const int count = static_cast<int>(letters.size());
  for (int i = 0; i < count; ++i) {
    Letter& letter = letters[i];
    // A line may break after a space or before an ideograph.
    if (i > first && (letters[i - 1].code == U' ' || IsIdeograph(letter.code))) lastBreak = i;
    const FontFace face = styles[letter.style].face;
    const float size = SizeOf(text, letter);
    const float width = letter.code == U'\n' ? 0 : Fonts::Advance(face, letter.code) * size;
    if (i > first) x += Fonts::Kerning(face, letters[i - 1].code, letter.code) * size;
    // Blanks may hang over the edge instead of starting a new line. The first letter of a line is
    // accepted at any width, so each line takes at least one letter and the loop ends. The small
    // margin absorbs rounding errors.
    if (i > first && !IsBlank(letter.code) && x + width > maxWidth + 0.01f) {
      // Breaks at the last opportunity, or within a word that is longer than the line.
      const int end = lastBreak > first ? lastBreak : i;
      // Without an opportunity in this line, `lastBreak` still equals `first`, so `end` differs
      // from it.
      isWordBroken |= end != lastBreak;
      Close(text, first, end);
      first = lastBreak = end;
      x = 0;
      // Goes back to place the moved letters again from x = 0. With letters 10 wide and a limit of
      // 40, the d of "ab cd" would end at 50, so the line ends before c, and c and d get x = 0 and
      // 10.
      i = end - 1;
      continue;
    }
    letter.x = x;
    x += width;
    // The line break belongs to the line that it ends. "a\n" gives two lines, the second one
    // empty.
    if (letter.code == U'\n') {
      Close(text, first, i + 1);
      first = lastBreak = i + 1;
      x = 0;
    }
  }
  // Runs even without letters, so there is at least one line. The code that uses the last line
  // relies on this.
  Close(text, first, count);
}

// Cuts off what does not fit, and adds an ellipsis if requested.
void Text::Layout::Shorten(const Text& text, Vec2 room) {
  float height = 0;
  size_t fitting = 0;
  // The first line stays even if it is too high for the room.
  while (fitting < lines.size() && (fitting == 0 || height + lines[fitting].height <= room.y + 0.5f)) {
    height += lines[fitting++].height;
  }
  const bool isCut = fitting < lines.size();
  lines.resize(fitting);
  // Vertical alignment uses this height, so it must match the lines that remain.
  textSize.y = height;
  for (Line& line : lines) {
    const bool isTooLong = line.width > room.x + 0.5f;
    // Only lines that are too wide, and the last line before dropped ones, need an ellipsis.
    if (!isTooLong && !(isCut && &line == &lines.back())) continue;
    if (text._overflow != TextOverflow::Ellipsis || line.end == line.first) continue;
    int end = line.end;
    float width = 0, dots = 0;
    // Steps back until a visible letter and the ellipsis fit. In a room of 100 with an ellipsis of
    // 12, a letter that ends at 95 is removed, and one that ends at 85 stays, for a width of 97.
    while (end > line.first) {
      const Letter& last = letters[end - 1];
      const FontFace face = styles[last.style].face;
      dots = Fonts::Advance(face, kEllipsis) * SizeOf(text, last);
      width = last.x + Fonts::Advance(face, last.code) * SizeOf(text, last);
      if (!IsBlank(last.code) && width + dots <= room.x) break;
      --end;
    }
    if (end == line.first) continue;
    // Overwrites the letter after the last visible one with the ellipsis. This is safe, because the text is parsed
    // again before its next use.
    line.end = end + 1;
    line.width = width + dots;
    const Letter dot{kEllipsis, letters[end - 1].style, width};
    if (end < static_cast<int>(letters.size())) {
      letters[end] = dot;
    } else {
      letters.push_back(dot);
    }
    // `isArranged` stays set, so the same size keeps using these lines, while another size parses
    // the text first.
    isParsed = false;
  }
}

// The reference points to the shared layout, so its content changes with the next call for another
// size or with PreferredSize.
const Text::Layout& Text::Arrange(Vec2 size) {
  Layout& layout = *_layout;
  if (layout.isArranged && layout.size == size) return layout;
  if (!layout.isParsed) layout.Parse(*this);
  layout.size = size;
  layout.isArranged = true;
  const float maxWidth = _wraps ? size.x : kUnlimited;
  layout.shrink = 1;
  layout.Break(*this, maxWidth);
  // Searches for the largest factor that fits, between the minimum size and the full size.
  if (_bestFitMinSize > 0 && _bestFitMinSize < _fontSize) {
    const auto fits = [&] {
      return layout.textSize.x <= size.x + 0.5f && layout.textSize.y <= size.y + 0.5f && !layout.isWordBroken;
    };
    float low = _bestFitMinSize / _fontSize, high = 1;
    // Skips the search if the full size fits. Otherwise it halves the interval six times: with
    // sizes 12 to 24 it tries 18, then 21 if that fits or 15 if not, and ends within about 0.2
    // units.
    for (int i = 0; i < 6 && (i > 0 || !fits()); ++i) {
      layout.shrink = (low + high) / 2;
      layout.Break(*this, maxWidth);
      (fits() ? low : high) = layout.shrink;
    }
    // The last attempt may have failed. `low` is the largest factor that fitted, or the minimum if
    // none did.
    if (!fits()) {
      layout.shrink = low;
      layout.Break(*this, maxWidth);
    }
  }
  if (_overflow != TextOverflow::Show) layout.Shorten(*this, size);
  return layout;
}

Vec2 Text::PreferredSize(float maxWidth) {
  Layout& layout = *_layout;
  if (!_wraps) maxWidth = kUnlimited;
  // Two entries, so that alternating between a query without a limit and one with a limit does not
  // break the lines again each time.
  Layout::Preferred& known = layout.preferred[maxWidth == kUnlimited ? 0 : 1];
  if (known.maxWidth != maxWidth) {
    if (!layout.isParsed) layout.Parse(*this);
    // The preferred size is that of the full font size, whatever best fit chose before.
    layout.shrink = 1;
    layout.Break(*this, maxWidth);
    // Break has replaced the lines that Arrange made for its rectangle.
    layout.isArranged = false;
    // Rounded up, so that the text fits into a rectangle of exactly this size.
    known = {maxWidth, {std::ceil(layout.textSize.x), std::ceil(layout.textSize.y)}};
  }
  return known.size;
}

// --- drawing

namespace {

// Relies on the order of TextAlign, which has three rows of three. Right is 5, so it gives 5 % 3 =
// 2 and a factor of 1 here, and 5 / 3 = 1 and a factor of 0.5 in AlignY.
float AlignX(TextAlign align) {
  return static_cast<float>(static_cast<int>(align) % 3) / 2;
}
float AlignY(TextAlign align) {
  return static_cast<float>(static_cast<int>(align) / 3) / 2;
}

}  // namespace

void Text::Draw(Painter& painter) {
  const Rect& area = painter.Area();
  const float scale = painter.Scale();
  // The painter's area is in pixels and the layout in canvas units, hence the division by the
  // scale.
  const Layout& layout = Arrange(Vec2{area.width, area.height} / scale);
  float y = (layout.size.y - layout.textSize.y) * AlignY(_align);
  for (const Line& line : layout.lines) {
    const float start = (layout.size.x - line.width) * AlignX(_align);
    // A baseline on a whole pixel keeps all letters of the line at the same height.
    const float baseline = Round((y + line.ascent) * scale);
    for (int i = line.first; i < line.end; ++i) {
      const Letter& letter = layout.letters[i];
      if (IsBlank(letter.code)) continue;
      const Style& style = layout.styles[letter.style];
      // Splits the position: at 10.3, the glyph is placed at pixel 10 and requested with an offset
      // of 0.3.
      const float x = (start + letter.x) * scale, pixel = std::floor(x);
      const Fonts::Glyph& glyph = Fonts::Find(style.face, letter.code, layout.SizeOf(*this, letter) * scale, x - pixel);
      const auto width = static_cast<float>(glyph.region.width), height = static_cast<float>(glyph.region.height);
      // The layout counts y downwards from the top, the painter upwards from the bottom, so the
      // baseline is subtracted from the upper edge.
      const Vec2 corner{area.x + pixel + static_cast<float>(glyph.left),
                        area.y + area.height - baseline + static_cast<float>(glyph.top) - height};
      // A colour from a mark keeps the opacity of the graphic: 0.5 in the mark and 0.5 in the
      // graphic give 0.25.
      const Color color = style.hasColor ? style.color.WithAlpha(style.color.a * GetColor().a) : GetColor();
      painter.Add({corner.x, corner.y, width, height}, glyph.region.Uv(), color);
    }
    y += line.height;
  }
}

// --- positions

int Text::CaretAt(Vec2 screenPoint) {
  const Rect area = Rectangle().LocalRect();
  const Layout& layout = Arrange(area.Size());
  const Vec2 point = Rectangle().ScreenToLocal(screenPoint) - Vec2{area.x, area.y};
  // Upper edge of the text, measured from the bottom of the rectangle. With a height of 100 and a
  // text of 40, it is 100 for top, 70 for centre and 40 for bottom alignment.
  float top = area.height - (area.height - layout.textSize.y) * AlignY(_align);
  for (const Line& line : layout.lines) {
    top -= line.height;
    // `top` is now the lower edge of the line. Points above the text use the first line, points
    // below it the last.
    if (point.y < top && &line != &layout.lines.back()) continue;
    const float x = point.x - (area.width - line.width) * AlignX(_align);
    int nearest = line.first;
    // Stops at the line break, so that the caret stays in this line and not at the start of the
    // next.
    for (int i = line.first; i < line.end && layout.letters[i].code != U'\n'; ++i) {
      const Letter& letter = layout.letters[i];
      const float half =
          Fonts::Advance(layout.styles[letter.style].face, letter.code) * layout.SizeOf(*this, letter) / 2;
      // Past the middle of a letter, the caret belongs behind it.
      if (x > letter.x + half) nearest = i + 1;
    }
    return nearest;
  }
  return 0;
}

std::string Text::LinkAt(Vec2 screenPoint) {
  const Rect area = Rectangle().LocalRect();
  const Layout& layout = Arrange(area.Size());
  const Vec2 point = Rectangle().ScreenToLocal(screenPoint) - Vec2{area.x, area.y};
  float top = area.height - (area.height - layout.textSize.y) * AlignY(_align);
  for (const Line& line : layout.lines) {
    const float x = point.x - (area.width - line.width) * AlignX(_align);
    // Must be determined before `top` moves. Only one edge is included, so a point on the border
    // of two lines belongs to one of them.
    const bool isInLine = point.y < top && point.y >= top - line.height;
    top -= line.height;
    for (int i = line.first; isInLine && i < line.end; ++i) {
      const Letter& letter = layout.letters[i];
      const Style& style = layout.styles[letter.style];
      const float end = letter.x + Fonts::Advance(style.face, letter.code) * layout.SizeOf(*this, letter);
      if (style.link >= 0 && x >= letter.x && x < end) return layout.links[style.link];
    }
  }
  return {};
}

// `character` must not be negative, as it is used as an index. A value past the end gives the end
// of the last line.
Vec2 Text::CaretPlace(int character) {
  const Rect area = Rectangle().LocalRect();
  const Layout& layout = Arrange(area.Size());
  // Starts from area.y, as the result is relative to the pivot, unlike in CaretAt.
  float top = area.y + area.height - (area.height - layout.textSize.y) * AlignY(_align);
  for (const Line& line : layout.lines) {
    top -= line.height;
    if (character >= line.end && &line != &layout.lines.back()) continue;
    float x = 0;
    if (character < line.end) {
      x = layout.letters[character].x;
    } else if (line.end > line.first) {
      const Letter& last = layout.letters[line.end - 1];
      x = last.x + Fonts::Advance(layout.styles[last.style].face, last.code) * layout.SizeOf(*this, last);
    }
    return {area.x + (area.width - line.width) * AlignX(_align) + x, top};
  }
  return {area.x, top};
}

// Height of a line in the font of the whole text, without regard to marks or best fit.
float Text::LineHeight() const {
  const Fonts::Metrics& metrics = Fonts::Of(_face);
  return (metrics.ascent + metrics.descent) * _fontSize * _lineSpacing;
}

// --- settings

ENGINE_DESCRIBE(Text) {
  is.Base<Graphic>();
  is.Fields<&Text::_text, &Text::_isRich, &Text::_isUpperCase, &Text::_fontSize, &Text::_face, &Text::_align,
            &Text::_wraps, &Text::_overflow, &Text::_bestFitMinSize, &Text::_lineSpacing>();
}

Text::Text() : _layout(std::make_unique<Layout>()) {
  SetPointerTarget(false);
}
// Defined here because the unique_ptr needs the complete Layout to delete it.
Text::~Text() = default;

// Preferred sizes must go as well, since parents may lay themselves out by them.
void Text::Change() {
  _layout->isParsed = _layout->isArranged = false;
  _layout->preferred[0] = _layout->preferred[1] = {};
  Rectangle().MarkLayoutDirty();
  SetDirty();
}

void Text::SetText(std::string_view text) {
  // Avoids a new layout when the same text is set repeatedly.
  if (text == _text) return;
  _text = text;
  Change();
}
void Text::SetRich(bool rich) {
  _isRich = rich;
  Change();
}
std::string Text::WithoutMarks(std::string_view text) {
  std::string plain;
  // Replacing "<" is enough, as ">" has no meaning without it: "<b>" becomes "<lt>b>", which a
  // rich text shows as "<b>".
  for (const char c : text) c == '<' ? plain += "<lt>" : plain += c;
  return plain;
}
void Text::SetUpperCase(bool isUpperCase) {
  _isUpperCase = isUpperCase;
  Change();
}
void Text::SetFontSize(float size) {
  _fontSize = size;
  Change();
}
void Text::SetFace(FontFace face) {
  _face = face;
  Change();
}
void Text::SetAlign(TextAlign align) {
  _align = align;
  Change();
}
void Text::SetWraps(bool wraps) {
  _wraps = wraps;
  Change();
}
void Text::SetOverflow(TextOverflow overflow) {
  _overflow = overflow;
  Change();
}
void Text::SetBestFitMinSize(float size) {
  _bestFitMinSize = size;
  Change();
}
void Text::SetLineSpacing(float spacing) {
  _lineSpacing = spacing;
  Change();
}

}  // namespace engine
