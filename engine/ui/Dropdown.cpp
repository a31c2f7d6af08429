#include "engine/ui/Dropdown.h"

#include "engine/ui/Theme.h"
#include "engine/ui/Widgets.h"

namespace engine {

ENGINE_DESCRIBE(Dropdown) {
  is.Base<Selectable>();
  is.Fields<&Dropdown::_options, &Dropdown::_value, &Dropdown::_caption>();
}

void Dropdown::OnEnable() {
  Selectable::OnEnable();
  ShowCaption();
}
void Dropdown::OnDisable() {
  Selectable::OnDisable();
  Close();
}

void Dropdown::SetOptions(std::vector<std::string> options) {
  _options = std::move(options);
  _value = Clamp(_value, 0, std::max(0, static_cast<int>(_options.size()) - 1));
  Close();
  ShowCaption();
}
void Dropdown::SetCaption(Text* caption) {
  _caption = caption;
  ShowCaption();
}
void Dropdown::ShowCaption() {
  if (_caption) _caption->SetText(_options.empty() ? std::string() : _options[_value]);
}

void Dropdown::SetValue(int value) {
  Set(value, true);
}
void Dropdown::SetValueQuietly(int value) {
  Set(value, false);
}
void Dropdown::Set(int value, bool raises) {
  value = Clamp(value, 0, std::max(0, static_cast<int>(_options.size()) - 1));
  if (value == _value) return;
  _value = value;
  ShowCaption();
  if (raises) OnChanged(value);
}

void Dropdown::OnPointerClick(const PointerEvent&) {
  if (!IsUsable()) return;
  Theme::OnSound("click", *this);
  Open();
}
bool Dropdown::OnBack() {
  if (!IsOpen()) return false;
  Close();
  return true;
}

void Dropdown::Close() {
  SceneObject::Destroy(_list.Get());
  _list = nullptr;
}

void Dropdown::Open() {
  Canvas* const canvas = Rectangle().RootCanvas();
  if (IsOpen() || _options.empty() || !canvas) return;
  const Theme& theme = Theme::Current();

  // An invisible button over the whole canvas, so that a click outside the list closes it.
  Image& beside = widgets::AddImage(canvas->Owner(), "DropdownList", Shape::Plain, {0, 0, 0, 0});
  beside.Rectangle().Fill();
  _list = &beside.Owner();
  Button& close = _list->AddComponent<Button>();
  close.SetSound({});
  close.SetTakesFocus(false);
  close.OnClick.Add(this, &Dropdown::Close);

  const Rect own = Rectangle().LocalRect();
  const Vec3 lowerLeft = Owner().TransformPoint({own.x, own.y, 0});
  const float gap = theme.gap / 2, row = theme.rowHeight * 0.8f;
  const float neededHeight = static_cast<float>(_options.size()) * row + 2 * gap;
  const Vec2 place = canvas->Rectangle().ScreenToLocal({lowerLeft.x, lowerLeft.y}) +
                     canvas->Rectangle().Size() * canvas->Rectangle().Pivot();
  // Opens downwards, unless the list does not fit there and there is more space above.
  const float below = place.y - theme.gap, above = canvas->Rectangle().Height() - place.y - own.height - theme.gap;
  const bool opensUp = neededHeight > below && above > below;
  const float height = std::min(neededHeight, opensUp ? above : below);
  Image& panel = widgets::AddImage(*_list, "Panel", Shape::Card, theme.card);
  panel.Rectangle().Place({0, 0}, {place.x, opensUp ? place.y + own.height : place.y - height}, {own.width, height});

  ScrollView& view = widgets::AddScrollView(panel.Owner(), "Options");
  view.Rectangle().Fill(gap, gap, gap, gap);
  view.Content()->Owner().GetComponent<VerticalLayout>()->SetSpacing(0);
  for (int i = 0; i < static_cast<int>(_options.size()); ++i) {
    const bool isChosen = i == _value;
    Image& back = widgets::AddImage(view.Content()->Owner(), "Option", Shape::Plain,
                                    isChosen ? theme.accent.WithAlpha(0.9f) : theme.card);
    back.Owner().AddComponent<LayoutElement>().SetPreferredSize({-1, row});
    Button& option = back.Owner().AddComponent<Button>();
    option.SetDefault(isChosen);
    option.SetColors({.hovered = {1.4f, 1.4f, 1.4f, 1}});
    option.OnClick.Add(this, [this, i] {
      Close();
      SetValue(i);
    });
    Text& text = widgets::AddText(back.Owner(), "Label", _options[i]);
    text.SetWraps(false);
    text.SetOverflow(TextOverflow::Ellipsis);
    if (isChosen) text.SetColor(theme.accentText);
    text.Rectangle().Fill(theme.gap, 0, theme.gap, 0);
  }
}

}  // namespace engine
