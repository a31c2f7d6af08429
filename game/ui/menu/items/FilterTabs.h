#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

class SmallNotificationViewV2;
class TabStripView;
namespace engine {
class Toggle;
}

// A tab above a list of items that shows one kind of them (template "Menu/FilterTab"). Its badges count new items and
// available upgrades. The selected tab has no badges.
class BaseFilterButtonV2 : public engine::Component {
 public:
  void SetNewItemNotificationsCount(int count);
  void SetNewUpgradeItemNotification(int count);
  void SetState(bool active) { Owner().SetActive(active); }
  bool IsShown() const { return Owner().IsActiveSelf(); }
  void SetSpriteState(bool isSelected);

  static void Describe(engine::ClassBuilder<BaseFilterButtonV2>& is);

 private:
  void ShowBadges();

  engine::Ref<engine::Toggle> _btn;
  engine::Ref<SmallNotificationViewV2> _newItemNotification, _newUpgradeItemNotification;  // each may be null
  int _newItemCount = 0, _newUpgCount = 0;
};

// The row of tabs.
class BaseFilterPanelV2 : public engine::Component {
 public:
  template <class Tab = BaseFilterButtonV2>
  std::vector<Tab*> AllTabs() const {
    return Owner().GetComponentsInChildren<Tab>(true);
  }
  BaseFilterButtonV2* SelectedFilter() const { return _selectedFilter.Get(); }
  // Selects the tab without raising OnFilterHasBeenChanged, which is only raised for clicks.
  virtual void SelectTypeTab(BaseFilterButtonV2* selectedFilter);
  engine::Event<BaseFilterButtonV2&> OnFilterHasBeenChanged;

  void OnStart() override;
  static void Describe(engine::ClassBuilder<BaseFilterPanelV2>& is);

 private:
  engine::Ref<TabStripView> _strip;
  engine::Ref<BaseFilterButtonV2> _selectedFilter;
};
