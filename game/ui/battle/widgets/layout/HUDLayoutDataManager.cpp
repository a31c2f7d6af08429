#include "game/ui/battle/widgets/layout/HUDLayoutDataManager.h"

#include "engine/base/Format.h"
#include "engine/storage/Preferences.h"

using namespace engine;

namespace {

std::string DefaultLayoutKey(int version = HUDLayoutDataManager::VERSION) {
  return Format("GameHUDConstructorDefaultJsonDataKey_{0}", version);
}

std::string UserLayoutKey(int layoutIndex, int version = HUDLayoutDataManager::VERSION) {
  const std::string key = Format("GameHUDConstructorJsonDataKey_{0}", version);
  return layoutIndex == 0 ? key : Format("{0}_LayoutIndex{1}", key, layoutIndex);
}

}  // namespace

HUDLayoutDataManager& HUDLayoutDataManager::Instance() {
  static HUDLayoutDataManager instance;
  return instance;
}

bool HUDLayoutDataManager::NeedToStoreDefaultLayout() const {
  return !Preferences::Has(DefaultLayoutKey());
}

void HUDLayoutDataManager::StoreDefaultLayoutIfNeed(std::string_view layoutJSON) {
  if (layoutJSON.empty() || !NeedToStoreDefaultLayout()) return;
  Preferences::SetString(DefaultLayoutKey(), layoutJSON);
  for (int version = 0; version < VERSION; ++version) {
    Preferences::Delete(DefaultLayoutKey(version));
    Preferences::Delete(UserLayoutKey(0, version));
    Preferences::Delete(UserLayoutKey(1, version));
  }
}

void HUDLayoutDataManager::Store(std::string_view layoutJSON, int layoutIndex) {
  if (layoutJSON.empty()) return;
  Preferences::SetString(UserLayoutKey(layoutIndex), layoutJSON);
  OnLayoutHasBeenChangedEvent();
}

std::string HUDLayoutDataManager::GetDefaultLayoutJSON() const {
  return Preferences::GetString(DefaultLayoutKey());
}

std::string HUDLayoutDataManager::GetUserLayoutJSON(int layoutIndex) const {
  return Preferences::GetString(UserLayoutKey(layoutIndex));
}
