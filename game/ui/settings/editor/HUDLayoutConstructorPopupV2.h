#pragma once

#include <memory>
#include <vector>

#include "game/ui/battle/widgets/layout/DraggableItems.h"
#include "game/uikit/PopupInfoV2.h"

// This folder is the editor in which the player arranges the battle's display. The handles and sliders that it lends to
// the controls are in ui/battle/widgets/layout/.

class HUDConstructorV2;
namespace engine {
class Text;
class Toggle;
}  // namespace engine

// Moves, sizes and fades the controls on a copy of the display, for one of three layouts. Nothing is stored before the
// player saves; a running battle takes the layout then.
class HUDLayoutConstructorPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::HUDLayoutConstructorPopup;
  static constexpr const char* LAYOUT_HAS_BEEN_CHANGED = "LayoutHasBeenChanged";

  HUDLayoutConstructorPopupV2();
  ~HUDLayoutConstructorPopupV2() override;
  void Init(int layoutIndex);  // only the first call counts
  HUDConstructorV2& Constructor() const { return *_constructor; }

  void OnSaveBtnClicked();
  void OnCloseBtnClicked() override { Destroy(); }
  void OnDefaultBtnClicked();
  void OnEmptyClick();

  // For items that claim room. `progress` is a share of the largest scale, and the handler hears each new one.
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
  int _layoutIndex = 0;  // under which it saves
};
