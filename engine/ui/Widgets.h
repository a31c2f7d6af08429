#pragma once

#include <string_view>

#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"

namespace engine {

// Creates widgets in the style of the theme, each as a new object below `parent`. Position them by their Rectangle or
// by a layout. In templates, they are called "Widgets/Button" and so on.
namespace widgets {

// Creates a canvas, scaled to the screen.
Canvas& AddCanvas(std::string_view name, int order = 0, SceneObject* parent = nullptr);

UiRect& AddArea(SceneObject& parent, std::string_view name);  // a container that draws nothing
Image& AddImage(SceneObject& parent, std::string_view name, Shape shape, const Color& color = {});
Text& AddText(SceneObject& parent, std::string_view name, std::string_view text);
Text& AddHeading(SceneObject& parent, std::string_view name, std::string_view text);
Button& AddButton(SceneObject& parent, std::string_view name, std::string_view label);
// The button for the main action of a screen.
Button& AddMainButton(SceneObject& parent, std::string_view name, std::string_view label);
Toggle& AddToggle(SceneObject& parent, std::string_view name, std::string_view label);
// A row of tabs. Exactly one is on.
ToggleGroup& AddTabs(SceneObject& parent, std::string_view name);
Toggle& AddTab(ToggleGroup& tabs, std::string_view name, std::string_view label);
Slider& AddSlider(SceneObject& parent, std::string_view name);
InputField& AddInputField(SceneObject& parent, std::string_view name, std::string_view placeholder);
Dropdown& AddDropdown(SceneObject& parent, std::string_view name);
// A vertical scrolling list. Add the rows below its Content.
ScrollView& AddScrollView(SceneObject& parent, std::string_view name);

}  // namespace widgets

}  // namespace engine
