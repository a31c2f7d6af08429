/*
 * Switches a window's object on and off, announces when it is hidden, and preloads its backdrops.
 * Hide deactivates the object before it raises OnWindowHidden, so listeners run after the window
 * was switched off.
 */
#include "game/ui/menu/frame/WindowBaseV2.h"

#include "engine/base/Log.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Signs.h"
#include "game/uikit/views/Backgrounds.h"

using namespace engine;

ENGINE_DESCRIBE(WindowBaseV2) {
  is.Fields<&WindowBaseV2::_type, &WindowBaseV2::_headViewState>();
}

std::string WindowBaseV2::TitleOf(WindowType type) {
  return Localisation::Translate(Format("GuiWindows/txtWindowName_{0}", type));
}

void WindowBaseV2::Preload() {
  for (const AspectFitter* fitter : Owner().GetComponentsInChildren<AspectFitter>(true)) {
    const Image* const image = fitter->GetComponent<Image>();
    // A missing sprite or one of another class gives null here, and the image is skipped.
    const auto* const sign = image ? dynamic_cast<const Sign*>(image->GetSprite()) : nullptr;
    if (sign && fitter->Mode() == AspectMode::EnvelopeParent) PreloadBackdrop(sign->Name());
  }
}

bool WindowBaseV2::Show() {
  if (Owner().IsActiveSelf()) {
    Log::Error("Window {0} already have been enabled", _type);
    return false;
  }
  Owner().SetActive(true);
  return true;
}

bool WindowBaseV2::Hide(WindowBaseV2* newWindow) {
  // Leaves before the event, so a second Hide in a row does not notify the listeners again.
  if (!Owner().IsActiveSelf()) return false;
  Owner().SetActive(false);
  OnWindowHidden(_closingResult, newWindow);
  return true;
}

std::string WindowBaseV2::ToString() const {
  return Format("[WindowBase] Type={0}", _type);
}
