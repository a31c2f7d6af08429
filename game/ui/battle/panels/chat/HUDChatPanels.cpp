#include "game/ui/battle/panels/chat/HUDChatPanels.h"

#include "engine/text/Localisation.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "game/assets/audio/SoundManager.h"
#include "game/core/services/StaticAndConstItems.h"
#include "game/ui/battle/panels/chat/BattleChatView.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

ENGINE_DESCRIBE(HUDChatPanelBase) {
  is.Fields<&HUDChatPanelBase::_openChatBtn>();
}
ENGINE_DESCRIBE(HUDChatPanelV2) {
  is.Base<HUDChatPanelBase>();
}
ENGINE_DESCRIBE(HUDChatSamplesPanelItemV2) {
  is.Fields<&HUDChatSamplesPanelItemV2::_locLabel>();
  is.Methods<&HUDChatSamplesPanelItemV2::OnSampleClicked>();
}
ENGINE_DESCRIBE(HUDChatSamplesPanelV2) {
  is.Base<HUDChatPanelBase>();
  is.Fields<&HUDChatSamplesPanelV2::_grid>();
}

void HUDChatPanelBase::Init() {
  _openChatBtn->OnChanged.Add(this, [this](bool isOn) {
    Owner().SetActive(isOn);
    // The chat popup leaves this button free, but would cover the panel.
    PopupInfoV2* const popup = PopupManagerV2::Instance().TopPopup();
    if (isOn && popup && popup->CurrentType() == PopupType::ChatPopup) PopupManagerV2::Instance().DestroyPopup(popup);
    OnToggled();
  });
  PopupManagerV2::Instance().OnPopupOpen.Add(this, [this](auto&&...) { ResetView(); });
  Owner().SetActive(_openChatBtn->IsOn());
}

void HUDChatPanelBase::ResetView() {
  _openChatBtn->SetOn(false);
}

void HUDChatSamplesPanelItemV2::Fill(std::string_view term) {
  _locLabel->SetTerm(term);
}

const std::string& HUDChatSamplesPanelItemV2::SampleTerm() const {
  return _locLabel->Term();
}

void HUDChatSamplesPanelV2::OnCreate() {
  const auto& terms = StaticAndConstItems::CHAT_SAMPLES_TERMS;
  FillList(_grid, static_cast<int>(terms.size()), [&](int index, HUDChatSamplesPanelItemV2& item) {
    item.Fill(terms[index]);
    item.InitCallbacks({this, &HUDChatSamplesPanelV2::OnSampleItemsHasBeenClicked});
  });
}

void HUDChatSamplesPanelV2::OnEnable() {
  SoundManager::Instance().PlayGameEvent(GameSoundEventType::UseWalkieTalkie);
}

void HUDChatSamplesPanelV2::OnSampleItemsHasBeenClicked(HUDChatSamplesPanelItemV2& item) {
  BattleChatView::Send(Localisation::Translate(item.SampleTerm()));
  SoundManager::Instance().PlayGameEvent(GameSoundEventType::UseWalkieTalkie);
  ResetView();
}
