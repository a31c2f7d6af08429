/*
 * Makes registered materials pulse by advancing one progress value per entry in each Update and
 * writing the resulting brightness to every material slot of its render controller.
 */
#include "game/battle/views/items/parts/EmissionAnimator.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "game/assets/RenderController.h"

using namespace engine;

void EmissionAnimator::AddByRenderController(RenderController& renderController, const EmissionAnimatorData& data) {
  _animationItems.push_back({&renderController, data});
}

void EmissionAnimator::RemoveByRenderController(const RenderController* renderController) {
  const auto found = std::ranges::find_if(
      _animationItems, [&](const auto& item) { return item.renderController.Get() == renderController; });
  if (found != _animationItems.end()) _animationItems.erase(found);
}

void EmissionAnimator::Update() {
  static const MaterialProperty kEmissionPower = "_EmissionPower";
  for (auto& [renderController, data, progress] : _animationItems) {
    // An entry whose controller is gone is skipped but stays in the list.
    if (!renderController) continue;
    progress += Time::Delta() * data._emissionSpeed;
    // With the default data, progress is 0.6 after one second, giving 6. After two seconds it is
    // 1.2, which is reflected to 0.8 and gives 8.
    const float emission = data._emissionAnimationCurve.Evaluate(PingPong(progress, 1)) * data._maxEmissionValue;
    for (const Ref<Visual>& visual : renderController->All()) {
      for (int slot = 0; visual && slot < visual->MaterialCount(); ++slot) {
        visual->OwnMaterial(slot).SetFloat(kEmissionPower, emission);
      }
    }
  }
}
