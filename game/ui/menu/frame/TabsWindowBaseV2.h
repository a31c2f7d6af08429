#pragma once

#include <optional>
#include <string_view>

#include "game/ui/menu/frame/WindowBaseV2.h"
#include "game/uikit/views/Tabs.h"

// A window that shows one of its tabs at a time, and comes back with the one that it was left at.
class TabsWindowBaseV2 : public WindowBaseV2 {
 public:
  virtual void ShowTab(TabViewBaseV2* tab) { Tabs().ShowTab(tab); }
  TabViewBaseV2* ActiveTab() { return Tabs().ActiveTab(); }

  template <class T>
  T* GetTab() {
    return Tabs().GetTab<T>();
  }
  // Null, with an error, where the window has no such tab; the active one then stays.
  template <class T>
  T* ShowTabByType() {
    return Tabs().ShowTabByType<T>();
  }
  TabViewBaseV2* ShowTabByType(std::string_view className);

  void OnEnable() override { ShowTab(ActiveTab()); }
  static void Describe(engine::ClassBuilder<TabsWindowBaseV2>& is);

 private:
  UIObjectWithTabsV2& Tabs();

  engine::Ref<TabViewBaseV2> _defaultTab;
  std::optional<UIObjectWithTabsV2> _uiObjectWithTabs;
};
