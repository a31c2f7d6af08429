#pragma once

#include <functional>
#include <string_view>

#include "game/ui/menu/frame/WindowBaseV2.h"

// Shows windows of the menu in the gallery. `player` is one of SamplePlayer.
namespace MenuGallery {

// `prepare` is called before the window is activated.
WindowBaseV2& ShowWindow(WindowType type, std::string_view player,
                         const std::function<void(WindowBaseV2&)>& prepare = {});
// Like ShowWindow, but in front of the stage with the 3D models. Runs the game for two seconds, until the models are at
// rest.
WindowBaseV2& ShowOnStage(WindowType type, std::string_view player,
                          const std::function<void(WindowBaseV2&)>& prepare = {});

}  // namespace MenuGallery
