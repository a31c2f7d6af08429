/*
 * Turns text into signs. Read splits each line into words; an unindented line starts a new draft,
 * and indented ones add layers, a size or a theme shape to it. Form readers turn words into lists
 * of points, with curves already broken into short straight pieces. A finished draft goes into the
 * atlas when the next one starts or the text ends, which is why "use" finds only earlier signs.
 * Any reader may throw std::invalid_argument, and Read catches it for each line.
 */
#include "engine/ui/Signs.h"

#include <charconv>
#include <sstream>

#include "engine/base/Log.h"
#include "engine/storage/Resources.h"

namespace engine {

namespace {

using Points = std::vector<Vec2>;

// Reads a line word by word.
class Words {
 public:
  explicit Words(const std::string& line) {
    std::istringstream stream(line.substr(0, line.find("//")));
    for (std::string word; stream >> word;) _words.push_back(std::move(word));
  }
  bool IsOver() const { return _next == _words.size(); }
  // Moves on only if the word matches, so callers can try one keyword after another.
  bool Take(std::string_view word) { return !IsOver() && _words[_next] == word && ++_next; }
  // The reference stays valid while more words are read, since the list does not change after
  // construction. ReadForm depends on that.
  const std::string& Word() {
    if (IsOver()) throw std::invalid_argument("the line ends too early");
    return _words[_next++];
  }
  // Looks only at the characters, to tell a number from the next keyword. Number still rejects a
  // word such as "1.2.3".
  bool HasNumber() const { return !IsOver() && _words[_next].find_first_not_of("-.0123456789") == std::string::npos; }
  float Number() {
    const std::string& word = Word();
    float number = 0;
    if (std::from_chars(word.data(), word.data() + word.size(), number).ptr == word.data() + word.size()) return number;
    throw std::invalid_argument(Format("\"{0}\" is no number", word));
  }
  // Braces guarantee that x is read before y; the arguments of an ordinary call have no such
  // order.
  Vec2 Point() { return {Number(), Number()}; }

 private:
  std::vector<std::string> _words;
  size_t _next = 0;
};

// Angles run clockwise from the top, as y points down: around 12 12 with radius 10, 90 degrees
// gives 22 12.
Vec2 OnCircle(Vec2 middle, float radius, float degrees) {
  return middle + Vec2{std::sin(degrees * kPi / 180), -std::cos(degrees * kPi / 180)} * radius;
}

void AddArc(Points& points, Vec2 middle, float radius, float from, float to) {
  // One step for each 7.5 degrees: a quarter takes 12 steps and a full circle 48. If `to` is below
  // `from`, the arc runs the other way.
  const int steps = Clamp(static_cast<int>(std::abs(to - from) / 7.5f), 1, 96);
  for (int i = 0; i <= steps; ++i) {
    points.push_back(OnCircle(middle, radius, Lerp(from, to, static_cast<float>(i) / static_cast<float>(steps))));
  }
}

void AddBox(Points& points, Words& words) {
  const Vec2 min = words.Point(), max = min + words.Point();
  const float r = words.HasNumber() ? words.Number() : 0;
  float turn = 0;
  // The corners go clockwise from the upper right, in step with `turn`. For "box 5 10 14 11 2" the
  // first arc has its middle at 17 12 and runs from 17 10 to 19 12. Joining the arcs gives the
  // straight sides.
  for (const Vec2 middle :
       {Vec2{max.x - r, min.y + r}, {max.x - r, max.y - r}, {min.x + r, max.y - r}, {min.x + r, min.y + r}}) {
    r > 0 ? AddArc(points, middle, r, turn, turn + 90) : points.push_back(middle);
    turn += 90;
  }
}

void AddStar(Points& points, Words& words) {
  const Vec2 middle = words.Point(), radii = words.Point();
  // Outer and inner corners alternate, so a star with 5 points has 10 corners, 36 degrees apart,
  // the first one at the top.
  const int corners = 2 * Clamp(static_cast<int>(words.Number()), 2, 64);
  for (int i = 0; i < corners; ++i) {
    points.push_back(
        OnCircle(middle, i % 2 ? radii.y : radii.x, 360.0f * static_cast<float>(i) / static_cast<float>(corners)));
  }
}

void AddPath(Points& points, Words& words) {
  constexpr int kBendSteps = 10;
  points.push_back(words.Point());
  for (;;) {
    if (words.HasNumber()) {
      points.push_back(words.Point());
    } else if (words.Take("q")) {
      const Vec2 from = points.back(), bend = words.Point(), to = words.Point();
      for (int i = 1; i <= kBendSteps; ++i) {
        const float t = static_cast<float>(i) / kBendSteps;
        // A quadratic curve. From 0 0 over 10 0 to 10 10, the middle step gives 7.5 2.5. The loop
        // starts at 1 because the starting point is already in the list.
        points.push_back(Lerp(Lerp(from, bend, t), Lerp(bend, to, t), t));
      }
    } else {
      return;
    }
  }
}

Points ReadForm(Words& words) {
  const std::string& form = words.Word();
  Points points;
  if (form == "circle" || form == "arc") {
    const Vec2 middle = words.Point();
    const float radius = words.Number();
    const Vec2 degrees = form == "arc" ? words.Point() : Vec2{0, 360};
    AddArc(points, middle, radius, degrees.x, degrees.y);
  } else if (form == "box") {
    AddBox(points, words);
  } else if (form == "star") {
    AddStar(points, words);
  } else if (form == "poly" || form == "line") {
    AddPath(points, words);
  } else {
    throw std::invalid_argument(Format("\"{0}\" is no form", form));
  }
  // Stroke draws only between listed points, so a closed outline needs its first point again. Fill
  // would close it anyway.
  if (form != "arc" && form != "line") points.push_back(points.front());
  return points;
}

// The theme is asked while reading, so signs keep these colours if the theme changes later.
Color ReadColor(std::string_view word) {
  Color color;
  if (!Theme::Current().ParseColor(word, color)) throw std::invalid_argument(Format("\"{0}\" is no colour", word));
  return color;
}

void ReadPaint(std::string_view word, Sign::Layer& layer) {
  layer.erases = word == "cut";
  const size_t arrow = word.find('>');
  layer.top = layer.erases ? Color{} : ReadColor(word.substr(0, arrow));
  layer.bottom = arrow == std::string_view::npos ? layer.top : ReadColor(word.substr(arrow + 1));
}

// The sign that is being read.
struct Draft {
  std::vector<std::string> names;
  Vec2 size{24, 24};
  std::vector<Sign::Layer> layers;
  Shape shape = Shape::Plain;
  Color color;

  void ReadLine(Words& words, const SpriteAtlas& known) {
    if (words.Take("size")) {
      size = words.Point();
      if (size.x <= 0 || size.y <= 0) throw std::invalid_argument("a size is above 0");
    } else if (words.Take("shape")) {
      const std::optional<Shape> known = ParseEnum<Shape>(words.Word());
      if (!known) throw std::invalid_argument("the theme has no such shape");
      shape = *known;
      color = ReadColor(words.Word());
    } else if (words.Take("use")) {
      Use(words, known);
    } else {
      Sign::Layer& layer = layers.emplace_back();
      ReadPaint(words.Word(), layer);
      if (words.Take("stroke")) layer.stroke = words.Number();
      while (!words.IsOver()) layer.forms.push_back(ReadForm(words));
    }
  }

  // Copies the other sign's layers, moved and scaled. At 10 4 with scale 0.5, the point 12 12
  // lands on 16 10. A new paint replaces the old colours, but layers that erase go on erasing. A
  // sign made from a theme shape has no layers to copy.
  void Use(Words& words, const SpriteAtlas& known) {
    const auto* const other = dynamic_cast<const Sign*>(known.Find(words.Word()));
    if (!other) throw std::invalid_argument("no such sign comes before");
    const Vec2 place = words.Point();
    const float scale = words.Number();
    const std::string paint = words.IsOver() ? "" : words.Word();
    for (Sign::Layer layer : other->Layers()) {
      for (Points& form : layer.forms) {
        for (Vec2& point : form) point = place + point * scale;
      }
      layer.stroke *= scale;
      if (!paint.empty() && !layer.erases) ReadPaint(paint, layer);
      layers.push_back(std::move(layer));
    }
  }

  // Each name gets a sign of its own. The shape counts only if no layer was drawn.
  void AddTo(SpriteAtlas& atlas) const {
    for (const std::string& name : names) {
      auto sign = layers.empty() ? std::make_unique<Sign>(shape, color) : std::make_unique<Sign>(size, layers);
      sign->SetName(name);
      atlas.Add(std::move(sign));
    }
  }
};

}  // namespace

void Signs::Read(std::string_view text, std::string_view nameForErrors, SpriteAtlas& atlas) {
  std::istringstream lines{std::string(text)};
  Draft draft;
  int number = 0;
  for (std::string line; std::getline(lines, line);) {
    ++number;
    Words words(line);
    if (words.IsOver()) continue;
    // Only a space counts as indentation. Blank lines and lines with just a comment were skipped
    // above, so they do not end a sign.
    if (line.front() != ' ') {
      std::exchange(draft, {}).AddTo(atlas);
      while (!words.IsOver()) draft.names.push_back(words.Word());
      continue;
    }
    try {
      draft.ReadLine(words, atlas);
    } catch (const std::invalid_argument& error) {
      Log::Error("[Signs] {0}, line {1}: {2}", nameForErrors, number, error.what());
      // Without names AddTo adds nothing, so the broken sign is left out, while its remaining
      // lines are still read and their errors logged.
      draft.names.clear();
    }
  }
  draft.AddTo(atlas);
}

const SpriteAtlas& Signs::All() {
  // Built on the first call. All files go into one atlas in turn, so later ones can use signs from
  // earlier ones.
  static const SpriteAtlas& all = *[] {
    auto* const atlas = new SpriteAtlas;  // never destroyed, because objects that draw signs may be destroyed later
    atlas->SetName("Signs");
    for (const TextAsset* file : Resources::LoadAll<TextAsset>("signs")) Read(file->text, file->Name(), *atlas);
    return atlas;
  }();
  return all;
}

}  // namespace engine
