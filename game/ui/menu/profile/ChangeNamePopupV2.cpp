#include "game/ui/menu/profile/ChangeNamePopupV2.h"

#include "engine/base/Parse.h"
#include "engine/input/Devices.h"
#include "engine/ui/Button.h"
#include "engine/ui/FocusNavigation.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "game/core/config/Configuration.h"
#include "game/core/diagnostics/GameError.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/user/LocalUser.h"
#include "game/uikit/views/BigPriceViewV2.h"

using namespace engine;

ENGINE_DESCRIBE(ChangeNamePopupV2) {
  using Self = ChangeNamePopupV2;
  is.Base<SellingPopup>();
  is.Fields<&Self::_input, &Self::_error, &Self::_freeFooter, &Self::_paidFooter>();
  is.Methods<&Self::OnChangeButtonClicked>();
}

namespace {

Subscriptions lateRefusal;

// If the player has closed the popup before the reply, shows a refusal as an error. A lost reply has no error code.
void ShowLateRefusal() {
  using NameState = ChangeNameManager::NameState;
  ChangeNameManager& names = ChangeNameManager::Instance();
  if (names.CurrentNameState() != NameState::Checking) return;
  names.OnCheckCallback.Add(lateRefusal, [](NameState state, const std::string&, const std::vector<std::string>&) {
    const ErrorInfo::CODE error = ChangeNameManager::Instance().CurrentLastError();
    lateRefusal.End();
    if (state == NameState::NotValid && error != ErrorInfo::CODE::NONE) ShowGameError(GameError::Of(error));
  });
}

}  // namespace

void ChangeNamePopupV2::OnCreate() {
  lateRefusal.End();  // this popup shows the refusal itself
  AddDestroyEventListener([](const std::string&, const std::any&) { ShowLateRefusal(); });
  _isPaid = LocalUser::FreeChangeName() <= 0;
  _freeFooter->Owner().SetActive(!_isPaid);
  _paidFooter->FillWithInGameCurrency(_isPaid ? Configuration::CHANGE_NAME_COST : std::nullopt, false, true);
  UpdateButtons();
  _input->SetTextQuietly(LocalUser::Name());
  _input->OnChanged.Add(this, [this](const std::string&) { _error->Owner().SetActive(false); });
  _input->OnSubmit.Add(this, [this](const std::string&) { _isPaid ? SelectPrice() : OnChangeButtonClicked(); });
  _error->Owner().SetActive(false);
  ChangeNameManager::Instance().OnCheckCallback.Add(
      this, [this](ChangeNameManager::NameState state, const std::string&, const std::vector<std::string>&) {
        OnChangeNameCheck(state);
      });
}

void ChangeNamePopupV2::OnChangeButtonClicked() {
  const std::string name(Trim(_input->GetText()));
  if (name.empty()) return ShowError(ErrorInfo::CODE::USER_NAME_LEN);
  if (name == LocalUser::Name()) return Destroy();
  using enum ShopCostHelper::NotEnoughMoneyBehaviourType;
  if (_isPaid && Configuration::CHANGE_NAME_COST &&
      !ShopCostHelper::CanBuyCheck(*Configuration::CHANGE_NAME_COST, ShowAppropriateShopTab))
    return;
  ChangeNameManager::ChangeName(name, _isPaid);
  UpdateButtons();
}

void ChangeNamePopupV2::OnChangeNameCheck(ChangeNameManager::NameState state) {
  if (state != ChangeNameManager::NameState::NotValid) return Destroy();
  ShowError(ChangeNameManager::Instance().CurrentLastError());
  UpdateButtons();
}

// Moves the focus from the name to the price. The first press of the return key only ends the input, and closes the
// keyboard of a phone; the next one pays.
void ChangeNamePopupV2::SelectPrice() {
  _input->SetDefault(false);
  FocusNavigation::Select(*_paidFooter->Btn());
}

// Disables both buttons until the server has replied.
void ChangeNamePopupV2::UpdateButtons() {
  const bool isReady = ChangeNameManager::Instance().CurrentNameState() != ChangeNameManager::NameState::Checking;
  _freeFooter->SetInteractable(isReady);
  _paidFooter->SetButtonEnabled(isReady);
}

// Shows the error below the name, and lets the player edit the name without a click.
void ChangeNamePopupV2::ShowError(ErrorInfo::CODE error) {
  _error->SetTerm(Format("ErrorsInfoDescr/{0}", error));
  _error->Owner().SetActive(true);
  _input->SetDefault(true);
  if (!Devices::HasTouchScreen()) _input->Activate();
}
