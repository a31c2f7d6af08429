#include "game/ui/battle/widgets/layout/ObjectHighlighterV2.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

using namespace engine;

ENGINE_DESCRIBE(ObjectHighlighterV2) {
  using H = ObjectHighlighterV2;
  is.Fields<&H::_padding, &H::_defaultColor, &H::_warningColor, &H::_intersectionColor, &H::_uninvolvedColor>();
}

void ObjectHighlighterV2::Fill(const Bounds& bounds, State state) {
  Owner().SetPosition(bounds.center);
  SetColor(state);
}

void ObjectHighlighterV2::Surround(const Rect& area) {
  UiRect& frame = UiRect::Of(Owner());
  frame.SetSize(area.Size() / frame.RootCanvas()->ScaleFactor() + _padding);
  Owner().SetPosition({area.Center().x, area.Center().y, 0});
}

void ObjectHighlighterV2::SetColor(State state) {
  const Color colors[] = {_defaultColor, _warningColor, _intersectionColor, _uninvolvedColor};
  if (const auto index = static_cast<size_t>(state); index < std::size(colors))
    GetComponent<Image>()->SetColor(colors[index]);
}

void ObjectHighlighterV2::SetSpriteCompState(bool newState) {
  GetComponent<Image>()->SetEnabled(newState);
}
