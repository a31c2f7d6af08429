// The settings in the gallery.

#include "engine/input/Devices.h"
#include "engine/scene/FrameLoop.h"
#include "game/ui/kit/PopupManagerV2.h"
#include "game/ui/kit/gallery/Gallery.h"
#include "game/ui/kit/views/Tabs.h"
#include "game/ui/settings/AccountPanels.h"
#include "game/ui/settings/ResetSettingsPopupVosk.h"
#include "game/ui/settings/SettingsPopup.h"

using namespace engine;

namespace {

SceneObject& ShowSettingsTab(int index) {
  SceneObject& popup = PopupManagerV2::Instance().Show<SettingsPopup>()->Owner();
  FrameLoop::Step();
  popup.GetComponentInChildren<TabStripView>()->ShowTab(index);
  return popup;
}

// With the rows that a touch screen and a gamepad add.
void ShowAllControls() {
  Devices::UseMouseAsFinger(true);
  Devices::SimulateGamepad(true);
  FrameLoop::Step();
  SceneObject& popup = ShowSettingsTab(1);
  Devices::OnDevicesChanged.RemoveReceiver(*popup.GetComponent<SettingsPopup>());
  Devices::UseMouseAsFinger(false);
  Devices::SimulateGamepad(false);
}

const Gallery::Pages pages = {
    {"SettingsMain", [] { ShowSettingsTab(0); }},
    {"SettingsControls", [] { ShowSettingsTab(1); }},
    {"SettingsControlsOfAllDevices", &ShowAllControls},
    {"SettingsGraphics", [] { ShowSettingsTab(2); }},
    {"SettingsAudio", [] { ShowSettingsTab(3); }},
    {"SettingsAccount", [] { ShowSettingsTab(4); }},
    {"SettingsPrivacy", [] { ShowSettingsTab(4).GetComponentInChildren<SelectionPanel>()->OnConfidentialityBtnClicked(); }},
    {"SettingsReset", [] { PopupManagerV2::Instance().Show<ResetSettingsPopupVosk>(); }},
};

}  // namespace
