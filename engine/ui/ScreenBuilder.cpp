#include "engine/ui/ScreenBuilder.h"

#include "engine/render/Camera.h"
#include "engine/scene/Template.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Theme.h"
#include "engine/ui/Widgets.h"

namespace engine {

namespace {

constexpr int kMaxDepth = 4;         // maximum nesting of components
constexpr size_t kUnknownCount = 3;  // number of widgets for a list that is empty by default
constexpr size_t kDialogParts = 7;   // with more parts, the screen is a full window instead of a dialog

// --- names

// Returns the words of a name: battle, modes and btn for "_battleModesBtn".
std::vector<std::string> WordsOf(std::string_view name) {
  std::vector<std::string> words;
  bool wasUpper = true;
  for (size_t i = 0; i < name.size(); ++i) {
    const char c = name[i];
    if (c == '_') {
      wasUpper = false;
      continue;
    }
    const bool isUpper = (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9');
    const bool endsCapitals = isUpper && wasUpper && i + 1 < name.size() && name[i + 1] >= 'a' && name[i + 1] <= 'z';
    if (words.empty() || (isUpper && !wasUpper) || endsCapitals || (i && name[i - 1] == '_')) words.emplace_back();
    words.back() += static_cast<char>(c >= 'A' && c <= 'Z' ? c - 'A' + 'a' : c);
    wasUpper = isUpper;
  }
  return words;
}

bool IsOneOf(std::string_view word, std::initializer_list<std::string_view> words) {
  return std::ranges::find(words, word) != words.end();
}

// Whether the word names the type of a widget, not its purpose.
bool IsKindWord(std::string_view word) {
  return IsOneOf(word, {"btn", "button", "label", "lbl", "loc", "text", "txt", "params", "param", "term", "panel", "go",
                        "obj", "object", "slider", "toggle", "input", "field", "dropdown"});
}

std::string Join(const std::vector<std::string>& words, std::string_view between) {
  std::string text;
  for (const std::string& word : words) {
    if (!text.empty()) text += between;
    text += word;
  }
  return text;
}

// Returns the purpose of a field: its name without the words for the type of widget.
std::string StemOf(std::string_view name) {
  std::vector<std::string> words = WordsOf(name);
  while (words.size() > 1 && IsKindWord(words.back())) words.pop_back();
  return Join(words, " ");
}

std::string Readable(std::string stem) {
  if (!stem.empty() && stem[0] >= 'a' && stem[0] <= 'z') stem[0] = static_cast<char>(stem[0] - 'a' + 'A');
  return stem;
}

// Returns the title of a screen: "DAILY REWARD" for the class DailyRewardPopupV2.
std::string TitleOf(const ClassInfo& screen) {
  std::vector<std::string> words = WordsOf(screen.Name());
  while (words.size() > 1 && IsOneOf(words.back(), {"popup", "window", "panel", "view", "v2", "v3", "info"})) {
    words.pop_back();
  }
  return ToUpper(Join(words, " "));
}

// --- what a class refers to

// If a part has several kinds, the first in this order is its main widget.
enum class Kind : uint8_t { Custom, List, Scroll, Input, Dropdown, Slider, Toggle, Button, Text, Image, Other };

struct WidgetField {
  const TypeInfo* type;
  void* reference;  // the reference to set in the component
};

// The fields that share one object.
struct Part {
  std::string stem;
  Kind kind = Kind::Other;
  std::vector<WidgetField> widgetFields;  // the first one determines `kind`
  std::string method;                     // the method that a button calls

  bool IsAbout(std::initializer_list<std::string_view> stems) const { return IsOneOf(stem, stems); }
  bool HasObject() const {
    return std::ranges::any_of(widgetFields, [](const WidgetField& widgetField) {
      return &widgetField.type->classInfo() == &ClassOf<SceneObject>();
    });
  }
  // Whether it is a container that game code fills.
  bool IsContainerPart() const {
    const std::string_view last = std::string_view(stem).substr(stem.rfind(' ') + 1);
    return IsOneOf(last, {"content", "container", "grid", "holder", "parent", "root", "list"});
  }
};

const ClassInfo& ReferencedClass(const TypeInfo& reference) {
  const ClassInfo& type = reference.classInfo();
  if (&type == &ClassOf<Graphic>()) return ClassOf<Image>();
  if (&type == &ClassOf<Selectable>()) return ClassOf<Button>();
  return type;
}

// Whether the field refers to a part of the screen. Cameras do not belong to it.
bool IsWanted(const TypeInfo& reference) {
  const ClassInfo& type = ReferencedClass(reference);
  return &type == &ClassOf<SceneObject>() || (type.IsComponent() && !type.IsA(ClassOf<Camera>()));
}

Kind KindOf(const TypeInfo& reference) {
  if (reference.element) return Kind::List;
  static const std::pair<const ClassInfo*, Kind> kinds[] = {
      {&ClassOf<ScrollView>(), Kind::Scroll}, {&ClassOf<InputField>(), Kind::Input},
      {&ClassOf<Dropdown>(), Kind::Dropdown}, {&ClassOf<Slider>(), Kind::Slider},
      {&ClassOf<Toggle>(), Kind::Toggle},     {&ClassOf<Button>(), Kind::Button},
      {&ClassOf<Text>(), Kind::Text},         {&ClassOf<LocalisedText>(), Kind::Text},
      {&ClassOf<Graphic>(), Kind::Image}};
  const ClassInfo& type = ReferencedClass(reference);
  for (const auto& [known, kind] : kinds) {
    if (type.IsA(*known)) return kind;
  }
  // Whether the component has fields for widgets or objects, which must then be generated, too. Other components, such
  // as tweens, only affect the object that they are on.
  const bool hasOwn = std::ranges::any_of(type.Fields(), [](const FieldInfo& field) {
    if (field.type->kind != TypeKind::Reference || !IsWanted(*field.type)) return false;
    const ClassInfo& behind = field.type->classInfo();
    return &behind != &ClassOf<CanvasGroup>() && &behind != &ClassOf<UiRect>();
  });
  return hasOwn && type.IsComponent() ? Kind::Custom : Kind::Other;
}

class Collector {
 public:
  std::vector<Part> Collect(Component& component) {
    const ClassInfo& type = component.Class();
    AddFields(type, type.Instance(component), {});
    AddMethods(type);
    return std::move(_parts);
  }

 private:
  void AddFields(const ClassInfo& type, void* instance, const std::string& prefix) {
    for (const FieldInfo& field : type.Fields()) {
      void* const value = field.In(instance);
      const std::string name = prefix + field.name;
      if (field.type->kind == TypeKind::Record) AddFields(field.type->classInfo(), value, name + "_");
      if (field.type->kind == TypeKind::Reference) AddWidgetField(name, *field.type, value);
      if (field.type->kind != TypeKind::List || field.type->element().kind != TypeKind::Reference) continue;
      if (!IsWanted(field.type->element())) continue;
      const size_t count = field.type->count(value) ? field.type->count(value) : kUnknownCount;
      for (size_t i = field.type->count(value); i < count; ++i) field.type->append(value, i);
      for (size_t i = 0; i < count; ++i) {
        AddWidgetField(name + "_" + std::to_string(i + 1), field.type->element(), field.type->at(value, i));
      }
    }
  }

  void AddWidgetField(const std::string& name, const TypeInfo& type, void* reference) {
    if (!IsWanted(type)) return;
    const Kind kind = KindOf(type);
    Part& part = PartFor(StemOf(name));
    const bool decides = part.widgetFields.empty() || kind < part.kind;
    if (decides) part.kind = kind;
    part.widgetFields.insert(decides ? part.widgetFields.begin() : part.widgetFields.end(), {&type, reference});
  }

  void AddMethods(const ClassInfo& type) {
    for (const MethodInfo& method : type.Methods()) {
      std::vector<std::string> words = WordsOf(method.Name());
      if (method.Argument() || words.size() < 3 || words.front() != "on" || words.back() != "clicked") continue;
      words.erase(words.begin());
      words.pop_back();
      const std::string stem = StemOf(Join(words, "_"));
      const bool namesButton = IsOneOf(words.back(), {"btn", "button"}) || stem == "item";
      const auto known = std::ranges::find(_parts, stem, &Part::stem);
      if (!namesButton && (known == _parts.end() || known->kind != Kind::Button)) continue;
      Part& part = PartFor(stem);
      part.kind = std::min(part.kind, Kind::Button);
      part.method = method.Name();
    }
  }

  Part& PartFor(const std::string& stem) {
    const auto found = std::ranges::find(_parts, stem, &Part::stem);
    return found != _parts.end() ? *found : _parts.emplace_back(Part{stem});
  }

  std::vector<Part> _parts;
};

// --- widgets

LayoutElement& ElementOf(SceneObject& object) {
  LayoutElement* const element = object.GetComponent<LayoutElement>();
  return element ? *element : object.AddComponent<LayoutElement>();
}

template <class Layout>
Layout& AddLayout(SceneObject& object, float spacing, const Padding& padding = {}) {
  Layout& layout = object.AddComponent<Layout>();
  layout.SetSpacing(spacing);
  layout.SetPadding(padding);
  layout.SetControls(true, true);
  return layout;
}

void BuildRow(SceneObject& object, const ClassInfo& type, int depth);

class Maker {
 public:
  Maker(Component& component, int depth)
      : _component(component), _parts(Collector().Collect(component)), _depth(depth), _theme(Theme::Current()) {}

  // Whether the component refers to any widgets, not only to plain objects.
  bool HasWidgets() const {
    return std::ranges::any_of(_parts, [](const Part& part) { return part.kind != Kind::Other; });
  }
  void MakeScreen();
  void MakeRow();
  void MakeObjects();

 private:
  // The object that was created for a part, and its text if it has one. The fields of the part can refer to both.
  struct Made {
    SceneObject* object = nullptr;
    Text* text = nullptr;
  };

  void MakePart(const Part& part, SceneObject& parent);
  Made MakeButton(const Part& part, SceneObject& parent);
  Made MakeText(const Part& part, SceneObject& parent);
  Made MakeCaptioned(const Part& part, SceneObject& parent);
  Made MakeImage(const Part& part, SceneObject& parent);
  Made MakeList(const Part& part, SceneObject& parent);
  Made MakeNested(const Part& part, SceneObject& parent);
  Made MakeMarker(const Part& part, SceneObject& parent);
  Made MakeContainer(const Part& part, SceneObject& parent);
  // Makes the component's fields for `part` refer to the created objects. If the part has a button and a method, a
  // click on the button calls the method.
  void Finish(const Part& part, const Made& made);
  Object* Provide(const ClassInfo& type, const Made& made);
  // Returns a component on the screen's own object, such as a tween or a group.
  Component* ProvideOnOwner(const ClassInfo& type);

  void MakeHeader(SceneObject& panel);
  void MakeTabs(SceneObject& panel);
  void MakeBody(SceneObject& panel, bool isDialog);
  void MakeFooter(SceneObject& panel, const std::vector<Part>& buttons);
  std::vector<Part> Take(const std::function<bool(const Part&)>& matches);

  Component& _component;
  std::vector<Part> _parts;
  const int _depth;
  const Theme& _theme;
  bool _isRow = false;
  const Part* _mainButton = nullptr;
  std::vector<Component*> _onOwner;  // components of the screen's own object that are already assigned to a field
};

std::vector<Part> Maker::Take(const std::function<bool(const Part&)>& matches) {
  std::vector<Part> taken;
  std::ranges::copy_if(_parts, std::back_inserter(taken), matches);
  std::erase_if(_parts, matches);
  return taken;
}

// --- references from fields to widgets

Object* Maker::Provide(const ClassInfo& type, const Made& made) {
  if (&type == &ClassOf<SceneObject>()) return made.object;
  const bool isText = type.IsA(ClassOf<Text>()), isLocalised = type.IsA(ClassOf<LocalisedText>());
  if (isText || isLocalised) {
    Text& text = made.text ? *made.text : widgets::AddText(*made.object, "Label", {});
    if (!made.text) text.Rectangle().Fill(_theme.gap, 0, _theme.gap, 0);
    if (isText) return &text;
    LocalisedText* const localised = text.GetComponent<LocalisedText>();
    return localised ? localised : &text.Owner().AddComponent<LocalisedText>();
  }
  for (Component* component : made.object->GetComponentsInChildren<Component>(true)) {
    if (component->Class().IsA(type)) return component;
  }
  // An object can only have one graphic, so the second one gets a child object.
  const bool isSecondGraphic = type.IsA(ClassOf<Graphic>()) && made.object->GetComponent<Graphic>();
  SceneObject& home = isSecondGraphic ? widgets::AddArea(*made.object, "Picture").Fill().Owner() : *made.object;
  return home.AddComponent(type);
}

Component* Maker::ProvideOnOwner(const ClassInfo& type) {
  SceneObject& owner = _component.Owner();
  if (&type == &ClassOf<UiRect>()) return &UiRect::Of(owner);
  for (const auto& component : owner.Components()) {
    const bool isFree = std::ranges::find(_onOwner, component.get()) == _onOwner.end();
    if (isFree && component->Class().IsA(type)) return _onOwner.emplace_back(component.get());
  }
  return _onOwner.emplace_back(owner.AddComponent(type));
}

// --- parts

Text* LabelOf(SceneObject& object) {
  SceneObject* const label = object.Find("Label");
  return label ? label->GetComponent<Text>() : nullptr;
}

Maker::Made Maker::MakeButton(const Part& part, SceneObject& parent) {
  const bool isMain = !_isRow && &part == _mainButton;
  const std::string label = ToUpper(part.stem);
  SceneObject& button =
      (isMain ? widgets::AddMainButton(parent, part.stem, label) : widgets::AddButton(parent, part.stem, label))
          .Owner();
  if (_isRow) ElementOf(button).SetPreferredSize({150, 52});
  return {&button, LabelOf(button)};
}

Maker::Made Maker::MakeText(const Part& part, SceneObject& parent) {
  const bool isProse =
      _isRow || part.IsAbout({"desc", "description", "msg", "message", "text", "label", "info", "tip", "hint"});
  if (!isProse) return MakeCaptioned(part, parent);
  Text& text = widgets::AddText(parent, part.stem, {});
  if (_isRow) {
    ElementOf(text.Owner()).SetFlexible({1, 0});
    text.SetWraps(false);
    text.SetOverflow(TextOverflow::Ellipsis);
  } else {
    text.SetColor(_theme.textSoft);
    text.SetAlign(TextAlign::Top);
  }
  return {&text.Owner(), &text};
}

// Creates a row with the name on the left and the control or the value on the right.
Maker::Made Maker::MakeCaptioned(const Part& part, SceneObject& parent) {
  SceneObject& row = widgets::AddArea(parent, part.stem).Owner();
  ElementOf(row).SetPreferredSize({_isRow ? 260.0f : 420.0f, 48});
  Text& caption = widgets::AddText(row, "Caption", Readable(part.stem));
  caption.SetColor(_theme.textSoft);
  caption.SetBestFitMinSize(_theme.smallSize * 0.7f);
  caption.Rectangle().SetAnchors({0, 0}, {0.42f, 1});
  caption.Rectangle().SetOffsets({}, {});
  const auto place = [](UiRect& rect, float from, float to) {
    rect.SetAnchors({from, 0}, {to, 1});
    rect.SetOffsets({}, {});
  };
  Text& value = widgets::AddText(row, "Value", {});
  value.SetAlign(TextAlign::Right);
  value.SetFace(FontFace::Bold);
  place(value.Rectangle(), part.kind == Kind::Slider ? 0.86f : 0.44f, 1);
  if (part.kind == Kind::Slider) place(widgets::AddSlider(row, "Slider").Rectangle(), 0.44f, 0.85f);
  if (part.kind == Kind::Dropdown) place(widgets::AddDropdown(row, "Dropdown").Rectangle(), 0.44f, 1);
  return {&row, &value};
}

Maker::Made Maker::MakeImage(const Part& part, SceneObject& parent) {
  SceneObject& object = widgets::AddArea(parent, part.stem).Owner();
  const ClassInfo& type = ReferencedClass(*part.widgetFields.front().type);
  Graphic& graphic = static_cast<Graphic&>(*object.AddComponent(type));
  if (Image* image = object.GetComponent<Image>()) {
    image->SetShape(Shape::Slot);
    image->SetKeepsAspect(true);
  }
  graphic.SetPointerTarget(false);
  ElementOf(object).SetPreferredSize(_isRow ? Vec2{56, 56} : Vec2{120, 120});
  return {&object, nullptr};
}

Maker::Made Maker::MakeList(const Part& part, SceneObject& parent) {
  ScrollView& view = widgets::AddScrollView(parent, part.stem);
  ElementOf(view.Owner()).SetPreferredSize({420, _isRow ? 120.0f : 260.0f});
  ElementOf(view.Owner()).SetFlexible({1, 1});
  const TypeInfo& list = *part.widgetFields.front().type;
  if (list.element && _depth < kMaxDepth) {
    SceneObject& row = widgets::AddArea(view.Content()->Owner(), list.element().classInfo().Name()).Owner();
    BuildRow(row, list.element().classInfo(), _depth + 1);
    row.SetActive(false);
  }
  return {&view.Owner(), nullptr};
}

Maker::Made Maker::MakeNested(const Part& part, SceneObject& parent) {
  SceneObject& object = widgets::AddArea(parent, part.stem).Owner();
  if (_depth < kMaxDepth) BuildRow(object, ReferencedClass(*part.widgetFields.front().type), _depth + 1);
  return {&object, nullptr};
}

// Creates a placeholder for an object that game code shows and hides: a hidden label with the object's name.
Maker::Made Maker::MakeMarker(const Part& part, SceneObject& parent) {
  Image& tag = widgets::AddImage(parent, part.stem, Shape::Card, _theme.card);
  tag.SetPointerTarget(false);
  AddLayout<HorizontalLayout>(tag.Owner(), 0, {14, 6, 14, 6});
  Text& text = widgets::AddText(tag.Owner(), "Label", Readable(part.stem));
  text.SetFontSize(_theme.smallSize);
  text.SetColor(_theme.textSoft);
  text.SetWraps(false);
  tag.Owner().SetActive(false);
  return {&tag.Owner(), &text};
}

Maker::Made Maker::MakeContainer(const Part& part, SceneObject& parent) {
  SceneObject& place = widgets::AddArea(parent, part.stem).Owner();
  AddLayout<VerticalLayout>(place, _theme.gap / 2).SetExpands(true, false);
  return {&place, nullptr};
}

void Maker::MakePart(const Part& part, SceneObject& parent) {
  const auto make = [&]() -> Made {
    switch (part.kind) {
      case Kind::Custom:
        return MakeNested(part, parent);
      case Kind::List:
      case Kind::Scroll:
        return MakeList(part, parent);
      case Kind::Input: {
        SceneObject& field = widgets::AddInputField(parent, part.stem, Readable(part.stem)).Owner();
        return {&field, field.GetComponent<InputField>()->TextPart()};
      }
      case Kind::Dropdown:
      case Kind::Slider:
        return MakeCaptioned(part, parent);
      case Kind::Toggle: {
        SceneObject& toggle = widgets::AddToggle(parent, part.stem, Readable(part.stem)).Owner();
        return {&toggle, LabelOf(toggle)};
      }
      case Kind::Button:
        return MakeButton(part, parent);
      case Kind::Text:
        return MakeText(part, parent);
      case Kind::Image:
        return MakeImage(part, parent);
      case Kind::Other:
        break;
    }
    return part.IsContainerPart() ? MakeContainer(part, parent) : MakeMarker(part, parent);
  };
  if (part.kind != Kind::Other || part.HasObject() || part.IsContainerPart()) return Finish(part, make());
  for (const WidgetField& widgetField : part.widgetFields) {
    widgetField.type->setObject(widgetField.reference, ProvideOnOwner(ReferencedClass(*widgetField.type)));
  }
}

// Creates plain objects without graphics, so that every field has its object.
void Maker::MakeObjects() {
  for (const Part& part : _parts) {
    SceneObject* const object = part.HasObject() ? &SceneObject::Create(part.stem, &_component.Owner()) : nullptr;
    for (const WidgetField& widgetField : part.widgetFields) {
      const ClassInfo& type = ReferencedClass(*widgetField.type);
      const bool isObject = &type == &ClassOf<SceneObject>();
      widgetField.type->setObject(widgetField.reference,
                                  isObject ? static_cast<Object*>(object) : ProvideOnOwner(type));
    }
  }
}

void Maker::Finish(const Part& part, const Made& made) {
  for (const WidgetField& widgetField : part.widgetFields) {
    ScrollView* const list =
        widgetField.type->element ? made.object->GetComponentInChildren<ScrollView>(true) : nullptr;
    widgetField.type->setObject(widgetField.reference,
                                list ? list->Content() : Provide(ReferencedClass(*widgetField.type), made));
  }
  Button* const button = part.method.empty() ? nullptr : made.object->GetComponent<Button>();
  if (button) button->Bindings.push_back({&_component, part.method, {}});
}

// --- rows

void Maker::MakeRow() {
  constexpr size_t kMaxInLine = 5;
  _isRow = true;
  SceneObject& object = _component.Owner();
  Image& card = object.AddComponent<Image>();
  card.SetShape(Shape::Card);
  card.SetColor(_theme.card);
  // OnItemClicked is called by a click anywhere on the row.
  for (const Part& part : Take([](const Part& p) { return p.stem == "item" && p.kind == Kind::Button; })) {
    object.AddComponent<Button>();
    Finish(part, {&object, nullptr});
  }
  const Padding padding{14, 10, 14, 10};
  const auto addLine = [&](SceneObject& at, const Padding& inside) {
    AddLayout<HorizontalLayout>(at, _theme.gap, inside).SetAlign(LayoutAlign::Left);
  };
  std::ranges::stable_sort(_parts, {}, [](const Part& part) { return part.kind != Kind::Image; });
  if (_parts.size() <= kMaxInLine) {
    addLine(object, padding);
    for (const Part& part : _parts) MakePart(part, object);
    return;
  }
  AddLayout<VerticalLayout>(object, _theme.gap / 2, padding).SetExpands(true, false);
  for (size_t first = 0; first < _parts.size(); first += kMaxInLine) {
    SceneObject& line = widgets::AddArea(object, "Line").Owner();
    addLine(line, {});
    for (size_t i = first; i < std::min(first + kMaxInLine, _parts.size()); ++i) MakePart(_parts[i], line);
  }
}

// --- screens

void Maker::MakeHeader(SceneObject& panel) {
  SceneObject& header = widgets::AddArea(panel, "Header").Owner();
  ElementOf(header).SetPreferredSize({-1, 64});
  Text& title = widgets::AddHeading(header, "Title", TitleOf(_component.Class()));
  title.SetWraps(false);
  title.SetBestFitMinSize(_theme.textSize);
  title.Rectangle().Fill(0, 0, 72, 12);
  Image& line = widgets::AddImage(header, "Accent", Shape::Bar, _theme.accent);
  line.Rectangle().Place({0, 0}, {}, {72, 4});
  const auto own = std::ranges::find_if(_parts, [](const Part& part) {
    return part.kind == Kind::Text && part.IsAbout({"title", "header", "caption"});
  });
  if (own != _parts.end()) {
    Finish(*own, {&title.Owner(), &title});
    _parts.erase(own);
  }

  for (const Part& part : Take([](const Part& p) { return p.kind == Kind::Button && p.IsAbout({"close", "back"}); })) {
    Button& close = widgets::AddButton(header, part.stem, {});
    close.SetSound("back");
    close.Rectangle().Place({1, 1}, {}, {52, 52});
    const bool isClose = part.stem == "close";
    Image& sign = widgets::AddImage(close.Owner(), "Sign", isClose ? Shape::Cross : Shape::ArrowDown, _theme.text);
    sign.Rectangle().Fill(15, 15, 15, 15);
    if (!isClose) sign.Owner().SetLocalEulerAngles({0, 0, -90});
    Finish(part, {&close.Owner(), LabelOf(close.Owner())});
  }
}

void Maker::MakeTabs(SceneObject& panel) {
  constexpr std::string_view kTab = " tab";
  const std::vector<Part> parts =
      Take([&](const Part& part) { return part.kind == Kind::Toggle && part.stem.ends_with(kTab); });
  if (parts.empty()) return;
  ToggleGroup& tabs = widgets::AddTabs(panel, "Tabs");
  for (const Part& part : parts) {
    const std::string page = part.stem.substr(0, part.stem.size() - kTab.size());
    SceneObject& tab = widgets::AddTab(tabs, part.stem, Readable(page)).Owner();
    Finish(part, {&tab, LabelOf(tab)});
  }
}

void Maker::MakeBody(SceneObject& panel, bool isDialog) {
  if (isDialog) {
    for (const Part& part : _parts) MakePart(part, panel);
    return;
  }
  const std::vector<Part> lists =
      Take([](const Part& part) { return part.kind == Kind::List || part.kind == Kind::Scroll; });
  SceneObject& body = widgets::AddArea(panel, "Body").Owner();
  ElementOf(body).SetFlexible({1, 1});
  ElementOf(body).SetPreferredSize({-1, 200});
  AddLayout<HorizontalLayout>(body, _theme.margin).SetExpands(true, true);
  // Puts the remaining parts into scrolling columns beside the lists.
  constexpr size_t kMaxInColumn = 9;
  const size_t columns = std::min<size_t>(lists.empty() ? 3 : 2, (_parts.size() + kMaxInColumn - 1) / kMaxInColumn);
  for (size_t column = 0; column < columns; ++column) {
    ScrollView& view = widgets::AddScrollView(body, "Column");
    ElementOf(view.Owner()).SetPreferredSize({380, 100});
    const size_t first = _parts.size() * column / columns, end = _parts.size() * (column + 1) / columns;
    for (size_t i = first; i < end; ++i) MakePart(_parts[i], view.Content()->Owner());
  }
  for (const Part& part : lists) MakePart(part, body);
}

void Maker::MakeFooter(SceneObject& panel, const std::vector<Part>& buttons) {
  constexpr size_t kMaxInLine = 5;
  for (size_t first = 0; first < buttons.size(); first += kMaxInLine) {
    SceneObject& footer = widgets::AddArea(panel, "Footer").Owner();
    AddLayout<HorizontalLayout>(footer, _theme.gap).SetExpands(true, false);
    for (size_t i = first; i < std::min(first + kMaxInLine, buttons.size()); ++i) MakePart(buttons[i], footer);
  }
}

void Maker::MakeScreen() {
  const bool hasList = std::ranges::any_of(_parts, [](const Part& part) { return part.kind <= Kind::Scroll; });
  const bool isDialog = _parts.size() <= kDialogParts && !hasList;
  SceneObject& object = _component.Owner();
  UiRect::Of(object).Fill();
  Image& panel = widgets::AddImage(object, "Panel", Shape::Panel, _theme.panel);
  AddLayout<VerticalLayout>(panel.Owner(), 18, {36, 28, 36, 34}).SetExpands(true, false);
  if (isDialog) {
    panel.Rectangle().SetSizeDelta({680, 300});
    panel.Owner().AddComponent<ContentFitter>();
  } else {
    panel.Rectangle().Fill(60, 40, 60, 40);
  }
  MakeHeader(panel.Owner());
  MakeTabs(panel.Owner());
  std::vector<Part> buttons = Take([](const Part& part) { return part.kind == Kind::Button; });
  // The main action is the last button, in the accent colour.
  const auto isMain = [](const Part& part) {
    return part.IsAbout({"ok", "yes", "battle", "play", "start", "buy", "accept", "confirm", "open", "get", "take",
                         "apply", "save", "continue", "send", "update"});
  };
  const auto main = std::ranges::find_if(buttons, isMain);
  if (main != buttons.end()) std::rotate(main, main + 1, buttons.end());
  if (main != buttons.end() || buttons.size() == 1) _mainButton = &buttons.back();
  MakeBody(panel.Owner(), isDialog);
  MakeFooter(panel.Owner(), buttons);
}

void BuildRow(SceneObject& object, const ClassInfo& type, int depth) {
  Component* const component = object.AddComponent(type);
  if (!component) return;
  Maker maker(*component, depth);
  maker.HasWidgets() ? maker.MakeRow() : maker.MakeObjects();
}

}  // namespace

void ScreenBuilder::Build(SceneObject& object, const ClassInfo& component) {
  Component* const screen = object.AddComponent(component);
  if (!screen) return;
  Maker maker(*screen, 0);
  maker.HasWidgets() ? maker.MakeScreen() : maker.MakeObjects();
}

[[maybe_unused]] static const bool isKnownToTemplates = (Templates::SetBuilder(&ScreenBuilder::Build), true);

}  // namespace engine
