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

// Finished widgets in the theme's look, each a new object below `parent`. Place them by their Rectangle, or let a
// layout do it. Template files know them as "Widgets/Button" and so on.
namespace widgets {

// An object of the scene that widgets can stand on, scaled to the screen.
Canvas& AddCanvas(std::string_view name, int order = 0, SceneObject* parent = nullptr);

UiRect& AddArea(SceneObject& parent, std::string_view name);  // holds others, draws nothing
Image& AddImage(SceneObject& parent, std::string_view name, Shape shape, const Color& color = {});
Text& AddText(SceneObject& parent, std::string_view name, std::string_view text);
Text& AddHeading(SceneObject& parent, std::string_view name, std::string_view text);
Button& AddButton(SceneObject& parent, std::string_view name, std::string_view label);
Button& AddMainButton(SceneObject& parent, std::string_view name, std::string_view label);  // the screen's one big step
Toggle& AddToggle(SceneObject& parent, std::string_view name, std::string_view label);
// A row for tabs, of which one is on.
ToggleGroup& AddTabs(SceneObject& parent, std::string_view name);
Toggle& AddTab(ToggleGroup& tabs, std::string_view name, std::string_view label);
Slider& AddSlider(SceneObject& parent, std::string_view name);
InputField& AddInputField(SceneObject& parent, std::string_view name, std::string_view placeholder);
Dropdown& AddDropdown(SceneObject& parent, std::string_view name);
// A vertical list that scrolls: put the rows below its Content.
ScrollView& AddScrollView(SceneObject& parent, std::string_view name);

}  // namespace widgets

}  // namespace engine
