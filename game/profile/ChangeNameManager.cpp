#include "game/profile/ChangeNameManager.h"

#include "engine/base/Parse.h"
#include "engine/json/Json.h"
#include "game/core/config/Configuration.h"
#include "game/core/diagnostics/GameError.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/net/web/Ajax.h"
#include "game/platform/Analytic.h"
#include "game/profile/user/LocalUser.h"

using namespace engine;

void ChangeNameManager::ChangeName(const std::string& newName, bool isPaid) {
  ChangeNameManager& self = Instance();
  const std::string name(Trim(newName));
  if (name.empty() || self._currentNameState == NameState::Checking) return;
  self._currentNameState = NameState::Checking;
  self._isPaidChange = isPaid;

  const UrlType type = isPaid ? UrlType::CHANGE_NAME_PAYED_URL : UrlType::CHANGE_NAME_URL;
  const auto request = Ajax::GetRequest(WebUrls::GetUrl(type), name, {{{"name", name}}});
  request->OnComplete.Add(&self, &ChangeNameManager::OnChangeNameCallback);
  request->OnFail.Add(&self, &ChangeNameManager::OnChangeNameFail);
  if (!Ajax::Request(request)) self.OnChangeNameFail("It is being asked for already", *request);
}

void ChangeNameManager::OnChangeNameCallback(const std::string& reply, AjaxRequest& request) {
  Json json;
  try {
    json = Json::Parse(reply);
  } catch (const JsonError& error) {
    OnChangeNameFail(error.what(), request);
    return;
  }
  const auto& name = std::any_cast<const std::string&>(request.Tag);
  const bool isValid = json["result"].Bool();
  std::vector<std::string> alternatives;
  for (const Json& proposed : json["names"].Items()) {
    if (!proposed.IsNull()) alternatives.push_back(proposed.Text());
  }
  if (const std::string& signedChange = json["gmreq"].Text(); !signedChange.empty()) {
    Log::MaskSecret(signedChange);
    GMNetworkManager::Instance().SetUserName(signedChange);
    AwaitConfirmation(name);
  }
  _currentLastError = static_cast<ErrorInfo::CODE>(json["err"][0].Int());
  _currentNameState = isValid ? NameState::Valid : NameState::NotValid;
  _currentCheckingName = name;

  if (_isPaidChange) {
    if (isValid) {
      const ShopCost cost = Configuration::CHANGE_NAME_COST.value_or(ShopCost());
      LocalUser::SubShopCost(cost);
      LocalUser::SetName(name);
      Analytic::BuyChangeNickname(cost);
    }
    OnCheckCallback(_currentNameState, name, {});
  } else {
    OnCheckCallback(_currentNameState, name, alternatives);
    if (isValid) LocalUser::SetName(name);
  }
}

// Shows an error if the game-logic server refuses the new name, for example because another player has just taken it.
// The reloaded profile then contains the old name. The popup for the change cannot show the error, because it has
// already closed.
void ChangeNameManager::AwaitConfirmation(const std::string& name) {
  _confirmation.End();
  GMNetworkManager::OnProfileUpToDate.Add(_confirmation, [this, name, user = LocalUser::UserID()] {
    const bool isRefused = user == LocalUser::UserID() && name != LocalUser::Name();
    _confirmation.End();
    if (isRefused) ShowGameError(GameError::Of(ErrorInfo::CODE::USER_NAME_EXISTS));
  });
}

// Called if the server has not replied. The name was not checked, so the player can try again.
void ChangeNameManager::OnChangeNameFail(const std::string& reason, AjaxRequest& request) {
  if (!request.IsCancelled()) Log::Error("[ChangeNameManager.OnChangeNameFail] {0}", reason);
  _currentNameState = NameState::NotValid;
  _currentLastError = ErrorInfo::CODE::NONE;
  OnCheckCallback(_currentNameState, std::any_cast<const std::string&>(request.Tag), {});
}
