// The gallery's pages of the settings.

#include "engine/device/BugReports.h"
#include "engine/device/LocalServices.h"
#include "engine/input/Devices.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "game/core/config/UnixTime.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/battle/widgets/KeyCap.h"
#include "game/ui/battle/widgets/layout/LumenGUIDragAndDropElement.h"
#include "game/ui/gallery/Gallery.h"
#include "game/ui/settings/AccountPanels.h"
#include "game/ui/settings/ResetSettingsPopupVosk.h"
#include "game/ui/settings/SettingsPopup.h"
#include "game/ui/settings/UserReportingPopupV2.h"
#include "game/ui/settings/editor/HUDLayoutConstructorPopupV2.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/AccountPopups.h"
#include "game/uikit/views/Tabs.h"

using namespace engine;

namespace {

// Opens the settings on a tab: 0 main, 1 controls, 2 graphics, 3 audio, 4 account, as the list of
// pages below uses them. One frame runs before the tab strip is used.
SceneObject& ShowSettingsTab(int index) {
  SceneObject& popup = PopupManagerV2::Instance().Show<SettingsPopup>()->Owner();
  FrameLoop::Step();
  popup.GetComponentInChildren<TabStripView>()->ShowTab(index);
  return popup;
}

// Shows the tab of the controls, with the rows for touch screens and gamepads.
void ShowAllControls() {
  // Both devices are simulated before the popup opens, so that it finds them when it builds its
  // rows.
  Devices::UseMouseAsFinger(true);
  Devices::SimulateGamepad(true);
  FrameLoop::Step();
  SceneObject& popup = ShowSettingsTab(1);
  // The popup must stop listening before the simulation ends. Otherwise it would be told that the
  // devices are gone and could drop the rows this page is meant to show.
  Devices::OnDevicesChanged.RemoveReceiver(*popup.GetComponent<SettingsPopup>());
  Devices::UseMouseAsFinger(false);
  Devices::SimulateGamepad(false);
}

// Shows the account tab, with the rows for platform accounts and for the permission to change the region.
void ShowWholeAccountPage() {
  // The services must be installed before the popup opens, because the buttons check at their
  // creation whether they are offered.
  GameService::Install(std::make_unique<LocalGameService>());
  SocialNetwork::Install(std::make_unique<LocalSocialNetwork>());
  // 14 * 24 * 3600 = 1209600 seconds from now, so PlayerDeletePanel shows its countdown with 14
  // days left.
  LocalUser::SetTime2Delete(UnixTime::CurrentPHPTime() + 14 * 24 * 3600);
  const SceneObject& popup = ShowSettingsTab(4);
  // These parts are switched on by force, whatever the local user's permissions are.
  for (const char* part : {"SaveProgress", "Regions", "Delete"}) Templates::FindPart(popup, part)->SetActive(true);
  // Restores the global state for the pages that follow. This comes after the parts are shown,
  // because PlayerDeletePanel reads the time when it is enabled.
  LocalUser::SetTime2Delete(0);
  GameService::Remove();
  SocialNetwork::Remove();
}

void ShowReport() {
  // Installed only while this page is built: the popup opens and runs for some frames with it
  // before it is removed.
  BugReports::Install(std::make_unique<FolderBugReports>("/home/player/.local/share/Shooter/reports"));
  PopupManagerV2::Instance().Show<UserReportingPopupV2>();
  FrameLoop::Run(0.3f);
  BugReports::Remove();
}

// Shows the layout editor with a selected control.
void ShowLayoutEditor() {
  auto& editor = *PopupManagerV2::Instance().Show<HUDLayoutConstructorPopupV2>();
  editor.Init(0);
  FrameLoop::Step();
  // Selects the control by a simulated press with default pointer data, after the editor has been
  // initialised and has run for a frame.
  Templates::FindPart(editor.Owner(), "WeaponItem")->GetComponent<LumenGUIDragAndDropElement>()->OnPointerDown({});
}

void ShowLayoutEditorForTouch() {
  ShowLayoutEditor();
  for (auto* parts : PopupManagerV2::Instance().TopPopup()->Owner().GetComponentsInChildren<TouchScreenSwitch>(true)) {
    // Each switch is disabled before it is set by hand, so that the forced touch layout stays.
    parts->SetEnabled(false);
    parts->Show(true);
  }
}

// Pairs each page's name with the function that builds it. The plain pages show what the current
// device and user offer, while SettingsControlsOfAllDevices and SettingsAccountWhole force
// additional rows.
const Gallery::Pages pages = {
    {"SettingsMain", [] { ShowSettingsTab(0); }},
    {"SettingsControls", [] { ShowSettingsTab(1); }},
    {"SettingsControlsOfAllDevices", &ShowAllControls},
    {"SettingsGraphics", [] { ShowSettingsTab(2); }},
    {"SettingsAudio", [] { ShowSettingsTab(3); }},
    {"SettingsAccount", [] { ShowSettingsTab(4); }},
    {"SettingsAccountWhole", &ShowWholeAccountPage},
    {"SettingsReport", &ShowReport},
    {"AccountSwitch",
     [] { PopupManagerV2::Instance().Show<ConnectSwitchAccountPopupV2>()->Fill("Ranger_07", 12, {}); }},
    {"AccountDisconnect", [] { PopupManagerV2::Instance().Show<DisconnectSwitchAccountPopupV2>(); }},
    {"AccountDelete", [] { PopupManagerV2::Instance().Show<ConfirmPromptPopup>(); }},
    {"SettingsPrivacy",
     [] { ShowSettingsTab(4).GetComponentInChildren<SelectionPanel>()->OnConfidentialityBtnClicked(); }},
    {"SettingsLayout", &ShowLayoutEditor},
    {"SettingsLayoutForTouch", &ShowLayoutEditorForTouch},
    {"SettingsReset", [] { PopupManagerV2::Instance().Show<ResetSettingsPopupVosk>(); }},
};

}  // namespace
