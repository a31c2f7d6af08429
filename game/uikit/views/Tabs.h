#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/uikit/views/ItemActionV2.h"

namespace engine {
class Toggle;
}  // namespace engine

// Base class of the pages of a tab bar (template "Kit/Page").
class TabViewBaseV2 : public ItemActionV2 {
 public:
  static void Describe(engine::ClassBuilder<TabViewBaseV2>& is);
};

// Manages the active page of a window.
class UIObjectWithTabsV2 {
 public:
  UIObjectWithTabsV2(engine::SceneObject& owner, TabViewBaseV2* defaultTab)
      : _owner(&owner), _activeTab(defaultTab), _defaultTab(defaultTab) {}

  TabViewBaseV2* ActiveTab() const { return _activeTab.Get(); }
  TabViewBaseV2* DefaultTab() const { return _defaultTab.Get(); }
  // If `tab` is null, only hides the active page. ActiveTab still returns this page.
  void ShowTab(TabViewBaseV2* tab);
  void HideActiveTab() { ShowTab(nullptr); }

  // Returns the first page of this class below the window, or null.
  template <class T>
  T* GetTab() const {
    return _owner->GetComponentInChildren<T>(true);
  }
  template <class T>
  T* ShowTabByType() {
    T* const tab = GetTab<T>();
    tab ? ShowTab(tab) : ReportMissing(engine::ClassOf<T>());
    return tab;
  }

 private:
  static void ReportMissing(const engine::ClassInfo& type);

  engine::Ref<engine::SceneObject> _owner;
  engine::Ref<TabViewBaseV2> _activeTab, _defaultTab;
};

// A row of tabs (template "Kit/Tabs"). Each opens the page with the same index. The gamepad's shoulder buttons switch
// between them.
class TabStripView : public engine::Component {
 public:
  int Index() const;  // index of the active tab
  void ShowTab(int index);
  engine::Event<int> OnChanged;

  void OnStart() override;
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<TabStripView>& is);

 private:
  std::vector<engine::Toggle*> Tabs() const;
  void ShowPage();

  std::vector<engine::Ref<TabViewBaseV2>> _pages;
};
