#include "game/uikit/controls/BlueprintProgressPanels.h"

#include "engine/base/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Theme.h"
#include "game/profile/items/Blueprint.h"

using namespace engine;

ENGINE_DESCRIBE(BlueprintProgressPanelV2) {
  is.Fields<&BlueprintProgressPanelV2::_slider, &BlueprintProgressPanelV2::_sliderProgressLabel>();
}
ENGINE_DESCRIBE(BlueprintUpgradeProgressPanelV2) {
  is.Base<BlueprintProgressPanelV2>();
}

void BlueprintProgressPanelV2::Fill(const Blueprint& bp) {
  Fill(bp.CurrentCount(), bp.NeededToCraftCount);
}

void BlueprintProgressPanelV2::Show(int owned, int needed, const char* format) {
  _slider->SetFillAmount(Clamp01(static_cast<float>(owned) / static_cast<float>(std::max(needed, 1))));
  _slider->SetColor(owned < needed ? Theme::Current().accent : Theme::Current().good);
  _sliderProgressLabel->SetText(Format(format, owned, needed));
}

void BlueprintUpgradeProgressPanelV2::Fill(const Blueprint& bp, int neededCountToNextNotBuyedUpgrade) {
  Show(bp.CurrentCount(), neededCountToNextNotBuyedUpgrade,
       bp.IsCrafted() ? "{0}<color=#c1c1c1>/{1}</color>" : "{0}/{1}");
}
