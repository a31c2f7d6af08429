#pragma once

#include <functional>
#include <string_view>

#include "game/ui/menu/frame/WindowBaseV2.h"

// The menu's windows in the gallery, with a player of SamplePlayer.
namespace MenuGallery {

// `prepare` comes before the window wakes.
WindowBaseV2& ShowWindow(WindowType type, std::string_view player,
                         const std::function<void(WindowBaseV2&)>& prepare = {});
// With the stage behind it, on which items are shown. It lets them come to rest.
WindowBaseV2& ShowOnStage(WindowType type, std::string_view player,
                          const std::function<void(WindowBaseV2&)>& prepare = {});

}  // namespace MenuGallery
