// The additional members of a screen's objects in template files. They are shorthand for settings of components; if the
// file also describes the component, its values take precedence. See the examples in game/ui/README.md.

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/scene/Template.h"
#include "engine/ui/Signs.h"
#include "engine/ui/Widgets.h"

namespace engine {

namespace {

template <class T>
T& Part(SceneObject& object) {
  T* const found = object.GetComponent<T>();
  return found ? *found : object.AddComponent<T>();
}

[[noreturn]] void Refuse(const Json& value, std::string_view wanted) {
  throw JsonError(Format("{0} is no {1}", value.Write(), wanted));
}

float NumberIn(const Json& value) {
  if (!value.IsNumber()) Refuse(value, "number");
  return static_cast<float>(value.Number());
}

Vec2 PairIn(const Json& value) {
  return value.Size() == 2 ? Vec2{NumberIn(value[0]), NumberIn(value[1])} : Vec2{NumberIn(value), NumberIn(value)};
}

// Reads one number for all sides, [horizontal, vertical], or [left, top, right, bottom].
Padding SidesIn(const Json& value) {
  if (value.IsNull()) return {};
  if (value.Size() == 4) return {NumberIn(value[0]), NumberIn(value[1]), NumberIn(value[2]), NumberIn(value[3])};
  const Vec2 pair = PairIn(value);
  return {pair.x, pair.y, pair.x, pair.y};
}

template <class Enum>
Enum NameIn(const Json& value) {
  const std::optional<Enum> result = ParseEnum<Enum>(value.Text());
  if (!result) Refuse(value, "name that fits here");
  return *result;
}

// Finds the object on which to set an image or a text: `object` if it has a Text, else a part with one of these names
// and a component T, else `object`.
template <class T>
SceneObject& Bearer(SceneObject& object, std::initializer_list<std::string_view> names) {
  if (object.GetComponent<Text>()) return object;
  for (const std::string_view name : names) {
    SceneObject* const part = Templates::FindPart(object, name);
    if (part && part->GetComponent<T>()) return *part;
  }
  return object;
}

// --- images

Image& ImageOn(SceneObject& object) {
  if (object.GetComponent<Text>()) throw JsonError("an object shows a text or a picture, not both");
  return Part<Image>(object);
}

Color DefaultColor(Shape shape) {
  const Theme& theme = Theme::Current();
  const std::pair<Shape, Color> colors[] = {
      {Shape::Panel, theme.panel},   {Shape::Card, theme.card},         {Shape::Header, theme.card},
      {Shape::Button, theme.button}, {Shape::MainButton, theme.accent}, {Shape::Field, theme.field},
      {Shape::Track, theme.field},   {Shape::Box, theme.field},         {Shape::Bar, theme.accent},
      {Shape::Frame, theme.accent},  {Shape::CardFrame, theme.accent}};
  const auto found = std::ranges::find(colors, shape, &std::pair<Shape, Color>::first);
  return found != std::end(colors) ? found->second : Color{};
}

void ReadShape(const Json& value, SceneObject& object) {
  Image& image = ImageOn(object);
  image.SetShape(NameIn<Shape>(value));
  image.SetColor(DefaultColor(image.GetShape()));
}

void ReadSign(const Json& value, SceneObject& object) {
  Sprite* const sign = Signs::All().Find(value.Text());
  // Only logs the error, because a template may be newer than the vector images (signs) of the game.
  if (!sign) Log::Error("[Templates] \"{0}\": there is no sign \"{1}\"", object.Name(), value.Text());
  SceneObject& bearer = Bearer<Image>(object, {"Sign"});
  if (&bearer != &object) bearer.SetActive(true);
  const bool isNew = !bearer.GetComponent<Image>();
  Image& image = ImageOn(bearer);
  sign ? image.SetSprite(sign) : image.SetShape(Shape::Cross);
  if (!isNew) return;
  image.SetKeepsAspect(true);
  image.SetPointerTarget(false);
}

void ReadColor(const Json& value, SceneObject& object) {
  Color color;
  if (!Theme::Current().ParseColor(value.Text(), color)) Refuse(value, "colour");
  Graphic* const graphic = object.GetComponent<Graphic>();
  (graphic ? *graphic : ImageOn(object)).SetColor(color);
}

// --- texts

ENGINE_ENUM(TextStyle, uint8_t, Body, Soft, Small, Title, Heading, Label, Caption, Number, Name);

void SetStyle(Text& text, TextStyle style) {
  enum Line { kWraps, kShrinks, kIsCut };
  struct Look {
    float size;
    FontFace face;
    Color color;
    Line line;
    bool isUpperCase;
  };
  const Theme& t = Theme::Current();
  const Look looks[] = {{t.textSize, FontFace::Regular, t.text, kWraps, false},
                        {t.textSize, FontFace::Regular, t.textSoft, kWraps, false},
                        {t.smallSize, FontFace::Regular, t.textSoft, kWraps, false},
                        {t.titleSize, FontFace::Title, t.text, kShrinks, true},
                        {t.headingSize, FontFace::Bold, t.text, kShrinks, true},
                        {t.textSize, FontFace::Bold, t.text, kShrinks, true},
                        {t.smallSize, FontFace::Bold, t.accent, kShrinks, true},
                        {t.textSize + 2, FontFace::Bold, t.text, kShrinks, false},
                        {t.textSize, FontFace::Bold, t.text, kIsCut, false}};
  const Look& look = looks[static_cast<int>(style)];
  text.SetFontSize(look.size);
  text.SetFace(look.face);
  text.SetColor(look.color);
  text.SetUpperCase(look.isUpperCase);
  text.SetWraps(look.line == kWraps);
  text.SetBestFitMinSize(look.line == kShrinks ? std::max(13.0f, look.size * 0.55f) : 0);
  text.SetOverflow(look.line == kWraps ? TextOverflow::Show : TextOverflow::Ellipsis);
  text.SetRich(style != TextStyle::Name);
}

Text& TextOf(SceneObject& object) {
  SceneObject& bearer = Bearer<Text>(object, {"Title", "Label"});
  if (Text* const text = bearer.GetComponent<Text>()) return *text;
  if (bearer.GetComponent<Graphic>()) throw JsonError("an object shows a text or a picture, not both");
  Text& text = bearer.AddComponent<Text>();
  SetStyle(text, TextStyle::Body);
  return text;
}

void ReadText(const Json& value, SceneObject& object) {
  Text& text = TextOf(object);
  if (LocalisedText* const localised = text.GetComponent<LocalisedText>()) localised->SetTerm({});
  text.SetText(value.Text());
}

// --- layouts

template <class Layout>
void AddLine(const Json& spacing, SceneObject& object) {
  Layout& layout = Part<Layout>(object);
  layout.SetSpacing(NumberIn(spacing));
  layout.SetControls(true, true);
  layout.SetExpands(std::is_same_v<Layout, VerticalLayout>, false);
  layout.SetAlign(std::is_same_v<Layout, VerticalLayout> ? LayoutAlign::TopLeft : LayoutAlign::Left);
}

// Reads [width, height] of a cell, optionally followed by the number of columns.
void ReadGrid(const Json& value, SceneObject& object) {
  GridLayout& grid = Part<GridLayout>(object);
  grid.SetCellSize({NumberIn(value[0]), NumberIn(value[1])});
  grid.SetColumns(value[2].Int());
  grid.SetSpacing({Theme::Current().gap, Theme::Current().gap});
}

LayoutGroup& LayoutOf(SceneObject& object) {
  LayoutGroup* const layout = object.GetComponent<LayoutGroup>();
  if (!layout) throw JsonError("it is neither a row, a column nor a grid");
  return *layout;
}

void ReadAlign(const Json& value, SceneObject& object) {
  if (Text* const text = object.GetComponent<Text>()) return text->SetAlign(NameIn<TextAlign>(value));
  LayoutOf(object).SetAlign(NameIn<LayoutAlign>(value));
  // Children that fill the width of their column cannot be aligned, so they keep their own width.
  if (VerticalLayout* const column = object.GetComponent<VerticalLayout>()) column->SetExpands(false, false);
}

// --- position and size

// Returns the size, with a negative value for each axis that is not specified.
Vec2 ReadSize(const Json& json, SceneObject& object) {
  const Json& width = json.Has("width") ? json["width"] : json["size"].IsArray() ? json["size"][0] : json["size"];
  const Json& height = json.Has("height") ? json["height"] : json["size"].IsArray() ? json["size"][1] : json["size"];
  if (width.IsNull() && height.IsNull()) return {-1, -1};
  const bool fitsWidth = width.Text() == "fit", fitsHeight = height.Text() == "fit";
  if (fitsWidth || fitsHeight) Part<ContentFitter>(object).SetFits(fitsWidth, fitsHeight);
  UiRect& rect = UiRect::Of(object);
  LayoutElement& element = Part<LayoutElement>(object);
  Vec2 size{-1, -1}, own = rect.SizeDelta(), preferred = element.PreferredSize();
  if (!width.IsNull()) own.x = size.x = std::max(0.0f, preferred.x = fitsWidth ? -1 : NumberIn(width));
  if (!height.IsNull()) own.y = size.y = std::max(0.0f, preferred.y = fitsHeight ? -1 : NumberIn(height));
  rect.SetSizeDelta(own);
  element.SetPreferredSize(preferred);
  return size;
}

// The layout of a rectangle along one axis, from the left or the bottom.
struct Span {
  float anchorMin, anchorMax, pivot, position, size;

  static Span Stretched(float before, float after) { return {0, 1, 0.5f, (before - after) / 2, -before - after}; }
  static Span Pinned(float at, float before, float after, float size) {
    return {at, at, at, at == 0 ? before : at == 1 ? -after : before - after, size};
  }
};

void ReadPlace(const Json& json, SceneObject& object) {
  const Vec2 size = ReadSize(json, object);
  if (!json.Has("pin") && !json.Has("fill")) return;
  UiRect& rect = UiRect::Of(object);
  const Padding margin = SidesIn(json.Has("fill") ? json["fill"] : json["margin"]);
  Span x = Span::Stretched(margin.left, margin.right), y = Span::Stretched(margin.bottom, margin.top);
  if (json.Has("pin")) {
    // An object that is pinned to the middle of an edge stretches along that edge, unless its length is given.
    const auto pin = NameIn<LayoutAlign>(json["pin"]);
    const Vec2 at{static_cast<float>(static_cast<int>(pin) % 3) / 2,
                  1 - static_cast<float>(static_cast<int>(pin) / 3) / 2};
    const bool isEdge = pin != LayoutAlign::Center;
    if (!isEdge || at.x != 0.5f || size.x >= 0) x = Span::Pinned(at.x, margin.left, margin.right, rect.SizeDelta().x);
    if (!isEdge || at.y != 0.5f || size.y >= 0) y = Span::Pinned(at.y, margin.bottom, margin.top, rect.SizeDelta().y);
  }
  rect.SetAnchors({x.anchorMin, y.anchorMin}, {x.anchorMax, y.anchorMax});
  rect.SetPivot({x.pivot, y.pivot});
  rect.SetSizeDelta({x.size, y.size});
  rect.SetAnchoredPosition({x.position, y.position});
  Part<LayoutElement>(object).SetIgnored(true);
}

// Makes the object grow in its row or column: it gets free space in proportion to `value`, whatever its content. In the
// other direction it fills its parent, except in a row if its height is set.
void ReadGrow(const Json& value, SceneObject& object) {
  LayoutElement& element = Part<LayoutElement>(object);
  const bool isInRow = object.Parent() && object.Parent()->GetComponent<HorizontalLayout>();
  Vec2 preferred = element.PreferredSize();
  (isInRow ? preferred.x : preferred.y) = 0;
  element.SetPreferredSize(preferred);
  element.SetFlexible({NumberIn(value), (isInRow ? preferred.y : 0) > 0 ? 0 : NumberIn(value)});
}

// --- all members, in the order in which they take effect

struct Member {
  std::string_view key;
  void (*read)(const Json& value, SceneObject& object);  // null for the members that ReadPlace reads
};
constexpr Member kMembers[] = {
    {"shape", &ReadShape},
    {"sign", &ReadSign},
    {"style", [](const Json& v, SceneObject& o) { SetStyle(TextOf(o), NameIn<TextStyle>(v)); }},
    {"text", &ReadText},
    {"term", [](const Json& v, SceneObject& o) { LocalisedText::Of(TextOf(o)).SetTerm(v.Text()); }},
    {"fontSize", [](const Json& v, SceneObject& o) { TextOf(o).SetFontSize(NumberIn(v)); }},
    {"color", &ReadColor},
    {"row", &AddLine<HorizontalLayout>},
    {"column", &AddLine<VerticalLayout>},
    {"grid", &ReadGrid},
    {"padding", [](const Json& v, SceneObject& o) { LayoutOf(o).SetPadding(SidesIn(v)); }},
    {"align", &ReadAlign},
    {"click",
     [](const Json& v, SceneObject& o) {
       Part<Button>(o).SetCall(v.Text());
       // Texts and signs ignore the pointer by default.
       if (auto* const face = o.GetComponent<Graphic>()) face->SetPointerTarget(true);
     }},
    {"sound", [](const Json& v, SceneObject& o) { Part<Button>(o).SetSound(v.Text()); }},
    {"pin", nullptr},
    {"fill", nullptr},
    {"margin", nullptr},
    {"size", nullptr},
    {"width", nullptr},
    {"height", nullptr},
    {"grow", &ReadGrow},
};

bool IsMember(std::string_view key) {
  return std::ranges::find(kMembers, key, &Member::key) != std::end(kMembers);
}

void Read(const Json& json, SceneObject& object) {
  if (std::ranges::none_of(json.Members(), &IsMember, &Json::Member::key)) return;
  UiRect::Of(object);  // adds a UiRect, so that fields can refer to it
  if (json.Has("margin") && !json.Has("pin")) throw JsonError("a margin belongs to a pin");
  ReadPlace(json, object);
  for (const Member& member : kMembers) {
    if (member.read && json.Has(member.key)) member.read(json[member.key], object);
  }
}

[[maybe_unused]] const bool isKnownToTemplates = (Templates::SetShortForm({&IsMember, &Read}), true);

}  // namespace

}  // namespace engine
