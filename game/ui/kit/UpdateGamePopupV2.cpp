#include "game/ui/kit/UpdateGamePopupV2.h"

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/platform/RateUsManager.h"

using namespace engine;

ENGINE_DESCRIBE(UpdateGamePopupV2) {
  is.Base<PopupInfoV2>();
  is.Fields<&UpdateGamePopupV2::_titleLocLabel, &UpdateGamePopupV2::_descLocLabel, &UpdateGamePopupV2::_updateBtn,
            &UpdateGamePopupV2::_updateBtnLocLabel>();
}

void UpdateGamePopupV2::OnEnable() {
  _titleLocLabel->SetTerm("ErrorsInfoTitles/NEED_UPDATE");
  _descLocLabel->SetTerm("ErrorsInfoDescr/NEED_UPDATE");
  _updateBtnLocLabel->SetTerm("ErrorsInfoMainButton/NEED_UPDATE");
  _updateBtn->OnClick.Remove(this, &UpdateGamePopupV2::ProceedPressed);
  _updateBtn->OnClick.Add(this, &UpdateGamePopupV2::ProceedPressed);
}

void UpdateGamePopupV2::ProceedPressed() {
  RateUsManager::Instance().RedirectToStore();
}
