#include "game/ui/battle/widgets/HUDImpactsPanelV2.h"

#include "engine/base/Log.h"

using namespace engine;

ENGINE_DESCRIBE(HUDImpactViewV2) {
  is.Fields<&HUDImpactViewV2::_it>();
}
ENGINE_DESCRIBE(HUDImpactsPanelV2) {}

void HUDImpactsPanelV2::FindImpactsViews() {
  const auto views = Owner().GetComponentsInChildren<HUDImpactViewV2>(true);
  _impacts.assign(views.begin(), views.end());
}

HUDImpactViewV2* HUDImpactsPanelV2::GetView(ImpactType it) const {
  for (const Ref<HUDImpactViewV2>& view : _impacts) {
    if (view && view->Type() == it) return view.Get();
  }
  Log::Error("[HUDImpactsPanel.GetView] Can't find view for impact '{0}'!", it);
  return nullptr;
}

void HUDImpactsPanelV2::ShowImpact(ImpactType it) {
  if (HUDImpactViewV2* const view = GetView(it)) view->SetVisibility(true);
}

void HUDImpactsPanelV2::HideImpact(ImpactType it) {
  if (HUDImpactViewV2* const view = GetView(it)) view->SetVisibility(false);
}

void HUDImpactsPanelV2::ResetView() {
  for (const Ref<HUDImpactViewV2>& view : _impacts) {
    if (view) view->SetVisibility(false);
  }
}
