#include "game/ui/settings/editor/HUDLayoutConstructorPopupV2.h"

#include "engine/base/Format.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "game/core/config/OptionsManager.h"
#include "game/ui/settings/editor/HUDConstructorV2.h"

using namespace engine;
using Editor = HUDLayoutConstructorPopupV2;

ENGINE_DESCRIBE(HUDLayoutConstructorPopupV2) {
  is.Base<PopupInfoV2>();
  is.Fields<&Editor::_hudTemplate, &Editor::_hudContainer, &Editor::_slidersPanel, &Editor::_highlighterTemplate,
            &Editor::_scaleSlider, &Editor::_alphaSlider, &Editor::_sliderProgressLabel, &Editor::_layoutToggles,
            &Editor::_maxScaleMultiplayer>();
  is.Methods<&Editor::OnSaveBtnClicked, &Editor::OnDefaultBtnClicked, &Editor::OnEmptyClick>();
}

Editor::HUDLayoutConstructorPopupV2() = default;
Editor::~HUDLayoutConstructorPopupV2() = default;

void Editor::Init(int layoutIndex) {
  if (_constructor) return;
  _layoutIndex = layoutIndex;
  const LayoutEditorTools tools{.slider = _scaleSlider,
                                .alphaSlider = _alphaSlider,
                                .hightLight = _highlighterTemplate,
                                .slidersPanel = _slidersPanel};
  _constructor = std::make_unique<HUDConstructorV2>(*this, _maxScaleMultiplayer, tools);
  _constructor->Init(*_hudTemplate, *_hudContainer, layoutIndex);
  _scaleSlider->OnChanged.Add(this, &Editor::OnScaleSliderProgressChanged);
  for (int index = 0; index < std::ssize(_layoutToggles); ++index) {
    _layoutToggles[index]->SetOnQuietly(index == layoutIndex);
    _layoutToggles[index]->OnChanged.Add(this, [this, index](bool isOn) {
      if (isOn) OnLayoutChosen(index);
    });
  }
}

void Editor::OnLayoutChosen(int layoutIndex) {
  _layoutIndex = layoutIndex;
  _constructor->Restore(layoutIndex);
}

void Editor::OnSaveBtnClicked() {
  _constructor->Store(_layoutIndex);
  OptionsManager::ControlLayoutIndex.Set(_layoutIndex);
  Destroy(LAYOUT_HAS_BEEN_CHANGED);
}

void Editor::OnDefaultBtnClicked() {
  _constructor->RestoreDefault();
}

void Editor::OnEmptyClick() {
  _constructor->Clean();
}

// --- The size of items with bounds

void Editor::ShowScaleSlider(float progress, Callback<float> handler) {
  _slidersPanel->SetActive(true);
  _scaleSlider->SetValueQuietly(progress * _maxScaleMultiplayer);
  SetScaleSliderProgressText(progress);
  _onSliderProgressChangedHandler = std::move(handler);
}

void Editor::HideScaleSlider() {
  _slidersPanel->SetActive(false);
  _onSliderProgressChangedHandler = {};
}

void Editor::OnScaleSliderProgressChanged(float scale) {
  constexpr float kMinProgress = 0.05f;
  if (!_onSliderProgressChangedHandler) return;
  const float progress = std::max(scale / _maxScaleMultiplayer, kMinProgress);
  SetScaleSliderProgressText(progress);
  const Callback<float> handler = _onSliderProgressChangedHandler;  // a copy, because the handler may replace it
  handler(progress);
}

void Editor::SetScaleSliderProgressText(float progress) {
  _sliderProgressLabel->SetText(Format("{0:0}%", _maxScaleMultiplayer * progress * 100));
}
