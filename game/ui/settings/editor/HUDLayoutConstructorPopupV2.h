#pragma once

#include <memory>
#include <vector>

#include "game/ui/battle/widgets/layout/DraggableItems.h"
#include "game/uikit/PopupInfoV2.h"

// This folder contains the editor for the layout of the HUD. Its handles and sliders are in ui/battle/widgets/layout/.

class HUDConstructorV2;
namespace engine {
class Text;
class Toggle;
}  // namespace engine

// Lets the player move, scale and fade the controls on a copy of the HUD, for one of three layouts. Only the save
// button stores the layout, which then becomes the current one, also in a running battle.
class HUDLayoutConstructorPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::HUDLayoutConstructorPopup;
  static constexpr const char* LAYOUT_HAS_BEEN_CHANGED = "LayoutHasBeenChanged";

  HUDLayoutConstructorPopupV2();
  ~HUDLayoutConstructorPopupV2() override;
  void Init(int layoutIndex);  // ignored after the first call
  HUDConstructorV2& Constructor() const { return *_constructor; }

  void OnSaveBtnClicked();
  void OnCloseBtnClicked() override { Destroy(); }
  void OnDefaultBtnClicked();
  void OnEmptyClick();

  // Shows the size slider for a control that must not overlap others. `progress` is a fraction of the largest scale.
  // The handler is called with each new value.
  void ShowScaleSlider(float progress, engine::Callback<float> handler);
  void HideScaleSlider();

  static void Describe(engine::ClassBuilder<HUDLayoutConstructorPopupV2>& is);

 private:
  void OnLayoutChosen(int layoutIndex);
  void OnScaleSliderProgressChanged(float scale);
  void SetScaleSliderProgressText(float progress);

  engine::Ref<engine::SceneObject> _hudTemplate, _hudContainer, _slidersPanel, _highlighterTemplate;
  engine::Ref<engine::Slider> _scaleSlider, _alphaSlider;
  engine::Ref<engine::Text> _sliderProgressLabel;
  std::vector<engine::Ref<engine::Toggle>> _layoutToggles;
  float _maxScaleMultiplayer = 3;

  std::unique_ptr<HUDConstructorV2> _constructor;
  engine::Callback<float> _onSliderProgressChangedHandler;
  int _layoutIndex = 0;  // index of the edited layout
};
