#include "game/ui/kit/GameErrorPopupV2.h"

#include "engine/base/Time.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

using namespace engine;

ENGINE_DESCRIBE(GameErrorPopupV2) {
  is.Base<PopupInfoV2>();
  is.Fields<&GameErrorPopupV2::_titleLabel, &GameErrorPopupV2::_titleLocLabel, &GameErrorPopupV2::_descLabel,
            &GameErrorPopupV2::_descLocLabel, &GameErrorPopupV2::_okBtn, &GameErrorPopupV2::_okBtnLocLabel,
            &GameErrorPopupV2::_lifeTime>();
}

void GameErrorPopupV2::FillWithLocalization(std::string_view titleTerm, std::string_view textTerm,
                                            std::string_view btnTerm, bool destroyByTimer) {
  _destroyByTimer = destroyByTimer;
  _okBtnLocLabel->SetTerm(btnTerm);
  _titleLocLabel->SetTerm(titleTerm);
  _descLocLabel->SetTerm(textTerm);
}

void GameErrorPopupV2::FilltWithText(std::string_view title, std::string_view text, bool destroyByTimer) {
  _destroyByTimer = destroyByTimer;
  // A change of the language must not bring their terms back.
  SceneObject::DestroyNow(_titleLocLabel.Get());
  SceneObject::DestroyNow(_descLocLabel.Get());
  _titleLabel->SetText(Localisation::Translate(title));
  _descLabel->SetText(Localisation::Translate(text));
  _okBtnLocLabel->SetTerm("Gui/btnOk");
}

void GameErrorPopupV2::OnEnable() {
  _currentLifeTime = _lifeTime;
  _okBtn->OnClick.Remove(this, &GameErrorPopupV2::OnOkBtnClicked);
  _okBtn->OnClick.Add(this, &GameErrorPopupV2::OnOkBtnClicked);
}

void GameErrorPopupV2::OnFrame() {
  if (!_destroyByTimer) return;
  _currentLifeTime -= Time::Delta();
  if (_currentLifeTime < 0) OnOkBtnClicked();
}
