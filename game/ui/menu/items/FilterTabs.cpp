#include "game/ui/menu/items/FilterTabs.h"

#include "engine/ui/Toggle.h"
#include "game/uikit/views/SmallNotificationViewV2.h"
#include "game/uikit/views/Tabs.h"

using namespace engine;

// --- BaseFilterButtonV2

ENGINE_DESCRIBE(BaseFilterButtonV2) {
  using Self = BaseFilterButtonV2;
  is.Fields<&Self::_btn, &Self::_newItemNotification, &Self::_newUpgradeItemNotification>();
}

void BaseFilterButtonV2::SetNewItemNotificationsCount(int count) {
  _newItemCount = count;
  ShowBadges();
}

void BaseFilterButtonV2::SetNewUpgradeItemNotification(int count) {
  _newUpgCount = count;
  ShowBadges();
}

void BaseFilterButtonV2::SetSpriteState(bool isSelected) {
  _btn->SetOnQuietly(isSelected);
  ShowBadges();
}

void BaseFilterButtonV2::ShowBadges() {
  if (_newItemNotification) _newItemNotification->SetCount(_btn->IsOn() ? 0 : _newItemCount);
  if (_newUpgradeItemNotification) _newUpgradeItemNotification->SetCount(_btn->IsOn() ? 0 : _newUpgCount);
}

// --- BaseFilterPanelV2

ENGINE_DESCRIBE(BaseFilterPanelV2) {
  is.Fields<&BaseFilterPanelV2::_strip>();
}

void BaseFilterPanelV2::OnStart() {
  _strip->OnChanged.Add(this, [this](int index) {
    SelectTypeTab(AllTabs().at(index));
    OnFilterHasBeenChanged(*_selectedFilter);
  });
}

void BaseFilterPanelV2::SelectTypeTab(BaseFilterButtonV2* selectedFilter) {
  if (!selectedFilter) return;
  _selectedFilter = selectedFilter;
  // Switch the new tab on before the old one is switched off, because one tab of the group must always be on.
  selectedFilter->SetSpriteState(true);
  for (BaseFilterButtonV2* tab : AllTabs()) tab->SetSpriteState(tab == selectedFilter);
}
