// Gallery pages of the testers' rooms.

#include "engine/scene/FrameLoop.h"
#include "game/ui/gallery/Gallery.h"
#include "game/ui/gallery/SamplePlayer.h"
#include "game/ui/menu/frame/MenuGallery.h"
#include "game/ui/menu/rooms/CreateRoomTabV2.h"
#include "game/uikit/views/Tabs.h"

using namespace engine;

namespace {

// Tabs are addressed by their index in the strip, so the numbers in kRoomPages must follow its
// order.
void ShowRoomsTab(int tab) {
  WindowBaseV2& window = MenuGallery::ShowWindow(WindowType::BattleModes_DEV, SamplePlayer::kVeteran);
  FrameLoop::Run(0.1f);  // lets the tabs initialise
  window.Owner().GetComponentInChildren<TabStripView>(true)->ShowTab(tab);
}

// Opened without the create tab, the window has no settings to share. Init therefore gets a new
// object, which the window then keeps alive through its shared pointer.
void ShowRoomSettings() {
  MenuGallery::ShowWindow(WindowType::BattleSettings_DEV, SamplePlayer::kVeteran, [](WindowBaseV2& window) {
    dynamic_cast<BattleSettingsWindowV2&>(window).Init(std::make_shared<MyRoomSettings>(RoomConnectionMode::Create));
  });
}

// Index 1 has no page in this list.
const Gallery::Pages kRoomPages = {{"RoomsCreate", [] { ShowRoomsTab(0); }},
                                   {"RoomsWatch", [] { ShowRoomsTab(2); }},
                                   {"RoomsServers", [] { ShowRoomsTab(3); }},
                                   {"RoomsTests", [] { ShowRoomsTab(4); }},
                                   {"RoomsSettings", &ShowRoomSettings}};

}  // namespace
