/*
 * Delegates tab switching to a helper object built on first use.
 */
#include "game/ui/menu/frame/TabsWindowBaseV2.h"

#include "engine/base/Log.h"

using namespace engine;

ENGINE_DESCRIBE(TabsWindowBaseV2) {
  is.Base<WindowBaseV2>();
  is.Fields<&TabsWindowBaseV2::_defaultTab>();
}

UIObjectWithTabsV2& TabsWindowBaseV2::Tabs() {
  // `_defaultTab` is read only by the first call, which creates the object.
  return _uiObjectWithTabs ? *_uiObjectWithTabs : _uiObjectWithTabs.emplace(Owner(), _defaultTab.Get());
}

TabViewBaseV2* TabsWindowBaseV2::ShowTabByType(std::string_view className) {
  for (TabViewBaseV2* tab : Owner().GetComponentsInChildren<TabViewBaseV2>(true)) {
    if (tab->Class().Name() != className) continue;
    // Goes through the virtual method, so an override in a subclass runs too.
    ShowTab(tab);
    return tab;
  }
  Log::Error("Tab with type {0} does not exist.", className);
  return nullptr;
}
