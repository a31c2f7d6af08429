#include "game/ui/battle/widgets/layout/HUDLayoutDataManager.h"

#include "engine/base/Format.h"
#include "engine/storage/Preferences.h"

using namespace engine;

namespace {

std::string UserLayoutKey(int layoutIndex) {
  const std::string key = Format("GameHUDConstructorJsonDataKey_{0}", HUDLayoutDataManager::VERSION);
  return layoutIndex == 0 ? key : Format("{0}_LayoutIndex{1}", key, layoutIndex);
}

}  // namespace

HUDLayoutDataManager& HUDLayoutDataManager::Instance() {
  static HUDLayoutDataManager instance;
  return instance;
}

void HUDLayoutDataManager::Store(std::string_view layoutJSON, int layoutIndex) {
  if (layoutJSON.empty()) return;
  Preferences::SetString(UserLayoutKey(layoutIndex), layoutJSON);
  OnLayoutHasBeenChangedEvent();
}

std::string HUDLayoutDataManager::GetUserLayoutJSON(int layoutIndex) const {
  return Preferences::GetString(UserLayoutKey(layoutIndex));
}
