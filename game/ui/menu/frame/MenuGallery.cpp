/*
 * Builds the menu's windows for a sample player and shows the requested one at once, optionally in
 * front of the 3D stage.
 */
#include "game/ui/menu/frame/MenuGallery.h"

#include "engine/scene/FrameLoop.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "game/ui/gallery/SamplePlayer.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"

using namespace engine;

WindowBaseV2& MenuGallery::ShowWindow(WindowType type, std::string_view player,
                                      const std::function<void(WindowBaseV2&)>& prepare) {
  // Comes first, so that the windows are created and filled with this player's data in place.
  SamplePlayer::SignIn(player);
  auto& windows = *Templates::Instantiate("Menu/Windows")->GetComponent<WindowsManagerV2>();
  if (prepare) prepare(*windows.FindWindow(type));
  return *windows.ShowInstantly(windows.FindWindow(type), false, MainMenuHeadV2::ViewState::NotInited, true);
}

WindowBaseV2& MenuGallery::ShowOnStage(WindowType type, std::string_view player,
                                       const std::function<void(WindowBaseV2&)>& prepare) {
  Scenes::Load("Gallery");  // this scene has no background
  // The viewers are created before ShowWindow activates the window, so that they are there when it
  // opens.
  Templates::Instantiate("Menu/Viewers");
  WindowBaseV2& window = ShowWindow(type, player, prepare);
  FrameLoop::Run(2);
  return window;
}
