#include "game/uikit/controls/HoverHint.h"

#include "engine/input/Devices.h"
#include "engine/ui/FocusNavigation.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

using namespace engine;

ENGINE_DESCRIBE(HoverHint) {
  is.Fields<&HoverHint::_hint, &HoverHint::_words, &HoverHint::_endsWithTouch>();
}

void HoverHint::OnFrame() {
  _hint->SetActive(!_words->Term().empty() && IsPointedAt());
}

bool HoverHint::IsPointedAt() const {
  if (FocusNavigation::IsShown()) return Pointer::Focused() && &Pointer::Focused()->Owner() == &Owner();
  if (_endsWithTouch && Devices::HasTouchScreen() && Devices::Touches().empty()) return false;
  const SceneObject* const object =
      Devices::Touches().empty() ? Pointer::Hovered() : Pointer::ObjectAt(Devices::Touches().front().position);
  return object && object->IsChildOf(Owner());
}
