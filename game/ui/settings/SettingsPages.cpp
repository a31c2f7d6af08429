// The settings in the gallery.

#include "engine/input/Devices.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "game/ui/battle/widgets/KeyCap.h"
#include "game/ui/battle/widgets/layout/LumenGUIDragAndDropElement.h"
#include "game/ui/gallery/Gallery.h"
#include "game/ui/settings/AccountPanels.h"
#include "game/ui/settings/ResetSettingsPopupVosk.h"
#include "game/ui/settings/SettingsPopup.h"
#include "game/ui/settings/editor/HUDLayoutConstructorPopupV2.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/views/Tabs.h"

using namespace engine;

namespace {

// Opens the popup, lets one frame pass, and only then selects the tab by its index. Returns the
// object of the popup, so that a page can go further into it, as SettingsPrivacy does with a
// button on tab 4.
SceneObject& ShowSettingsTab(int index) {
  SceneObject& popup = PopupManagerV2::Instance().Show<SettingsPopup>()->Owner();
  FrameLoop::Step();
  popup.GetComponentInChildren<TabStripView>()->ShowTab(index);
  return popup;
}

// With the rows that a touch screen and a gamepad add.
void ShowAllControls() {
  // The devices are simulated before the popup opens, because it chooses its visible rows from
  // Devices when it is filled and enabled.
  Devices::UseMouseAsFinger(true);
  Devices::SimulateGamepad(true);
  FrameLoop::Step();
  SceneObject& popup = ShowSettingsTab(1);
  // The popup must stop listening before the simulation ends. Otherwise it would react to the
  // vanished devices and hide the extra rows again.
  Devices::OnDevicesChanged.RemoveReceiver(*popup.GetComponent<SettingsPopup>());
  Devices::UseMouseAsFinger(false);
  Devices::SimulateGamepad(false);
}

// With one control picked.
void ShowLayoutEditor() {
  auto& editor = *PopupManagerV2::Instance().Show<HUDLayoutConstructorPopupV2>();
  editor.Init(0);
  FrameLoop::Step();
  Templates::FindPart(editor.Owner(), "WeaponItem")->GetComponent<LumenGUIDragAndDropElement>()->OnPointerDown({});
}

void ShowLayoutEditorForTouch() {
  ShowLayoutEditor();
  // ShowLayoutEditor leaves the editor as the top popup, so this search covers the editor. Each
  // switch is disabled before its touch parts are shown by hand.
  for (auto* parts : PopupManagerV2::Instance().TopPopup()->Owner().GetComponentsInChildren<TouchScreenSwitch>(true)) {
    parts->SetEnabled(false);
    parts->Show(true);
  }
}

const Gallery::Pages pages = {
    {"SettingsMain", [] { ShowSettingsTab(0); }},
    {"SettingsControls", [] { ShowSettingsTab(1); }},
    {"SettingsControlsOfAllDevices", &ShowAllControls},
    {"SettingsGraphics", [] { ShowSettingsTab(2); }},
    {"SettingsAudio", [] { ShowSettingsTab(3); }},
    {"SettingsAccount", [] { ShowSettingsTab(4); }},
    {"SettingsPrivacy",
     [] { ShowSettingsTab(4).GetComponentInChildren<SelectionPanel>()->OnConfidentialityBtnClicked(); }},
    {"SettingsLayout", &ShowLayoutEditor},
    {"SettingsLayoutForTouch", &ShowLayoutEditorForTouch},
    {"SettingsReset", [] { PopupManagerV2::Instance().Show<ResetSettingsPopupVosk>(); }},
};

}  // namespace
