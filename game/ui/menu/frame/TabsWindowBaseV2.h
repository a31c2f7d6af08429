#pragma once

#include <optional>
#include <string_view>

#include "game/ui/menu/frame/WindowBaseV2.h"
#include "game/uikit/views/Tabs.h"

// A window with tabs. It shows one at a time, and reopens with the last one.
class TabsWindowBaseV2 : public WindowBaseV2 {
 public:
  virtual void ShowTab(TabViewBaseV2* tab) { Tabs().ShowTab(tab); }
  TabViewBaseV2* ActiveTab() { return Tabs().ActiveTab(); }

  template <class T>
  T* GetTab() {
    return Tabs().GetTab<T>();
  }
  // Shows the tab of this class and returns it. If the window has no such tab, logs an error, keeps the active tab and
  // returns null.
  TabViewBaseV2* ShowTabByType(std::string_view className);

  void OnEnable() override { ShowTab(ActiveTab()); }
  static void Describe(engine::ClassBuilder<TabsWindowBaseV2>& is);

 private:
  UIObjectWithTabsV2& Tabs();

  engine::Ref<TabViewBaseV2> _defaultTab;
  std::optional<UIObjectWithTabsV2> _uiObjectWithTabs;
};
