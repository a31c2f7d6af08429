#include "engine/ui/Widgets.h"

#include "engine/scene/Template.h"
#include "engine/ui/Theme.h"

namespace engine::widgets {

namespace {

template <class T>
T& Add(SceneObject& parent, std::string_view name) {
  return SceneObject::Create(name, &parent).AddComponent<T>();
}

void PreferHeight(Component& component, float height) {
  component.Owner().AddComponent<LayoutElement>().SetPreferredSize({-1, height});
  UiRect::Of(component.Owner()).SetSizeDelta({260, height});
}

Image& AddDecoration(SceneObject& parent, std::string_view name, Shape shape, const Color& color) {
  Image& image = AddImage(parent, name, shape, color);
  image.SetPointerTarget(false);
  return image;
}

template <class Control>
Control& AddLabelled(SceneObject& parent, std::string_view name, std::string_view label, Shape shape,
                     const Color& color, const Color& textColor) {
  const Theme& theme = Theme::Current();
  Control& button = AddImage(parent, name, shape, color).Owner().template AddComponent<Control>();
  PreferHeight(button, theme.buttonHeight);
  Text& text = AddText(button.Owner(), "Label", label);
  text.SetFace(FontFace::Bold);
  text.SetUpperCase(true);
  text.SetAlign(TextAlign::Center);
  text.SetColor(textColor);
  text.SetWraps(false);
  text.SetBestFitMinSize(theme.smallSize * 0.8f);
  text.Rectangle().Fill(theme.gap, 0, theme.gap, 0);
  return button;
}

}  // namespace

Canvas& AddCanvas(std::string_view name, int order, SceneObject* parent) {
  SceneObject& object = SceneObject::Create(name, parent);
  object.AddComponent<CanvasScaler>();
  Canvas& canvas = object.AddComponent<Canvas>();
  canvas.SetOrder(order);
  return canvas;
}

UiRect& AddArea(SceneObject& parent, std::string_view name) {
  return Add<UiRect>(parent, name);
}

Image& AddImage(SceneObject& parent, std::string_view name, Shape shape, const Color& color) {
  Image& image = Add<Image>(parent, name);
  image.SetShape(shape);
  image.SetColor(color);
  return image;
}

Text& AddText(SceneObject& parent, std::string_view name, std::string_view content) {
  const Theme& theme = Theme::Current();
  Text& text = Add<Text>(parent, name);
  text.SetText(content);
  text.SetFontSize(theme.textSize);
  text.SetColor(theme.text);
  text.Rectangle().SetSizeDelta({260, theme.textSize * 1.5f});
  return text;
}

Text& AddHeading(SceneObject& parent, std::string_view name, std::string_view content) {
  Text& text = AddText(parent, name, content);
  text.SetFace(FontFace::Title);
  text.SetFontSize(Theme::Current().titleSize);
  text.Rectangle().SetSizeDelta({520, Theme::Current().titleSize * 1.3f});
  return text;
}

Button& AddButton(SceneObject& parent, std::string_view name, std::string_view label) {
  const Theme& theme = Theme::Current();
  return AddLabelled<Button>(parent, name, label, Shape::Button, theme.button, theme.text);
}

Button& AddMainButton(SceneObject& parent, std::string_view name, std::string_view label) {
  const Theme& theme = Theme::Current();
  Button& button = AddLabelled<Button>(parent, name, label, Shape::MainButton, theme.accent, theme.accentText);
  button.SetDefault(true);
  return button;
}

Toggle& AddToggle(SceneObject& parent, std::string_view name, std::string_view label) {
  const Theme& theme = Theme::Current();
  constexpr float side = 36;
  // The whole row is clickable, not only the box.
  Toggle& toggle = AddImage(parent, name, Shape::Plain, {0, 0, 0, 0}).Owner().AddComponent<Toggle>();
  PreferHeight(toggle, theme.rowHeight);
  Image& box = AddDecoration(toggle.Owner(), "Box", Shape::Box, theme.field);
  box.Rectangle().Place({0, 0.5f}, {}, {side, side});
  Image& mark = AddDecoration(box.Owner(), "Mark", Shape::Check, theme.accent);
  mark.Rectangle().Fill(5, 5, 5, 5);
  toggle.SetTarget(&box);
  toggle.SetMark(&mark);
  Text& text = AddText(toggle.Owner(), "Label", label);
  text.Rectangle().Fill(side + theme.gap, 0, 0, 0);
  return toggle;
}

ToggleGroup& AddTabs(SceneObject& parent, std::string_view name) {
  ToggleGroup& tabs = AddArea(parent, name).Owner().AddComponent<ToggleGroup>();
  PreferHeight(tabs, Theme::Current().buttonHeight);
  HorizontalLayout& layout = tabs.Owner().AddComponent<HorizontalLayout>();
  layout.SetSpacing(Theme::Current().gap);
  layout.SetControls(true, true);
  layout.SetExpands(true, true);
  return tabs;
}

Toggle& AddTab(ToggleGroup& tabs, std::string_view name, std::string_view label) {
  const Theme& theme = Theme::Current();
  Toggle& tab = AddLabelled<Toggle>(tabs.Owner(), name, label, Shape::Card, theme.card, theme.text);
  Image& mark = AddDecoration(tab.Owner(), "Mark", Shape::CardFrame, theme.accent);
  mark.Rectangle().Fill();
  tab.SetMark(&mark);
  tab.SetGroup(&tabs);
  return tab;
}

Slider& AddSlider(SceneObject& parent, std::string_view name) {
  const Theme& theme = Theme::Current();
  constexpr float thickness = 10;
  const Vec2 knob{18, 34};
  Slider& slider = AddImage(parent, name, Shape::Plain, {0, 0, 0, 0}).Owner().AddComponent<Slider>();
  PreferHeight(slider, theme.rowHeight * 0.75f);
  Image& track = AddDecoration(slider.Owner(), "Track", Shape::Track, theme.field);
  track.Rectangle().SetAnchors({0, 0.5f}, {1, 0.5f});
  track.Rectangle().SetSizeDelta({0, thickness});
  UiRect& handleArea = AddArea(slider.Owner(), "Way").Fill(knob.x / 2, 0, knob.x / 2, 0);
  Image& fill = AddDecoration(handleArea.Owner(), "Fill", Shape::Bar, theme.accent);
  fill.Rectangle().SetAnchors({0, 0.5f}, {0, 0.5f});
  fill.Rectangle().SetOffsets({-knob.x / 2, -thickness / 2}, {0, thickness / 2});
  Image& handle = AddDecoration(handleArea.Owner(), "Handle", Shape::Knob, theme.text);
  handle.Rectangle().SetSizeDelta(knob);
  slider.SetTarget(&handle);
  slider.SetParts(&fill.Rectangle(), &handle.Rectangle());
  return slider;
}

InputField& AddInputField(SceneObject& parent, std::string_view name, std::string_view placeholder) {
  const Theme& theme = Theme::Current();
  InputField& field = AddImage(parent, name, Shape::Field, theme.field).Owner().AddComponent<InputField>();
  PreferHeight(field, theme.rowHeight * 0.9f);
  field.Owner().AddComponent<Mask>();
  const auto add = [&](const char* part, std::string_view content, const Color& color) -> Text& {
    Text& text = AddText(field.Owner(), part, content);
    text.SetColor(color);
    text.SetWraps(false);
    text.Rectangle().Fill(theme.gap * 1.5f, 0, theme.gap * 1.5f, 0);
    return text;
  };
  Text& hint = add("Placeholder", placeholder, theme.textSoft.WithAlpha(0.7f));
  Text& text = add("Text", {}, theme.text);
  text.SetRich(false);
  field.SetParts(&text, &hint);
  return field;
}

Dropdown& AddDropdown(SceneObject& parent, std::string_view name) {
  const Theme& theme = Theme::Current();
  Dropdown& dropdown = AddImage(parent, name, Shape::Field, theme.button).Owner().AddComponent<Dropdown>();
  PreferHeight(dropdown, theme.rowHeight * 0.9f);
  Text& caption = AddText(dropdown.Owner(), "Caption", {});
  caption.SetWraps(false);
  caption.SetOverflow(TextOverflow::Ellipsis);
  caption.Rectangle().Fill(theme.gap * 1.5f, 0, 52, 0);
  Image& arrow = AddDecoration(dropdown.Owner(), "Arrow", Shape::ArrowDown, theme.accent);
  arrow.Rectangle().Place({1, 0.5f}, {-theme.gap * 1.5f, 0}, {20, 20});
  dropdown.SetCaption(&caption);
  return dropdown;
}

ScrollView& AddScrollView(SceneObject& parent, std::string_view name) {
  const Theme& theme = Theme::Current();
  // An invisible image, so that the player can also drag the view between the rows.
  ScrollView& view = AddImage(parent, name, Shape::Plain, {0, 0, 0, 0}).Owner().AddComponent<ScrollView>();
  view.Rectangle().SetSizeDelta({400, 300});
  UiRect& viewport = AddArea(view.Owner(), "Viewport").Fill();
  viewport.Owner().AddComponent<Mask>();
  UiRect& content = AddArea(viewport.Owner(), "Content");
  content.SetPivot({0.5f, 1});
  content.SetAnchors({0, 1}, {1, 1});
  content.SetOffsets({0, 0}, {0, 0});
  VerticalLayout& layout = content.Owner().AddComponent<VerticalLayout>();
  layout.SetSpacing(theme.gap / 2);
  layout.SetControls(true, true);
  layout.SetExpands(true, false);
  content.Owner().AddComponent<ContentFitter>();
  view.SetViewport(&viewport);
  view.SetContent(&content);
  return view;
}

[[maybe_unused]] static const bool areTemplates = [] {
  Templates::Define("Widgets", [](SceneObject& all) {
    AddText(all, "Text", {});
    AddHeading(all, "Heading", {});
    AddButton(all, "Button", {});
    AddMainButton(all, "MainButton", {});
    AddToggle(all, "Toggle", {});
    AddTab(AddTabs(all, "Tabs"), "Tab", {}).SetGroup(nullptr);
    all.Find("Tabs/Tab")->SetParent(&all);
    AddSlider(all, "Slider");
    AddInputField(all, "InputField", {});
    AddDropdown(all, "Dropdown");
    AddScrollView(all, "ScrollView");
  });
  return true;
}();

}  // namespace engine::widgets
