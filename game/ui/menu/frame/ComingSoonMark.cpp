/*
 * Gives a menu element its "coming soon" look, once on creation, if the popup or window it leads
 * to does not exist.
 */
#include "game/ui/menu/frame/ComingSoonMark.h"

#include "engine/ui/Graphic.h"
#include "engine/ui/Theme.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

ENGINE_DESCRIBE(ComingSoonMark) {
  using Self = ComingSoonMark;
  is.Fields<&Self::_window, &Self::_popup, &Self::_shown, &Self::_hidden, &Self::_greyed>();
}

void ComingSoonMark::OnCreate() {
  // `_popup` takes precedence; `_window` matters only when that is None.
  const bool exists = _popup != PopupType::None ? PopupManagerV2::HasTemplate(_popup)
                                                : WindowsManagerV2::Instance()->FindWindow(_window) != nullptr;
  if (exists) return;
  // Changes nothing for an existing target, so the scene must be set up for that case.
  for (const Ref<SceneObject>& object : _shown) object->SetActive(true);
  for (const Ref<SceneObject>& object : _hidden) object->SetActive(false);
  for (const Ref<Graphic>& graphic : _greyed) graphic->SetColor(Theme::Current().textSoft);
}
