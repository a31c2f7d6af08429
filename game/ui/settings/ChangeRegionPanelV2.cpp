/*
 * Lists the regions and switches to the one that is clicked. The panel refills its rows whenever
 * it is enabled, and each row keeps its region code for the click. OnClickRegion clears the login
 * state and stores the choice first, and calls CustomSceneManager last.
 */
#include "game/ui/settings/ChangeRegionPanelV2.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Text.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/profile/user/LocalUser.h"
#include "game/startup/Auth.h"
#include "game/startup/steps/UserCheckRegionLoadManager.h"

using namespace engine;

ENGINE_DESCRIBE(ChangeRegionItemV2) {
  using Item = ChangeRegionItemV2;
  is.Fields<&Item::_active, &Item::_inActive, &Item::_name>();
  is.Methods<&Item::OnClickRegion>();
}
ENGINE_DESCRIBE(ChangeRegionPanelV2) {
  is.Fields<&ChangeRegionPanelV2::_grid>();
}

void ChangeRegionPanelV2::Fill() {
  std::vector<std::string> regions{"EU", "NA", "SA", "AS", "OC"};
  if (LocalUser::Permission().ChangeRegion) regions.emplace_back(DEV_REGION);
  // The lambda refers to the local `regions`, so it must not be kept after Fill returns.
  FillList(_grid, static_cast<int>(regions.size()), [&](int index, ChangeRegionItemV2& item) {
    item.Fill(regions[index], regions[index] == WebUrls::CurrentRegion());
  });
}

void ChangeRegionItemV2::Fill(const std::string& region, bool selected) {
  _region = region;
  _active->SetActive(selected);
  _inActive->SetActive(!selected);
  _name->SetTerm("Gui/region_" + region);
}

void ChangeRegionItemV2::OnClickRegion() {
  constexpr double kPauseSeconds = 1;
  // A click at 12.0 s blocks this row until 13.0 s. Each row has its own limit.
  if (Time::RealSinceStart() < _nextClickTime) return;
  _nextClickTime = Time::RealSinceStart() + kPauseSeconds;
  Log::Info("OnClickRegion:{0}", _region);
  Auth::Clear();
  // The choice is saved before OnRegionChanged starts the switch.
  Preferences::SetString(UserCheckRegionLoadManager::GetUserSavedRegionKey(), _region);
  Preferences::Save();
  WebUrls::Instance().SetSessionKey("");
  CustomSceneManager::OnRegionChanged(_region);
}
