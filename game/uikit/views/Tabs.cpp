/*
 * Switches between pages in two ways. UIObjectWithTabsV2 remembers the active page itself, while
 * TabStripView stores no index and derives it from the toggle that is on. In the strip, a toggle
 * that turns on shows its page first and then reports the index through OnChanged.
 */
#include "game/uikit/views/Tabs.h"

#include "engine/base/Log.h"
#include "engine/input/Devices.h"
#include "engine/ui/FocusNavigation.h"
#include "engine/ui/Toggle.h"

using namespace engine;

ENGINE_DESCRIBE(TabViewBaseV2) {
  is.Base<ItemActionV2>();
}

void UIObjectWithTabsV2::ShowTab(TabViewBaseV2* tab) {
  // Hiding comes before showing, so a call with the page that is already active leaves it visible.
  if (_activeTab) _activeTab->SetState(false);
  if (!tab) return;
  tab->SetState(true);
  _activeTab = tab;
}

void UIObjectWithTabsV2::ReportMissing(const ClassInfo& type) {
  Log::Error("Tab with type {0} does not exist.", type.Name());
}

// --- TabStripView

ENGINE_DESCRIBE(TabStripView) {
  is.Fields<&TabStripView::_pages>();
}

std::vector<Toggle*> TabStripView::Tabs() const {
  return Owner().GetComponentsInChildren<Toggle>(true);
}

int TabStripView::Index() const {
  const std::vector<Toggle*> tabs = Tabs();
  // If no tab is on, this is the number of tabs, one past the last index.
  return static_cast<int>(std::ranges::find_if(tabs, &Toggle::IsOn) - tabs.begin());
}

void TabStripView::ShowTab(int index) {
  const std::vector<Toggle*> tabs = Tabs();
  if (index >= 0 && index < std::ssize(tabs)) tabs[index]->SetOn(true);
}

void TabStripView::OnStart() {
  for (Toggle* tab : Tabs()) {
    tab->OnChanged.Add(this, [this](bool isOn) {
      // The tab that turns off is ignored, so a switch is handled once.
      if (!isOn) return;
      ShowPage();
      OnChanged(Index());
    });
  }
  // Shows the initial page without raising OnChanged.
  ShowPage();
}

void TabStripView::ShowPage() {
  const int index = Index();
  for (int i = 0; i < std::ssize(_pages); ++i) _pages[i]->SetState(i == index);
}

void TabStripView::OnFrame() {
  // Gives 1, -1, or 0 if neither or both are pressed.
  const int step = Devices::WasGamepadPressed("rightshoulder") - Devices::WasGamepadPressed("leftshoulder");
  if (step == 0) return;
  const std::vector<Toggle*> tabs = Tabs();
  // Skips tabs that cannot be reached: from 1, with 2 unreachable, a step to the right selects 3.
  // It stops at the ends and does not wrap around.
  for (int i = Index() + step; i >= 0 && i < std::ssize(tabs); i += step) {
    if (!FocusNavigation::IsReachable(*tabs[i])) continue;
    Pointer::SetFocus(tabs[i]);
    return tabs[i]->OnPointerClick({});
  }
}
